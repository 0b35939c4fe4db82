// Timed work under way, as a server stores it: an upgrade, or the work on the units of a home army.
#pragma once
#include <cstdint>

#include "Base/DateTime.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

struct UpgradeState {
    // The form of a database row.
    struct DbRow {
        std::int64_t OriginalDuration{};  // seconds
        std::int64_t EffortRemaining{};   // seconds
        DateTime StartedAt{};
        DateTime EndedAt{};

        UpgradeState ToCore() const;  // raises InvalidTimeException for a time before 1970
        bool operator==(const DbRow&) const = default;
    };

    Duration OriginalDuration{};  // of the whole work, as known when it started
    Duration EffortRemaining{};   // the work still to do, in seconds at base speed
    TimePoint StartedAt{};        // since when EffortRemaining counts
    TimePoint EndedAt{};

    DbRow ToDbRow() const;
    bool operator==(const UpgradeState&) const = default;
};

}  // namespace Korrin::Engine::Core
