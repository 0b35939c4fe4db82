/*
 * Replays finished fights from the report on the map and compares the outcome with the record. One
 * test has a late joiner, the other two fights that were forced to end before they were decided.
 */
#include "Engine/Core/combat/CombatReplay.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/combat/TestAttack.h"
#include "Engine/Core/world/Map.h"

// That a replay shows the same rounds is tested with the combats of CombatResolverTest.cpp.
namespace Korrin::Engine::Core {
namespace {

using CombatStatus = CombatResult::CombatStatus;

// Needs `attack.End()` first, which puts the report on the map. The replay is a combat of its own,
// so `attack.Combat` can still be compared with it.
std::unique_ptr<Combat> Replay(TestAttack& attack) {
    auto replay = std::make_unique<Combat>(*attack.World.Map.TryGetCombatReport(attack.Combat->Input().Id()));
    CombatOps::RunCombatSimulation(attack.World.State, attack.World.Config, *replay);
    return replay;
}

TEST(CombatReplayTest, CountsEachUnitOnce) {
    TestAttack attack({{"u_test.1", 50}}, {{"u_test.1", 50}});
    attack.NextRound();
    CombatOps::ReinforceCombat(attack.World.State, attack.Base, *attack.Combat,
                               attack.Arrive(attack.World.Cleo, {{"u_test.1", 30}}), attack.Now);
    while (attack.NextRound()) {
    }
    attack.End();
    const auto replay = Replay(attack);
    EXPECT_EQ(replay->Result().Status(), CombatStatus::DefendersWon);
    // 50 at the start and Cleo's 30 after the first round. Her army is in the record from the
    // outset, yet must not be counted again when it joins.
    EXPECT_EQ(replay->Data().TotalDefenderUnits, 80U);
    EXPECT_EQ(replay->Result().ResultingAttackers().At(attack.Attacker.Id()).TotalCasualties(), 50);
    EXPECT_EQ(replay->Input().Defenders().Count(), 2);
}

TEST(CombatReplayTest, GoesOnPastTheRecordWhileThereIsDamage) {
    TestAttack attack({{"u_test.1", 50}}, {{"u_test.1", 50}});
    attack.NextRound();
    // Leaves a record of a single round with both sides alive.
    attack.Combat->Data().ForceToEnd = true;
    attack.End();
    const auto replay = Replay(attack);
    EXPECT_EQ(replay->Result().Status(), CombatStatus::RoundsMismatch);
    // The replay fought on until one side was gone.
    EXPECT_FALSE(replay->AttackersAlive() && replay->DefendersAlive());

    // Nobody can hurt anybody.
    TestAttack stalemate({{"u_test.1", 50}}, {{"u_test.1", 50}});
    // A copy, so the unit in the world's config keeps its damage.
    ConfigArmyUnit harmless = *stalemate.World.Config.GetArmyUnit("u_test.1");
    harmless.BaseDamage = 0;
    // Both sides get it; one that could still do damage would decide the replay.
    for (CombatArmy* const army :
         {&stalemate.Combat->Input().Attackers()[0], &stalemate.Combat->Input().Defenders()[0]})
        army->StartingArmyUnits().Set(
            0, std::make_shared<ArmyUnits>(std::make_shared<const ConfigArmyUnit>(harmless), 50));
    // A fought combat goes on without damage, so it has to be forced to end.
    for (int i = 0; i != 3; ++i) EXPECT_TRUE(stalemate.NextRound());
    stalemate.Combat->Data().ForceToEnd = true;
    stalemate.End();
    const auto still = Replay(stalemate);
    EXPECT_EQ(still->Result().Status(), CombatStatus::RoundsMismatch);
    // Three recorded rounds and the fourth, in which the replay finds no damage and stops.
    EXPECT_EQ(still->Result().RoundTimes().Count(), 4);
}

}  // namespace
}  // namespace Korrin::Engine::Core
