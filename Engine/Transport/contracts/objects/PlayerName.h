#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

struct PlayerName {
    Text name{};
    std::optional<std::uint32_t> discriminant{};  // shown as "#12" behind the name
    Extra extra{};
};
KORRIN_RECORD(PlayerName);

}  // namespace Korrin::Objects
