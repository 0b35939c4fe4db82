// Fighting a recorded combat again, round by round at the recorded times. No army of the game state changes, but the
// report of the replay takes the place of the recorded one on the map. Units and heroes of the report are resolved.
//
//     Combat combat(report);
//     CombatOps::RunCombatSimulation(gameState, config, combat);
//
// The result is that of the record as long as the players' skills are the same and no late joiner was reinforced or
// withdrew.
#pragma once

namespace Korrin::Engine::Core {

class Combat;
class Config;
class GameState;

namespace CombatOps {

// Ends with RoundsMismatch when the combat goes on past the recorded rounds: when one side has won, or with the first
// round in which nobody takes damage.
void RunCombatSimulation(GameState& gameState, const Config& config, Combat& combat);

// The same in steps. A round answers whether there is another one.
void PrepareCombatSimulation(Combat& combat);
bool RunSingleCombatSimulationRound(GameState& gameState, const Config& config, Combat& combat);

}  // namespace CombatOps

}  // namespace Korrin::Engine::Core
