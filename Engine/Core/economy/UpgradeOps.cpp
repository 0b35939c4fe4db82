/*
 * Runs the upgrades of structures, skills and army unit skills through one interface, with a table
 * for what differs between the kinds. A running upgrade is held as four times: the whole duration,
 * the work still to do, the moment from which that work counts, and the end. Upgrade sets them,
 * UpdateUpgradeTime and SkipTime move them, and CollectUpgrade or GetNow raises the level and
 * clears them. The Test functions decide whether a step is allowed, and the functions that carry
 * it out rely on that and take no payment. Limits, speeds and free time come from the player's
 * capabilities, so they are computed when asked for.
 */
#include "Engine/Core/economy/UpgradeOps.h"

#include <algorithm>
#include <array>
#include <limits>

#include "Base/Numbers.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Engine::Core::UpgradeOps {
namespace {

// What differs between kinds: the effect that turns work into time and back, the effect that
// limits how many run at once, and the item made for skipping this kind.
struct KindRules {
    CapabilityEffect Speed;
    CapabilityEffect MaxSimultaneous;
    std::string_view SkipTimeItem;
};
// RulesOf uses the number of the kind as index, so the rows must stand in the order of
// UpgradableKind. A new kind needs a row here and a larger size.
constexpr std::array<KindRules, 3> rulesByKind{{
    {CapabilityEffect::StructureUpgradeSpeed, CapabilityEffect::MaxSimultaneousStructureUpgrades,
     Strings::ITEM_TIME_SKIP_STRUCTURE_UPGRADE},
    {CapabilityEffect::SkillUpgradeSpeed, CapabilityEffect::MaxSimultaneousSkillUpgrades,
     Strings::ITEM_TIME_SKIP_SKILL_UPGRADE},
    {CapabilityEffect::ArmyUnitSkillUpgradeSpeed, CapabilityEffect::MaxSimultaneousArmyUnitSkillUpgrades,
     Strings::ITEM_TIME_SKIP_ARMYUNITSKILL_UPGRADE},
}};
const KindRules& RulesOf(UpgradableKind kind) { return rulesByKind[static_cast<std::size_t>(kind)]; }

// The lambda takes the common interface, so one template serves the three lists. An upgrade whose
// time is up counts until it is collected and keeps its place occupied.
template <class Upgradables>
std::int32_t CountInProgress(const Upgradables& upgradables) {
    return static_cast<std::int32_t>(
        std::ranges::count_if(upgradables, [](const IUpgradable& each) { return each.IsUpgradeInProgress(); }));
}
std::int32_t CountInProgress(const Player& player, UpgradableKind kind) {
    switch (kind) {
        case UpgradableKind::Structure:
            return CountInProgress(player.Structures());
        case UpgradableKind::Skill:
            return CountInProgress(player.Skills());
        case UpgradableKind::ArmyUnitSkill:
            return CountInProgress(player.ArmyUnitSkills());
    }
    return 0;
}

// The limit may depend on a structure, so the one that matters for this effect is looked up first
// and passed along.
std::int32_t MaxSimultaneous(const Config& config, const Player& player, UpgradableKind kind) {
    const CapabilityEffect effect = RulesOf(kind).MaxSimultaneous;
    return CapabilityOps::GetCapabilityIntValue(
        config, player, effect, {.Structure = PlayerOps::GetStructureForCapability(config, player, effect)});
}

// Skills are not held up by units. The order of the conditions matters: the cast is valid only
// once the kind is known to be a structure.
bool IsWorkingOnUnits(const IUpgradable& upgradable, const Player& player) {
    return upgradable.Kind() == UpgradableKind::Structure &&
           StructureOps::DoesStructureProvideWork(upgradable.ConfigId()) &&
           !UnitOps::IsUnitStructureIdle(player, static_cast<const Structure&>(upgradable).Id());
}

// Whatever is neither a structure nor a skill is looked up among the army units, which serve as
// records of unit skills.
UpgradableRecord GetRecord(const Config& config, UpgradableKind kind, std::string_view id) {
    if (kind == UpgradableKind::Structure) return config.GetStructure(id);
    if (kind == UpgradableKind::Skill) return config.GetSkill(id);
    return config.GetArmyUnit(id);
}

// All of it counts at the speed that was valid when it started.
std::int64_t RemainingEffort(const IUpgradable& upgradable, const Config& config, const Player& player,
                             std::int64_t skippedTime, std::int64_t now) {
    // Skipping at least the time that is left ends the work without asking the formula, whose
    // rounding could leave a rest. It also keeps huge skips out of the sum below.
    if (skippedTime >= UpgradeTimeLeft(upgradable, now)) return 0;
    const CapabilityEffect speed = RulesOf(upgradable.Kind()).Speed;
    const std::int64_t start = upgradable.UpgradeStart();
    // The second formula of the speed effect goes the other way and turns seconds into work done.
    // Skipped time counts like time that has passed: 250 seconds since the start and 500 skipped
    // give $SECONDS = 750.
    const std::int64_t done = CapabilityOps::GetCapabilityAuxAsInt(
        config, player, speed,
        {.Structure = PlayerOps::GetStructureForCapability(config, player, speed), .Time = start},
        CapabilityOps::CapabilityAux::Aux1, {{"$SECONDS", skippedTime + now - start}});
    // The formula may count slightly more than there was to do, and work must not become negative.
    return std::max<std::int64_t>(0, upgradable.UpgradeEffort() - done);
}

// Id and record change together, and clearing the times is what ends the upgrade. The level is not
// checked, so callers must have made sure that there is a next one.
void UpgradeToNextLevel(IUpgradable& upgradable, const Config& config) {
    const std::string id = ConfigUtils::GetNextLevel(upgradable.ConfigId());
    upgradable.SetConfig(id, GetRecord(config, upgradable.Kind(), id));
    upgradable.SetTimes({});
}

}  // namespace

