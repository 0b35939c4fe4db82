/*
 * Checks how the hexes of a map are numbered, how reserved hexes and territories are packed into
 * text, and what a ConfigMap answers about its land. The packed form has one byte for each hex, in
 * the order of MapHexes, then gzip, then Base64. So the tests settle that order first, feed
 * hand-made bytes and faulty text to the decoders, and then question a whole map and a small graph
 * of neighbours.
 */
#include "Engine/Core/config/ConfigMapParts.h"

#include <gtest/gtest.h>

#include "Base/Crypto.h"
#include "Base/Gzip.h"
#include "Base/Json.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

std::string Encoded(std::string_view bytes) { return ToBase64(CompressGzip(bytes)); }

std::vector<HexPos> AllHexes(std::int32_t radius) {
    std::vector<HexPos> all;
    MapHexes(radius).ForEach([&](HexPos hex) { all.push_back(hex); });
    return all;
}

TEST(MapHexesTest, RowByRow) {
    EXPECT_THAT(AllHexes(0), ElementsAre(HexPos(0, 0)));
    // Rows go by rising y, and within a row by rising x in steps of 2, so x + y is even on each
    // hex.
    EXPECT_THAT(AllHexes(1), ElementsAre(HexPos(0, -2), HexPos(-1, -1), HexPos(1, -1), HexPos(0, 0), HexPos(-1, 1),
                                         HexPos(1, 1), HexPos(0, 2)));
}

TEST(MapHexesTest, HoldsWhatIsNearEnough) {
    for (const std::int32_t radius : {0, 1, 2, 5, 6}) {
        const MapHexes hexes(radius);
        const auto all = AllHexes(radius);
        EXPECT_EQ(hexes.Count(), static_cast<std::size_t>(3 * radius * (radius + 1) + 1));
        ASSERT_EQ(all.size(), hexes.Count());
        for (std::size_t place = 0; place != all.size(); ++place) EXPECT_EQ(hexes.PlaceOf(all[place]), place);
        // Rows reach from -2 * radius to 2 * radius and x from -radius to radius, so the scan goes
        // three past each side. It also meets pairs that are no hex, which PlaceOf must refuse
        // too.
        for (std::int32_t y = -2 * radius - 3; y <= 2 * radius + 3; ++y)
            for (std::int32_t x = -radius - 3; x <= radius + 3; ++x) {
                const HexPos hex(x, y);
                const bool isOnMap = hex.Valid() && MapOps::Distance({}, hex) <= radius;
                EXPECT_EQ(hexes.PlaceOf(hex) != MapHexes::None, isOnMap) << ToText(hex);
            }
    }
    constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max();
    // Negating the smallest int32 or adding to the largest would overflow. PlaceOf must still
    // answer None at these ends.
    EXPECT_EQ(MapHexes(5).PlaceOf({-most - 1, -most - 1}), MapHexes::None);
    EXPECT_EQ(MapHexes(5).PlaceOf({most, 1}), MapHexes::None);
    EXPECT_EQ(MapHexes(MapHexes::Largest).Count(), 3'003'001u);
    // The braces in the lambda matter: with parentheses the statement would declare a variable
    // named radius and not use the captured one.
    for (const std::int32_t radius : {-1, 7723, most})
        EXPECT_THAT([=] { MapHexes{radius}; }, ThrowsMessage<CoreError>(HasSubstr("Invalid map radius: ")));
}

TEST(ConfigMapPartsTest, EncodesReservedHexes) {
    using Part = ConfigMapReserved;
    const std::vector<HexPos> reserved{{1, 1}, {0, -2}, {0, 4}, {0, 1}};  // the last two are not on the map
    // Decoding gives map order, not input order: (0, -2) has place 0 and (1, 1) has place 5.
    EXPECT_THAT(Part::Decode(Part::Encode(reserved, 1), 1), ElementsAre(HexPos(0, -2), HexPos(1, 1)));
    EXPECT_EQ(Part::Encode({}, 1), "");
    EXPECT_THAT(Part::Decode("", 1), ElementsAre());
    // Only a 1 marks a reserved hex; the 2 at place 1 is passed over.
    EXPECT_THAT(Part::Decode(Encoded({"\0\2\1\0\0\0\0", 7}), 1), ElementsAre(HexPos(1, -1)));
}

