/*
 * Checks how armies enter a combat, when they may retreat and what its end records. Each test
 * starts from a `TestAttack`, in which Ann attacks Ben's base and a combat already runs; `Begin`
 * replaces the fixture's combat where a test needs other armies or another point. Calls to
 * `attack.NextRound()` then move the fight and its clock on, and the tests read the outcome from
 * the combat's input, data and results. Arrivals are handed to `ReinforceCombat` by hand.
 */
#include "Engine/Core/combat/CombatOps.h"

#include "Base/Errors.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/combat/TestAttack.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Engine::Core {
namespace {

using CombatOps::Reinforcement;
using CombatStatus = CombatResult::CombatStatus;

struct CombatOpsTest : testing::Test {
    // Replaces `combat` but leaves `attack.Combat` as it was. A test that wants to fight rounds in
    // the new combat has to assign it to `attack.Combat` first.
    void Begin(const POI& poi, const OutArmy& attacker, std::vector<const ArmyBase*> defenders) {
        combat = CombatOps::CreateCombat(poi, TestWorld::NowSeconds);
        CombatOps::SetOriginators(world.State, world.Config, *combat, poi, attacker, defenders, TestWorld::NowSeconds);
    }
    // Each id is followed by a space, so one hero reads "u_rambo.1 " and no hero gives an empty
    // string. On the way it checks that the combat finds as many heroes under the army's id as the
    // army itself lists.
    std::string HeroesOf(const CombatArmy& army) const {
        std::string ids;
        for (const Hero& hero : army.Heroes()) ids += hero.ConfigId() + " ";
        EXPECT_EQ(combat->GetHeroes(army.ArmyId()).size(), static_cast<std::size_t>(army.Heroes().Count()));
        return ids;
    }

