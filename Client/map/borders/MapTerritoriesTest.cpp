#include "Client/map/borders/MapTerritories.h"

#include "Base/Json.h"
#include "Client/core/TestGame.h"
#include "Client/core/state/WritableState.h"
#include "Client/map/Components.h"
#include "Client/map/borders/GuildTerritoryBorder3D.h"
#include "Client/map/borders/TerritoryBorder3D.h"
#include "Client/map/borders/TerritoryContestingEffect3D.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Five territories in a row, each next to the one before and the one after. The last also names one that isn't there.
Rules::ConfigMap FiveInARow() {
    std::vector<Rules::ConfigMapTerritory> territories;
    Rules::ConfigMapTerritories land;
    for (std::int32_t id = 0; id < 5; ++id) {
        territories.push_back({.id = id, .pois = {{0, 2 * id}}});
        land.Neighbours.Neighbours.push_back({.K = id, .V = {id + 1}});
        if (id > 0) land.Neighbours.Neighbours.back().V.push_back(id - 1);
    }
    land.EncodedTerritories = Rules::ConfigMapTerritories::Encode(territories, 10);
    Rules::ConfigMap map;
    map.Radius = 10;
    map.Territories = ToText(ToJson(land));
    return map;
}

TEST(GuildTerritoryTest, JoinsWhatIsConnectedAndHeldByOneGuild) {
    const Rules::ConfigMap map = FiveInARow();
    const auto found = FindGuildTerritories(map.Parts(), [](std::int32_t territory) -> std::optional<std::int64_t> {
        constexpr std::int64_t holders[] = {7, 7, 8, 7, 0};
        return territory < 4 ? std::optional(holders[territory]) : std::nullopt;
    });
    ASSERT_EQ(found.size(), 3u);
    EXPECT_THAT(found[0].territories, ElementsAre(0, 1));
    EXPECT_THAT(found[0].neighbours, ElementsAre(2));
    EXPECT_EQ(found[1].guildId, 8);
    EXPECT_THAT(found[1].neighbours, ElementsAre(3, 1));
    EXPECT_THAT(found[2].territories, ElementsAre(3));
}

class MapTerritoriesTest : public TestGame {
protected:
    MapTerritoriesTest() : TestGame(AddMapComponents) {
        stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        territories = stage.stage.Scenes().Find("Map")->Roots().front()->Find<MapTerritories>();
        for (const std::int64_t guild : {1, 2})
            Core::Writable::GameState().Guilds().Set(
                guild,
                std::make_shared<Rules::Guild>(guild, Rules::Guild::Values{.Color = static_cast<std::int16_t>(guild)}));
    }
    const std::vector<Rules::ConfigMapOutpost>& Outposts() {
        return Core::GameState().Map()->Config()->Parts().Outposts();
    }
    Rules::POI& OutpostOf(std::int32_t territory) {
        return *Core::Writable::Map().TryGetPOI(
            Core::GameState().Map()->Config()->Parts().GetOutpostForTerritory(territory)->HexPos);
    }
    template <class T>
    std::vector<T*> Shown() {
        return territories->Owner().FindAllBelow<T>();
    }

    MapTerritories* territories;
};

TEST_F(MapTerritoriesTest, GivesANewBorderOnlyToLandThatChangedHands) {
    OutpostOf(0).SetGuildId(1);
    OutpostOf(30).SetGuildId(2);
    territories->Create();
    EXPECT_EQ(Shown<TerritoryBorder3D>().size(), Outposts().size());
    ASSERT_EQ(Shown<GuildTerritoryBorder3D>().size(), 2u);
    const auto* const kept = Shown<GuildTerritoryBorder3D>().back();
    EXPECT_EQ(kept->Owner().Find<Platform::MeshRenderer>()->Material()->GetColor("_ReplaceG"),
              territories->GetGuildColor(2));

    OutpostOf(0).SetGuildId({});
    OutpostOf(1).SetGuildId(404);  // of a guild that nobody knows
    territories->UpdateGuilds();
    ASSERT_EQ(Shown<GuildTerritoryBorder3D>().size(), 2u);
    EXPECT_EQ(Shown<GuildTerritoryBorder3D>().front(), kept);
    EXPECT_EQ(Shown<GuildTerritoryBorder3D>().back()->Owner().Find<Platform::MeshRenderer>()->Material()->GetColor(
                  "_ReplaceG"),
              Color());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(MapTerritoriesTest, StripesLandWhileItIsContested) {
    territories->Create();
    EXPECT_THAT(Shown<TerritoryContestingEffect3D>(), IsEmpty());
    OutpostOf(3).UpdateContestProgress(1, Rules::TimePoint(), Rules::Duration(60));
    for (const auto& outpost : Outposts()) territories->UpdateContest(OutpostOf(outpost.tid));
    EXPECT_EQ(Shown<TerritoryContestingEffect3D>().size(), 1u);
}

TEST_F(MapTerritoriesTest, HasAColourForEveryIndex) {
    for (const std::int16_t index : {std::int16_t{-1}, std::int16_t{11}, std::int16_t{23}, std::int16_t{-32761}})
        EXPECT_EQ(territories->GetGuildColor(index), territories->GetGuildColor(11)) << index;
}

// By these, signs and names tell the player from friends and foes.
TEST_F(MapTerritoriesTest, NoGuildHasAColourThatMeansSomethingElse) {
    for (std::int16_t index = 0; index < 12; ++index)
        for (const char* const taken : {"own", "mate", "enemy"})
            EXPECT_FALSE(Platform::IsNear(territories->GetGuildColor(index), taken, 0.2f)) << index << " and " << taken;
}

}  // namespace
}  // namespace Korrin::Client
