// The units that a player keeps at home: building, healing, promoting and dismissing them.
//
// An order is a list of unit stacks, and its records are resolved. Stacks come from outside: the Test operations refuse
// whatever is repeated, negative or not the player's. They change nothing, and the rest assumes that they answered OK.
//
// The units of an order wait in an army of their own until the work on them, its effort, is done. Work is counted in
// seconds at base speed.
#pragma once
#include <cstdint>
#include <optional>

#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

class ArmyUnitSkill;
class Config;
class GameState;
class Map;
class Player;
class PlayerArmy;
enum class CapabilityEffect : std::int32_t;
enum class ItemType : std::int32_t;
enum class PlayerArmyType : std::int32_t;
struct ConfigArmyUnit;
struct TimeSkip;

namespace UnitOps {

// ---- limits; `atLevel` asks for another level than the structure's own ----
std::int32_t HospitalLimit(const Config& config, const Player& player, std::optional<std::int32_t> atLevel = {});
std::int32_t UnitBuildLimit(const Config& config, const Player& player, const Guid& structureId,
                            std::optional<std::int32_t> atLevel = {});
std::int32_t UnitPromoteLimit(const Config& config, const Player& player, const Guid& structureId,
                              std::optional<std::int32_t> atLevel = {});
// A unit skill unlocks its own level and all below it.
bool IsUnitUnlocked(const ConfigArmyUnit& unit, const ObjectModel::EntityList<ArmyUnitSkill>& unitSkills);
// Whoever has what a unit asks for can train it from now on.
void UnlockUnits(const Config& config, Player& player);
// Whether there are units of this kind at this level. Ids come from outside.
bool Exists(const Config& config, const ArmyUnits& units);
// Whether the structure could work on units now, upgrades aside. True for a structure that the player does not have.
bool IsUnitStructureIdle(const Player& player, const Guid& structureId);
bool IsAnyHospitalAvailable(const Player& player);  // built and not being upgraded

// ---- orders ----
// `getNowMaxHC` asks for the order to be finished at once, for at most so much hard currency.
Status TestBuildUnits(const GameState& gameState, const Config& config, const Player& player, const UnitList& units,
                      const Guid& structureId, std::optional<std::int32_t> getNowMaxHC);
Status TestHealUnits(const GameState& gameState, const Config& config, const Player& player, const UnitList& units,
                     std::optional<std::int32_t> getNowMaxHC);
Status TestPromoteUnits(const GameState& gameState, const Config& config, const Player& player, const UnitList& units,
                        const Guid& structureId, std::optional<std::int32_t> getNowMaxHC);
// Out of the hospital, or out of base army and hospital together. Who is being healed can't go, or would be refunded
// and come back all the same.
Status TestDismissUnits(const Player& player, const UnitList& units, const Map& map, bool fromHospital);

ImmutableItemCollection UnitsBuildCost(const Config& config, const Player& player, const UnitList& units,
                                       const Guid& structureId, std::optional<std::int32_t> atLevel = {});
ImmutableItemCollection UnitsBuildCost(const Config& config, const Player& player, const ArmyUnits& units,
                                       const Guid& structureId, std::optional<std::int32_t> atLevel = {});
ImmutableItemCollection UnitsHealCost(const Config& config, const Player& player, const UnitList& units,
                                      std::optional<std::int32_t> atLevel = {});
ImmutableItemCollection UnitsPromoteCost(const Config& config, const Player& player, const UnitList& units,
                                         const Guid& structureId, std::optional<std::int32_t> atLevel = {});
ImmutableItemCollection UnitsRefund(const UnitList& units);  // for dismissing them

// The work, which is the time that the order takes without skills and boosts.
Duration UnitsBuildTime(const UnitList& units);
Duration UnitsBuildTime(const ArmyUnits& units);
Duration UnitsHealTime(const UnitList& units);
Duration UnitsHealTime(const ArmyUnits& units);
Duration UnitsPromoteTime(const UnitList& units);
Duration UnitsPromoteTime(const ArmyUnits& units);

// The hard currency for an order that is finished at once: at least one, unless it has no units.
ImmutableItemCollection UnitsBuildGetNowCost(const Config& config, const Player& player, const UnitList& units,
                                             const Guid& structureId);
ImmutableItemCollection UnitsBuildGetNowCost(const Config& config, const Player& player, const ArmyUnits& units,
                                             const Guid& structureId);
ImmutableItemCollection UnitsHealGetNowCost(const Config& config, const Player& player, const UnitList& units);
ImmutableItemCollection UnitsPromoteGetNowCost(const Config& config, const Player& player, const UnitList& units,
                                               const Guid& structureId);

// ---- the work on an army ----
// How long so much work takes from now on, at the speed of an effect such as UnitBuildSpeed, boosts included.
Duration UnitsEffortComplete(const Config& config, const Player& player, CapabilityEffect speed,
                             std::optional<Guid> structureId, Duration effort, TimePoint now);
Duration EffortTimeLeft(const PlayerArmy& army, TimePoint now);
float ProgressRatio(const PlayerArmy& army, TimePoint now);  // 0 to 1, and 0 without work
// UNITS_NOT_READY until the work is done, and for armies that are not worked on.
Status TestCollectUnits(const PlayerArmy& army, TimePoint now);
// Counts the work done so far and works out anew when it ends, after time was skipped and whenever a boost begins or
// ends: UpgradeOps::UpdateUpgradeTime says when exactly. Skipping all the time that is left ends it. Raises
// InvalidOperation for work without a start.
void UpdateUnitsEffort(PlayerArmy& army, const Config& config, const Player& player, Duration skippedTime,
                       TimePoint now);

// ---- skipping time ----
ItemType SkipTimeItemType(PlayerArmyType armyType);  // the type of the items that skip this kind of work only
Status TestSkipTime(const Config& config, const Player& player, const PlayerArmy& army, const TimeSkip& skip,
                    TimePoint now);
ImmutableItemCollection SkipTimeCost(const Config& config, const PlayerArmy& army, const TimeSkip& skip, TimePoint now);
std::uint64_t SkipTimeAmount(const Config& config, const PlayerArmy& army, const TimeSkip& skip, TimePoint now);

}  // namespace UnitOps

}  // namespace Korrin::Engine::Core
