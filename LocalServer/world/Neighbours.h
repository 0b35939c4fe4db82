// How neighbours visit the other players, with armies and with scouts. What they need for it they get, so that what
// they lose comes back by itself.
#pragma once
#include <cstdint>
#include <vector>

#include "Engine/Core/values/HexPos.h"

namespace Korrin::Engine::Core {
class Player;
}

namespace Korrin::LocalServer {

class World;

namespace Neighbours {

// All of them, the nearest to that place first.
std::vector<Engine::Core::Player*> Near(World& world, Engine::Core::HexPos place);

// These answer whether the rules let them go.
bool SendFighters(World& world, Engine::Core::Player& player, Engine::Core::HexPos target, std::int32_t amount);
bool SendCarts(World& world, Engine::Core::Player& player, Engine::Core::HexPos mine);
bool SendScout(World& world, Engine::Core::Player& player, Engine::Core::HexPos target);

}  // namespace Neighbours

}  // namespace Korrin::LocalServer
