/*
 * Checks how an army fills its cargo from a mine: when it will be done, what a settlement moves
 * and when mining stops. The fixture makes Ann the miner with POIOps::StartMining, and the tests
 * then call ArmyOps::StartMining, UpdateMining or both. A settlement moves resources from the
 * mine's reserves to the cargo and leaves its time in the mine, from which the next one counts.
 * The cases of a table share army and mine, so each sets anew what it relies on.
 */
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Engine::Core {
namespace {

constexpr TimePoint Now = TestWorld::Now;
const std::string Resource = "t_rss_a";

TimePoint Ago(std::uint64_t seconds) { return Now - Duration(seconds); }

// Ann's five trucks carry 1000, which is all that the mine holds. They mine one in a second.
struct ArmyMiningTest : testing::Test {
    ArmyMiningTest() {
        // The expected numbers rest on units and boosts alone, so no skill may add to load or
        // speed.
        ann.Skills().Clear();
        army.Units().Emplace(world.Config.GetArmyUnit("u_truck.1"), 5);
        POIOps::StartMining(mine, ann.Id(), TestWorld::FirstGuild);
    }
    void Start(TimePoint now) { ArmyOps::StartMining(army, world.Config, ann, mine, now); }
    void Update(TimePoint now, bool continueMining) {
        ArmyOps::UpdateMining(world.Config, ann, mine, army, now, continueMining);
    }
    Duration TimeLeft() { return ArmyOps::GetMiningTimeLeft(army, world.Config, ann, mine, Now); }

    TestWorld world;
    Player& ann = world.Ann;
    POI& mine = world.Mine;
    OutArmy army{Guid(), TestWorld::AnnId, {.TravelDuration = Duration(100), .Arrived = Now}};
};

// Each boost makes mining faster by a half.
TEST_F(ArmyMiningTest, BoostsCountUntilTheyEnd) {
    // The seconds add up the stretches between boost ends. With ends in 200 and 100, the first 100
    // seconds at 2 a second bring 200, the next 100 at 1.5 bring 150, and 650 at 1 bring the rest
    // of the 1000. One boost throughout gives 1000 / 1.5 = 666.7, cut to 666.
    const struct {
        std::vector<std::int32_t> boostsEndIn;
        std::uint64_t seconds;
        std::uint32_t perHour;
    } cases[] = {
        {{}, 1000, 3600},
        {{100}, 100 + 850, 5400},
        {{200, 100}, 100 + 100 + 650, 7200},
        {{5000}, 666, 5400},
        {{-60}, 1000, 3600},  // nobody has removed it yet
        {{-60, 100}, 100 + 850, 5400},
        {{0}, 1000, 3600},
    };
    for (const auto& [boostsEndIn, seconds, perHour] : cases) {
        ann.Boosts().Clear();
        // Each boost began 1000 seconds ago, so a duration of 1000 + end lets it end at Now + end.
        // One that ends right at Now no longer counts.
        for (const std::int32_t end : boostsEndIn)
            ann.Boosts().Emplace(world.Config.GetBoost("bu_mining_speed_3600"), TestWorld::NowSeconds - 1000,
                                 1000 + end);
        Start(Now);
        EXPECT_EQ(army.ProjectedRecall(), Now + Duration(seconds)) << testing::PrintToString(boostsEndIn);
        EXPECT_EQ(mine.MinedPerHour(), perHour);
    }
}

TEST_F(ArmyMiningTest, AnArmyMinesUntilItIsFullOrTheMineEmpty) {
    EXPECT_EQ(TimeLeft(), Duration::Zero);  // nobody mines yet
    Start(Now);
    EXPECT_EQ(mine.ReservesTime(), Now);
    EXPECT_TRUE(army.IsInPoi());
    army.Cargo().Add(Resource, 300);
    EXPECT_EQ(TimeLeft(), Duration(700));
    // The smaller of room and reserves decides: 700 would fit, but 200 are left.
    mine.SetReserves(200);
    EXPECT_EQ(TimeLeft(), Duration(200));
    army.Cargo().Add("t_rss_b", 5000);  // more than it could carry
    EXPECT_EQ(TimeLeft(), Duration::Zero);
    mine.SetType(POI::POIType::GroupMiningSpot);
    army.Cargo().Clear();
    EXPECT_EQ(TimeLeft(), Duration::Zero);
}

TEST_F(ArmyMiningTest, NothingIsPaidTwice) {
    Start(Now);
    for (const std::uint64_t seconds : {100, 250}) {
        const TimePoint now = Now + Duration(seconds);
        // The second round adds only the 150 since the first. The recall stays at Now + 1000,
        // since 250 seconds have passed and 750 are left.
        Update(now, true);
        EXPECT_EQ(army.Cargo().Num(Resource), seconds);
        EXPECT_EQ(mine.Reserves(), 1000 - seconds);
        EXPECT_EQ(mine.ReservesTime(), now);
        EXPECT_EQ(mine.MinedPerHour(), 3600U);
        EXPECT_EQ(army.ProjectedRecall(), Now + Duration(1000));
        EXPECT_EQ(army.TravelStarted(), now - Duration(100));
    }
    const TimePoint end = Now + Duration(300);
    Update(end, false);
    EXPECT_EQ(army.Cargo().Num(Resource), 300);
    EXPECT_EQ(army.ProjectedRecall(), end);
    EXPECT_EQ(mine.MinedPerHour(), 0U);
    EXPECT_EQ(mine.PlayerId(), std::nullopt);
}

// Mined is the least of the seconds since arrival or last settlement, whichever is later, the room
// left of 1000, and the reserves. Carrying 950 after 100 seconds, the army takes 50 and stops,
// though 950 remain in the mine.
TEST_F(ArmyMiningTest, WhatAPeriodOfMiningBrings) {
    const struct {
        std::uint64_t arrivedAgo, settledAgo;
        std::int32_t carried, reserves;
        std::int32_t mined;
        bool goesOn;
    } cases[] = {
        {100, 5000, 0, 1000, 100, true},                                  // the mine is older
        {100, 40, 0, 1000, 40, true},                                     // it waited before it could mine
        {100, 100, 950, 1000, 50, false},                                 // full
        {100, 100, 900, 1000, 100, false}, {100, 100, 0, 70, 70, false},  // empty
        {100, 100, 1500, 1000, 0, false},  // more than it can still carry stays with it, and the mine does not grow
    };
    for (const auto& at : cases) {
        SCOPED_TRACE(FormatText("{0} {1} {2} {3}", at.arrivedAgo, at.settledAgo, at.carried, at.reserves));
        army.SetArrived(Ago(at.arrivedAgo));
        army.Cargo().SetTo(Resource, at.carried);
        mine.SetReserves(at.reserves);
        mine.SetReservesTime(Ago(at.settledAgo));
        Update(Now, true);
        EXPECT_EQ(army.Cargo().Num(Resource), at.carried + at.mined);
        EXPECT_EQ(mine.Reserves(), at.reserves - at.mined);
        EXPECT_EQ(mine.MinedPerHour() > 0, at.goesOn);
    }
}

TEST_F(ArmyMiningTest, NobodyMinesInACombat) {
    Start(Now);
    mine.SetCombat(Guid({1}));
    const OutArmy::Values before = army.GetValues();
    Update(Now + Duration(100), true);
    EXPECT_EQ(army.GetValues(), before);
    EXPECT_TRUE(army.Cargo().IsEmpty());
    EXPECT_EQ(mine.Reserves(), 1000);
}

}  // namespace
}  // namespace Korrin::Engine::Core
