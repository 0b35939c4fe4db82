// Combats at points of interest: how they begin, go on and end, and what becomes of the dead and of the loot.
#pragma once

namespace Korrin::Engine::Core {
class OutArmy;
class POI;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace Combats {

// False when nobody stands against an army that has arrived. Else it fights, waits for its turn or has turned back.
bool Join(World& world, Engine::Core::OutArmy& army, Engine::Core::POI& poi);
// The army is out of its combat and sets out for home. The rules know already that it has left.
void Retreat(World& world, Engine::Core::OutArmy& army);

// Fights the rounds that are due.
void Step(World& world);

}  // namespace Combats

}  // namespace Korrin::LocalServer
