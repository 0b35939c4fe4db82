/*
 * Checks the marching half of ArmyOps against a small world with two players, one mine and a few
 * bases. The fixture builds units, heroes and armies from short ids, and most armies are on a way
 * of 100 seconds, so that elapsed seconds read as percent. Tables of cases hold the rules, with
 * several broken at once where the order of the checks matters. Times are set relative to a fixed
 * Now, and thrown errors are followed by a look at whether the army stayed as it was.
 */
#include "Base/Errors.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using Ids = std::vector<std::string>;
using Stacks = std::vector<std::pair<std::string, std::int32_t>>;

constexpr TimePoint Now = TestWorld::Now;
constexpr HexPos MinePos = TestWorld::MinePos;
// Named so that a row of a table shows which flag is set; the other rows say false.
constexpr bool purchase = true;

// Start times are given as seconds before Now, the moment that is passed to the functions under
// test.
TimePoint Ago(std::uint64_t seconds) { return Now - Duration(seconds); }

// Ann has ten "u_test.1", five "u_rocket.1" and ten "u_truck.1", the heroes "u_marshal.1", who defends the base, and
// "u_rambo.1", and one of each recall item.
struct ArmyMarchTest : testing::Test {
    UnitList Units(const Stacks& stacks) const {
        UnitList units;
        for (const auto& [id, amount] : stacks) units.Emplace(world.Config.GetArmyUnit(id), amount);
        return units;
    }
    HeroList Heroes(const Ids& ids) const { return *HeroOps::GetHeroes(world.Config, ids); }
    // Each army gets a random id, so one player can have several. The player is named by id alone,
    // which is how the limit on armies out is tested for both players.
    OutArmy& Add(std::int64_t playerId, const OutArmy::Values& values) {
        const auto army = std::make_shared<OutArmy>(Guid::Random(), playerId, values);
        return world.State.Armies().Add(army->Id(), army);
    }
    // On a way of 100 seconds.
    OutArmy March(TimePoint started) const {
        return {Guid(), TestWorld::AnnId, OutArmy::SettingOut(OutArmyType::Traveling, started, Duration(100))};
    }

    TestWorld world;
    // Refers into the world, so it has to be declared after it: members are set up in the order of
    // their declaration.
    Player& ann = world.Ann;
};

// ---- setting out ----

struct SendArmyTest : ArmyMarchTest {
    Status Send(const Stacks& units, const Ids& heroes, HexPos target) const {
        return ArmyOps::TestSendArmy(world.State, world.Config, ann, target, Units(units), heroes);
    }
};

TEST_F(SendArmyTest, OnlyWhatIsAtHomeCanGo) {
    using enum Status;
    // More than the limit of 60, so that 61 fails for the size of the army and not for want of
    // units.
    ann.GetBaseArmy()->Units()[0].SetAmount(100);
    const Ids rambo{"u_rambo.1"};
    // The rows follow the order of the checks. Where both units and heroes are missing the units
    // are reported; 10 and -5 make a positive sum and still fail; two stacks of 5 rockets are held
    // together against the 5 at home.
    const struct {
        Stacks units;
        Ids heroes;
        Status expected;
    } cases[] = {
        {{{"u_test.1", 10}, {"u_rocket.1", 0}}, rambo, OK},
        {{{"u_test.1", 60}}, rambo, OK},
        {{{"u_test.1", 61}}, rambo, ARMY_MAX_SIZE_EXCEEDED},
        {{}, {}, NO_UNITS_IN_ARMY},
        {{{"u_test.1", 0}}, {}, NO_UNITS_IN_ARMY},
        {{{"u_rocket.1", 6}}, rambo, UNITS_NOT_AVAILABLE},
        {{{"u_rocket.1", 5}, {"u_rocket.1", 5}}, rambo, UNITS_NOT_AVAILABLE},
        {{{"u_test.1", 10}, {"u_rocket.1", -5}}, rambo, UNITS_NOT_AVAILABLE},
        {{{"u_tank.1", 1}}, rambo, UNITS_NOT_AVAILABLE},
        {{{"u_test.1", 1}}, {}, HEROES_NOT_AVAILABLE},
        {{{"u_test.1", 1}}, {"u_pilot.1"}, HEROES_NOT_AVAILABLE},
        {{{"u_test.1", 1}}, {"u_rambo.1", "u_nobody"}, HEROES_NOT_AVAILABLE},
        {{{"u_test.1", 1}}, {"u_rambo.1", "u_rambo.1"}, TOO_MANY_HEROES_IN_ARMY},
        {{{"u_test.1", 1}}, {"u_marshal.1"}, DEFENCE_HERO_CANNOT_BE_SENT_OUT},
    };
    for (const auto& [units, heroes, expected] : cases)
        EXPECT_EQ(Send(units, heroes, MinePos), expected) << testing::PrintToString(units) << Join(heroes, ",");

    // Without any armies the player has no base army, which counts as having no units rather than
    // as an error.
    ann.Armies().Clear();
    EXPECT_EQ(Send({{"u_test.1", 1}}, rambo, MinePos), UNITS_NOT_AVAILABLE);
}

