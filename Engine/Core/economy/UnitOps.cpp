/*
 * Answers what building, healing and promoting units costs, how long it takes and whether an order
 * is allowed, and keeps the clock of an army that is worked on. The three kinds of order share the
 * templates for cost and time and differ only in a KindOfOrder. Work is stored as effort, the
 * seconds it takes at speed 1, and turned into an end time with the speed capability. The Test
 * functions change nothing and return the first reason for a refusal; only UnlockUnits and
 * UpdateUnitsEffort modify what they are given.
 */
#include "Engine/Core/economy/UnitOps.h"

#include <algorithm>
#include <limits>

#include "Base/Errors.h"
#include "Base/Numbers.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::UnitOps {
namespace {

// Pointers to members choose the fields of the unit's configuration, so that Cost, Time and
// GetNowCost are written once for all kinds of order.
struct KindOfOrder {
    std::string ConfigArmyUnit::*Cost;   // of one unit
    std::int32_t ConfigArmyUnit::*Time;  // for one unit
    CapabilityEffect CostEffect;
};
constexpr KindOfOrder Building{&ConfigArmyUnit::BuildCost, &ConfigArmyUnit::BuildTime, CapabilityEffect::UnitBuildCost};
constexpr KindOfOrder Healing{&ConfigArmyUnit::HealCost, &ConfigArmyUnit::HealTime, CapabilityEffect::UnitHealCost};
constexpr KindOfOrder Promoting{&ConfigArmyUnit::PromotionCost, &ConfigArmyUnit::PromotionTime,
                                CapabilityEffect::UnitPromoteCost};

// What follows takes a list as well as a single stack.
void ForEachStack(const UnitList& units, const auto& visit) { std::ranges::for_each(units, visit); }
// Visiting a lone stack once lets the callers price it without building a list around it.
void ForEachStack(const ArmyUnits& units, const auto& visit) { visit(units); }

// Sums the items of one unit times the size of its stack: stacks of 10 and 5 units at 3 apiece
// come to 45. No capability is applied here, which is why a refund can use it directly.
ItemCollection Total(const auto& units, std::string ConfigArmyUnit::*itemsOfOne) {
    ItemCollection total;
    ForEachStack(units, [&](const ArmyUnits& stack) {
        total.Add(ImmutableItemCollection(stack.Config().get()->*itemsOfOne) * stack.Amount());
    });
    return total;
}

// What an amount of one resource comes to. A price beyond 32 bits is the largest there is: read as a whole number it
// would be 0.
std::int32_t Price(const Config& config, const Player& player, CapabilityEffect effect,
                   const CapabilityOps::Query& query, std::int32_t amount) {
    constexpr auto aux = CapabilityOps::CapabilityAux::Aux0;
    const std::int32_t price =
        CapabilityOps::GetCapabilityAuxAsInt(config, player, effect, query, aux, {{"$COST", amount}});
    // A zero may be a real price of nothing or one that did not fit, and only the second reading
    // as a float can tell. At 3000000000 it gives a price of 2147483647 instead of none.
    if (price != 0) return price;
    return ToInt32(CapabilityOps::GetCapabilityAuxAsFloat(config, player, effect, query, aux, {{"$COST", amount}}));
}

ImmutableItemCollection Cost(const KindOfOrder& kind, const Config& config, const Player& player, const auto& units,
                             std::optional<Guid> structure, std::optional<std::int32_t> atLevel = {}) {
    // The stacks are added up before the formula is applied, so any rounding in it happens once
    // for the whole order. Only the listed resources go through the formula; other items in the
    // cost keep their plain total.
    ItemCollection cost = Total(units, kind.Cost);
    for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES)
        if (const std::int32_t amount = cost.Num(resource); amount > 0)
            cost.SetTo(resource, Price(config, player, kind.CostEffect,
                                       {.Structure = structure, .StructureLevel = atLevel}, amount));
    return cost;
}

