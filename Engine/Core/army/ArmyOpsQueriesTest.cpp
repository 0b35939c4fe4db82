/*
 * Checks the read-only army queries against a small world of three players, Ann in one guild and
 * Ben and Cleo in the other. Tests put armies straight into the game state with the flags they
 * need, without sending them, and compare what the queries find. Lists are compared by pointer and
 * in order, so they rely on armies being listed as they were added, although their ids are random.
 */
#include "Base/Errors.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using ArmyOps::ArmyStatus;

// Stranger is the id of no player in the world, which makes lookups of the owner fail.
constexpr std::int64_t Ann = TestWorld::AnnId, Ben = TestWorld::BenId, Cleo = TestWorld::CleoId, Stranger = 99;
constexpr std::int64_t Ours = TestWorld::FirstGuild, Theirs = TestWorld::SecondGuild;
constexpr OutArmyType Scout = OutArmyType::Scout;

struct ArmyQueriesTest : testing::Test {
    // The game state keeps the army alive, so the reference must not be used after
    // Armies().Clear().
    OutArmy& Add(std::int64_t playerId, const OutArmy::Values& values) {
        const auto army = std::make_shared<OutArmy>(Guid::Random(), playerId, values);
        return world.State.Armies().Add(army->Id(), army);
    }

    TestWorld world;
};

// The same army of Ann's stands in one point after another, and only the point changes. The cases
// pin the order of the rules: combat first, then contest, then mining, then guild.
TEST_F(ArmyQueriesTest, AnArmysStatusInAPointFollowsFromWhoHoldsIt) {
    using enum POI::POIType;
    // Needs no player of its own, as only the id in the point is compared with Ann's.
    constexpr std::int64_t guildMate = 12;
    const Guid combat({1}), otherCombat({2});
    OutArmy& army = Add(Ann, {.TargetHexPos = TestWorld::MinePos, .Arrived = TestWorld::Now, .HasArrivedAtPoi = true});
    // Stays set in all cases, and has no effect where the point has no combat.
    army.SetCombatId(combat);

    const struct {
        POI::Values poi;
        ArmyStatus expected;
    } cases[] = {
        {{.Type = Outpost, .CombatId = combat, .ContesterId = Theirs}, ArmyStatus::Fighting},
        {{.Type = MiningSpot, .PlayerId = Ann, .GuildId = Ours, .CombatId = otherCombat}, ArmyStatus::Queuing},
        {{.Type = Outpost, .GuildId = Ours, .ContesterId = Theirs}, ArmyStatus::Reinforcing},
        {{.Type = Outpost, .ContesterId = Ours}, ArmyStatus::Contesting},
        {{.Type = Outpost, .GuildId = Theirs, .ContesterId = Ours}, ArmyStatus::Contesting},
        {{.Type = Outpost, .GuildId = Theirs}, ArmyStatus::Returning},
        {{.Type = GroupMiningSpot}, ArmyStatus::Mining},
        {{.Type = MiningSpot, .PlayerId = Ann, .GuildId = Ours}, ArmyStatus::Mining},
        {{.Type = MiningSpot, .PlayerId = guildMate, .GuildId = Ours}, ArmyStatus::Reinforcing},
        {{.Type = MiningSpot, .PlayerId = Ben, .GuildId = Theirs}, ArmyStatus::Returning},
        {{.Type = MiningSpot}, ArmyStatus::Returning},  // it has finished mining
    };
    // Copies each case, since the position is filled in here. All points go to the same place,
    // where each must take over from the one before.
    for (auto [values, expected] : cases) {
        values.HexPos = TestWorld::MinePos;
        const POI& poi = world.Map.PutPOI(std::make_shared<POI>(values));
        EXPECT_EQ(ArmyOps::GetArmyStatus(army, world.State), expected) << poi.ToString();
    }

    // With no point left, only the travel flags decide. An army marked as arrived is no longer
    // going out, without the mark it is Traveling, and a recall makes it Returning.
    world.Map.POIs().Remove(TestWorld::MinePos);
    EXPECT_EQ(ArmyOps::GetArmyStatus(army, world.State), ArmyStatus::Returning);
    army.SetHasArrivedAtPoi(false);
    EXPECT_EQ(ArmyOps::GetArmyStatus(army, world.State), ArmyStatus::Traveling);
    army.SetRecalled(TestWorld::Now);
    EXPECT_EQ(ArmyOps::GetArmyStatus(army, world.State), ArmyStatus::Returning);
}