    // Has to stay the first member: `world` and `combat` are initialised from it, and members are
    // initialised in the order of their declaration.
    TestAttack attack{{{"u_test.1", 50}}, {{"u_test.1", 50}}};
    TestWorld& world = attack.World;
    std::shared_ptr<Combat> combat = attack.Combat;
};

TEST_F(CombatOpsTest, ABaseIsDefendedByItsChosenHeroAlone) {
    ASSERT_EQ(world.Ben.DefenceHero(), "u_marshal.1");
    ASSERT_EQ(attack.Home.Heroes().Count(), 2);
    // Begins a new combat for each choice, since the heroes that fight are settled when the armies
    // are set as originators.
    const auto defenders = [&](const char* chosen) {
        world.Ben.SetDefenceHero(chosen);
        Begin(attack.Base, attack.Attacker, {&attack.Home});
        return HeroesOf(combat->Input().Defenders()[0]);
    };
    EXPECT_EQ(defenders("u_marshal.1"), "u_marshal.1 ");
    EXPECT_EQ(defenders(""), "");
    // This is still the combat of the last call above. The defender's choice has no effect on the
    // hero of the attacking army.
    EXPECT_EQ(HeroesOf(combat->Input().Attackers()[0]), "u_rambo.1 ");

    // Anywhere else whoever leads the army fights.
    const OutArmy& miners = attack.Arrive(world.Ben, {{"u_truck.1", 5}}, TestWorld::MinePos);
    Begin(world.Mine, attack.Attacker, {&miners});
    EXPECT_EQ(HeroesOf(combat->Input().Defenders()[0]), "u_rambo.1 ");
}

TEST_F(CombatOpsTest, TheRecordTellsWhoBeganIt) {
    world.Ben.Skills().Emplace(world.Config.GetSkill("sk_mining_speed_1.1"));
    world.Ben.Boosts().Emplace(world.Config.GetBoost("bu_mining_speed_3600"), TestWorld::NowSeconds, 3600);
    OutArmy& miners = attack.Arrive(world.Ben, {{"u_truck.1", 5}}, TestWorld::MinePos);
    // Shows up below in the time at the point, which is the start plus these 60 seconds.
    miners.SetTravelDuration(Duration(60));
    Begin(world.Mine, attack.Attacker, {&miners});

    const CombatInput& input = combat->Input();
    EXPECT_EQ(input.HexPos(), TestWorld::MinePos);
    EXPECT_EQ(input.POIType(), POI::POIType::MiningSpot);
    EXPECT_EQ(input.ConfigVersion(), world.Config.Consts.ConfigVersion);
    EXPECT_EQ(input.AttackerGuildId(), TestWorld::FirstGuild);
    EXPECT_EQ(input.AttackerGuildMemberCount(), 1);
    EXPECT_EQ(input.DefenderGuildId(), TestWorld::SecondGuild);
    EXPECT_EQ(input.DefenderGuildMemberCount(), 2);
    EXPECT_EQ(input.DefenderPlayerId(), TestWorld::BenId);

    const CombatArmy& army = input.Defenders()[0];
    EXPECT_TRUE(army.Originator());
    // An originator has join time 0, whereas an army that has just reinforced has none yet.
    EXPECT_EQ(army.JoinTime(), 0);
    EXPECT_EQ(army.TimeAtPOI(), TestWorld::NowSeconds + 60);
    EXPECT_EQ(army.Skills().Count(), 1);
    EXPECT_EQ(army.Boosts().Count(), 1);
    EXPECT_EQ(combat->Data().TotalDefenderUnits, 5U);

    // `Begin` changed the fixture's combat alone. Without this line `NextRound` would go on with
    // the first combat, and `army` would keep its old boosts.
    attack.Combat = combat;
    world.Ben.Boosts()[0].SetDuration(7200);
    world.Ben.Boosts().Emplace(world.Config.GetBoost("bu_army_speed_3600"), TestWorld::NowSeconds, 3600);
    // The round takes over the player's boosts as they are now: the second one appears, and the
    // first lasts 7200 instead of 3600. What was copied at the start is thus no lasting snapshot.
    attack.NextRound();
    ASSERT_EQ(army.Boosts().Count(), 2);
    EXPECT_EQ(army.Boosts()[0].Duration(), 7200);
}

TEST_F(CombatOpsTest, NeedsDefendersOfOneGuild) {
    // A death test runs its statement in a child process, so `combat` and the world here stay as
    // they were.
    EXPECT_DEATH(Begin(attack.Base, attack.Attacker, {}), "combat needs defenders");
    const ArmyBase* const others[] = {&attack.Home, world.Ann.GetBaseArmy()};
    EXPECT_DEATH(Begin(attack.Base, attack.Attacker, {others[0], others[1]}), "multiple guilds not expected/supported");
    world.Ann.SetGuildId({});
    // A missing guild of the attacker raises an exception and leaves the process running, unlike
    // the two cases before.
    EXPECT_THROW(Begin(attack.Base, attack.Attacker, {&attack.Home}), InvalidOperation);
}

TEST_F(CombatOpsTest, WhoArrivesJoinsFriendsOrGoesHome) {
    // Shares Ann's guild and so belongs to the attackers, while guild 3 below is on neither side.
    Player& mate =
        world.State.Players().Add(12, std::make_shared<Player>(12, Player::Values{.GuildId = TestWorld::FirstGuild}));
    Player& stranger = world.State.Players().Add(31, std::make_shared<Player>(31, Player::Values{.GuildId = 3}));
    // Every call makes another army for the player, which is how a second arrival of the same
    // player is tried.
    const auto arrive = [&](const Player& player) {
        return CombatOps::ReinforceCombat(world.State, attack.Base, *combat, attack.Arrive(player, {{"u_tank.1", 3}}),
                                          attack.Now);
    };
    const CombatInput& input = combat->Input();

    // Ann's attacking army is in the combat from the start, so she is turned away before any
    // friend has joined.
    EXPECT_EQ(arrive(world.Ann), Reinforcement::SendBack);
    EXPECT_EQ(arrive(stranger), Reinforcement::Stranger);
    EXPECT_EQ(arrive(mate), Reinforcement::Joined);
    EXPECT_EQ(arrive(mate), Reinforcement::SendBack);
    EXPECT_EQ(arrive(world.Cleo), Reinforcement::Joined);
    EXPECT_EQ(arrive(world.Cleo), Reinforcement::SendBack);
    // Ann and the mate attack, Ben and Cleo defend. The armies that were sent back or belong to a
    // stranger left no entry.
    EXPECT_EQ(input.Attackers().Count(), 2);
    EXPECT_EQ(input.Defenders().Count(), 2);

    // Ben has an army in the combat too, but this is his own base: the units are added to his
    // entry, and the number of defenders stays at 2.
    EXPECT_EQ(arrive(world.Ben), Reinforcement::Joined) << "it is at home";
    EXPECT_EQ(input.Defenders().Count(), 2);
    EXPECT_EQ(input.Defenders()[0].AdditionalUnits().Count(), 1);
}

TEST_F(CombatOpsTest, TheOwnerOfAPointDefendsItWithWhoeverIsThere) {
    const OutArmy& miners = attack.Arrive(world.Ben, {{"u_truck.1", 5}}, TestWorld::MinePos);
    Begin(world.Mine, attack.Attacker, {&miners});
    world.State.Players().Add(31, std::make_shared<Player>(31, Player::Values{.GuildId = 3}));
    // The point changes hands after the combat began. Guild 3 fits neither Ann nor Ben, so
    // ownership of the mine is what lets the next army join the defenders.
    POIOps::StartMining(world.Mine, 31, 3);
    const OutArmy& owner = attack.Arrive(world.State.Players().At(31), {{"u_tank.1", 3}}, TestWorld::MinePos);
    EXPECT_EQ(CombatOps::ReinforceCombat(world.State, world.Mine, *combat, owner, attack.Now), Reinforcement::Joined);
    // No round has been resolved since it arrived, so its join time is still empty.
    EXPECT_EQ(combat->Input().Defenders()[1].JoinTime(), std::nullopt);
}

TEST_F(CombatOpsTest, AnAttackerKnowsWhenRetreatWillBeEarned) {
    const auto rounds = CombatOps::GetRetreatRounds(world.Config);
    EXPECT_EQ(rounds.Before, 3);
    EXPECT_EQ(rounds.After, 0);
    // The first round doesn't count, so with 3 required this takes four rounds. The assertion
    // keeps the loop from running on if the combat ends earlier.
    while (CombatOps::TestWithdrawPlayerFromCombat(*combat, world.Ann, rounds.Before) != Status::OK)
        ASSERT_TRUE(attack.NextRound());
    // The forecast from the army alone has to name the very moment at which the test by rounds
    // first allows the retreat.
    EXPECT_EQ(CombatOps::FirstRetreat(world.Config, attack.Attacker), TimePoint::FromVal(attack.Now));
}

// Follows two armies whose counts start at different rounds. Ann fights from round one and Cleo
// from round two, so after three rounds Ann has earned 2 and Cleo 1.
TEST_F(CombatOpsTest, RetreatHasToBeEarned) {
    const auto test = [&](const Player& player, std::int32_t rounds) {
        return CombatOps::TestWithdrawPlayerFromCombat(*combat, player, rounds);
    };
    EXPECT_EQ(test(world.Cleo, 0), Status::ARMY_NOT_FOUND);
    // With no rounds required, an army may leave before the first one is fought.
    EXPECT_EQ(test(world.Ann, 0), Status::OK);
    EXPECT_EQ(test(world.Ann, 1), Status::RETREAT_ITEM_CANNOT_BE_USED_YET);
    attack.NextRound();
    // One round is fought, but it is Ann's first and earns nothing yet.
    EXPECT_EQ(test(world.Ann, 1), Status::RETREAT_ITEM_CANNOT_BE_USED_YET);

    const OutArmy& late = attack.Arrive(world.Cleo, {{"u_tank.1", 3}});
    CombatOps::ReinforceCombat(world.State, attack.Base, *combat, late, attack.Now);
    EXPECT_EQ(test(world.Cleo, 1), Status::RETREAT_ITEM_CANNOT_BE_USED_YET);
    attack.NextRound();
    EXPECT_EQ(test(world.Ann, 1), Status::OK);
    // The round that earned Ann her retreat was the first for Cleo.
    EXPECT_EQ(test(world.Cleo, 1), Status::RETREAT_ITEM_CANNOT_BE_USED_YET);
    attack.NextRound();
    EXPECT_EQ(test(world.Ann, 2), Status::OK);
    EXPECT_EQ(test(world.Ann, 3), Status::RETREAT_ITEM_CANNOT_BE_USED_YET);
    EXPECT_EQ(test(world.Cleo, 1), Status::OK);

    EXPECT_TRUE(CombatOps::InstantWithdrawPlayerFromCombat(*combat, world.Cleo, attack.Now));
    // Having withdrawn is reported even when no rounds are required, so leaving twice is told
    // apart from leaving too early.
    EXPECT_EQ(test(world.Cleo, 0), Status::ARMY_ALREADY_WITHDRAWN);
    // The result shows the withdrawal at once, without another round.
    EXPECT_TRUE(CombatOps::GetCombatResultArmy(*combat, late.Id())->Withdrawn());
    EXPECT_EQ(CombatOps::GetCombatResultArmy(*combat, late.Id())->TimeAtPOI(), attack.Now - 10);
    EXPECT_FALSE(CombatOps::WithdrawPlayerFromCombat(world.Config, *combat, Player(99), 1, attack.Now));
}

TEST_F(CombatOpsTest, APlayerTakesPartThroughBaseAndArmies) {
    const Guid id = combat->Input().Id();
    const auto isIn = [&](const Player& player) { return CombatOps::IsPlayerInCombat(world.State, player, id); };
    // The combat exists, but the point doesn't carry its id yet, and that mark is what counts.
    EXPECT_FALSE(isIn(world.Ben));
    POIOps::StartCombat(*world.Map.TryGetPOI(TestWorld::BensBase), id);
    EXPECT_TRUE(isIn(world.Ben));
    EXPECT_TRUE(isIn(world.Ann));
    // Cleo is of the defenders' guild, but has neither base nor army at this point.
    EXPECT_FALSE(isIn(world.Cleo));
    // An army that is still on its way doesn't count, even if the combat's point is its target.
    attack.Attacker.SetHasArrivedAtPoi(false);
    EXPECT_FALSE(isIn(world.Ann));
}

// Runs each case in a world of its own. The number of rounds is an upper limit: 1000 lets a fight
// run until one side is beaten, while 3 and 0 stop it with both sides alive.
TEST_F(CombatOpsTest, TheEndDecidesAndLeavesAReport) {
    const struct {
        const char* what;
        Units attackers, defenders;
        int rounds;
        bool forced;
        CombatStatus expected;
    } cases[] = {
        {"attackers stronger", {{"u_tank.2", 90}}, {{"u_test.1", 5}}, 1000, false, CombatStatus::AttackersWon},
        {"defenders stronger", {{"u_test.1", 5}}, {{"u_tank.2", 90}}, 1000, false, CombatStatus::DefendersWon},
        {"made to end", {{"u_test.1", 50}}, {{"u_test.1", 50}}, 3, true, CombatStatus::Unresolved},
        {"no round", {{"u_test.1", 50}}, {{"u_test.1", 50}}, 0, false, CombatStatus::AttackersWon},
    };
    for (const auto& at : cases) {
        TestAttack fight(at.attackers, at.defenders);
        for (int i = 0; i != at.rounds && fight.NextRound(); ++i) {
        }
        // Set after the rounds and before the end, so that it bears on the result and not on how
        // many rounds are fought.
        fight.Combat->Data().ForceToEnd = at.forced;
        fight.End();
        const Combat& ended = *fight.Combat;
        EXPECT_EQ(ended.Result().Status(), at.expected) << at.what;
        EXPECT_TRUE(ended.Input().Resolved());
        EXPECT_EQ(ended.Result().EndTime(), TimePoint::FromVal(fight.Now));
        // Compares addresses: the report on the map shares the combat's result object and is no
        // copy.
        EXPECT_EQ(fight.World.Map.TryGetCombatReport(ended.Input().Id())->Result.get(), &ended.Result());
        const CombatResultArmy& attacker = ended.Result().ResultingAttackers().At(fight.Attacker.Id());
        // The dead were taken from the army in the game state too, so both have to hold the same
        // units.
        EXPECT_EQ(MapOf(attacker.ArmyUnits()), MapOf(fight.Attacker.Units())) << at.what;
        EXPECT_EQ(attacker.TimeAtPOI(), TestWorld::NowSeconds) << at.what;
    }
}

}  // namespace
}  // namespace Korrin::Engine::Core
