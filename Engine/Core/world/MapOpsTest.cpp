/*
 * Checks the drawing of hexes, the building and refilling of a map, the placing and removing of
 * points, and teleports. Two of the hex tests pass in their own draws and so know each result. The
 * tests that build maps draw at random and check what holds for any draw, such as counts or the
 * one hex left free. Several tests also check that a refused call has changed nothing.
 */
#include "Engine/Core/world/MapOps.h"

#include <set>

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using enum POI::POIType;
constexpr TimePoint Now = TestWorld::Now;

std::int32_t Count(const Map& map, POI::POIType type) {
    std::int32_t count = 0;
    for (const auto [hexPos, poi] : map.POIs()) count += poi.Type() == type;
    return count;
}

// ---- hexes ----

TEST(MapOpsTest, DrawsEveryHexOfTheMapEquallyOften) {
    // Goes through all numbers and places instead of sampling, and adds up the chance of each hex.
    // With radius 1, number 0 gives the centre a chance of 1, and the numbers 1 to 6 each give
    // every outer hex 1/6, which makes 1 again.
    for (const std::int32_t radius : {0, 1, 2, 7, 30}) {
        std::map<HexPos, double> chances;
        const std::int32_t hexes = 3 * radius * (radius + 1) + 1;
        for (std::int32_t number = 0; number < hexes; ++number) {
            // The range of places is known only once the function asks for it, so the loop starts
            // with one and the second draw widens it. The centre asks with an end of 0, which
            // still counts as one try.
            std::int32_t places = 1;
            for (std::int32_t place = 0; place < places; ++place) {
                bool first = true;
                const HexPos drawn = MapOps::GetUniformRandomHex(radius, [&](std::int32_t end) {
                    if (std::exchange(first, false)) {
                        EXPECT_EQ(end, hexes);
                        return number;
                    }
                    places = std::max(1, end);
                    return place;
                });
                chances[drawn] += 1.0 / places;
            }
        }
        EXPECT_EQ(chances.size(), hexes);
        for (const auto& [hex, chance] : chances) {
            EXPECT_TRUE(hex.Valid() && MapOps::Distance(HexPos::Center, hex) <= radius) << ToText(hex);
            EXPECT_NEAR(chance, 1, 1e-9) << ToText(hex);
        }
    }
}

// A server and a test that draw the same numbers have to find the same hex.
TEST(MapOpsTest, TheSameDrawsGiveTheSameHex) {
    // The last case, traced: number 19 is the first of ring 3. Place 17 has the corner {-1, 1},
    // taken three times to -3,3, and then 17 / 6 = 2 steps of {1, 1} lead to -1,5.
    const struct {
        std::int32_t number, place;
        HexPos hex;
    } cases[] = {{0, 0, {0, 0}}, {1, 0, {0, 2}}, {6, 5, {-1, 1}}, {7, 0, {0, 4}}, {18, 7, {2, 0}}, {19, 17, {-1, 5}}};
    for (const auto& [number, place, hex] : cases) {
        // Taken from the back, so the number comes out first and the place second.
        std::vector<std::int32_t> draws{place, number};
        const HexPos drawn = MapOps::GetUniformRandomHex(9, [&](std::int32_t) {
            const std::int32_t next = draws.back();
            draws.pop_back();
            return next;
        });
        EXPECT_EQ(drawn, hex) << number;
    }
}

// With radius 3, 0,6 is three steps of {0, 2} and still inside, while 0,8 is a fourth step. The
// reserved hex 1,1 is in the map but not open.
TEST(MapOpsTest, KnowsTheHexesOfTheMap) {
    Map map(1);
    map.SetConfig(std::make_shared<const ConfigMap>(ConfigMap{.Radius = 3}));
    map.PutPOI(std::make_shared<POI>(POI::Values{.Type = Reserved, .HexPos = {1, 1}}));
    // This value cannot be negated in 32 bits, so a distance worked out from it could wrap round
    // and seem small. Such a hex still has to count as outside.
    constexpr std::int32_t lowest = std::numeric_limits<std::int32_t>::min();
    const struct {
        HexPos hex;
        bool inMap, open;
    } cases[] = {
        {{0, 6}, true, true},        {{3, 3}, true, true},
        {{1, 1}, true, false},       {{0, 8}, false, false},
        {{1, 0}, false, false},  // there is no such hex
        {{lowest, 0}, false, false}, {{lowest, lowest}, false, false},
    };
    for (const auto& [hex, inMap, open] : cases) {
        EXPECT_EQ(MapOps::IsHexPosInMap(map, hex), inMap) << ToText(hex);
        EXPECT_EQ(MapOps::IsValidNonReservedHexPos(map, hex), open) << ToText(hex);
    }
}