// At most as long as the formulas can count.
Duration Time(const KindOfOrder& kind, const auto& units) {
    Duration time;
    ForEachStack(units, [&](const ArmyUnits& stack) {
        // The product is taken in 64 bits: 100000 units of 86400 seconds make 8640000000, which 32
        // bits can't hold.
        time = time + Duration::FromVal(std::int64_t{stack.Config().get()->*kind.Time} * stack.Amount());
    });
    return Duration::Min(time, Duration(std::numeric_limits<std::int32_t>::max()));
}

// The price for having the order at once: its resources, after the capability has changed them,
// and its time are both converted to hard currency. The time is the plain effort, so a higher work
// speed does not lower this price.
ImmutableItemCollection GetNowCost(const KindOfOrder& kind, const Config& config, const Player& player,
                                   const auto& units, std::optional<Guid> structure) {
    const ImmutableItemCollection price =
        ShopOps::RSSToHCCost(config, Cost(kind, config, player, units, structure)) +
        ShopOps::TimeToHCCost(config, static_cast<std::int64_t>(Time(kind, units).Value));
    std::int64_t count = 0;
    ForEachStack(units, [&](const ArmyUnits& stack) { count += stack.Amount(); });
    // An order for at least one unit is never free, while an empty one stays at no cost.
    return price.IsEmpty() && count > 0 ? ShopOps::HardCurrency(1) : price;
}

// Healing orders name no structure, so the one whose capability shapes the price is looked up
// here. Without one the cost is worked out with no structure.
std::optional<Guid> HealingStructure(const Config& config, const Player& player) {
    return PlayerOps::GetStructureForCapability(config, player, CapabilityEffect::UnitHealCost);
}

// The prefix matches hospitals of every level; level 0 is one that is not built yet.
bool IsHospital(const Structure& structure) {
    return structure.ConfigId().starts_with(Strings::STRUCTURE_HOSPITAL_ROOT_ID) && structure.Level() > 0;
}
// The configuration holds the produced class as text, which has to be parsed before it can be
// compared.
bool Trains(const Structure& structure, const ArmyUnits& units) {
    return Parse<UnitClass>(structure.Config()->ProducedType) == units.Config()->Class;
}

// The player must own the whole cost, and its hard currency must stay within the maximum if one is
// given. With a maximum of 50, a cost of 51 is refused however much the player owns.
bool CanPay(const Player& player, const ImmutableItemCollection& cost, std::optional<std::int32_t> maxHC) {
    return player.Inventory().Has(cost) && (!maxHC || cost.Num(Strings::ITEM_HARD_CURRENCY) <= *maxHC);
}
// The sum is taken in 64 bits because an amount near 2147483647 would overflow 32. An amount of 0
// asks whether the army already fits within the maximum.
bool HasRoomFor(const GameState& gameState, const Config& config, const Player& player, std::int32_t amount) {
    return std::int64_t{ArmyOps::TotalPlayerArmySize(gameState, player)} + amount <=
           PlayerOps::MaxUnits(config, player);
}

// The speed of the work on such an army. None when there is no work on it.
std::optional<CapabilityEffect> SpeedEffect(PlayerArmyType type) {
    // The types that give none are left alone by UpdateUnitsEffort and refused by
    // TestCollectUnits.
    switch (type) {
        case PlayerArmyType::Built:
            return CapabilityEffect::UnitBuildSpeed;
        case PlayerArmyType::Healed:
            return CapabilityEffect::UnitHealSpeed;
        case PlayerArmyType::Promoted:
            return CapabilityEffect::UnitPromoteSpeed;
        default:
            return std::nullopt;
    }
}

// Zero once the end has passed or when the army has no effort. TimeSkip takes it as a signed
// number.
std::int64_t SecondsLeft(const PlayerArmy& army, TimePoint now) {
    return static_cast<std::int64_t>(EffortTimeLeft(army, now).Value);
}

