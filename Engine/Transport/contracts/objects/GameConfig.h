#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

// The game's configuration as it is downloaded and cached. From `consts` on, each member is a message in itself:
// `consts` one record, `language` texts by key, the others records by configuration id.
struct Config {
    Text version{};
    Text hash{};
    Text consts{};
    Text maps{};
    Text structures{};
    Text hqs{};
    Text mines{};
    Text army_units{};
    Text language{};
    Text heroes{};
    Text hero_skills{};
    Text skills{};
    Text items{};
    Text capabilities{};
    Text boosts{};
    Text shop_items{};
    Text bundles{};
    Text outposts{};
    Extra extra{};
};
KORRIN_RECORD(Config);

}  // namespace Korrin::Objects
