#include <memory>

#include "Benchmarks/Bench.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Engine::Core;

// 25 players of one guild fight 25 of another one. Each army has 12 stacks, enough for thousands of rounds.
class GuildWar {
public:
    GuildWar() {
        for (std::int64_t i = 0; i != 25; ++i) {
            const OutArmy& attacker = AddArmy(100 + i, TestWorld::FirstGuild);
            const OutArmy& defender = AddArmy(200 + i, TestWorld::SecondGuild);
            if (i == 0) {
                const ArmyBase* const first = &defender;
                CombatOps::SetOriginators(m_world.State, m_world.Config, *m_combat, m_world.Mine, attacker, {&first, 1},
                                          m_now);
            } else {
                for (const OutArmy* const army : {&attacker, &defender})
                    CombatOps::ReinforceCombat(m_world.State, m_world.Mine, *m_combat, *army, m_now);
            }
        }
    }

    bool NextRound() { return CombatOps::ResolveCombatRound(m_world.State, m_world.Config, *m_combat, m_now += 5); }

private:
    OutArmy& AddArmy(std::int64_t playerId, std::int64_t guildId) {
        m_world.State.Players().Add(playerId, std::make_shared<Player>(playerId, Player::Values{.GuildId = guildId}));
        const auto army = OutArmy::NewTraveling(playerId, TestWorld::Now, Duration(60));
        for (const std::string type : {"u_test", "u_sniper", "u_rocket", "u_tank", "u_buggy", "u_truck"})
            for (const char* const level : {".1", ".2"})
                army->Units().Emplace(m_world.Config.GetArmyUnit(type + level), 1000);
        army->Heroes().Add(HeroOps::CreateHero(m_world.Config, "u_general.5"));
        return m_world.State.Armies().Add(army->Id(), army);
    }

    TestWorld m_world;
    std::shared_ptr<Combat> m_combat = CombatOps::CreateCombat(m_world.Mine, TestWorld::NowSeconds);
    std::int64_t m_now = TestWorld::NowSeconds;
};

const Bench round("combat: a round of 25 against 25 armies", "", [] {
    auto war = std::make_shared<std::unique_ptr<GuildWar>>(std::make_unique<GuildWar>());
    return Sides([war] {
        if (!(*war)->NextRound()) *war = std::make_unique<GuildWar>();
    });
});

}  // namespace
}  // namespace Korrin::Benchmarks
