// Resolves the rounds of a combat. CombatOps is what others call.
//
// Client and server have to come to the same numbers: each order and each rounding in here is a rule of the game.
#pragma once
#include <cstdint>

#include "Engine/Core/values/FixedPoint.h"

namespace Korrin::Engine::Core {

class Combat;
class Config;
class GameState;

namespace CombatResolver {

// Answers whether both sides have units left. Nothing happens, and the answer is false, when one has won already.
// Raises KeyNotFound when the player of an army is not in the game state.
bool ResolveCombatRound(GameState& gameState, const Config& config, Combat& combat, std::int64_t now);
// Gives each army of the result its survivors and its kills, and the combat a winner.
void EndCombat(const Config& config, Combat& combat);

// Keeps that many fractional bits. What is cut off is never negative.
FixedPoint RoundToPrecision(FixedPoint value, std::int32_t digits);

}  // namespace CombatResolver

}  // namespace Korrin::Engine::Core
