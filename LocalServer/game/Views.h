// What a player gets to see of something.
#pragma once
#include "Engine/Transport/contracts/objects/Armies.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Engine::Core {
class ArmyBase;
class Player;
class POI;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace Views {

// An owner sees all of an army, the owner's guild most of it, and others where it goes.
Objects::Army Of(World& world, const Engine::Core::ArmyBase& army, const Engine::Core::Player& viewer);
// With its age, which is otherwise told of mines only: a scout's report is about the base that stood there then.
Objects::Poi Of(const Engine::Core::POI& poi);

}  // namespace Views

}  // namespace Korrin::LocalServer