// ---- building the map ----

TEST(MapOpsTest, BuildsAWholeMap) {
    const Config config = Config::TestConfig();
    const auto map = std::make_shared<Map>(1);
    map->PutPOI(std::make_shared<POI>(POI::Values{.Type = PlayerBase, .HexPos = {2, 2}}));
    MapOps::Initialize(*map, config, "map_0", Now);

    EXPECT_EQ(map->Config()->ID, "map_0");
    // These are 280 mining spots and one point each of the four kinds looked up below.
    EXPECT_EQ(map->POIs().Count(), 284);
    EXPECT_EQ(Count(*map, MiningSpot), 280);
    EXPECT_EQ(Count(*map, PlayerBase), 0);
    EXPECT_EQ(map->TryGetPOI({0, 0})->Type(), Reserved);
    EXPECT_EQ(map->TryGetPOI({0, 2})->Type(), HQ);
    EXPECT_EQ(map->TryGetPOI({0, 4})->Type(), GroupMiningSpot);
    EXPECT_EQ(map->TryGetPOI({0, 6})->ConfigID(), "outpost_a");
    for (const auto [hexPos, poi] : map->POIs()) {
        EXPECT_EQ(hexPos, poi.HexPos());
        EXPECT_TRUE(MapOps::IsHexPosInMap(*map, hexPos));
        if (poi.Type() != MiningSpot) continue;
        // The reserves are dated Now as well, so no time has passed in which they could shrink.
        EXPECT_EQ(poi.MineResourcesLeft(Now), config.GetMine(poi.ConfigID())->Reserves);
    }

    // Remove gets a copy of the hex, as the key goes with its entry. This takes out one kind, 40
    // spots, and the update has to put as many back.
    for (const auto [hexPos, poi] : map->POIs())
        if (poi.ConfigID() == "m_rss_d.1") map->POIs().Remove(HexPos(hexPos));
    EXPECT_EQ(Count(*map, MiningSpot), 240);
    MapOps::UpdateMiningSpots(config, *map, Now);
    EXPECT_EQ(map->POIs().Count(), 284);
}

TEST(MapOpsTest, AMapThatCannotBeReadLeavesTheOldOne) {
    Config config = Config::TestConfig();
    ConfigMap bad = *config.GetMap("map_0");
    bad.ID = "bad";
    // This identifier has neither of the prefixes that Initialize accepts, so it raises while the
    // points are still being gathered.
    bad.OtherPOIs = R"([{"h":"2,2","i":"q_a"}])";
    PutRecord(config.Maps, bad);
    const auto map = std::make_shared<Map>(1);
    map->PutPOI(std::make_shared<POI>(POI::Values{.Type = HQ, .HexPos = {2, 2}}));
    EXPECT_THROW(MapOps::Initialize(*map, config, "bad", Now), CoreError);
    EXPECT_THROW(MapOps::Initialize(*map, config, "nowhere", Now), CoreError);
    EXPECT_EQ(map->POIs().Count(), 1);
    EXPECT_EQ(map->Config(), nullptr);
}

TEST(MapOpsTest, AFullMapTakesNoMore) {
    Config config = Config::TestConfig();
    // Radius 2 has 3 * 2 * 3 + 1 = 19 hexes for 2000 wanted mines, so the filling has to end by
    // itself.
    PutRecord(config.Maps, {.ID = "tiny", .Radius = 2, .Mines = "(m_rss_a.1=1000,m_rss_b.1=1000)"});
    const auto map = std::make_shared<Map>(1);
    MapOps::Initialize(*map, config, "tiny", Now);
    EXPECT_EQ(Count(*map, MiningSpot), 19);
    EXPECT_EQ(MapOps::FindFreeHexPos(*map), HexPos::Bad);

    const Player player(7, {.GuildId = 1});
    EXPECT_EQ(MapOps::PutPlayerOnMap(*map, player, Now), HexPos::Bad);
    EXPECT_EQ(map->POIs().Count(), 19);

    // This is now the only free hex, so even a random draw has to end there.
    MapOps::RemovePOI(*map, {1, 3});
    EXPECT_EQ(MapOps::PutPlayerOnMap(*map, player, Now), HexPos(1, 3));
    EXPECT_TRUE(map->TryGetPOI({1, 3})->IsBaseOf(7));
    // The map is full again, yet the missing guild still raises.
    EXPECT_THROW(MapOps::PutPlayerOnMap(*map, Player(8), Now), InvalidOperation);
}