// The client does not know every player whose army it sees.
TEST_F(ArmyQueriesTest, AnArmyOfAnUnknownPlayerHasNoGuild) {
    const OutArmy& army = Add(Stranger, {.TargetHexPos = TestWorld::AnnsBase, .HasArrivedAtPoi = true});
    EXPECT_EQ(ArmyOps::GetArmyStatus(army, world.State), ArmyStatus::Returning);
    EXPECT_TRUE(ArmyOps::GetPlayerBaseUnderAttack(world.State, world.Ann, TestWorld::AnnsBase));
    // The stranger's army is there too, but its missing guild does not match.
    EXPECT_EQ(ArmyOps::GetGuildArmiesInPOI(world.State, TestWorld::AnnsBase, Ours).size(), 1U);  // Ann's

    // Two different failures: the stranger is not found at all, while Ann is found but has no
    // guild once it is cleared.
    EXPECT_THROW(ArmyOps::GetArmyGuildId(world.State, army), KeyNotFound);
    const PlayerArmy& home = *world.Ann.GetBaseArmy();
    EXPECT_EQ(ArmyOps::GetArmyGuildId(world.State, home), Ours);
    world.Ann.SetGuildId({});
    EXPECT_THROW(ArmyOps::GetArmyGuildId(world.State, home), InvalidOperation);
}

// Seen from Ben's base. Ann's army threatens on its way and after arrival, until it is recalled.
// Cleo is in Ben's guild and Ben's own army is his, so neither counts. An army is either an attack
// or a scout, so no case expects both.
TEST_F(ArmyQueriesTest, OnlyStrangersOnTheirWayThreatenABase) {
    const HexPos base = TestWorld::BensBase;
    const struct {
        std::int64_t playerId;
        OutArmy::Values army;
        bool isAttack, isScout;
    } cases[] = {
        {Ann, {.TargetHexPos = base}, true, false},
        {Ann, {.TargetHexPos = base, .HasArrivedAtPoi = true}, true, false},
        {Ann, {.Type = Scout, .TargetHexPos = base}, false, true},
        {Ann, {.TargetHexPos = base, .Recalled = TestWorld::Now}, false, false},
        {Ann, {.Type = Scout, .TargetHexPos = base, .Recalled = TestWorld::Now}, false, false},
        {Ann, {.TargetHexPos = TestWorld::CleosBase}, false, false},
        {Cleo, {.TargetHexPos = base}, false, false},
        {Cleo, {.Type = Scout, .TargetHexPos = base}, false, false},
        {Ben, {.TargetHexPos = base}, false, false},
    };
    for (const auto& [playerId, army, isAttack, isScout] : cases) {
        SCOPED_TRACE(FormatText("{0} {1} {2}", playerId, army.Type, army.TargetHexPos));
        world.State.Armies().Clear();
        Add(playerId, army);
        EXPECT_EQ(ArmyOps::GetPlayerBaseUnderAttack(world.State, world.Ben, base), isAttack);
        EXPECT_EQ(ArmyOps::GetPlayerBaseUnderScout(world.State, world.Ben, base), isScout);
    }

    // Two without a guild are no friends.
    world.Ann.SetGuildId({});
    // Both guilds are now empty and would compare equal, so the query has to ask first whether Ben
    // has one. Ben's army from the last case is still listed, but is no threat to him.
    world.Ben.SetGuildId({});
    Add(Ann, {.TargetHexPos = base});
    EXPECT_TRUE(ArmyOps::GetPlayerBaseUnderAttack(world.State, world.Ben, base));
}