// All of it counts at the speed that was valid when it started.
Duration RemainingEffort(const PlayerArmy& army, const Config& config, const Player& player, CapabilityEffect speed,
                         Duration skippedTime, TimePoint now) {
    // Without a start there is no elapsed time to count, so an army of a type that is worked on
    // must have one before it gets here.
    if (!army.EffortStarted()) throw InvalidOperation("The work on an army lacks its start");
    // A skip that covers the time left finishes the work exactly, whatever the formula below would
    // round to. When the army has an end, this also keeps enormous skips out of the sum that
    // follows.
    if (army.EffortEnded() && skippedTime >= EffortTimeLeft(army, now)) return Duration::Zero;

    // Skipped seconds count like seconds that have passed. After 30 seconds and a skip of 10, at
    // speed 2, the formula is asked about 40 seconds and 80 of the effort are done.
    const Duration elapsed = TimeExt::DeltaOrZero(now, *army.EffortStarted()) + skippedTime;
    const std::int32_t done = CapabilityOps::GetCapabilityAuxAsInt(
        config, player, speed,
        {.Structure = army.StructureId(), .Time = static_cast<std::int64_t>(army.EffortStarted()->Value)},
        CapabilityOps::CapabilityAux::Aux1, {{"$SECONDS", static_cast<float>(elapsed.Value)}});
    return TimeExt::TryDecrement(army.Effort(), TimeExt::Secs(done));
}

}  // namespace

// ---- limits ----

std::int32_t HospitalLimit(const Config& config, const Player& player, std::optional<std::int32_t> atLevel) {
    // Each hospital is asked separately because its own level enters the result, and the answers
    // are added up. A given atLevel is used for every one of them, not just for one.
    std::int32_t limit = 0;
    for (const Structure& structure : player.Structures())
        if (IsHospital(structure))
            limit += CapabilityOps::GetCapabilityIntValue(config, player, CapabilityEffect::HospitalLimit,
                                                          {.Structure = structure.Id(), .StructureLevel = atLevel});
    return limit;
}
// The largest order this one structure takes at a time. It is separate from the player's overall
// maximum of units, which HasRoomFor checks.
std::int32_t UnitBuildLimit(const Config& config, const Player& player, const Guid& structureId,
                            std::optional<std::int32_t> atLevel) {
    return CapabilityOps::GetCapabilityIntValue(config, player, CapabilityEffect::UnitBuildLimit,
                                                {.Structure = structureId, .StructureLevel = atLevel});
}
// Like the limit for building but from a capability of its own, so the two can differ for the same
// structure.
std::int32_t UnitPromoteLimit(const Config& config, const Player& player, const Guid& structureId,
                              std::optional<std::int32_t> atLevel) {
    return CapabilityOps::GetCapabilityIntValue(config, player, CapabilityEffect::UnitPromoteLimit,
                                                {.Structure = structureId, .StructureLevel = atLevel});
}

// One skill covers its own level and all below: a skill of level 3 unlocks levels 1, 2 and 3 of
// the unit.
bool IsUnitUnlocked(const ConfigArmyUnit& unit, const ObjectModel::EntityList<ArmyUnitSkill>& unitSkills) {
    return unitSkills.Find([&unit](const ArmyUnitSkill& skill) {
        return skill.Config()->BaseID() == unit.BaseID() && skill.Level() >= unit.Level();
    });
}

// Gives the player the skill of each unit level whose prerequisites are met, going upwards and
// keeping the highest. If levels 1 to 3 all qualify, 2 replaces 1 and then 3 replaces 2. A level
// that does not qualify is passed over without ending the climb, so a higher one can still be
// unlocked and then covers it too.
void UnlockUnits(const Config& config, Player& player) {
    auto& unitSkills = player.ArmyUnitSkills();
    for (const auto& [id, master] : config.ArmyUnits)
        for (std::int32_t level = 1; level <= master->IndexRange().second; ++level) {
            const auto& unit = config.GetArmyUnit(ConfigUtils::GetSpecificLevel(id, level));
            const auto skill = std::make_shared<ArmyUnitSkill>(unit);
            // The test for unlocked levels is needed for more than speed: without it, a player
            // with level 3 would have that skill removed below and replaced by level 1.
            if (IsUnitUnlocked(*unit, unitSkills) || !UpgradeOps::HasAllPrerequisities(*skill, player)) continue;
            // Removing the lower skill first keeps a single skill for each unit.
            unitSkills.RemoveAll(
                [&](const ArmyUnitSkill& lower) { return lower.Config()->BaseID() == unit->BaseID(); });
            unitSkills.Add(skill);
        }
}

