// The rules of armies: sending them out and back, mining, scouting, and what is asked about them.
//
// Test operations answer whether a player may do something and change nothing. What they are asked comes from outside.
// The operations that change an army belong to the server: they assume that the matching test answered OK.
//
// `item` is what the player uses for it; empty means none. `purchase`: it is bought in the item shop and used at once.
// Units are resolved.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Enum.h"
#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Core/values/TimePoint.h"
#include "ObjectModel/ChildEntityDictionary.h"

namespace Korrin::Engine::Core {

class ArmyBase;
class Combat;
class Config;
class GameState;
class OutArmy;
class POI;
class Player;
enum class OutArmyType : std::int32_t;
enum class UnitClass : std::int32_t;
struct ConfigArmyUnit;
struct ConfigItem;
struct ConfigMine;

namespace ArmyOps {

// ======== marches ========

// Scouts are equally fast whatever else is given. An army goes at the speed of the slowest among its units and its
// first hero, and has one.
Duration CalculateTravelTime(const Config& config, const Player& player, HexPos originHexPos, HexPos targetHexPos,
                             const UnitList& units, const HeroList& heroes, OutArmyType type);
float GetArmySpeed(const UnitList& units, const HeroList& heroes);
std::int32_t ArmyLoad(const ArmyBase& army, const Config& config, const Player& player);

// The point that armies and scouts may be sent to: a player's base, a mine or an outpost. Null when there is none.
const POI* FindArmyTarget(const GameState& gameState, HexPos position);
Status TestSendArmy(const GameState& gameState, const Config& config, const Player& player, HexPos targetHexPos,
                    const UnitList& units, std::span<const std::string> heroIds);
// With copies of units and heroes. Nobody holds it yet, and the player's army at home stays as it is: what leaves home
// goes through ArmyExt::ExtractOutArmy.
std::shared_ptr<OutArmy> CreateTraveling(const Config& config, const Player& player, TimePoint travelStarted,
                                         std::optional<TimePoint> arrived, HexPos originHexPos, HexPos targetHexPos,
                                         const UnitList& units, const HeroList& heroes);
std::int32_t TotalArmiesOut(const GameState& gameState, std::int64_t playerId);  // scouts count

// Turning an army round on its way out. Without an item this only tells whether it is worth asking for one: a command
// has to name it.
Status TestRecallArmy(const Config& config, const Player& player, const OutArmy& army, std::string_view item,
                      bool purchase);
Duration Recall(const Config& config, OutArmy& army, std::string_view item, TimePoint now);  // answers the way home

// Calling an army home from its target. `army` is the player's at `poi`; both may be null. Without an item the army
// goes home for free, which a command has to refuse while the army is in the combat there. `activeCombats` are those of
// the map, or null where they are not known; `numTurnsWhenCanBeUsed` is how many rounds it has to fight first.
Status TestWithdrawArmy(const Config& config, const ObjectModel::ChildEntityDictionary<Guid, Combat>* activeCombats,
                        const Player& player, const POI* poi, const OutArmy* army, std::string_view item,
                        std::int32_t numTurnsWhenCanBeUsed, bool purchase);
Duration Withdraw(const Config& config, OutArmy& army, std::string_view item, TimePoint now);  // answers the way home
void ReturnFromPOI(OutArmy& army, TimePoint now);

// `returning` is the way that the player meant, which may be over by now. Without an item this only tells whether it is
// worth asking for one: a command has to name it.
Status TestSpeedup(const OutArmy& army, std::string_view item, bool purchase, bool returning, const Player& player,
                   const Config& config, TimePoint now);
// Answers the time that is left, or none when the item would save less than a second and nothing changed.
std::optional<Duration> Speedup(OutArmy& army, const ConfigItem& item, TimePoint now);
struct SpedupTravel {
    TimePoint TravelStarted{};
    Duration TravelDuration{};
    Duration TimeLeft{};
    Duration TimeSaved{};
};
// Moves the army ahead by a share of the whole way, and shortens the time that is left to `factor` of it.
SpedupTravel CalculateSpedupTravel(TimePoint travelStarted, Duration travelDuration, TimePoint now, double jumpShare,
                                   double factor);

// ======== mining ========

// At the speed that the player and the army's heroes have at `time`.
std::int32_t MinedInSeconds(const Config& config, const ConfigMine& mine, Duration minedTime, const Player& player,
                            const OutArmy& army, TimePoint time);
Duration TimeToMine(const Config& config, const ConfigMine& mine, std::int32_t amount, const Player& player,
                    const OutArmy& army, TimePoint time);
// Until the army is full or the mine empty, boosts that end on the way included. Also brings the point's MinedPerHour
// up to date. Zero where nobody mines.
Duration GetMiningTimeLeft(const OutArmy& army, const Config& config, const Player& player, POI& poi, TimePoint now);
void StartMining(OutArmy& army, const Config& config, const Player& player, POI& poi, TimePoint now);
// Puts into the cargo what was mined since the last time, and goes on with mining or ends it. Nothing happens while
// there is a combat. The army has Arrived set.
void UpdateMining(const Config& config, const Player& player, POI& poi, OutArmy& army, TimePoint now,
                  bool continueMining);

// ======== scouting ========

Status TestSendScout(const GameState& gameState, const Config& config, const Player& player, HexPos targetHexPos);
std::shared_ptr<OutArmy> CreateScout(const Config& config, const Player& player, TimePoint travelStarted,
                                     std::optional<TimePoint> arrived, HexPos originHexPos, HexPos targetHexPos);

// ======== what is asked about armies; answers come in the order of the game state ========

KORRIN_ENUM(ArmyStatus, Traveling, Returning, Reinforcing, Fighting, Mining, Queuing, Contesting)
ArmyStatus GetArmyStatus(const OutArmy& army, const GameState& gameState);

// Of the army's owner. Raises KeyNotFound for an unknown owner and InvalidOperation for one without a guild. The status
// above and the questions below take such an army for one without a guild.
std::int64_t GetArmyGuildId(const GameState& gameState, const ArmyBase& army);
// Raises KeyNotFound for an unknown owner.
bool AreFriendlyArmies(const GameState& gameState, const ArmyBase& army1, const ArmyBase& army2);

std::vector<const OutArmy*> GetPlayerArmiesOut(const GameState& gameState, std::int64_t playerId);  // scouts too
// Those that have arrived.
std::vector<const OutArmy*> GetOutArmiesInPOI(const GameState& gameState, HexPos position);
// The same, and then the owner's base army where the point is a player's base: that owner has to be known.
std::vector<const ArmyBase*> GetArmiesInPOI(const GameState& gameState, HexPos position, bool includeBaseArmy);
std::vector<const ArmyBase*> GetGuildArmiesInPOI(const GameState& gameState, HexPos position, std::int64_t guildId);

// The player's army, no scout, that arrived there first. Null when there is none.
const OutArmy* TryGetFirstPlayerArmyInPOI(const GameState& gameState, HexPos position, std::int64_t playerId);
bool AnyPlayerArmiesInPOI(const GameState& gameState, HexPos position, std::int64_t playerId);
// Whether that first army is another one than `army`.
bool AlreadyHasPlayerArmy(const GameState& gameState, HexPos position, const OutArmy& army, std::int64_t playerId);
bool ArmyArrivalLT(const OutArmy& a, const OutArmy& b);  // a arrives earlier

// The armies and scouts of others than the player's guild that are on their way to the position or there.
std::vector<const OutArmy*> GetThreats(const GameState& gameState, const Player& player, HexPos position);
// Whether there are armies among them, or scouts.
bool GetPlayerBaseUnderAttack(const GameState& gameState, const Player& player, HexPos position);
bool GetPlayerBaseUnderScout(const GameState& gameState, const Player& player, HexPos position);

// ======== composing armies, and their strength ========

std::shared_ptr<ArmyUnits> CreateArmyUnit(std::shared_ptr<const ConfigArmyUnit> config, std::int32_t amount);
struct ComposedArmy {
    UnitList Units{};
    HeroList Heroes{};
};
// Copies of the strongest units of the base army, as many as may go, and of all heroes but the one who defends the
// base. What may not go any more stands there with an amount of 0.
ComposedArmy CreateMostPowerfulArmy(const Config& config, const Player& player);

// The stacks with units, the highest tier first and then the most powerful.
std::vector<const ArmyUnits*> GetSortedUnits(const ArmyBase& army);
// The same order, or the opposite one. The list is a free one.
void SortUnits(UnitList& units, bool reverse);
UnitList& CleanupZeros(UnitList& units);  // removes stacks without units

std::int32_t TotalArmyUnitsOfClass(const UnitList& units, UnitClass unitClass);
std::int32_t TotalArmyPower(const UnitList& units, const HeroList& heroes);
std::int32_t TotalArmyPower(const ArmyBase& army);

// All that the player has, at home and out. Healed units count only once they are collected.
UnitList GetCombinedPlayerArmies(const GameState& gameState, const Player& player);
std::int32_t TotalPlayerArmySize(const GameState& gameState, const Player& player);

}  // namespace ArmyOps

}  // namespace Korrin::Engine::Core
