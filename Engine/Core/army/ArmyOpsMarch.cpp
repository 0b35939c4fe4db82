/*
 * Decides whether an army may set out, turn back, leave a point or go faster, and works out the
 * times that follow. The Test functions answer with a Status and leave the army as it is;
 * CreateTraveling, Recall, Withdraw and Speedup do not ask them again, so the test has to come
 * first. What they share is in the OutArmy: TravelStarted or, on the way home, Recalled is the
 * start of the present way, and TravelDuration is its length in both directions. Speeds and loads
 * pass through capability formulas, which the skills of heroes can change.
 */
#include <algorithm>
#include <cmath>

#include "Base/Numbers.h"
#include "Base/Text.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::ArmyOps {
namespace {

// Each speed-up also moves the start back by this share of the whole duration: 10 seconds on a way
// of 100.
constexpr double JumpShareOfSpeedups = 0.1;

// What a capability of the player and the heroes makes of the parameters.
std::int32_t Quantity(const Config& config, const Player& player, CapabilityEffect effect, const HeroList* heroes,
                      ExpressionParams parameters) {
    return CapabilityOps::GetCapabilityAuxAsInt(
        config, player, effect,
        {.Structure = PlayerOps::GetStructureForCapability(config, player, effect), .Heroes = heroes},
        CapabilityOps::CapabilityAux::Aux0, parameters);
}

// True for an empty list too, and for the same hero named twice, so TestSendArmy has to look at
// the number of ids itself.
bool HasAllHeroes(const HeroList& available, std::span<const std::string> ids) {
    return std::ranges::all_of(ids, [&](const std::string& id) { return ArmyExt::HasHero(available, id); });
}

bool IsAmong(const std::vector<std::string>& items, std::string_view item) {
    return std::ranges::find(items, item) != items.end();
}

template <class Number>
Number ValueOf(const ConfigItem& item) {
    if (const auto value = ParseLooseNumber<Number>(item.Value)) return *value;
    throw CoreError(FormatText("The value of {0} is no number: {1}", item.ID, item.Value));
}

Duration InstantWayHome(const Config& config) {
    return Duration(ValueOf<std::uint32_t>(*config.GetItem(Strings::ITEM_RECALL_INSTANT)));
}

}  // namespace

// ---- how fast, and how much ----

Duration CalculateTravelTime(const Config& config, const Player& player, HexPos originHexPos, HexPos targetHexPos,
                             const UnitList& units, const HeroList& heroes, OutArmyType type) {
    const std::int32_t distance = MapOps::Distance(originHexPos, targetHexPos);
    // Scouts are handled first because they need no heroes, while GetArmySpeed does.
    if (type == OutArmyType::Scout)
        return Duration::FromVal(
            Quantity(config, player, CapabilityEffect::ScoutSpeed, nullptr, {{"$DISTANCE", distance}}));
    return Duration::FromVal(Quantity(config, player, CapabilityEffect::ArmySpeed, &heroes,
                                      {{"$SPEED", GetArmySpeed(units, heroes)}, {"$DISTANCE", distance}}));
}

float GetArmySpeed(const UnitList& units, const HeroList& heroes) {
    KUtil::DebugCheck(!heroes.Empty(), "No heroes.");
    // The first hero alone sets the pace; the others can still help through their skills in the
    // ArmySpeed formula.
    float speed = heroes[0].Config()->Speed;
    for (const ArmyUnits& stack : units) speed = std::min(speed, stack.Config()->Speed);
    return speed;
}

std::int32_t ArmyLoad(const ArmyBase& army, const Config& config, const Player& player) {
    std::int64_t total = 0;
    // Summed in 64 bits, as a big army passes the 32-bit range: 20,000,000 units with a load of
    // 200 make 4,000,000,000. ClampToInt32 then holds that at 2,147,483,647 instead of letting it
    // turn negative.
    for (const ArmyUnits& stack : army.Units()) total += std::int64_t{stack.Config()->Load} * stack.Amount();
    return Quantity(config, player, CapabilityEffect::ArmyLoad, &army.Heroes(), {{"$TOTALLOAD", ClampToInt32(total)}});
}

// ---- setting out ----

const POI* FindArmyTarget(const GameState& gameState, HexPos position) {
    const POI* const poi = gameState.Map()->TryGetPOI(position);
    return poi && poi->IsValidArmyTarget() ? poi : nullptr;
}

