// What goes on at a player's speeds: production, upgrades, work on units, mining. And the boosts that raise them for a
// while.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <span>

namespace Korrin::Engine::Core {
class Player;
enum class CapabilityEffect : std::int32_t;
struct ConfigBoost;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

class World;

namespace Speeds {

// For whatever changes a speed: what was done until now counts as before, and it is reckoned anew when the rest will be
// done. With `effects`, only what depends on them.
void Change(World& world, Engine::Core::Player& player, const std::function<void()>& change,
            std::span<const Engine::Core::CapabilityEffect> effects = {});

// From now on, or so much longer when the same boost runs already.
void Boost(World& world, Engine::Core::Player& player, const std::shared_ptr<const Engine::Core::ConfigBoost>& boost,
           std::int64_t seconds);

// Boosts that are over end: the rules count all that a player has.
void Step(World& world);

}  // namespace Speeds

}  // namespace Korrin::LocalServer