TEST_F(SendArmyTest, ArmiesGoToBasesMinesAndOutposts) {
    // The last six are closed for different reasons, and all of them answer INVALID_POI.
    const std::pair<HexPos, bool> targets[] = {
        {TestWorld::BensBase, true},
        {MinePos, true},
        {{0, 6}, true},  // an outpost
        {{0, 0}, false},
        {{0, 2}, false},
        {{0, 4}, false},  // reserved, a headquarters, a group's mine
        {{12, 0}, false},
        {{0, 1}, false},
        {TestWorld::AnnsBase, false},  // nothing, no hex, her own
    };
    for (const auto& [target, isOpen] : targets) {
        const Status expected = isOpen ? Status::OK : Status::INVALID_POI;
        EXPECT_EQ(Send({{"u_test.1", 1}}, {"u_rambo.1"}, target), expected) << ToText(target);
        // A scout has the same targets as an army, so both are held against one expectation.
        EXPECT_EQ(ArmyOps::TestSendScout(world.State, world.Config, ann, target), expected) << ToText(target);
    }
    // The target is still fine here; it is the missing base to start from that makes the point
    // invalid.
    world.Map.POIs().Remove(TestWorld::AnnsBase);
    EXPECT_EQ(Send({{"u_test.1", 1}}, {"u_rambo.1"}, MinePos), Status::INVALID_POI);
}

TEST_F(SendArmyTest, ABaseUnderAttackSendsOnlyScouts) {
    // The point needs just the id of a combat; none is added to the active ones, since sending
    // does not look it up.
    world.Map.TryGetPOI(TestWorld::AnnsBase)->SetCombat(Guid({1}));
    EXPECT_EQ(Send({{"u_test.1", 1}}, {"u_rambo.1"}, MinePos), Status::POI_UNDER_COMBAT);
    // Her own base would be INVALID_POI in peace, but the combat is asked about first.
    EXPECT_EQ(Send({{"u_test.1", 1}}, {"u_rambo.1"}, TestWorld::AnnsBase), Status::POI_UNDER_COMBAT);
    EXPECT_EQ(ArmyOps::TestSendScout(world.State, world.Config, ann, MinePos), Status::OK);
}

TEST_F(SendArmyTest, ScoutsCountAgainstTheLimitOfTwo) {
    // One army of each player is out. If Ben's counted for Ann, she would be at her limit of two
    // already.
    Add(TestWorld::AnnId, {});
    Add(TestWorld::BenId, {});
    EXPECT_EQ(Send({{"u_test.1", 1}}, {"u_rambo.1"}, MinePos), Status::OK);
    EXPECT_EQ(ArmyOps::TestSendScout(world.State, world.Config, ann, MinePos), Status::OK);

    // A scout on its way home still takes a place, so this makes two.
    Add(TestWorld::AnnId, {.Type = OutArmyType::Scout, .Recalled = Now});
    // The marshal defends the base and could not go anyway, which shows that the limit is checked
    // before the hero.
    EXPECT_EQ(Send({{"u_test.1", 1}}, {"u_marshal.1"}, MinePos), Status::MAX_ARMIES_OUT);
    EXPECT_EQ(ArmyOps::TestSendScout(world.State, world.Config, ann, MinePos), Status::MAX_ARMIES_OUT);
}

