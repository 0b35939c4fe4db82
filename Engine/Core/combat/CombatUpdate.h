// How the running combats stand, as the server tells it from time to time.
#pragma once
#include <cstdint>

#include "Base/Guid.h"
#include "Base/OrderedMap.h"

namespace Korrin::Engine::Core {

// Numbers of units.
struct CombatUpdateStats {
    Guid CombatId{};
    std::uint32_t DefenderRemaining{};
    std::uint32_t AttackerRemaining{};
    std::uint32_t DefenderTotal{};
    std::uint32_t AttackerTotal{};
    bool operator==(const CombatUpdateStats&) const = default;
};

struct CombatUpdate {
    std::int64_t Timestamp{};                           // seconds, of the server
    bool Partial{};                                     // tells of some combats only; the others stay as they were
    OrderedMap<Guid, CombatUpdateStats> CombatStats{};  // by combat
};

}  // namespace Korrin::Engine::Core
