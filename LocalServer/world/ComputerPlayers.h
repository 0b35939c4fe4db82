// A few players whom the computer plays, so that a player is not alone in the world. They dig, chat, and raid
// others from time to time: first a scout comes, then an army.
#pragma once
#include <cstdint>
#include <vector>

namespace Korrin::Engine::Core {
class Player;
}

namespace Korrin::LocalServer {

class World;

class ComputerPlayers {
public:
    explicit ComputerPlayers(World& world);  // they move in

    void Step();  // each second

private:
    Engine::Core::Player& Any() const;
    void Dig(Engine::Core::Player& player) const;
    // Sends somebody from another guild to the newest player whom the computer doesn't play.
    void Raid(bool withArmy) const;

    World& m_world;
    const std::int64_t m_start;
    std::vector<std::int64_t> m_players;
};

}  // namespace Korrin::LocalServer