// Five hexes; at speed 1 an army needs 20 seconds for each, a scout always 2.
TEST_F(ArmyMarchTest, TheSlowestDecidesHowLongItTakes) {
    // Five hexes make 100 seconds at speed 1. At 5 that is 20 and at 4 it is 25; at 8 it is 12.5,
    // which the pilot's skill brings down to 11. The same skill turns the 20 seconds of the other
    // hero into 18.
    const struct {
        Stacks units;
        Ids heroes;
        std::uint64_t seconds;
    } cases[] = {
        {{{"u_buggy.1", 10}}, {"u_rambo.1"}, 20},                     // the hero's speed is 5
        {{{"u_buggy.1", 10}, {"u_rocket.1", 1}}, {"u_rambo.1"}, 25},  // the rocket's is 4
        {{{"u_buggy.1", 10}}, {"u_rambo.1", "u_marshal.1"}, 20},      // the second hero's does not count
        {{}, {"u_pilot.1"}, 11},                                      // 8, and a skill that makes it a tenth faster
        {{}, {"u_rambo.1", "u_pilot.1"}, 18},                         // skills of all heroes do
    };
    for (const auto& [units, heroes, seconds] : cases) {
        SCOPED_TRACE(testing::PrintToString(units) + Join(heroes, ","));
        const auto timeOf = [&](OutArmyType type) {
            return ArmyOps::CalculateTravelTime(world.Config, ann, TestWorld::AnnsBase, MinePos, Units(units),
                                                Heroes(heroes), type);
        };
        EXPECT_EQ(timeOf(OutArmyType::Traveling), Duration(seconds));
        // Units and heroes change from row to row, the scout's time does not: 5 hexes at 2 seconds
        // each.
        EXPECT_EQ(timeOf(OutArmyType::Scout), Duration(10));
    }
    // Units alone give no speed, as the first hero is where the search for the slowest begins.
    EXPECT_THROW(ArmyOps::GetArmySpeed(Units({{"u_test.1", 1}}), HeroList()), OutOfRange);
}

TEST_F(ArmyMarchTest, WhatUnitsCarryAddsUp) {
    const auto loadOf = [this](const Stacks& units, const Ids& heroes) {
        OutArmy army = March(Now);
        army.Units().CopyFrom(Units(units));
        army.Heroes().CopyFrom(Heroes(heroes));
        return ArmyOps::ArmyLoad(army, world.Config, ann);
    };
    // 60 and 400 make 460; a tenth more in the next line makes 506.
    EXPECT_EQ(loadOf({{"u_test.1", 3}, {"u_truck.1", 2}}, {"u_rambo.1"}), 3 * 20 + 2 * 200);
    EXPECT_EQ(loadOf({{"u_test.1", 3}, {"u_truck.1", 2}}, {"u_trader.1"}), 506);  // with a skill for a tenth more
    // Never negative: mining would put resources back.
    EXPECT_EQ(loadOf({{"u_truck.1", 20'000'000}}, {"u_rambo.1"}), std::numeric_limits<std::int32_t>::max());
}

TEST_F(ArmyMarchTest, AMarchingArmyIsACopy) {
    PlayerArmy& home = *ann.GetBaseArmy();
    // The arrival is handed in and not worked out. The duration is worked out: 100 seconds at the
    // rocket's speed of 4 are 25.
    const auto army = ArmyOps::CreateTraveling(world.Config, ann, Now, Now + Duration(25), TestWorld::AnnsBase, MinePos,
                                               home.Units(), home.Heroes());
    // Comparing the whole record also shows that no other field was touched.
    OutArmy::Values expected = OutArmy::SettingOut(OutArmyType::Traveling, Now, Duration(25));
    expected.OriginHexPos = TestWorld::AnnsBase;
    expected.TargetHexPos = MinePos;
    expected.Arrived = Now + Duration(25);
    EXPECT_EQ(army->GetValues(), expected);
    EXPECT_EQ(army->PlayerId(), ann.Id());
    EXPECT_EQ(army->Units().Count(), 3);
    EXPECT_EQ(army->Heroes().Count(), 2);
    // The stacks are still at home, so they were copied and not moved.
    EXPECT_EQ(home.Units().Count(), 3);
}

// ---- coming home early ----