TEST(ConfigMapPartsTest, EncodesTerritories) {
    using Part = ConfigMapTerritories;
    // A byte is the territory's id plus 1, and 0 means none, so 254 is the largest id that fits.
    // The 3s at places 1 and 3 give id 2, the 1 at place 2 gives id 0. Territories come in the
    // order of their first hex, not of their ids.
    const auto decoded = Part::Decode(Encoded({"\0\3\1\3\0\0\xff", 7}), 1);
    ASSERT_EQ(decoded.size(), 3u);
    EXPECT_EQ(decoded[0].id, 2);
    EXPECT_THAT(decoded[0].pois, ElementsAre(HexPos(-1, -1), HexPos(0, 0)));
    EXPECT_EQ(decoded[1].id, 0);
    EXPECT_EQ(decoded[2].id, 254);

    const std::vector<ConfigMapTerritory> land{{.id = 0, .pois = {{0, 0}, {0, 2}}},
                                               {.id = 254, .pois = {{0, 0}, {0, 4}}}};
    const auto again = Part::Decode(Part::Encode(land, 1), 1);
    ASSERT_EQ(again.size(), 2u);
    EXPECT_EQ(again[0].id, 254);  // the later one has the hex that both name
    // (0, 0) went to 254 and (0, 4) lies outside radius 1. Territory 254 comes first because (0,
    // 0) precedes (0, 2) in map order.
    EXPECT_THAT(again[1].pois, ElementsAre(HexPos(0, 2)));
}

