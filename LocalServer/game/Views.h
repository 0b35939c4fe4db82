// How much of something a player gets to see.
#pragma once
#include "Engine/Transport/contracts/objects/Armies.h"

namespace Korrin::Engine::Core {
class ArmyBase;
class Player;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace Views {

// An owner sees all of an army, the owner's guild most of it, and others where it goes.
Objects::Army Of(World& world, const Engine::Core::ArmyBase& army, const Engine::Core::Player& viewer);

}  // namespace Views

}  // namespace Korrin::LocalServer