TEST_F(ArmyMarchTest, WhoMayRecallAnArmy) {
    using enum Status;
    // Both have the same times and differ in the owner, so the owner alone explains a different
    // answer.
    const OutArmy own = March(Now), foreign(Guid(), TestWorld::BenId, own.GetValues());
    OutArmy arrived = March(Now), returning = March(Now);
    arrived.SetHasArrivedAtPoi(true);
    returning.SetRecalled(Now);

    // An instant recall costs 25, so this is just enough to buy one; the 24 further down are one
    // too few.
    ann.Inventory().SetTo(ItemCollection("(t_hc=25,t_recall_turnback=1,t_time_skip=1)"));
    const struct {
        const OutArmy& army;
        const char* item;
        bool purchase;
        Status expected;
    } cases[] = {
        {own, "", false, OK},
        {own, "t_recall_turnback", false, OK},
        {own, "t_recall_instant", false, ITEM_NOT_AVAILABLE},
        {own, "t_recall_instant", purchase, OK},
        {own, "t_recall_turnback", purchase, CANT_AFFORD_ITEMS},  // not for sale
        {own, "t_time_skip", false, ITEM_CANNOT_BE_USED},
        {foreign, "t_time_skip", false, ITEM_CANNOT_BE_USED},
        {foreign, "t_recall_turnback", false, OPERATION_NOT_PERMITTED},
        {arrived, "t_recall_turnback", false, ARMY_NOT_GOING_OUT},
        {returning, "", false, ARMY_NOT_GOING_OUT},
    };
    // The foreign army appears with a wrong and with a right item, because the item is judged
    // before the owner.
    for (const auto& [army, item, isPurchase, expected] : cases)
        EXPECT_EQ(ArmyOps::TestRecallArmy(world.Config, ann, army, item, isPurchase), expected)
            << item << " " << isPurchase;
    ann.Inventory().SetTo("t_hc", 24);
    EXPECT_EQ(ArmyOps::TestRecallArmy(world.Config, ann, own, "t_recall_instant", purchase), CANT_AFFORD_ITEMS);
}

TEST_F(ArmyMarchTest, ARecalledArmyWalksBackWhatItHasWalked) {
    // Recalled lies back by what is missing of the 100 seconds: 70 after 30, 2 after 98, nothing
    // after 130. What is left is the new duration less that: 5 - 2 = 3 in the third row, and 0 in
    // the last, where 70 is more than 5.
    const struct {
        std::uint64_t elapsed;
        const char* item;
        std::uint64_t recalledAgo, wayHome, timeLeft;
    } cases[] = {
        {30, "t_recall_turnback", 70, 30, 30},
        {130, "t_recall_turnback", 0, 130, 100},  // it stood before its target
        {98, "t_recall_instant", 2, 5, 3},
        {30, "t_recall_instant", 70, 5, 0},
    };
    for (const auto& [elapsed, item, recalledAgo, wayHome, timeLeft] : cases) {
        SCOPED_TRACE(FormatText("{0} {1}", elapsed, item));
        OutArmy army = March(Ago(elapsed));
        // Made at the very start, it changes the start, the duration and the count. Recall has to
        // go back to the initial values for the checks below to hold.
        ArmyOps::Speedup(army, *world.Config.GetItem("t_army_speedup_20"), Ago(elapsed));  // is lost
        EXPECT_EQ(ArmyOps::Recall(world.Config, army, item, Now), Duration(wayHome));
        EXPECT_EQ(army.Recalled(), Ago(recalledAgo));
        EXPECT_EQ(army.InitialRecalled(), Ago(recalledAgo));
        EXPECT_EQ(army.TravelStarted(), Ago(elapsed));
        EXPECT_EQ(army.SpeedupAmount(), 0);
        EXPECT_EQ(army.TravelTimeLeft(Now), Duration(timeLeft));
    }

    // It sets out a second after Now, so the time walked would be negative.
    OutArmy army = March(Now + Duration(1));
    EXPECT_THROW(ArmyOps::Recall(world.Config, army, "", Now), InvalidTimeException);
    // The error comes before the values are written back, so the army is still on its way out.
    EXPECT_FALSE(army.Recalled());
}

