/*
 * Works out how much time a contest over an outpost has left and turns it into seconds or into a
 * share from 0 to 1. Both rest on Left, which for a running contest reads the clock at each call.
 */
#include "Client/map/Contest.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Client::Contest {

namespace {

// As seconds in double precision: nothing here may raise, whatever the numbers.
double Left(const Rules::POI::ContestStatus& contest) {
    // While paused, the remaining time stands still.
    if (!contest.StartedAt()) return static_cast<double>(contest.Remaining().Value);
    const double end = static_cast<double>(contest.StartedAt()->Value) + static_cast<double>(contest.Remaining().Value);
    return std::max(0.0, end - static_cast<double>(Core::Now()));
}

}  // namespace

const Rules::POI::ContestStatus* Running(const Rules::POI& outpost) {
    return outpost.ContestProgress().Find([](const auto& contest) { return contest.StartedAt().has_value(); });
}

int SecondsLeft(const Rules::POI::ContestStatus& contest) { return ToInt32(Left(contest)); }

float Progress(const Rules::POI& outpost, const Rules::POI::ContestStatus& contest) {
    const auto* const record = Core::Config().Outposts.Find(outpost.ConfigID());
    if (!record) return 0;
    const bool isWonBack = contest.GuildId() == outpost.GuildId();
    const auto duration = static_cast<double>(isWonBack ? (*record)->ReclaimDuration : (*record)->ConquestDuration);
    // With 25 of 100 seconds left this gives 0.75. A duration of 0 counts as complete, which also
    // avoids dividing by it.
    return duration > 0 ? static_cast<float>(std::clamp(1 - Left(contest) / duration, 0.0, 1.0)) : 1;
}

}  // namespace Korrin::Client::Contest