// The configuration answers whatever an id says: "u_a.0", "u_a.-5" and "u_a" would cost nothing.
bool Exists(const Config& config, const ArmyUnits& units) {
    // Rebuilding the id from the level that was read from it must give the same id again, so that
    // each level has one accepted spelling. The last check then asks whether the configuration
    // really has that unit.
    const std::int32_t level = units.Config()->Level();
    return level > 0 && units.ConfigId() == ConfigUtils::GetSpecificLevel(units.ConfigId(), level) &&
           config.HasArmyUnit(units.ConfigId());
}

// Tells whether no army is being worked on in the structure. An unknown structure counts as idle,
// so callers that need it to exist have to check that themselves, as the tests for orders do.
bool IsUnitStructureIdle(const Player& player, const Guid& structureId) {
    const Structure* const structure = player.GetStructureWithGuid(structureId);
    if (!structure) return true;
    // Hospitals share a single healed army, so it keeps each of them busy, whichever structure the
    // army names.
    if (structure->Config()->RootID == Strings::STRUCTURE_HOSPITAL_ROOT_ID && player.GetHealedArmy()) return false;
    return !player.Armies().Find([&](const PlayerArmy& army) { return army.StructureId() == structureId; });
}

// One built hospital that is not being upgraded is enough, even if all the others are.
bool IsAnyHospitalAvailable(const Player& player) {
    return player.Structures().Find(
        [](const Structure& structure) { return IsHospital(structure) && !structure.IsUpgradeInProgress(); });
}

// ---- orders ----

Status TestBuildUnits(const GameState& gameState, const Config& config, const Player& player, const UnitList& units,
                      const Guid& structureId, std::optional<std::int32_t> getNowMaxHC) {
    // The order of the checks decides which status the player sees when several things are wrong.
    // The structure has to be found before it is used, and the unit has to be known before it is
    // priced.
    const Structure* const structure = player.GetStructureWithGuid(structureId);
    if (!structure) return Status::INTERNAL_ERROR;
    if (structure->Level() == 0) return Status::STRUCTURE_IS_NOT_BUILT;
    if (!IsUnitStructureIdle(player, structureId)) return Status::STRUCTURE_IS_BUSY;
    // Any finishing time other than 0 blocks the order, even one that has already passed.
    if (structure->UpgradeFinishedAt() != 0) return Status::STRUCTURE_IS_BEING_UPGRADED;

    // Exactly one stack is taken, and the count is checked before the first element is read.
    // Amounts of zero or less are turned away before they can shape a cost.
    if (units.Count() != 1 || units[0].Amount() <= 0) return Status::INVALID_UNIT_LIST;
    const ArmyUnits& stack = units[0];
    if (!Trains(*structure, stack)) return Status::WRONG_UNIT_CLASS;
    if (!Exists(config, stack) || !IsUnitUnlocked(*stack.Config(), player.ArmyUnitSkills()))
        return Status::CANT_BUILD_UNITS;

    // A maximum in hard currency means that the player wants the units at once, so that price is
    // tested instead of the one in resources.
    const ImmutableItemCollection cost = getNowMaxHC ? UnitsBuildGetNowCost(config, player, stack, structureId)
                                                     : UnitsBuildCost(config, player, stack, structureId);
    if (!CanPay(player, cost, getNowMaxHC)) return Status::CANT_AFFORD_UNITS;
    if (!HasRoomFor(gameState, config, player, stack.Amount())) return Status::MAX_UNITS_EXCEEDED;
    // An order may be as large as the limit: with a limit of 100, 100 units pass and 101 do not.
    if (UnitBuildLimit(config, player, structureId) < stack.Amount()) return Status::UNIT_BUILD_LIMIT_EXCEEDED;
    return Status::OK;
}

