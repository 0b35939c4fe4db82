// Armies on their way and at their targets: setting out, arriving, mining, scouting and coming home.
//
// Whether a player may do something is for the rules' Test operations: ask them before.
#pragma once
#include <span>
#include <string>

#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Engine::Core {
class OutArmy;
class POI;
class Player;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace Marches {

// ---- setting out ----
Engine::Core::OutArmy& Send(World& world, Engine::Core::Player& player, Engine::Core::HexPos target,
                            const Engine::Core::UnitList& units, std::span<const std::string> heroIds);
Engine::Core::OutArmy& SendScout(World& world, Engine::Core::Player& player, Engine::Core::HexPos target);

// Whoever of the player's is on the way, out or home, is there at once. False when nobody is.
bool SkipWays(World& world, const Engine::Core::Player& player);

// ---- at the target ----
// The army does what it came for: it mines, contests, reinforces, or fights whoever is in its way.
void Settle(World& world, Engine::Core::OutArmy& army);
// The army stops doing so and sets out for home.
void Leave(World& world, Engine::Core::OutArmy& army);
// What was mined there until now is in the cargo, and from now on the army mines as fast as its owner can. Nothing
// happens where nobody mines.
void UpdateMining(World& world, Engine::Core::POI& poi);

// Whatever is due by now.
void Step(World& world);

}  // namespace Marches

}  // namespace Korrin::LocalServer
