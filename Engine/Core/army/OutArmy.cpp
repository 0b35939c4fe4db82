/*
 * Sets armies and scouts on their way and answers where they are. The two factories pass through
 * New to SettingOut. The questions are worked out from Recalled and HasArrivedAtPoi, with Recalled
 * taking precedence, and from the start and length of the present way.
 */
#include "Engine/Core/army/OutArmy.h"

#include "Engine/Core/values/TimeExt.h"

namespace Korrin::Engine::Core {
namespace {

std::shared_ptr<OutArmy> New(std::int64_t playerId, OutArmyType type, TimePoint started, Duration duration) {
    return std::make_shared<OutArmy>(Guid::Random(), playerId, OutArmy::SettingOut(type, started, duration));
}

}  // namespace

// Origin and target keep their defaults here and are set separately.
OutArmy::Values OutArmy::SettingOut(OutArmyType type, TimePoint travelStarted, Duration travelDuration) {
    return {.Type = type,
            .TravelStarted = travelStarted,
            .InitialTravelStarted = travelStarted,
            .TravelDuration = travelDuration,
            .InitialTravelDuration = travelDuration};
}

OutArmy::OutArmy(const Guid& id, std::int64_t playerId, const Values& values)
    : EntityOf(id, playerId), m_values(values) {}

std::shared_ptr<OutArmy> OutArmy::NewTraveling(std::int64_t playerId, TimePoint travelStarted,
                                               Duration travelDuration) {
    return New(playerId, OutArmyType::Traveling, travelStarted, travelDuration);
}
std::shared_ptr<OutArmy> OutArmy::NewScout(std::int64_t playerId, TimePoint travelStarted, Duration travelDuration) {
    return New(playerId, OutArmyType::Scout, travelStarted, travelDuration);
}

// The clock is not asked: an army whose time is up is still going out until HasArrivedAtPoi is
// set.
bool OutArmy::IsGoingOut() const { return !HasArrivedAtPoi() && !Recalled(); }
bool OutArmy::IsInPoi() const { return HasArrivedAtPoi() && !Recalled(); }
bool OutArmy::IsReturning() const { return Recalled().has_value(); }
bool OutArmy::IsTravelCompletedBy(TimePoint time) const { return time >= TravelStarted() + TravelDuration(); }
bool OutArmy::WouldBeInPoiBy(TimePoint time) const { return IsInPoi() || (IsGoingOut() && IsTravelCompletedBy(time)); }
Duration OutArmy::TravelTimeLeft(TimePoint now) const {
    if (IsInPoi()) return Duration::Zero;
    // With a start at 10, a length of 20 and a recall at 15, the army still needed 15, so Recalled
    // is 0 and it is home at 0 + 20 = 20, 5 after turning round.
    return TimeExt::DeltaOrZero(Recalled().value_or(TravelStarted()) + TravelDuration(), now);
}
bool OutArmy::IsInCombat() const { return CombatId().has_value(); }
bool OutArmy::IsInThisCombat(const Guid& combatId) const { return CombatId() == combatId; }

}  // namespace Korrin::Engine::Core