// The first rule that is broken gives the status, so the order of the checks is part of the
// result.
Status TestSendArmy(const GameState& gameState, const Config& config, const Player& player, HexPos targetHexPos,
                    const UnitList& units, std::span<const std::string> heroIds) {
    // This is a sum, so 10 of one unit and -5 of another still pass here; HasUnits turns the
    // negative stack down.
    const std::int32_t size = ArmyExt::CountUnits(units);
    if (size <= 0) return Status::NO_UNITS_IN_ARMY;
    const PlayerArmy* const home = player.GetBaseArmy();
    if (!home || !ArmyExt::HasUnits(home->Units(), units)) return Status::UNITS_NOT_AVAILABLE;
    if (heroIds.empty() || !HasAllHeroes(home->Heroes(), heroIds)) return Status::HEROES_NOT_AVAILABLE;
    // The same hero named twice ends here, after passing HasAllHeroes.
    if (heroIds.size() > 1) return Status::TOO_MANY_HEROES_IN_ARMY;
    if (PlayerOps::MaxArmySize(config, player) < size) return Status::ARMY_MAX_SIZE_EXCEEDED;

    const POI* const target = FindArmyTarget(gameState, targetHexPos);
    const POI* const base = gameState.Map()->TryGetPOI(player.BaseHexPos());
    if (!target || !base) return Status::INVALID_POI;
    // Asked before the target's owner, so a player under attack who aims at the own base hears of
    // the combat.
    if (base->CombatId()) return Status::POI_UNDER_COMBAT;
    if (target->IsBaseOf(player.Id())) return Status::INVALID_POI;

    if (TotalArmiesOut(gameState, player.Id()) >= PlayerOps::MaxArmiesOut(config, player))
        return Status::MAX_ARMIES_OUT;
    // Exactly one id is left by now, so the first can be read.
    if (heroIds[0] == player.DefenceHero()) return Status::DEFENCE_HERO_CANNOT_BE_SENT_OUT;
    return Status::OK;
}

// The lists are copied and the army at home is not touched; taking the units from it is not done
// here.
std::shared_ptr<OutArmy> CreateTraveling(const Config& config, const Player& player, TimePoint travelStarted,
                                         std::optional<TimePoint> arrived, HexPos originHexPos, HexPos targetHexPos,
                                         const UnitList& units, const HeroList& heroes) {
    auto army = OutArmy::NewTraveling(
        player.Id(), travelStarted,
        CalculateTravelTime(config, player, originHexPos, targetHexPos, units, heroes, OutArmyType::Traveling));
    army->SetOriginHexPos(originHexPos);
    army->SetTargetHexPos(targetHexPos);
    army->SetArrived(arrived);
    army->Units().CopyFrom(units);
    army->Heroes().CopyFrom(heroes);
    return army;
}

// ---- coming home early ----

Status TestRecallArmy(const Config& config, const Player& player, const OutArmy& army, std::string_view item,
                      bool purchase) {
    // The item is judged before the owner and the state of the army, so a wrong item is reported
    // even for a foreign army.
    if (!item.empty()) {
        if (!IsAmong(ItemOps::GetItemsForRecall(), item)) return Status::ITEM_CANNOT_BE_USED;
        const Status status = ItemOps::TestHasItem(config, player, item, purchase);
        if (status != Status::OK) return status;
    }
    if (army.PlayerId() != player.Id()) return Status::OPERATION_NOT_PERMITTED;
    return army.IsGoingOut() ? Status::OK : Status::ARMY_NOT_GOING_OUT;
}

Duration Recall(const Config& config, OutArmy& army, std::string_view item, TimePoint now) {
    OutArmy::Values values = army.GetValues();
    values.TravelStarted = values.InitialTravelStarted;  // speed-ups of the way out are lost
    values.TravelDuration = values.InitialTravelDuration;
    values.SpeedupAmount = 0;

    // Throws when now lies before the start. The values are a copy until SetValues, so the army is
    // then unchanged.
    Duration wayHome = now - values.TravelStarted;
    // The way home is laid as the last part of a full way. After 30 of 100 seconds Recalled lies
    // 70 seconds back, which leaves 30; after 130 it is now, since the difference stops at zero.
    values.Recalled = values.InitialRecalled = now - TimeExt::TryDecrement(values.TravelDuration, wayHome);
    // Comes after Recalled is set, which needs the full duration. With 98 of 100 seconds walked
    // Recalled stays 2 seconds back, so 3 of the item's 5 seconds are left.
    if (item == Strings::ITEM_RECALL_INSTANT) values.TravelDuration = wayHome = InstantWayHome(config);
    army.SetValues(values);
    return wayHome;
}