// ---- levels and what they need ----

bool AtMaxLevel(const IUpgradable& upgradable) {
    // A level above the range counts as the highest too, so it can't be raised further.
    return ConfigUtils::GetLevel(upgradable.ConfigId()) >= upgradable.ConfigIndexRange().second;
}

// The entries are copied into strings, so the result does not depend on the list they were read
// from.
std::vector<std::string> GetPrereqs(const IUpgradable& upgradable) {
    const IdList prereqs(upgradable.Prereqs());
    return {prereqs.begin(), prereqs.end()};
}

// The level in the id is a minimum: a prerequisite at level 3 is met by level 5. GetUpgradable
// ignores that level and returns the highest one the player has, or null if there is none, which
// counts as missing.
bool HasPrereq(const Player& player, std::string_view prereq) {
    const IUpgradable* const reached = GetUpgradable(player, prereq);
    return reached && reached->Level() >= ConfigUtils::GetLevel(prereq);
}

bool HasAllPrerequisities(const IUpgradable& upgradable, const Player& player) {
    return std::ranges::all_of(IdList(upgradable.Prereqs()), [&player](std::string_view prereq) {
        // An empty entry asks for nothing and must not block the upgrade.
        return prereq.empty() || HasPrereq(player, prereq);
    });
}

const IUpgradable* GetUpgradable(const Player& player, std::string_view prereq) {
    const std::string_view baseId = ConfigUtils::GetBaseID(prereq);
    if (prereq.starts_with(Strings::CONFIG_STRUCTURE_PREFIX)) {
        // Any producer of a resource stands for all of them, and so does any hospital.
        const Structure* const structure = player.GetHighestLevelStructureWithConfigBaseId(baseId);
        // The root id is tried only if the player has no structure with the base id itself.
        return structure ? structure : player.GetHighestLevelStructureWithRootId(StructureOps::GetRootId(prereq));
    }
    if (prereq.starts_with(Strings::CONFIG_SKILL_PREFIX)) return player.GetHighestLevelSkillWithConfigBaseId(baseId);
    if (prereq.starts_with(Strings::CONFIG_ARMYUNITSKILL_PREFIX))
        return player.GetHighestlevelArmyUnitSkillWithConfigBaseId(baseId);
    // An id without a known prefix can't be reached, so HasPrereq reports it as missing.
    return nullptr;
}

// Looks at level and prerequisites only. Cost, the limit of simultaneous upgrades and a busy
// structure are left to TestUpgrade.
bool CanTheoreticallyUpgrade(const IUpgradable& upgradable, const Player& player) {
    return !AtMaxLevel(upgradable) && HasAllPrerequisities(upgradable, player);
}