TEST(MapOpsTest, AMineStaysAwayFromTheOldOneAndFromLandThatForbidsIt) {
    Config config = Config::TestConfig();
    ConfigMap land = *config.GetMap("map_0");
    land.ID = "land";
    // The record asks for no mines, so the test places them itself, one at a time.
    land.Mines = "";
    PutRecord(config.Maps, land);
    ConfigOutpost outpost = *config.GetOutpost("outpost_a");
    outpost.Mines = "m_rss_b.1";
    PutRecord(config.Outposts, outpost);
    config.ClearCaches();

    const auto map = std::make_shared<Map>(1);
    MapOps::Initialize(*map, config, "land", Now);
    // Frees the outpost's own hex, where m_rss_b.1 may stand but not the m_rss_a.1 that fills the
    // rest.
    MapOps::RemovePOI(*map, {0, 6});
    // One hex is left, and it is the outpost's land.
    while (MapOps::CreateMiningSpot(config, *map, "m_rss_a.1", Now, HexPos::Bad)) {
    }
    EXPECT_EQ(MapOps::FindFreeHexPos(*map), HexPos(0, 6));
    // Three steps are not more than the minimum distance, and no other hex is free. From 0,14 it
    // is four steps, which is enough.
    EXPECT_EQ(MapOps::CreateMiningSpot(config, *map, "m_rss_b.1", Now, {0, 12}), nullptr);  // 3 hexes away
    EXPECT_TRUE(MapOps::CreateMiningSpot(config, *map, "m_rss_b.1", Now, {0, 14}));
}

TEST(MapOpsTest, RemovesAPoint) {
    TestWorld world;
    const std::shared_ptr<POI> removed = MapOps::RemovePOI(world.Map, TestWorld::MinePos);
    // The very object that stood on the map comes back, not a copy.
    EXPECT_EQ(removed.get(), &world.Mine);
    EXPECT_EQ(removed->Type(), Destroyed);
    EXPECT_FALSE(world.Map.ContainsPOI(TestWorld::MinePos));
    // Caught by hand so that the text, which names the hex, can be compared.
    try {
        MapOps::RemovePOI(world.Map, TestWorld::MinePos);
        FAIL();
    } catch (const CoreError& error) {
        EXPECT_STREQ(error.what(), "Core failure: POI at 10,10 not found");
    }
}

TEST(MapOpsTest, KeepsTheReportOfACombat) {
    Map map(1);
    const auto combat = std::make_shared<Combat>(Guid({1}), CombatInput::Values());
    MapOps::AddCombatReport(map, *combat);
    ASSERT_TRUE(map.TryGetCombatReport(Guid({1})));
    EXPECT_EQ(map.TryGetCombatReport(Guid({1}))->Result.get(), &combat->Result());
    EXPECT_EQ(map.TryGetCombatReport(Guid({2})), nullptr);
}

// ---- teleports ----

