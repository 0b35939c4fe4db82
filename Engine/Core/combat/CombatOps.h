// The course of a combat: it begins, armies join and withdraw, rounds are resolved, it ends.
//
//     auto combat = CombatOps::CreateCombat(poi, now);
//     CombatOps::SetOriginators(gameState, config, *combat, poi, attacker, defenders, now);
//     while (CombatOps::ResolveCombatRound(gameState, config, *combat, now)) now += config.Consts.CombatRoundDuration;
//     CombatOps::EndCombat(gameState, config, *combat, TimePoint::FromVal(now));
//
// When rounds are due, and what becomes of armies that left, is the server's to decide. `now` is in seconds since 1970.
#pragma once
#include <cstdint>
#include <memory>
#include <span>

#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

class ArmyBase;
class Combat;
class CombatArmy;
class CombatResultArmy;
class Config;
class GameState;
class OutArmy;
class POI;
class Player;

namespace CombatOps {

// With a new id and without armies. The caller adds it to the map and marks the point.
std::shared_ptr<Combat> CreateCombat(const POI& poi, std::int64_t now);
// The armies that begin it. All their heroes fight, but of those at home in their own base only the chosen defence
// hero, if there is one. Ends the process without defenders, or when they are of several guilds. Raises KeyNotFound for
// an unknown attacker, and InvalidOperation for one without a guild.
void SetOriginators(const GameState& gameState, const Config& config, Combat& combat, const POI& poi,
                    const OutArmy& attackerArmy, std::span<const ArmyBase* const> defenderArmies, std::int64_t now);

enum class Reinforcement {
    Joined,
    SendBack,  // its player has an army in the combat already
    Stranger,  // it is on neither side
};
// For an army that arrives while the combat runs. Units that come home to their own base join the army there.
Reinforcement ReinforceCombat(const GameState& gameState, const POI& poi, Combat& combat, const OutArmy& army,
                              std::int64_t now);
void AddUnitsToCombat(Combat& combat, std::int64_t now, const Guid& armyId, const UnitList& units);

// What retreating for an item costs: rounds that an army has to fight before it may, and those that it fights on then.
struct RetreatRounds {
    std::int32_t Before = 0;
    std::int32_t After = 0;
};
RetreatRounds GetRetreatRounds(const Config& config);
// The first moment at which an army may retreat that has fought since it arrived. One that was attacked later, or
// joined in the middle of a round, has to wait longer.
TimePoint FirstRetreat(const Config& config, const OutArmy& army);
// Whether the player's army may withdraw. It has to have fought that many rounds after its first one.
Status TestWithdrawPlayerFromCombat(const Combat& combat, const Player& player, std::int32_t numTurnsWhenCanBeUsed);
// After some more rounds, or with the next one. Both answer false when the player has no army there.
bool WithdrawPlayerFromCombat(const Config& config, Combat& combat, const Player& player,
                              std::int32_t numTurnsFightContinues, std::int64_t now);
bool InstantWithdrawPlayerFromCombat(Combat& combat, const Player& player, std::int64_t now);

// Null when there is none.
CombatArmy* GetCombatArmy(Combat& combat, std::int64_t playerId);
const CombatArmy* GetCombatArmy(const Combat& combat, std::int64_t playerId);
CombatResultArmy* GetCombatResultArmy(Combat& combat, const Guid& armyId);
const CombatResultArmy* GetCombatResultArmy(const Combat& combat, const Guid& armyId);

// Answers whether the combat goes on. The armies of the game state lose the units that died. Data().Withdrawn tells who
// left.
bool ResolveCombatRound(GameState& gameState, const Config& config, Combat& combat, std::int64_t now);
// Decides the result and keeps the report with the map. The caller removes the combat.
void EndCombat(GameState& gameState, const Config& config, Combat& combat, TimePoint now);

// Whether the player's base, or an army of the player, is at the point where this combat runs.
bool IsPlayerInCombat(const GameState& gameState, const Player& player, const Guid& combatId);

}  // namespace CombatOps

}  // namespace Korrin::Engine::Core