// Finds the structures that name the next level of this upgradable as a prerequisite, by going
// through each structure's levels from the lowest up.
std::vector<std::shared_ptr<const ConfigStructure>> GetUnlocks(const IUpgradable& upgradable, const Config& config) {
    const std::string next = ConfigUtils::GetNextLevel(upgradable.ConfigId());
    std::vector<std::shared_ptr<const ConfigStructure>> unlocks;
    for (const auto& [masterId, master] : config.Structures) {
        const auto [lowest, highest] = ConfigUtils::GetIndexRange(masterId);
        for (std::int32_t level = lowest; level <= highest; ++level) {
            const auto& structure = config.GetStructure(ConfigUtils::GetSpecificLevel(masterId, level));
            // The id must match with its level: whoever asks for level 3 is found when level 3 is
            // next, not at level 4.
            if (!IdList(structure->Prereqs).Contains(next)) continue;
            unlocks.push_back(structure);
            // The first level that asks for it is enough, so a structure appears once at most.
            break;
        }
    }
    return unlocks;
}

// ---- cost ----

ImmutableItemCollection UpgradeCost(const IUpgradable& upgradable) { return upgradable.DefaultUpgradeCost(); }

bool CanAffordUpgrade(const IUpgradable& upgradable, const Player& player) {
    return player.Inventory().Has(UpgradeCost(upgradable));
}

// The price of finishing at once: what is still to be paid in resources, and the time, both
// converted to hard currency.
ImmutableItemCollection GetNowCost(const IUpgradable& upgradable, const Config& config, const Player& player,
                                   std::int64_t now) {
    // What a running upgrade cost has been paid, but its time counts anew.
    const ImmutableItemCollection cost =
        upgradable.IsUpgradeInProgress() ? ImmutableItemCollection::Empty : UpgradeCost(upgradable);
    // Free time is taken off before the rest is priced. Of 400 seconds with 300 free, 100 are paid
    // for; of 200, none, and the maximum keeps the number from going below zero.
    const std::int64_t seconds =
        std::max<std::int64_t>(0, UpgradeTime(upgradable, config, player, upgradable.DefaultUpgradeTime(), now) -
                                      GetFreeTimeSkipAmount(upgradable, config, player));
    const ImmutableItemCollection price = ShopOps::RSSToHCCost(config, cost) + ShopOps::TimeToHCCost(config, seconds);
    // If the conversion yields nothing although time or resources are due, the price is one. It
    // stays empty only if neither is due.
    const bool isAnythingDue = seconds > 0 || !cost.IsEmpty();
    return price.IsEmpty() && isAnythingDue ? ShopOps::HardCurrency(1) : price;
}

// ---- time ----

std::int64_t UpgradeTime(const IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t effort,
                         std::int64_t now) {
    const CapabilityEffect speed = RulesOf(upgradable.Kind()).Speed;
    return CapabilityOps::SecondsForWork(config, player, speed,
                                         PlayerOps::GetStructureForCapability(config, player, speed), effort, now);
}

// Zero means both that no upgrade runs and that one is finished. IsUpgradeFinished tells the two
// apart.
std::int64_t UpgradeTimeLeft(const IUpgradable& upgradable, std::int64_t now) {
    if (!upgradable.IsUpgradeInProgress()) return 0;
    return std::max<std::int64_t>(0, upgradable.UpgradeFinishedAt() - now);
}

bool IsUpgradeFinished(const IUpgradable& upgradable, std::int64_t now) {
    return upgradable.IsUpgradeInProgress() && UpgradeTimeLeft(upgradable, now) == 0;
}

float UpgradeProgressRatio(const IUpgradable& upgradable, std::int64_t now) {
    if (!upgradable.IsUpgradeInProgress()) return 0;
    // An upgrade that takes no time is complete from the start, and the division below needs a
    // total other than zero.
    if (upgradable.UpgradeTime() == 0) return 1;
    const auto left = static_cast<float>(UpgradeTimeLeft(upgradable, now));
    // With 250 of 1000 seconds left this is 0.75. UpdateUpgradeTime can move the end but keeps the
    // total, so more than the total may be left: 1200 of 1000 would give -0.2 and becomes 0.
    return std::clamp(1 - left / static_cast<float>(upgradable.UpgradeTime()), 0.0F, 1.0F);
}

// Only structures have free time; for the other kinds the full time counts.
std::int64_t GetFreeTimeSkipAmount(const IUpgradable& upgradable, const Config& config, const Player& player) {
    if (upgradable.Kind() != UpgradableKind::Structure) return 0;
    return CapabilityOps::GetCapabilityIntValue(config, player, CapabilityEffect::FreeStructureTimeSkip);
}

