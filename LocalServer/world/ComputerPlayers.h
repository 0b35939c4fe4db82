// Lets a few neighbours live in the world, so that a player is not alone there. They dig, chat, and raid others from
// time to time: first a scout comes, then an army, and each is larger than the one before.
#pragma once
#include <cstdint>
#include <set>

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
    void Help();  // tells a newcomer what to do next

    // ---- raids ----
    const Engine::Core::Player* Newest() const;  // the newest player whom the computer doesn't play; null: nobody
    Engine::Core::Player* EnemyNear(const Engine::Core::Player& victim) const;  // of another guild
    void Scout() const;
    void Raid(std::int32_t fighters) const;

    World& m_world;
    const std::int64_t m_start;
    Engine::Core::Player* m_founder = nullptr;  // of the newest guild
    std::set<std::int64_t> m_knowTheBarracks;   // who has been told about units that wait there
};

}  // namespace Korrin::LocalServer
