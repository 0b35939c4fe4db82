// Upgrades: raising a structure, a skill or a unit skill to its next level.
//
// Upgrade starts one, CollectUpgrade ends it once its time is over; GetNow does both at once for hard currency. These,
// SkipTime and UpdateUpgradeTime are for the server's commands: they check nothing and take no price. The commands run
// the matching Test operation first, and take what it asked for.
//
// Times are whole seconds, `now` counts from 1970.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/values/Status.h"

namespace Korrin::Engine::Core {

class Config;
class IUpgradable;
class Player;
class Structure;
struct ConfigStructure;
struct TimeSkip;

namespace UpgradeOps {

// ---- levels and what they need ----
bool AtMaxLevel(const IUpgradable& upgradable);
std::vector<std::string> GetPrereqs(const IUpgradable& upgradable);
// Whether the player has reached a level, given as "b_town_hall.3", with any structure, skill or unit skill of its
// kind.
bool HasPrereq(const Player& player, std::string_view prereq);
bool HasAllPrerequisities(const IUpgradable& upgradable, const Player& player);
// What counts for a prerequisite: the highest of its kind. Null when the player has none.
const IUpgradable* GetUpgradable(const Player& player, std::string_view prereq);
// There is a next level and its prerequisites are met.
bool CanTheoreticallyUpgrade(const IUpgradable& upgradable, const Player& player);
// The structures that the next level unlocks: the lowest level of each kind that names it as a prerequisite.
std::vector<std::shared_ptr<const ConfigStructure>> GetUnlocks(const IUpgradable& upgradable, const Config& config);

// ---- cost ----
ImmutableItemCollection UpgradeCost(const IUpgradable& upgradable);
bool CanAffordUpgrade(const IUpgradable& upgradable, const Player& player);
// The hard currency for the next level at once. Empty when neither time nor cost is due, else at least one.
ImmutableItemCollection GetNowCost(const IUpgradable& upgradable, const Config& config, const Player& player,
                                   std::int64_t now);

// ---- time ----
// How long an upgrade with so much work takes from now on, boosts included.
std::int64_t UpgradeTime(const IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t effort,
                         std::int64_t now);
std::int64_t UpgradeTimeLeft(const IUpgradable& upgradable, std::int64_t now);  // 0 when not upgrading
bool IsUpgradeFinished(const IUpgradable& upgradable, std::int64_t now);        // it can be collected
float UpgradeProgressRatio(const IUpgradable& upgradable, std::int64_t now);    // 0 to 1, and 0 when not upgrading
std::int64_t GetFreeTimeSkipAmount(const IUpgradable& upgradable, const Config& config, const Player& player);
std::int64_t UpgradeTimeLeftWithFreeTimeSkip(const IUpgradable& upgradable, const Config& config, const Player& player,
                                             std::int64_t now);

// ---- upgrades at the same time; those that wait to be collected count ----
std::int32_t NumStructureUpgradesInProgress(const Player& player);
std::int32_t NumSkillUpgradesInProgress(const Player& player);
std::int32_t NumArmyUnitSkillUpgradesInProgress(const Player& player);
std::vector<const Structure*> GetUpgradeInProgressStructures(const Player& player);
std::int32_t MaxSimultaneousStructureUpgrades(const Config& config, const Player& player);
std::int32_t MaxSimultaneousSkillUpgrades(const Config& config, const Player& player);
std::int32_t MaxSimultaneousArmyUnitSkillUpgrades(const Config& config, const Player& player);

// ---- upgrading ----
Status TestUpgrade(const IUpgradable& upgradable, const Config& config, const Player& player);
void Upgrade(IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t now);
Status TestCollectUpgrade(const IUpgradable& upgradable, std::int64_t now);
void CollectUpgrade(IUpgradable& upgradable, const Config& config);
// `maxHC` is the most hard currency that the player accepted. Without it the price does not matter.
Status TestGetNow(const IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t now,
                  std::optional<std::int32_t> maxHC);
void GetNow(IUpgradable& upgradable, const Config& config);

// ---- skipping time ----
std::string_view SkipTimeItem(const IUpgradable& upgradable);  // the item that skips this kind of upgrade only
Status TestSkipTime(const IUpgradable& upgradable, const Config& config, const Player& player, const TimeSkip& skip,
                    std::int64_t now);
ImmutableItemCollection SkipTimeCost(const IUpgradable& upgradable, const Config& config, const Player& player,
                                     const TimeSkip& skip, std::int64_t now);
// Where all the time that is left is skipped, it leaves out the part that is free. Nobody pays for that one: the
// command skips it as well.
std::uint64_t SkipTimeAmount(const IUpgradable& upgradable, const Config& config, const Player& player,
                             const TimeSkip& skip, std::int64_t now);
// Any number of seconds may be skipped: the upgrade stays in progress until it is collected.
void SkipTime(IUpgradable& upgradable, std::uint64_t amountSeconds);
// Counts the work done so far and works out anew when the upgrade ends. Answers whether anything changed.
//
// All the time since the last call, or since the start, counts at the speed of back then. So it is called in the very
// second in which a boost begins or ends, and before a boost that has ended is removed. What is finished stays so.
bool UpdateUpgradeTime(IUpgradable& upgradable, const Config& config, const Player& player, std::int64_t skippedTime,
                       std::int64_t now);

}  // namespace UpgradeOps

}  // namespace Korrin::Engine::Core