TEST_F(ArmyMarchTest, WithdrawingArmies) {
    using enum Status;
    const Guid fight({1});
    auto& fights = world.Map.ActiveCombats();
    // A null pointer of the right type stands for combats that are not known; the table then tests
    // the items alone.
    const ObjectModel::ChildEntityDictionary<Guid, Combat>* const unknown = nullptr;
    // They differ in the combat id of the army alone. The mine is in combat for both, so it is the
    // army that decides which items fit.
    OutArmy peaceful = March(Ago(200)), fighting = March(Ago(200));
    fighting.SetCombatId(fight);
    world.Mine.SetCombat(fight);
    const POI* const mine = &world.Mine;

    ann.Inventory().SetTo(ItemCollection("(t_hc=25,t_recall_retreat=1)"));
    // An empty item passes even without an army. The free retreat is for an army at peace and
    // cannot be bought, the plain one is for an army that fights and has to be owned.
    const struct {
        const POI* poi;
        const OutArmy* army;
        const char* item;
        bool purchase;
        Status expected;
    } cases[] = {
        {nullptr, &peaceful, "", false, OPERATION_NOT_PERMITTED},
        {world.Map.TryGetPOI(TestWorld::AnnsBase), &peaceful, "", false, OPERATION_NOT_PERMITTED},
        {mine, nullptr, "", false, OK},
        {mine, &peaceful, "t_recall_retreat_free", false, OK},
        {mine, &peaceful, "t_recall_retreat_free", purchase, INVALID_ITEM},
        {mine, &peaceful, "t_recall_instant", false, ITEM_NOT_AVAILABLE},
        {mine, &peaceful, "t_recall_instant", purchase, OK},
        {mine, &peaceful, "t_recall_retreat", false, ITEM_CANNOT_BE_USED},
        {mine, &fighting, "t_recall_retreat_free", false, ITEM_CANNOT_BE_USED},
        {mine, &fighting, "t_recall_retreat", false, OK},
        {mine, &fighting, "t_recall_retreat", purchase, CANT_AFFORD_ITEMS},  // not for sale
        {mine, &fighting, "t_recall_retreat_instant", false, ITEM_NOT_AVAILABLE},
    };
    for (const auto& [poi, army, item, isPurchase, expected] : cases)
        EXPECT_EQ(ArmyOps::TestWithdrawArmy(world.Config, unknown, ann, poi, army, item, 0, isPurchase), expected)
            << item << " " << isPurchase;

    // Where the combats are known, the one at the point decides.
    const auto retreat = [&] {
        return ArmyOps::TestWithdrawArmy(world.Config, &fights, ann, mine, &fighting, "t_recall_retreat", 0, false);
    };
    // The mine names a combat that is not among the active ones.
    EXPECT_EQ(retreat(), COMBAT_NOT_FOUND);
    fights.Add(fight, std::make_shared<Combat>(fight, CombatInput::Values{}));
    // The combat is found now, but it was made from empty values, so Ann has no army in it.
    EXPECT_EQ(retreat(), ARMY_NOT_FOUND);
}

TEST_F(ArmyMarchTest, AWithdrawnArmyWalksTheWholeWay) {
    // The first two take the army's full way. The instant item returns its own 5 seconds.
    for (const auto& [item, seconds] :
         {std::pair("", 100), {"t_recall_retreat_instant", 100}, {"t_recall_instant", 5}}) {
        // The way of 100 seconds was over long ago; what counts for the way home is Now.
        OutArmy army = March(Ago(500));
        army.SetHasArrivedAtPoi(true);
        EXPECT_EQ(ArmyOps::Withdraw(world.Config, army, item, Now), Duration::FromVal(seconds)) << item;
        EXPECT_EQ(army.Recalled(), Now);
        EXPECT_EQ(army.InitialRecalled(), Now);
        // Holds for the instant item too, as Withdraw returns the short time and does not write it
        // to the army.
        EXPECT_EQ(army.TravelTimeLeft(Now), Duration(100));
    }

    // Takes the place of the real item, with a value that cannot be read as a number.
    PutRecord(world.Config.Items, {.ID = "t_recall_instant", .Value = "soon"});
    OutArmy army = March(Ago(500));
    EXPECT_THROW(ArmyOps::Withdraw(world.Config, army, "t_recall_instant", Now), CoreError);
    // The value is read before the army is recalled, so a bad one leaves it at its target.
    EXPECT_FALSE(army.Recalled());
}

// ---- speed-ups ----