// The end of the upgrade stays as it is. This is just the time that still has to be skipped or
// paid for.
std::int64_t UpgradeTimeLeftWithFreeTimeSkip(const IUpgradable& upgradable, const Config& config, const Player& player,
                                             std::int64_t now) {
    return std::max<std::int64_t>(0,
                                  UpgradeTimeLeft(upgradable, now) - GetFreeTimeSkipAmount(upgradable, config, player));
}

// ---- upgrades at the same time ----

std::int32_t NumStructureUpgradesInProgress(const Player& player) {
    return CountInProgress(player, UpgradableKind::Structure);
}
std::int32_t NumSkillUpgradesInProgress(const Player& player) { return CountInProgress(player, UpgradableKind::Skill); }
std::int32_t NumArmyUnitSkillUpgradesInProgress(const Player& player) {
    return CountInProgress(player, UpgradableKind::ArmyUnitSkill);
}

// The pointers lead into the player's own structures, so use them only while that list stays as it
// is.
std::vector<const Structure*> GetUpgradeInProgressStructures(const Player& player) {
    std::vector<const Structure*> structures;
    for (const Structure& structure : player.Structures())
        if (structure.IsUpgradeInProgress()) structures.push_back(&structure);
    return structures;
}

std::int32_t MaxSimultaneousStructureUpgrades(const Config& config, const Player& player) {
    return MaxSimultaneous(config, player, UpgradableKind::Structure);
}
std::int32_t MaxSimultaneousSkillUpgrades(const Config& config, const Player& player) {
    return MaxSimultaneous(config, player, UpgradableKind::Skill);
}
std::int32_t MaxSimultaneousArmyUnitSkillUpgrades(const Config& config, const Player& player) {
    return MaxSimultaneous(config, player, UpgradableKind::ArmyUnitSkill);
}

// ---- upgrading ----

Status TestUpgrade(const IUpgradable& upgradable, const Config& config, const Player& player) {
    const UpgradableKind kind = upgradable.Kind();
    // A player can hold several levels of a unit skill as entries of their own. If the next level
    // is there already, raising this one would make a second of the same.
    if (kind == UpgradableKind::ArmyUnitSkill &&
        player.GetArmyUnitSkillWithConfigId(ConfigUtils::GetNextLevel(upgradable.ConfigId())))
        return Status::UPGRADE_NOT_POSSIBLE;
    if (CountInProgress(player, kind) >= MaxSimultaneous(config, player, kind)) return Status::MAX_UPGRADES_IN_PROGRESS;
    if (IsWorkingOnUnits(upgradable, player)) return Status::STRUCTURE_IS_WORKING;
    if (!CanAffordUpgrade(upgradable, player)) return Status::CANT_AFFORD_UPGRADE;
    if (AtMaxLevel(upgradable)) return Status::CANT_BE_UPGRADED_FURTHER;
    if (!HasAllPrerequisities(upgradable, player)) return Status::UPGRADE_PREREQS_MISSING;
    return Status::OK;
}

// Sets all four times together. If the speed turns 1100 of work into 1000 seconds, the end is
// `now` + 1000. The work is kept besides the duration, so that the end can be worked out anew when
// the speed changes. The cost is for the caller to take.
void Upgrade(IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t now) {
    const std::int64_t effort = upgradable.DefaultUpgradeTime();
    const std::int64_t time = UpgradeTime(upgradable, config, player, effort, now);
    upgradable.SetTimes(
        {.UpgradeTime = time, .UpgradeEffort = effort, .UpgradeStart = now, .UpgradeFinishedAt = now + time});
}

// Tells an upgrade that still needs time from one that was not started.
Status TestCollectUpgrade(const IUpgradable& upgradable, std::int64_t now) {
    if (!upgradable.IsUpgradeInProgress()) return Status::NOT_BEING_UPGRADED;
    return IsUpgradeFinished(upgradable, now) ? Status::OK : Status::UPGRADE_NOT_FINISHED;
}

// Checks neither time nor level, so it must follow an OK from TestCollectUpgrade.
void CollectUpgrade(IUpgradable& upgradable, const Config& config) { UpgradeToNextLevel(upgradable, config); }

