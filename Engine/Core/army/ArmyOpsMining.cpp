/*
 * Works out how much an army digs from a mine and when it will be done, and books the result.
 * StartMining sets the rate and the projected recall; UpdateMining later moves what was mined
 * since the last settlement from the point to the cargo, and then starts again or stops. The
 * point's ReservesTime marks where the next settlement begins, so it has to move with each
 * booking. Both amounts and times come from the MiningSpeed capability, asked for a given moment
 * because boosts run out.
 */
#include <algorithm>

#include "Base/Numbers.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/BoostOps.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Engine::Core::ArmyOps {
namespace {

constexpr Duration Hour(3600);

// The time is part of the query because the answer depends on the boosts that run at that moment.
CapabilityOps::Query MiningSpeedAt(TimePoint time, const Config& config, const ConfigMine& mine, const Player& player,
                                   const OutArmy& army) {
    return {.Detail = mine.Resource,
            .Structure = PlayerOps::GetStructureForCapability(config, player, CapabilityEffect::MiningSpeed),
            .Heroes = &army.Heroes(),
            .Time = static_cast<std::int64_t>(time.Value)};
}

std::uint32_t MinedPerHour(const Config& config, const ConfigMine& mine, const Player& player, const OutArmy& army,
                           TimePoint now) {
    // The cast loses nothing, as MinedInSeconds does not go below 0.
    return static_cast<std::uint32_t>(MinedInSeconds(config, mine, Hour, player, army, now));
}

// Until the amount is mined. The speed changes with each boost that ends before.
Duration TimeToMineWithBoosts(const Config& config, const ConfigMine& mine, std::int32_t amount, const Player& player,
                              const OutArmy& army, TimePoint now) {
    // Kept because now moves on from one boost's end to the next, and the result counts from the
    // beginning.
    const TimePoint start = now;
    for (const std::int64_t boostEnd : BoostOps::RunningExpiries(config, player, CapabilityEffect::MiningSpeed,
                                                                 mine.Resource, static_cast<std::int64_t>(now.Value))) {
        const TimePoint end = TimePoint::FromVal(boostEnd);
        // The rest is done before this boost ends, so later ends do not matter.
        if (now + TimeToMine(config, mine, amount, player, army, now) <= end) break;
        // Say 1000 are to be mined at 2 a second until a boost ends after 100 seconds, and at 1 a
        // second from then on. This takes off 200, the remaining 800 need 800 seconds, and the
        // result is 900.
        amount -= MinedInSeconds(config, mine, end - now, player, army, now);
        now = end;
        if (amount <= 0) return now - start;
    }
    return now + TimeToMine(config, mine, amount, player, army, now) - start;
}

}  // namespace

std::int32_t MinedInSeconds(const Config& config, const ConfigMine& mine, Duration minedTime, const Player& player,
                            const OutArmy& army, TimePoint time) {
    return std::max(0, CapabilityOps::GetCapabilityAuxAsInt(
                           config, player, CapabilityEffect::MiningSpeed,
                           MiningSpeedAt(time, config, mine, player, army), CapabilityOps::CapabilityAux::Aux0,
                           {{"$SECONDS", static_cast<float>(minedTime.Value)}, {"$OUTPUT", mine.Output}}));
}

// The reverse of MinedInSeconds: Aux1 turns an amount into seconds, where Aux0 turns seconds into
// an amount. The rate is taken as constant from the given time on.
Duration TimeToMine(const Config& config, const ConfigMine& mine, std::int32_t amount, const Player& player,
                    const OutArmy& army, TimePoint time) {
    const float seconds = CapabilityOps::GetCapabilityAuxAsFloat(
        config, player, CapabilityEffect::MiningSpeed, MiningSpeedAt(time, config, mine, player, army),
        CapabilityOps::CapabilityAux::Aux1, {{"$RESERVES", amount}, {"$OUTPUT", mine.Output}});
    return Duration::FromVal(std::max<std::int64_t>(0, ToInt64(seconds)));
}

Duration GetMiningTimeLeft(const OutArmy& army, const Config& config, const Player& player, POI& poi, TimePoint now) {
    // A rate of 0 means that nobody is mining, so StartMining has to set the rate before it asks
    // for the time left.
    if (poi.MinedPerHour() == 0 || poi.Type() != POI::POIType::MiningSpot) return Duration::Zero;
    const ConfigMine& mine = *config.GetMine(poi.ConfigID());
    poi.SetMinedPerHour(MinedPerHour(config, mine, player, army, now));

    // Can be negative when the army carries more than its present load; the next line then asks
    // for the time to mine 0.
    const std::int32_t room = SaturatingSubtract(ArmyLoad(army, config, player), army.Cargo().SumOfAllItems());
    return TimeToMineWithBoosts(config, mine, std::max(0, std::min(room, poi.Reserves())), player, army, now);
}

void StartMining(OutArmy& army, const Config& config, const Player& player, POI& poi, TimePoint now) {
    const ConfigMine& mine = *config.GetMine(poi.ConfigID());
    poi.SetReservesTime(now);
    poi.SetMinedPerHour(MinedPerHour(config, mine, player, army, now));
    army.SetHasArrivedAtPoi(true);
    army.SetProjectedRecall(now + GetMiningTimeLeft(army, config, player, poi, now));
}

void UpdateMining(const Config& config, const Player& player, POI& poi, OutArmy& army, TimePoint now,
                  bool continueMining) {
    // Nothing is booked during a combat, and ReservesTime stays where it was.
    if (poi.CombatId()) return;
    const ConfigMine& mine = *config.GetMine(poi.ConfigID());
    // What was mined before the last settlement is in the cargo already.
    const TimePoint start = std::min(now, TimePoint::Max(army.Arrived().value(), poi.ReservesTime()));
    // Below 0 when a boost that helped to carry the cargo has ended, or units have died.
    const std::int32_t room = SaturatingSubtract(ArmyLoad(army, config, player), army.Cargo().Num(mine.Resource));
    // The least of what the time, the army and the mine allow, at the speed that held at the start
    // of the stretch. With a negative room it is 0, so cargo already aboard is not put back.
    const std::int32_t mined =
        std::max(0, std::min({MinedInSeconds(config, mine, now - start, player, army, start), room, poi.Reserves()}));

    army.Cargo().Add(mine.Resource, mined);
    // Makes the way out end exactly now, whatever time the army has spent at the mine.
    army.SetTravelStarted(now - army.TravelDuration());
    poi.SetReserves(poi.Reserves() - mined);
    // The room is the one from before this booking, so mined < room means that there is still
    // space.
    if (continueMining && mined < room && poi.Reserves() > 0) {
        StartMining(army, config, player, poi, now);
        return;
    }

    army.SetProjectedRecall(now);
    army.SetHasArrivedAtPoi(true);
    poi.SetReservesTime(now);
    poi.SetMinedPerHour(0);
    POIOps::StopMining(poi);
}

}  // namespace Korrin::Engine::Core::ArmyOps