TEST(MapOpsTest, TestsATeleport) {
    const auto nothing = [](TestWorld&) {};
    const auto sendArmy = [](TestWorld& world) {
        world.State.Armies().Add(Guid({1}), std::make_shared<OutArmy>(Guid({1}), TestWorld::AnnId, OutArmy::Values()));
    };
    const auto fightAtBase = [](TestWorld& world) { world.Map.TryGetPOI(TestWorld::AnnsBase)->SetCombat(Guid({1})); };
    const auto leaveGuild = [](TestWorld& world) { world.Ann.SetGuildId(std::nullopt); };
    // Takes away her items and also what she would pay with, so both owning and buying fail.
    const auto bePoor = [](TestWorld& world) { world.Ann.Inventory().Clear(); };

    constexpr HexPos free(6, 0);
    constexpr std::string_view universal = Strings::ITEM_TELEPORT_UNIVERSAL;
    // The case with the army out also has a target that is no hex, which fixes the order of those
    // two tests.
    const struct {
        const char* what;
        std::function<void(TestWorld&)> before;
        HexPos target;
        std::string_view item;
        bool purchase;
        Status status;
    } cases[] = {
        {"looking for a place", nothing, free, "", false, Status::OK},
        {"with an item of her own", nothing, free, universal, false, Status::OK},
        {"with one she buys", nothing, free, Strings::ITEM_TELEPORT_NEUTRAL, true, Status::OK},
        {"army out, whatever the target", sendArmy, {1, 0}, "", false, Status::ARMIES_OUT},
        {"no hex", nothing, {1, 0}, "", false, Status::INVALID_POI},
        {"off the map", nothing, {0, 62}, "", false, Status::INVALID_POI},
        {"from nowhere", nothing, {std::numeric_limits<std::int32_t>::min(), 0}, "", false, Status::INVALID_POI},
        {"reserved", nothing, {0, 0}, "", false, Status::INVALID_POI},
        {"taken", nothing, TestWorld::BensBase, "", false, Status::NONEMPTY_POI},
        {"her own base", nothing, TestWorld::AnnsBase, "", false, Status::NONEMPTY_POI},
        {"under attack", fightAtBase, free, "", false, Status::CANT_TELEPORT_WHEN_IN_COMBAT},
        {"nobody's land is not friendly", nothing, free, Strings::ITEM_TELEPORT_FRIENDLY, false,
         Status::ITEM_CANNOT_BE_USED},
        {"no teleport item", nothing, free, Strings::ITEM_HARD_CURRENCY, false, Status::ITEM_CANNOT_BE_USED},
        {"without a guild", leaveGuild, free, universal, false, Status::ITEM_CANNOT_BE_USED},
        {"does not have it", bePoor, free, universal, false, Status::ITEM_NOT_AVAILABLE},
        {"can't pay for it", bePoor, free, Strings::ITEM_TELEPORT_NEUTRAL, true, Status::CANT_AFFORD_ITEMS},
        {"nobody sells it", nothing, free, universal, true, Status::CANT_AFFORD_ITEMS},
    };
    for (const auto& [what, before, target, item, purchase, status] : cases) {
        TestWorld world;
        before(world);
        EXPECT_EQ(MapOps::TestTeleport(world.State, world.Config, world.Ann, target, item, purchase), status) << what;
    }
}

TEST(MapOpsTest, ABaseMovesWithItsShield) {
    TestWorld world;
    // Held from before the move, so that the old base can still be compared once it has left the
    // map.
    const auto oldBase = Share(*world.Map.TryGetPOI(TestWorld::AnnsBase));
    oldBase->EnableEffect(POI::POIEffect::Shield);
    const MapOps::MovedBase moved = MapOps::TeleportPlayer(world.Map, world.Ann, {6, 0}, Now);
    EXPECT_EQ(moved.OldBase, oldBase);
    EXPECT_EQ(&moved.NewBase, world.Map.TryGetPOI({6, 0}));
    EXPECT_TRUE(moved.NewBase.IsBaseOf(TestWorld::AnnId));
    EXPECT_TRUE(moved.NewBase.HasEffect(POI::POIEffect::Shield));
    EXPECT_EQ(world.Ann.BaseHexPos(), HexPos(6, 0));
    EXPECT_FALSE(world.Map.ContainsPOI(TestWorld::AnnsBase));
}

TEST(MapOpsTest, ABaseThatCannotMoveStays) {
    TestWorld world;
    world.Ann.SetGuildId(std::nullopt);
    // Making the new base raises before the old one is taken off, so neither the map nor the
    // player's hex changes.
    EXPECT_THROW(MapOps::TeleportPlayer(world.Map, world.Ann, {6, 0}, Now), InvalidOperation);
    EXPECT_TRUE(world.Map.TryGetPOI(TestWorld::AnnsBase)->IsBaseOf(TestWorld::AnnId));
    EXPECT_EQ(world.Ann.BaseHexPos(), TestWorld::AnnsBase);

    // Ben now names a hex where no base stands, so there is nothing to move.
    world.Ben.SetBaseHexPos({6, 0});
    EXPECT_THROW(MapOps::TeleportPlayer(world.Map, world.Ben, {6, 2}, Now), CoreError);
}

}  // namespace
}  // namespace Korrin::Engine::Core
