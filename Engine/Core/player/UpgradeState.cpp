/*
 * Converts timed work between the types of the game and those of a database row. Durations stay
 * plain numbers and points in time become DateTime values.
 */
#include "Engine/Core/player/UpgradeState.h"

#include "Engine/Core/values/TimeExt.h"

namespace Korrin::Engine::Core {

UpgradeState::DbRow UpgradeState::ToDbRow() const {
    return {.OriginalDuration = static_cast<std::int64_t>(OriginalDuration.Value),
            .EffortRemaining = static_cast<std::int64_t>(EffortRemaining.Value),
            .StartedAt = TimeExt::ToUnixDateTime(StartedAt),
            .EndedAt = TimeExt::ToUnixDateTime(EndedAt)};
}

// Undoes ToDbRow field by field: a state with duration 100, start 1000 and end 1100 comes back
// equal.
UpgradeState UpgradeState::DbRow::ToCore() const {
    return {.OriginalDuration = Duration(static_cast<std::uint64_t>(OriginalDuration)),
            .EffortRemaining = Duration(static_cast<std::uint64_t>(EffortRemaining)),
            .StartedAt = TimeExt::ToUnixTimePoint(StartedAt),
            .EndedAt = TimeExt::ToUnixTimePoint(EndedAt)};
}

}  // namespace Korrin::Engine::Core