// They come with a download and are decoded while the game loads.
TEST(ConfigMapPartsTest, RefusesMalformedData) {
    // Radius 1 needs exactly 7 bytes, so 6 and 8 fail on either side. A million zeros make a short
    // text, and unpacking must stop with an error.
    const std::pair<std::string, std::string> cases[]{
        {Encoded(std::string(6, 0)), "Core failure: Invalid territory data: 6"},
        {Encoded(std::string(8, 0)), "Core failure: Invalid territory data: 8"},
        {Encoded(std::string(1'000'000, 0)), "Core failure: Invalid territory data: The gzip stream holds more"},
        {ToBase64("no gzip"), "Core failure: Invalid territory data: "},
        {"#", "Core failure: Invalid territory data: not Base64"},
    };
    for (const auto& [encoded, text] : cases) {
        EXPECT_THAT([&] { ConfigMapTerritories::Decode(encoded, 1); }, ThrowsMessage<CoreError>(HasSubstr(text)));
        EXPECT_THROW(ConfigMapReserved::Decode(encoded, 1), CoreError);
    }
    // The radius is checked as well: here 3 * radius * (radius + 1) is about 1.2e19, more than a
    // signed 64-bit number holds.
    EXPECT_THROW(ConfigMapReserved::Decode(cases[0].first, 2'000'000'000), CoreError);

    ConfigMap map{.ID = "map_0", .HQs = R"([{"h":"0,2","i":"gm_a"}])", .GroupMines = R"([{"h":"0,2"}])"};
    EXPECT_THAT([&] { ConfigMapParts::GetHQs(map); },
                ThrowsMessage<CoreError>("Core failure: unexpected POI identifier: gm_a"));
    EXPECT_THAT([&] { ConfigMapParts::GetGroupMines(map); },
                ThrowsMessage<CoreError>("Core failure: Invalid GroupMines of map_0: line 1: \"i\" is missing"));
    map.Territories = R"({"EncodedTerritories":"","Neighbours":{"Neighbours":[]},"TileNames":{"TileNames":[]},)"
                      R"("Outposts":[{"h":"0,0","i":"hq_a","tid":0}]})";
    EXPECT_THAT([&] { map.Parts(); }, ThrowsMessage<CoreError>("Core failure: unexpected POI identifier: hq_a"));
}

TEST(ConfigMapPartsTest, ReadsTheLandOfAMap) {
    const Config config = Config::TestConfig();
    const ConfigMap& map = *config.GetMap("map_0");
    const ConfigMapParts& parts = map.Parts();
    // Parts() must return the same object each time; the pointer comparisons below rely on that.
    EXPECT_EQ(&parts, &map.Parts());

    const ConfigMapOutpost* const outpost = parts.GetOutpostForHexPos({0, 6});
    ASSERT_NE(outpost, nullptr);
    EXPECT_EQ(outpost->i, "outpost_a");
    EXPECT_EQ(parts.GetOutpostAtHexPos({0, 6}), outpost);
    EXPECT_EQ(parts.GetOutpostForTerritory(0), outpost);
    EXPECT_EQ(parts.GetTerritoryIdForOutpost({0, 6}), 0);
    EXPECT_EQ(parts.GetTerritoryForOutpost(*outpost), parts.GetTerritoryForHexPos({0, 6}));
    EXPECT_THAT(parts.Territories().at(0).pois, ElementsAre(HexPos(0, 6)));

    // A hex without land, a pair with an odd sum and a hex far out get the same answer: nullopt or
    // nullptr, and no exception.
    for (const HexPos nowhere : {HexPos(0, 4), HexPos(0, 5), HexPos(1000, 1000)}) {
        EXPECT_EQ(parts.GetTerritoryIdForHexPos(nowhere), std::nullopt);
        EXPECT_EQ(parts.GetTerritoryForHexPos(nowhere), nullptr);
        EXPECT_EQ(parts.GetOutpostForHexPos(nowhere), nullptr);
        EXPECT_EQ(parts.GetTerritoryIdForOutpost(nowhere), std::nullopt);
    }

    EXPECT_EQ(ConfigMapParts::GetHQs(map).at(0).HexPos, HexPos(0, 2));
    EXPECT_EQ(ConfigMapParts::GetGroupMines(map).at(0).i, "gm_rss_a.1");
    EXPECT_TRUE(ConfigMapParts::GetOtherPOIs(map).empty());
    EXPECT_THAT(ConfigMapParts::GetReservedA(map), ElementsAre(HexPos::Center));
    EXPECT_TRUE(ConfigMapParts::GetReservedB(map).empty());
    EXPECT_THAT(map.GetMineTypes(), ElementsAre("m_rss_a.1", "m_rss_b.1", "m_rss_c.1", "m_rss_d.1"));
    EXPECT_EQ(map.NumMinesOfType("m_rss_b.1"), 80);
    EXPECT_EQ(map.NumMinesOfType("m_rss_b.2"), 0);
}

TEST(ConfigMapPartsTest, AMapWithoutParts) {
    const ConfigMap map;
    EXPECT_TRUE(map.Parts().Territories().empty());
    EXPECT_EQ(map.Parts().GetTerritoryIdForHexPos({}), std::nullopt);
    EXPECT_TRUE(ConfigMapParts::GetHQs(map).empty());
    EXPECT_TRUE(ConfigMapParts::GetReservedA(map).empty());
    EXPECT_EQ(ToText(ToJson(ConfigMapTerritories{})),
              R"({"EncodedTerritories":"","Neighbours":{"Neighbours":[]},"TileNames":{"TileNames":[]},"Outposts":[]})");
}

TEST(ConfigMapPartsTest, WaysBetweenTerritories) {
    const ConfigMapNeighbours neighbours{{1, {2}}, {2, {1, 3}}, {3, {}}, {4, {4}}, {5, {6}}};
    using Part = ConfigMapTerritories;
    EXPECT_TRUE(Part::IsTerritoryAdjacentTo(neighbours, 2, 3));
    EXPECT_FALSE(Part::IsTerritoryAdjacentTo(neighbours, 3, 2));
    EXPECT_FALSE(Part::IsTerritoryAdjacentTo(neighbours, 9, 2));
    EXPECT_TRUE(Part::AreTerritoriesConnected(neighbours, 1, 3));
    EXPECT_FALSE(Part::AreTerritoriesConnected(neighbours, 3, 1));
    // A start counts as connected to itself, even with no way out.
    EXPECT_TRUE(Part::AreTerritoriesConnected(neighbours, 3, 3));
    // The search goes from 5 to 6 and finds no entry for 6, so it throws. IsTerritoryAdjacentTo,
    // in contrast, answers false for the unknown start 9.
    EXPECT_THROW(Part::AreTerritoriesConnected(neighbours, 5, 1), KeyNotFound);
}

}  // namespace
}  // namespace Korrin::Engine::Core