Status TestHealUnits(const GameState& gameState, const Config& config, const Player& player, const UnitList& units,
                     std::optional<std::int32_t> getNowMaxHC) {
    if (ArmyExt::CountUnits(units) <= 0) return Status::INVALID_UNIT_LIST;
    const PlayerArmy* const hospitalized = player.GetHospitalizedArmy();
    // The units asked for must be among the wounded, which also keeps unknown units from being
    // priced.
    if (!hospitalized || !ArmyExt::HasUnits(hospitalized->Units(), units)) return Status::CANT_HEAL_UNITS;

    const ImmutableItemCollection cost =
        getNowMaxHC ? UnitsHealGetNowCost(config, player, units) : UnitsHealCost(config, player, units);
    if (!CanPay(player, cost, getNowMaxHC)) return Status::CANT_AFFORD_UNITS;
    if (!HasRoomFor(gameState, config, player, 0)) return Status::MAX_UNITS_EXCEEDED;  // they are counted already
    // Only one healing can be under way, and this holds for an order in hard currency as well.
    if (player.GetHealedArmy()) return Status::STRUCTURE_IS_BUSY;
    return IsAnyHospitalAvailable(player) ? Status::OK : Status::STRUCTURE_IS_NOT_AVAILABLE;
}

Status TestPromoteUnits(const GameState& gameState, const Config& config, const Player& player, const UnitList& units,
                        const Guid& structureId, std::optional<std::int32_t> getNowMaxHC) {
    // Checked before the structure here, so a malformed list is reported first even if the
    // structure is missing.
    if (units.Count() != 1 || units[0].Amount() <= 0) return Status::INVALID_UNIT_LIST;
    const ArmyUnits& stack = units[0];
    const Structure* const structure = player.GetStructureWithGuid(structureId);
    if (!structure) return Status::INTERNAL_ERROR;
    if (structure->Level() == 0) return Status::STRUCTURE_IS_NOT_BUILT;
    if (!Trains(*structure, stack)) return Status::WRONG_UNIT_CLASS;
    const PlayerArmy* const home = player.GetBaseArmy();
    // Only units in the base army can be promoted. This also settles that the player really owns
    // such units before they are priced.
    if (!home || !ArmyExt::HasUnits(home->Units(), stack)) return Status::CANT_PROMOTE_UNITS;

    const ImmutableItemCollection cost = getNowMaxHC ? UnitsPromoteGetNowCost(config, player, units, structureId)
                                                     : UnitsPromoteCost(config, player, units, structureId);
    if (!CanPay(player, cost, getNowMaxHC)) return Status::CANT_AFFORD_UNITS;
    if (!HasRoomFor(gameState, config, player, stack.Amount())) return Status::MAX_UNITS_EXCEEDED;
    if (!IsUnitStructureIdle(player, structureId)) return Status::STRUCTURE_IS_BUSY;
    if (structure->UpgradeFinishedAt() != 0) return Status::STRUCTURE_IS_BEING_UPGRADED;
    // The promotion limit is reported with the same status as the build limit.
    if (UnitPromoteLimit(config, player, structureId) < stack.Amount()) return Status::UNIT_BUILD_LIMIT_EXCEEDED;
    const bool isNextLevelUnlocked =
        player.GetArmyUnitSkillWithConfigId(ConfigUtils::GetNextLevel(stack.ConfigId())) != nullptr;
    return isNextLevelUnlocked ? Status::OK : Status::CANT_PROMOTE_UNITS;
}

