/*
 * Stages a small conflict around the player's own base and draws the map screen over it, at three
 * zoom values and once near an army with its menu open. The constructor adds the players and a
 * hostile guild; the helpers then put bases, owners and marches into the shared game state, so a
 * player has to exist before his base. That state is filled before the scene is loaded and the
 * screen shown. Besides giving pictures to look at, the test checks the number of base labels, the
 * colour of their shields and that no errors were gathered.
 */
#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/TestPools.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/labels/POIUI_Base.h"
#include "Client/map/screens/MapScreen.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/canvas/Image.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using POIType = Rules::POI::POIType;

class MapScreenPictureTest : public TestGame {
protected:
    // Mate shares the guild of the player, Enemy belongs to guild 77.
    static constexpr std::int64_t Mate = 900001, Enemy = 900002;

    // TestGame is built before the members, which is why home can already be read from
    // Core::Player().
    MapScreenPictureTest() : TestGame(AddMapComponents), home(Core::Player().BaseHexPos()) {
        CreatePools();
        const std::int64_t own = Core::Player().GuildId().value_or(0);
        Core::Writable::Player().SetPlayerName({.Name = "Ilva"});
        AddPlayer(Mate, "Marshal Oskar", own);
        AddPlayer(Enemy, "Bo", 77);
        State().Guilds().Add(
            77, std::make_shared<Rules::Guild>(77, Rules::Guild::Values{.GuildShortName = "RED", .Color = 3}));
    }
    static Rules::GameState& State() { return Core::Writable::GameState(); }
    static void AddPlayer(std::int64_t id, const char* name, std::int64_t guild) {
        auto player = std::make_shared<Rules::Player>(id);
        player->SetPlayerName({.Name = name});
        player->SetGuildId(guild);
        State().Players().Add(id, std::move(player));
    }
    // The free hex nearest to a place beside the own base.
    HexPos FreeNear(HexPos step) {
        // Looks at 13 by 25 hexes around the wanted place. Because of the strict comparison the
        // first of several equally near ones wins, and Bad comes back when none is free. A hex
        // with a POI is skipped, so a second base asked for at the same step lands elsewhere.
        HexPos best = HexPos::Bad;
        for (int x = -6; x <= 6; ++x)
            for (int y = -12; y <= 12; ++y)
                if (const HexPos hex = home + step + HexPos(x, y);
                    Rules::MapOps::IsValidNonReservedHexPos(*State().Map(), hex) && !State().Map()->ContainsPOI(hex) &&
                    (best == HexPos::Bad ||
                     Rules::MapOps::Distance(hex, home + step) < Rules::MapOps::Distance(best, home + step)))
                    best = hex;
        return best;
    }
    void AddBase(std::int64_t owner, HexPos step) {
        // The owner must have been added before: his guild is looked up here and written into the
        // POI.
        State().Map()->PutPOI(
            std::make_shared<Rules::POI>(Rules::POI::Values{.Type = POIType::PlayerBase,
                                                            .HexPos = FreeNear(step),
                                                            .PlayerId = owner,
                                                            .GuildId = State().Players().At(owner).GuildId()}));
    }

    // Of the land around the own base: the nearest outposts, in order of their distance.
    std::vector<Rules::POI*> Outposts() {
        std::vector<Rules::POI*> found;
        // An outpost of the config without a POI on the map is left out.
        for (const auto& outpost : State().Map()->Config()->Parts().Outposts())
            if (Rules::POI* const poi = State().Map()->TryGetPOI(outpost.HexPos)) found.push_back(poi);
        std::ranges::sort(found, {},
                          [&](const Rules::POI* poi) { return Rules::MapOps::Distance(poi->HexPos(), home); });
        return found;
    }
    // The start is moved back by `part`, so the army is already under way when it is drawn. Hero
    // and units are added before the change is announced. TestState::March takes the destination
    // before the origin, the other way round than here.
    Guid March(std::int64_t who, HexPos from, HexPos to, int part) {
        const auto army = TestState::March(who, to, from);
        army->SetTravelStarted(Rules::TimePoint(army->TravelStarted().Value - static_cast<std::uint64_t>(part)));
        army->Heroes().Emplace(Core::Config().GetHero("u_marshal.1"));
        army->Units().Emplace(Core::Config().GetArmyUnit("u_test.1"), 50);
        TestState::Changed(army);
        return army->Id();
    }

    const HexPos home;
};

TEST_F(MapScreenPictureTest, TellsWhoseIsWhat) {
    AddBase(Mate, {3, 5});
    AddBase(Enemy, {-6, 2});
    const auto outposts = Outposts();
    // Needs at least nine outposts. Numbers 2, 5 and 8 go to guild 77, the other six to the
    // player's guild.
    for (std::size_t i = 0; i < 9; ++i) outposts[i]->SetPlayerAndGuild({}, i % 3 == 2 ? 77 : Core::Player().GuildId());
    // Outpost 0 is held by the player's guild, so guild 77 contests it.
    outposts[0]->UpdateContestProgress(77, Rules::TimePoint(static_cast<std::uint64_t>(Core::Now())),
                                       Rules::Duration(25));
    // Goes to an outpost of guild 77, while the enemy comes from there to the own base. The id is
    // kept to find the figure again for the last picture.
    const Guid own = March(Core::Player().Id(), home, outposts[2]->HexPos(), 60);
    March(Enemy, outposts[2]->HexPos(), home, 40);
    March(Mate, outposts[1]->HexPos(), outposts[5]->HexPos(), 40);
    stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
    BLWScreenManager::Show(ScreenID::MapScreen);
    stage.Step(5);
    for (const float zoom : {600.0f, 900.0f, 1500.0f}) {
        Map3D::Instance()->CameraManager().GoTo(Map3D::HexPosToWorldPos(home), zoom);
        stage.Step(5);
        const Platform::Picture picture = ShowPicture(stage, "MapScreenAt" + std::to_string(static_cast<int>(zoom)));
        // The labels are examined at the first zoom; the two others just give pictures.
        if (zoom != 600) continue;
        const auto labels = MapScreen::Opened()->Owner().FindAllBelow<POIUI_Base>();
        EXPECT_EQ(labels.size(), 3u);
        for (const auto* const label : labels) {  // each wears the colour of its guild
            const auto& shield = *label->Owner().Child("Container")->Child("Plate")->Child("Guild");
            // Screen positions become picture positions: a picture 960 wide of a screen 1920 wide
            // would give 0.5.
            const float scale = static_cast<float>(picture.Width()) / stage.renderer.ScreenSize().x;
            EXPECT_TRUE(Platform::IsNear(picture.Average(shield.Rect()->ScreenBounds().Center() * scale, 3),
                                         shield.Find<Platform::Image>()->Tint(), 0.1f));
        }
    }
    // Goes to where the figure is now, somewhere along its way, not to an end of the march.
    Map3D::Instance()->CameraManager().GoTo(Map3D::Instance()->GetArmy3D(own)->GetArmyPosition(), 500);
    stage.Step(5);
    MapScreen::ShowArmyOrPOIMenu(*Map3D::Instance()->GetArmy3D(own)->Army());
    ShowPicture(stage, "MapScreenArmy");
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