Status TestGetNow(const IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t now,
                  std::optional<std::int32_t> maxHC) {
    if (IsWorkingOnUnits(upgradable, player)) return Status::STRUCTURE_IS_WORKING;
    // Without a maximum the price is not looked at. With one, the price must fit both the maximum
    // and the inventory: at a price of 8, a maximum of 7 is refused however much the player has.
    if (maxHC) {
        const ImmutableItemCollection cost = GetNowCost(upgradable, config, player, now);
        if (!ShopOps::HardCurrency(*maxHC).Has(cost) || !player.Inventory().Has(cost))
            return Status::CANT_AFFORD_GETNOW;
    }
    // Comes after the price, so a running upgrade that is too expensive is reported as not
    // affordable.
    if (upgradable.IsUpgradeInProgress()) return Status::UPGRADE_NOT_FINISHED;
    if (AtMaxLevel(upgradable)) return Status::CANT_BE_UPGRADED_FURTHER;
    if (!HasAllPrerequisities(upgradable, player)) return Status::UPGRADE_PREREQS_MISSING;
    return Status::OK;
}

// Works like collecting, but without an upgrade that had been started. TestGetNow has to come
// first.
void GetNow(IUpgradable& upgradable, const Config& config) { UpgradeToNextLevel(upgradable, config); }

// ---- skipping time ----

std::string_view SkipTimeItem(const IUpgradable& upgradable) { return RulesOf(upgradable.Kind()).SkipTimeItem; }

Status TestSkipTime(const IUpgradable& upgradable, const Config& config, const Player& player, const TimeSkip& skip,
                    std::int64_t now) {
    if (!upgradable.IsUpgradeInProgress()) return Status::NOT_BEING_UPGRADED;
    // The items for structures skip the upgrades of skills and units too; those made for them skip none.
    return skip.Test(config, player, ItemType::StructureUpgradeTimeSkip,
                     UpgradeTimeLeftWithFreeTimeSkip(upgradable, config, player, now));
}

// Test, cost and amount use the same time left, with free time taken off, so that the seconds
// tested are the seconds paid for and skipped.
ImmutableItemCollection SkipTimeCost(const IUpgradable& upgradable, const Config& config, const Player& player,
                                     const TimeSkip& skip, std::int64_t now) {
    return skip.Cost(config, UpgradeTimeLeftWithFreeTimeSkip(upgradable, config, player, now));
}

std::uint64_t SkipTimeAmount(const IUpgradable& upgradable, const Config& config, const Player& player,
                             const TimeSkip& skip, std::int64_t now) {
    return skip.Seconds(config, UpgradeTimeLeftWithFreeTimeSkip(upgradable, config, player, now));
}

void SkipTime(IUpgradable& upgradable, std::uint64_t amountSeconds) {
    if (!upgradable.IsUpgradeInProgress()) return;
    // An amount above the signed range would turn negative in the cast and lengthen the upgrade,
    // so it is cut to the largest signed number first.
    const auto seconds =
        static_cast<std::int64_t>(std::min<std::uint64_t>(amountSeconds, std::numeric_limits<std::int64_t>::max()));
    upgradable.SetUpgradeEffort(std::max<std::int64_t>(0, upgradable.UpgradeEffort() - seconds));
    // The end is kept at 1 or later, so a huge skip can't bring it to zero, the value of cleared
    // times, or below.
    upgradable.SetUpgradeFinishedAt(std::max<std::int64_t>(1, upgradable.UpgradeFinishedAt() - seconds));
}

// Takes the work done so far off the effort and derives a new end from the rest at the speed valid
// now. Call it around each change of speed, because the stretch since the last start is counted at
// a single speed.
bool UpdateUpgradeTime(IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t skippedTime,
                       std::int64_t now) {
    if (!upgradable.IsUpgradeInProgress()) return false;
    const UpgradeTimes before = upgradable.Times();
    UpgradeTimes after = before;
    // Must be read while the upgradable still has its old start and end, which is why the new
    // times are gathered in a copy and set together.
    after.UpgradeEffort = RemainingEffort(upgradable, config, player, skippedTime, now);
    // The work up to now has been taken off, so counting has to begin here, or the next call would
    // take it off again. UpgradeTime keeps the original total for the progress ratio.
    after.UpgradeStart = now;
    after.UpgradeFinishedAt = now + UpgradeTime(upgradable, config, player, after.UpgradeEffort, now);
    upgradable.SetTimes(after);
    // A start that moved is not reported as a change on its own, since neither the remaining work
    // nor the end differs.
    return after.UpgradeEffort != before.UpgradeEffort || after.UpgradeFinishedAt != before.UpgradeFinishedAt;
}

}  // namespace Korrin::Engine::Core::UpgradeOps