TEST_F(ArmyQueriesTest, ArmiesInAPointAreListedBeforeTheBaseArmy) {
    using Armies = std::vector<const ArmyBase*>;
    const HexPos base = TestWorld::BensBase;
    const OutArmy& attacker = Add(Ann, {.TargetHexPos = base, .HasArrivedAtPoi = true});
    // Still on its way, so it is missing from the lists of the point but counts among Cleo's 3
    // armies out.
    Add(Cleo, {.TargetHexPos = base});
    const OutArmy& helper = Add(Cleo, {.TargetHexPos = base, .HasArrivedAtPoi = true});
    const OutArmy& miner = Add(Cleo, {.TargetHexPos = TestWorld::MinePos, .HasArrivedAtPoi = true});
    const PlayerArmy* const home = world.Ben.GetBaseArmy();

    const auto in = [&](HexPos position, bool includeBase) {
        return ArmyOps::GetArmiesInPOI(world.State, position, includeBase);
    };
    EXPECT_EQ(in(base, true), Armies({&attacker, &helper, home}));
    EXPECT_EQ(in(base, false), Armies({&attacker, &helper}));
    EXPECT_EQ(in(TestWorld::MinePos, true), Armies({&miner}));
    EXPECT_EQ(ArmyOps::GetGuildArmiesInPOI(world.State, base, Theirs), Armies({&helper, home}));
    EXPECT_EQ(ArmyOps::GetGuildArmiesInPOI(world.State, base, Ours), Armies({&attacker}));
    // There is no POI at this place, which gives an empty list and no error.
    EXPECT_EQ(ArmyOps::GetGuildArmiesInPOI(world.State, {3, 3}, Ours), Armies());
    EXPECT_EQ(ArmyOps::TotalArmiesOut(world.State, Cleo), 3);
    EXPECT_TRUE(ArmyOps::AreFriendlyArmies(world.State, helper, *home));
    EXPECT_FALSE(ArmyOps::AreFriendlyArmies(world.State, attacker, *home));
}

// Arrival is start plus duration, so the army that left last may still be first.
TEST_F(ArmyQueriesTest, TheFirstArmyIsTheOneThatArrivedFirst) {
    const HexPos there = TestWorld::MinePos;
    const auto arriving = [there](std::uint64_t started, std::uint64_t duration) {
        return OutArmy::Values{.TargetHexPos = there,
                               .TravelStarted = TimePoint(started),
                               .TravelDuration = Duration(duration),
                               .HasArrivedAtPoi = true};
    };
    const auto first = [&] { return ArmyOps::TryGetFirstPlayerArmyInPOI(world.State, there, Ann); };

    // These would arrive at 2, before all others, but a scout, an army underway and one of Ben's
    // must not be taken for Ann's first.
    OutArmy::Values scout = arriving(1, 1), underway = arriving(1, 1);
    scout.Type = Scout;
    underway.HasArrivedAtPoi = false;
    Add(Ann, scout);
    Add(Ann, underway);
    Add(Ben, arriving(1, 1));
    EXPECT_EQ(first(), nullptr);
    EXPECT_FALSE(ArmyOps::AnyPlayerArmiesInPOI(world.State, there, Ann));

    // Arrives at 100. As the only one it is itself the first, so Ann has no other army there.
    const OutArmy& late = Add(Ann, arriving(10, 90));
    EXPECT_EQ(first(), &late);
    EXPECT_FALSE(ArmyOps::AlreadyHasPlayerArmy(world.State, there, late, Ann));
    // Arrives at 70, as does the next one. The tie goes to the one listed first, and `late` now
    // finds another army ahead of it.
    const OutArmy& early = Add(Ann, arriving(50, 20));
    Add(Ann, arriving(40, 30));  // at the same time, but listed later
    EXPECT_EQ(first(), &early);
    EXPECT_TRUE(ArmyOps::AlreadyHasPlayerArmy(world.State, there, late, Ann));
    EXPECT_TRUE(ArmyOps::AnyPlayerArmiesInPOI(world.State, there, Ann));
}

}  // namespace
}  // namespace Korrin::Engine::Core
