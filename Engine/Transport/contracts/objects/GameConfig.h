#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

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
