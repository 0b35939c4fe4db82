// What scouts bring home.
#pragma once

namespace Korrin::Engine::Core {
class OutArmy;
class POI;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace Scouting {

// Gives the scout's owner a report of the point as it is now.
void Report(World& world, const Engine::Core::OutArmy& scout, const Engine::Core::POI& poi);

}  // namespace Scouting

}  // namespace Korrin::LocalServer