Status TestWithdrawArmy(const Config& config, const ObjectModel::ChildEntityDictionary<Guid, Combat>* activeCombats,
                        const Player& player, const POI* poi, const OutArmy* army, std::string_view item,
                        std::int32_t numTurnsWhenCanBeUsed, bool purchase) {
    if (!poi || poi->HexPos() == player.BaseHexPos()) return Status::OPERATION_NOT_PERMITTED;
    if (item.empty()) return Status::OK;
    if (!IsAmong(ItemOps::GetItemsForWithdraw(*poi, army), item)) return Status::ITEM_CANNOT_BE_USED;

    // Only an army in the point's combat has got this far with it.
    if (item == Strings::ITEM_RECALL_RETREAT && activeCombats) {
        const Combat* const combat = activeCombats->Find(*poi->CombatId());
        if (!combat) return Status::COMBAT_NOT_FOUND;
        const Status status = CombatOps::TestWithdrawPlayerFromCombat(*combat, player, numTurnsWhenCanBeUsed);
        if (status != Status::OK) return status;
    }
    // The free retreat cannot be bought and is not looked for in the inventory.
    if (item == Strings::ITEM_RECALL_RETREAT_FREE) return purchase ? Status::INVALID_ITEM : Status::OK;
    return ItemOps::TestHasItem(config, player, item, purchase);
}

Duration Withdraw(const Config& config, OutArmy& army, std::string_view item, TimePoint now) {
    // Read first, since a bad item value throws and the army must not be changed by then.
    // TravelDuration stays as it is; the short way is in the return value alone.
    const Duration wayHome = item == Strings::ITEM_RECALL_INSTANT ? InstantWayHome(config) : army.TravelDuration();
    ReturnFromPOI(army, now);
    return wayHome;
}

void ReturnFromPOI(OutArmy& army, TimePoint now) {
    army.SetRecalled(now);
    army.SetInitialRecalled(now);
}

// ---- speed-ups ----

Status TestSpeedup(const OutArmy& army, std::string_view item, bool purchase, bool returning, const Player& player,
                   const Config& config, TimePoint now) {
    // Recall sets the count of speed-ups back to 0, a withdrawal keeps it.
    const std::int32_t most = CapabilityOps::GetCapabilityIntValue(config, player, CapabilityEffect::MaxArmySpeedup);
    if (army.PlayerId() != player.Id() || army.SpeedupAmount() >= most) return Status::OPERATION_NOT_PERMITTED;
    // An army at its target has no way left.
    if (army.IsReturning() != returning || army.TravelTimeLeft(now) <= Duration(1))
        return Status::OPERATION_SHOULD_NOT_PROCEED;
    if (item.empty()) return Status::OK;
    if (!ItemOps::IsValidArmySpeedup(config, item)) return Status::ITEM_CANNOT_BE_USED;
    return ItemOps::TestHasItem(config, player, item, purchase);
}

std::optional<Duration> Speedup(OutArmy& army, const ConfigItem& item, TimePoint now) {
    // Held between 0 and 100, so 1000 acts as a full speed-up and -5 as none.
    const std::int32_t percent = std::clamp(ValueOf<std::int32_t>(item), 0, 100);
    const double factor = percent / -100.0 + 1.0;  // not 1 - percent / 100: the last bit may differ
    const SpedupTravel travel = CalculateSpedupTravel(army.Recalled().value_or(army.TravelStarted()),
                                                      army.TravelDuration(), now, JumpShareOfSpeedups, factor);
    // Nothing is gained, so the army stays as it is and the speed-up is not counted.
    if (travel.TimeSaved == Duration::Zero) return std::nullopt;

    if (army.IsReturning())
        army.SetRecalled(travel.TravelStarted);
    else
        army.SetTravelStarted(travel.TravelStarted);
    army.SetTravelDuration(travel.TravelDuration);
    army.SetSpeedupAmount(army.SpeedupAmount() + 1);
    return travel.TimeLeft;
}

// Shortens what is left, not what is walked. After 30 of 100 seconds a factor of 0.8 turns the 70
// left into 56 and the duration into 86, and a jump share of 0.1 moves the start 10 seconds back.
// TimeLeft is 56, without the jump.
SpedupTravel CalculateSpedupTravel(TimePoint travelStarted, Duration travelDuration, TimePoint now, double jumpShare,
                                   double factor) {
    const auto secondsOf = [](double seconds) { return Duration::FromVal(ToInt64(seconds)); };
    // Zero when now lies before the start, so the whole duration is then left.
    const Duration elapsed = TimeExt::DeltaOrZero(now, travelStarted);
    const Duration left = TimeExt::TryDecrement(travelDuration, elapsed);
    const Duration jump =
        left == Duration::Zero ? Duration::Zero : secondsOf(static_cast<double>(travelDuration.Value) * jumpShare);
    // Rounded up, so a small gain can vanish: 10 seconds at 0.95 are 9.5 and become 10 again.
    const Duration newLeft = secondsOf(std::ceil(static_cast<double>(left.Value) * factor));
    // TryDecrement stops at the beginning of time when the jump would reach beyond it.
    return {.TravelStarted = TimeExt::TryDecrement(now - elapsed, jump),
            .TravelDuration = elapsed + newLeft,
            .TimeLeft = newLeft,
            .TimeSaved = left - newLeft};
}

}  // namespace Korrin::Engine::Core::ArmyOps
