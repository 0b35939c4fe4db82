// For tests only: Ann attacks Ben's base in the small world of TestWorld.h.
//
//     TestAttack attack({{"u_test.1", 10}}, {{"u_tank.1", 5}});
//     while (attack.NextRound()) {
//     }
//     attack.End();
//
// Everything is the same each time, the ids included. Nobody has a skill.
#pragma once
#include <cstdint>
#include <memory>

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/TestUnits.h"
#include "Engine/Core/combat/Combat.h"

namespace Korrin::Engine::Core {

class OutArmy;
class PlayerArmy;

class TestAttack {
    std::uint8_t m_lastId = 0;

public:
    TestAttack(const Units& attackers, const Units& defenders);
    ~TestAttack();

    // An army of the player that has just arrived, led by u_rambo.1.
    OutArmy& Arrive(const Player& player, const Units& units, HexPos target = TestWorld::BensBase);

    bool NextRound();  // CombatRoundDuration later
    void End();

    TestWorld World;
    std::int64_t Now = TestWorld::NowSeconds;
    std::shared_ptr<Core::Combat> Combat;
    const POI& Base;
    PlayerArmy& Home;   // Ben's
    OutArmy& Attacker;  // Ann's
};

}  // namespace Korrin::Engine::Core