Status TestDismissUnits(const Player& player, const UnitList& units, const Map& map, bool fromHospital) {
    // Units can be dismissed only while the base is on the map and not in combat. The list is then
    // compared with everything that may go: the units at home, unless fromHospital is set, and the
    // wounded who are not being treated. With 10 at home and 5 such wounded of one kind, 15 can be
    // dismissed, but only 5 with fromHospital.
    if (ArmyExt::CountUnits(units) <= 0) return Status::INVALID_UNIT_LIST;
    const POI* const base = map.TryGetPOI(player.BaseHexPos());
    if (!base) return Status::INVALID_POI;
    if (base->CombatId()) return Status::POI_UNDER_COMBAT;

    UnitList available;
    const PlayerArmy* const home = player.GetBaseArmy();
    if (home && !fromHospital) ArmyUnits::CombineInPlace(available, home->Units());
    if (const PlayerArmy* const hospitalized = player.GetHospitalizedArmy()) {
        // The wounded are cloned because the subtraction below changes the list, and a test must
        // leave the player's armies as they are.
        UnitList wounded = ArmyUnits::DeepClone(hospitalized->Units());
        if (const PlayerArmy* const healed = player.GetHealedArmy()) {
            UnitList inTreatment = ArmyUnits::DeepClone(healed->Units());
            // Units in treatment are still part of the hospitalized army, so they are taken off:
            // of 8 wounded with 3 being healed, 5 remain.
            ArmyExt::TrySubtract(wounded, inTreatment);
        }
        ArmyUnits::CombineInPlace(available, wounded);
    }
    return ArmyExt::HasUnits(available, units) ? Status::OK : Status::CANT_DISMISS_UNITS;
}

ImmutableItemCollection UnitsBuildCost(const Config& config, const Player& player, const UnitList& units,
                                       const Guid& structureId, std::optional<std::int32_t> atLevel) {
    return Cost(Building, config, player, units, structureId, atLevel);
}
ImmutableItemCollection UnitsBuildCost(const Config& config, const Player& player, const ArmyUnits& units,
                                       const Guid& structureId, std::optional<std::int32_t> atLevel) {
    return Cost(Building, config, player, units, structureId, atLevel);
}
// Takes no structure because healing belongs to the hospitals as a whole; the structure for the
// formula is looked up.
ImmutableItemCollection UnitsHealCost(const Config& config, const Player& player, const UnitList& units,
                                      std::optional<std::int32_t> atLevel) {
    return Cost(Healing, config, player, units, HealingStructure(config, player), atLevel);
}
ImmutableItemCollection UnitsPromoteCost(const Config& config, const Player& player, const UnitList& units,
                                         const Guid& structureId, std::optional<std::int32_t> atLevel) {
    return Cost(Promoting, config, player, units, structureId, atLevel);
}
// Paid per unit as configured, with no skill, boost or structure changing it.
ImmutableItemCollection UnitsRefund(const UnitList& units) { return Total(units, &ConfigArmyUnit::Refund); }

// These times are effort, the seconds at speed 1. UnitsEffortComplete turns them into the time the
// player really waits.
Duration UnitsBuildTime(const UnitList& units) { return Time(Building, units); }
Duration UnitsBuildTime(const ArmyUnits& units) { return Time(Building, units); }
Duration UnitsHealTime(const UnitList& units) { return Time(Healing, units); }
Duration UnitsHealTime(const ArmyUnits& units) { return Time(Healing, units); }
Duration UnitsPromoteTime(const UnitList& units) { return Time(Promoting, units); }
Duration UnitsPromoteTime(const ArmyUnits& units) { return Time(Promoting, units); }

ImmutableItemCollection UnitsBuildGetNowCost(const Config& config, const Player& player, const UnitList& units,
                                             const Guid& structureId) {
    return GetNowCost(Building, config, player, units, structureId);
}
ImmutableItemCollection UnitsBuildGetNowCost(const Config& config, const Player& player, const ArmyUnits& units,
                                             const Guid& structureId) {
    return GetNowCost(Building, config, player, units, structureId);
}
ImmutableItemCollection UnitsHealGetNowCost(const Config& config, const Player& player, const UnitList& units) {
    return GetNowCost(Healing, config, player, units, HealingStructure(config, player));
}
ImmutableItemCollection UnitsPromoteGetNowCost(const Config& config, const Player& player, const UnitList& units,
                                               const Guid& structureId) {
    return GetNowCost(Promoting, config, player, units, structureId);
}

// ---- the work on an army ----