TEST_F(ArmyMarchTest, WhenAnArmyMayBeSpedUp) {
    using enum Status;
    constexpr bool returning = true;
    // The homeward army set out 200 seconds ago but turned 10 seconds ago, so 90 of its 100
    // seconds are left. The tired one has used up the limit of three.
    OutArmy arrived = March(Ago(200)), homeward = March(Ago(200)), tired = March(Now);
    arrived.SetHasArrivedAtPoi(true);
    homeward.SetRecalled(Ago(10));
    tired.SetSpeedupAmount(3);
    const OutArmy foreign(Guid(), TestWorld::BenId, March(Now).GetValues());

    // Enough to buy the 50 percent item, which she does not own.
    ann.Inventory().SetTo(ItemCollection("(t_hc=20,t_army_speedup_20=1,t_time_skip=1)"));
    // The armies made inside the table live as long as it does, since a reference member set in
    // braces extends the life of a temporary. The rows at 98 and 99 seconds mark the border: 2
    // seconds left are enough, 1 is not.
    const struct {
        const OutArmy& army;
        const char* item;
        bool purchase, returning;
        Status expected;
    } cases[] = {
        {March(Now), "", false, false, OK},
        {March(Now), "", false, returning, OPERATION_SHOULD_NOT_PROCEED},
        {homeward, "", false, returning, OK},
        {homeward, "", false, false, OPERATION_SHOULD_NOT_PROCEED},
        {arrived, "", false, false, OPERATION_SHOULD_NOT_PROCEED},
        {March(Ago(98)), "", false, false, OK},
        {March(Ago(99)), "", false, false, OPERATION_SHOULD_NOT_PROCEED},
        {tired, "", false, false, OPERATION_NOT_PERMITTED},
        {foreign, "", false, false, OPERATION_NOT_PERMITTED},
        {March(Now), "t_army_speedup_20", false, false, OK},
        {March(Now), "t_army_speedup_20", purchase, false, CANT_AFFORD_ITEMS},  // not for sale
        {March(Now), "t_army_speedup_50", false, false, ITEM_NOT_AVAILABLE},
        {March(Now), "t_army_speedup_50", purchase, false, OK},
        {March(Now), "t_time_skip", false, false, ITEM_CANNOT_BE_USED},
        {March(Now), "t_nothing", false, false, ITEM_CANNOT_BE_USED},
    };
    // The row is kept whole because its flag would otherwise hide the constant of the same name.
    for (const auto& at : cases)
        EXPECT_EQ(ArmyOps::TestSpeedup(at.army, at.item, at.purchase, at.returning, ann, world.Config, Now),
                  at.expected)
            << at.army.ToString() << " " << at.item << " " << at.purchase << " " << at.returning;
}

TEST_F(ArmyMarchTest, ASpeedupShortensWhatIsLeftAndJumpsAhead) {
    // After 30 seconds 20 percent turn 70 into 56, so the duration is 30 + 56 = 86 and the start
    // moves from 30 to 40 seconds ago. 1000 percent act as 100. An empty time left means that
    // nothing was gained: 9.5 seconds round up to 10, a negative percentage counts as 0, and after
    // 150 seconds no way is left.
    const struct {
        std::uint64_t elapsed;
        const char* percent;
        std::optional<std::uint64_t> timeLeft;
        std::uint64_t startedAgo, duration;
    } cases[] = {
        {0, "50", 50, 10, 50},   {30, "20", 56, 40, 86},
        {0, "1000", 0, 10, 0},   {90, "5", {}, 90, 100},  // half a second
        {90, "-5", {}, 90, 100}, {150, "50", {}, 150, 100},
    };
    for (const auto& [elapsed, percent, timeLeft, startedAgo, duration] : cases) {
        // Both directions must give the same numbers; they differ in the field that holds the
        // start.
        for (const bool isReturning : {false, true}) {
            SCOPED_TRACE(FormatText("{0} s, {1} %, {2}", elapsed, percent, isReturning));
            // The start of a returning army lies far back, so that using it instead of Recalled
            // would show.
            OutArmy army = March(isReturning ? Ago(1000) : Ago(elapsed));
            if (isReturning) army.SetRecalled(Ago(elapsed));
            // Taken before the speed-up and changed in the three fields that may differ, so a
            // change to another one fails the test.
            OutArmy::Values expected = army.GetValues();
            (isReturning ? *expected.Recalled : expected.TravelStarted) = Ago(startedAgo);
            expected.TravelDuration = Duration(duration);
            expected.SpeedupAmount = timeLeft ? 1 : 0;

            const auto left = ArmyOps::Speedup(army, {.ID = "t_faster", .Value = percent}, Now);
            EXPECT_EQ(left, timeLeft ? std::optional(Duration(*timeLeft)) : std::nullopt);
            EXPECT_EQ(army.GetValues(), expected);
        }
    }
    OutArmy army = March(Now);
    EXPECT_THROW(ArmyOps::Speedup(army, {.ID = "t_faster", .Value = "much"}, Now), CoreError);

    // Near the beginning of time, and before the start.
    const auto early = ArmyOps::CalculateSpedupTravel(TimePoint(5), Duration(100), TimePoint(3), 0.1, 0.5);
    // The jump of 10 seconds from 3 would pass zero and stops there.
    EXPECT_EQ(early.TravelStarted, TimePoint::BeginingOfTime);
    // Nothing counts as walked before the start, so half of the full 100 seconds is the whole
    // duration.
    EXPECT_EQ(early.TravelDuration, Duration(50));
    EXPECT_EQ(early.TimeSaved, Duration(50));
}

}  // namespace
}  // namespace Korrin::Engine::Core
