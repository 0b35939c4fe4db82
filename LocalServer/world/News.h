// What players are told when work at their base is done, and when a fight is over.
#pragma once

namespace Korrin::Engine::Core {
class CombatResult;
class POI;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace News {

// Tells of the upgrades and the training that end in this second. Whoever finishes them by hand knows it.
void Step(World& world);

// Tells all who fought to the end how it ended. What was lost and what was taken stands in the result by now.
void TellOutcome(World& world, const Engine::Core::POI& poi, const Engine::Core::CombatResult& result);

}  // namespace News

}  // namespace Korrin::LocalServer
