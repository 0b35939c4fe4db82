/*
 * Checks how a Map takes in newer data and how it tracks who controls its territories. One path
 * merges a list of points by hex, another takes over a newer map's tier, config and controllers,
 * and both are also run with the map as its own source. The last test carries an outpost's guild
 * from the point into the territory controllers. Addresses are compared as well as values, to show
 * which objects survive a merge.
 */
#include "Engine/Core/world/Map.h"

#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using enum POI::POIType;

std::shared_ptr<POI> MakePOI(POI::POIType type, HexPos hexPos, std::string configID = {}) {
    return std::make_shared<POI>(POI::Values{.Type = type, .ConfigID = std::move(configID), .HexPos = hexPos});
}

// {0, 2} is in both maps and changes in place, so `held` stays valid. {0, 4} is Empty in the newer
// list and goes, {0, 6} is not in that list and stays, Empty {0, 8} adds nothing, and {0, 10}
// moves over as the same object. That leaves 3 points.
TEST(MapTest, MergesPointsByTheirHex) {
    const auto map = std::make_shared<Map>(1);
    const auto newer = std::make_shared<Map>(1);
    const POI& held = map->PutPOI(MakePOI(MiningSpot, {0, 2}, "old"));
    map->PutPOI(MakePOI(MiningSpot, {0, 4}));
    map->PutPOI(MakePOI(MiningSpot, {0, 6}, "kept"));
    map->SetClean();

    newer->PutPOI(MakePOI(Outpost, {0, 2}, "new"));
    newer->PutPOI(MakePOI(Empty, {0, 4}));
    newer->PutPOI(MakePOI(Empty, {0, 8}));  // there was nothing
    const POI& added = newer->PutPOI(MakePOI(HQ, {0, 10}));
    map->UpdatePOIs(newer->POIs());

    EXPECT_EQ(map->POIs().Count(), 3);
    EXPECT_EQ(map->TryGetPOI({0, 2}), &held);
    EXPECT_EQ(held.Type(), Outpost);
    EXPECT_EQ(held.ConfigID(), "new");
    EXPECT_EQ(map->TryGetPOI({0, 6})->ConfigID(), "kept");
    EXPECT_EQ(map->TryGetPOI({0, 10}), &added);
    EXPECT_EQ(added.Parent(), map.get());
    EXPECT_FALSE(newer->ContainsPOI({0, 10}));
    EXPECT_TRUE(newer->ContainsPOI({0, 2}));  // whoever lists the newer points may still read it
}

TEST(MapTest, TakesOverANewerCopy) {
    const Config config = Config::TestConfig();
    const auto first = config.GetMap("map_0");
    // Equal content at another address, so that comparing the pointers later tells which of the
    // two the map kept.
    const auto sameKind = std::make_shared<const ConfigMap>(*first);
    const auto map = std::make_shared<Map>(1, DateTime::FromUnix(60), 1, first);
    map->SetTerritoryController(3, 7);

    const auto newer = std::make_shared<Map>(1, DateTime(), 2, sameKind);
    newer->SetTerritoryController(4, 8);
    // Cleaned first, so that the Modified state below comes from Update and not from the setup.
    map->SetClean();
    map->Update(*newer);
    EXPECT_EQ(map->Config(), first);  // with what was read from it
    EXPECT_EQ(map->Tier(), 2);
    EXPECT_EQ(map->GetTerritoryController(3), std::nullopt);
    EXPECT_EQ(map->GetTerritoryController(4), 8);
    EXPECT_EQ(map->State(), ObjectModel::EntityState::Modified);
    EXPECT_EQ(map->CreatedStr(), "1970-01-01T00:01:00.0000000Z");

    const auto otherKind = std::make_shared<const ConfigMap>(ConfigMap{.ID = "map_1"});
    map->Update(*std::make_shared<Map>(1, DateTime(), 2, otherKind));
    EXPECT_EQ(map->Config(), otherKind);
    map->Update(*std::make_shared<Map>(1));  // whose kind is not known
    EXPECT_EQ(map->Config(), otherKind);
}

// The client merges a loaded map into itself.
TEST(MapTest, UpdatedWithItselfItStays) {
    const auto map = std::make_shared<Map>(1);
    map->PutPOI(MakePOI(Outpost, {0, 2})).UpdateContestProgress(3, std::nullopt, Duration(5));
    map->PutPOI(MakePOI(Empty, {0, 4}));
    map->SetTerritoryController(3, 7);
    // Source and target are the same lists here, so a merge that cleared before it copied would
    // lose the contest and the controller. The Empty point stays too, hence the count of 2.
    map->Update(*map);
    map->UpdatePOIs(map->POIs());
    EXPECT_EQ(map->POIs().Count(), 2);
    EXPECT_TRUE(map->TryGetPOI({0, 2})->IsContested());
    EXPECT_EQ(map->GetTerritoryController(3), 7);
}

TEST(MapTest, AnOutpostsOwnerControlsItsTerritory) {
    const Config config = Config::TestConfig();
    Map map(1, DateTime(), 1, config.GetMap("map_0"));
    const HexPos hexPos(0, 6);
    const POI& outpost = map.PutPOI(MakePOI(Outpost, hexPos));
    const std::int32_t territory = map.GetTerritoryIdForHexPos(hexPos).value();
    EXPECT_EQ(map.GetOutpostForHexPos(hexPos)->i, "outpost_a");
    EXPECT_EQ(map.GetTerritoryControllerForHexPos(hexPos), std::nullopt);

    // `outpost` refers to this same point, so the guild must be set before
    // UpdateTerritoryController is given it.
    map.TryGetPOI(hexPos)->SetGuildId(2);
    map.UpdateTerritoryController(outpost);
    EXPECT_EQ(map.GetTerritoryController(territory), 2);
    EXPECT_EQ(map.GetTerritoryControllerForHexPos(hexPos), 2);
    EXPECT_EQ(map.GetTerritoryControllerForHexPos({0, 12}), std::nullopt);  // nobody's land

    map.TryGetPOI(hexPos)->SetGuildId(std::nullopt);
    map.UpdateTerritoryController(outpost);
    EXPECT_FALSE(map.TerritoryControllers().Contains(territory));

    // The statement runs in a child process, so `map` is unchanged here afterwards. The text is a
    // regular expression, hence the escaped bracket.
    EXPECT_DEATH(map.UpdateTerritoryController(*MakePOI(HQ, hexPos)), "Engine/Core/Map \\(175.*not an outpost");
    EXPECT_DEATH(map.UpdateTerritoryController(*MakePOI(Outpost, {0, 12})), "must have an associated territory");
    EXPECT_DEATH(map.AssertGetPOI({0, 12}, "it is there", 9, "Here"), "Here \\(9.*it is there");
}

}  // namespace
}  // namespace Korrin::Engine::Core
