// Outposts: a guild that holds one against all others for long enough rules its territory, under a shield at first.
#pragma once

namespace Korrin::Engine::Core {
class OutArmy;
class POI;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace Outposts {

// The army is there and nobody stands against it.
void Hold(World& world, Engine::Core::OutArmy& army, Engine::Core::POI& outpost);
// An army has left: without any, its guild doesn't get nearer to its goal.
void Release(World& world, Engine::Core::POI& outpost);
// The time that the contesters still need stands still. Nothing happens where nobody contests.
void Pause(World& world, Engine::Core::POI& poi);

// Contests and shields that are over by now.
void Step(World& world);

}  // namespace Outposts

}  // namespace Korrin::LocalServer