Duration UnitsEffortComplete(const Config& config, const Player& player, CapabilityEffect speed,
                             std::optional<Guid> structureId, Duration effort, TimePoint now) {
    // The opposite direction of RemainingEffort: effort goes in and seconds from now come out. At
    // a steady speed of 2, an effort of 100 takes 50 seconds.
    return Duration::FromVal(CapabilityOps::SecondsForWork(config, player, speed, structureId,
                                                           static_cast<std::int64_t>(effort.Value),
                                                           static_cast<std::int64_t>(now.Value)));
}

Duration EffortTimeLeft(const PlayerArmy& army, TimePoint now) {
    // An end that has passed gives zero rather than a negative time.
    return army.Effort() ? TimeExt::DeltaOrZero(army.EffortEnded(), now) : Duration::Zero;
}

float ProgressRatio(const PlayerArmy& army, TimePoint now) {
    if (!army.Effort()) return 0;
    const Duration whole = army.EffortTime().value_or(Duration::Zero);
    // Work that takes no time is complete, and the division below needs a whole other than zero.
    if (whole == Duration::Zero) return 1;
    const double left = static_cast<double>(EffortTimeLeft(army, now).Value) / static_cast<double>(whole.Value);
    // With 50 of 200 seconds left the ratio is 0.75. The clamp covers a time left that is longer
    // than the whole.
    return std::clamp(1 - static_cast<float>(left), 0.0F, 1.0F);
}

Status TestCollectUnits(const PlayerArmy& army, TimePoint now) {
    const bool isWorkedOn = SpeedEffect(army.Type()).has_value();
    // Work that ends exactly now is ready, and so is an army that has no end set.
    const bool isUnderWay = army.EffortEnded() && *army.EffortEnded() > now;
    return isWorkedOn && !isUnderWay ? Status::OK : Status::UNITS_NOT_READY;
}

void UpdateUnitsEffort(PlayerArmy& army, const Config& config, const Player& player, Duration skippedTime,
                       TimePoint now) {
    const std::optional<CapabilityEffect> speed = SpeedEffect(army.Type());
    if (!speed) return;
    // Both results are worked out before anything is set, because they need the old effort, start
    // and end. Setting the start first would make the elapsed time zero and lose the progress.
    const Duration effort = RemainingEffort(army, config, player, *speed, skippedTime, now);
    const Duration time = UnitsEffortComplete(config, player, *speed, army.StructureId(), effort, now);
    // The work starts afresh from now with what is left. If 20 of the effort remain at a steady
    // speed of 2, the new end is 10 seconds away.
    army.SetEffort(effort);
    army.SetEffortStarted(now);
    army.SetEffortEnded(now + time);
}

// ---- skipping time ----

ItemType SkipTimeItemType(PlayerArmyType armyType) {
    // Gives the item type that only this kind of work accepts, next to the general time skips that
    // TimeSkip allows for all work. Any type other than healed or promoted falls through to the
    // item for building.
    if (armyType == PlayerArmyType::Healed) return ItemType::HealUnitsTimeSkip;
    if (armyType == PlayerArmyType::Promoted) return ItemType::PromoteUnitsTimeSkip;
    return ItemType::BuildUnitsTimeSkip;
}

// Time left is measured at the given moment, so the test, the cost and the amount agree only if
// they are asked with the same now.
Status TestSkipTime(const Config& config, const Player& player, const PlayerArmy& army, const TimeSkip& skip,
                    TimePoint now) {
    return skip.Test(config, player, SkipTimeItemType(army.Type()), SecondsLeft(army, now));
}
ImmutableItemCollection SkipTimeCost(const Config& config, const PlayerArmy& army, const TimeSkip& skip,
                                     TimePoint now) {
    return skip.Cost(config, SecondsLeft(army, now));
}
// The result may exceed the time left; RemainingEffort treats such a surplus as finished work when
// the army has an end.
std::uint64_t SkipTimeAmount(const Config& config, const PlayerArmy& army, const TimeSkip& skip, TimePoint now) {
    return skip.Seconds(config, SecondsLeft(army, now));
}

}  // namespace Korrin::Engine::Core::UnitOps
