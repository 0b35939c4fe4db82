#include "Client/map/labels/POIUI.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/TestClock.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/POI3D.h"
#include "Client/map/POIMini3D.h"
#include "Client/map/TestPools.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/world/Guild.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Utils/scenes/BLWPoolManager.h"

namespace Korrin::Client {
namespace {

using Brellow::Utils::BLWPoolManager;
using Rules::HexPos;
using POIType = Rules::POI::POIType;

// All that is seen of an object and below it, but for its place.
std::string LookOf(const Object& object) {
    if (!object.IsActive()) return "";
    std::string look = object.Name();
    const auto color = [](const Color& c) { return FormatText(" {0}/{1}/{2}", c.r, c.g, c.b); };
    if (const auto* const label = object.Find<Platform::Label>()) look += ' ' + label->Text() + color(label->Tint());
    if (const auto* const image = object.Find<Platform::Image>(); image && image->IsEnabled())
        look += color(image->Tint());
    for (const auto& child : object.Children()) look += "\n" + LookOf(*child);
    return look;
}

struct POIUITest : testing::Test {
    POIUITest() {
        AddMapComponents();
        BLWScreenManager::Init(*stage.CreateCanvas()->Rect(), "Screens");
        Platform::Resources::SetFolder("Assets");
        Core::Writable::GameState().Map()->SetConfig(Core::Config().GetMap("map_0"));
        Core::Writable::GameState().Guilds().Add(1,
                                                 std::make_shared<Rules::Guild>(1, Rules::Guild::Values{.Color = 4}));
        state.AddPlayer(TestState::Mate, 1);
        CreatePools();
        stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        screen = BLWScreenManager::Show(ScreenID::MapScreen);
        Map3D::Instance()->CameraManager().SetBounds({-1000, -1000}, {1000, 1000}, 2500);
        Map3D::Instance()->CameraManager().GoTo({}, 600);
        thing = Object::Create("Thing", &Map3D::Instance()->Owner());
        point = thing->Add<POI3D>();
        thing->Add<POIMini3D>();
    }
    // The label of the point while that stands there.
    std::string Show(Rules::POI& poi) {
        point->Init(Share(poi), *thing->Find<POIMini3D>());
        auto* const label = screen->Owner().FindBelow<POIUI>();
        label->Fill();
        stage.Step();
        const std::string look = LookOf(label->Owner());
        point->Dealloc();
        return look;
    }

    TestClock clock;
    ClockReplacement replaced{clock};
    Platform::TestStage stage;
    TestState state;
    BLWScreen* screen;
    Object* thing;
    POI3D* point;
};

TEST_F(POIUITest, AUsedLabelLooksLikeANewOne) {
    constexpr HexPos hex{2, 2};
    const auto digger = state.March(TestState::Self, hex);
    digger->SetHasArrivedAtPoi(true);
    digger->SetArrived(Rules::TimePoint(1));
    digger->Heroes().Emplace(Core::Config().GetHero("u_marshal.1"));
    const Rules::POI::Values points[][2] = {
        {{.Type = POIType::PlayerBase, .HexPos = hex, .PlayerId = TestState::Self, .GuildId = 1},
         {.Type = POIType::PlayerBase, .HexPos = hex, .PlayerId = 404, .GuildId = 404}},
        {{.Type = POIType::MiningSpot,
          .ConfigID = "m_rss_a.3",
          .HexPos = hex,
          .PlayerId = TestState::Self,
          .GuildId = 1},
         {.Type = POIType::MiningSpot, .ConfigID = "m_unknown", .HexPos = hex}},
        {{.Type = POIType::MiningSpot,
          .ConfigID = "m_rss_a.3",
          .HexPos = hex,
          .PlayerId = TestState::Mate,
          .GuildId = 1},
         {.Type = POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = hex, .PlayerId = 404, .GuildId = 404}},
        {{.Type = POIType::Outpost, .ConfigID = "outpost_a", .HexPos = hex, .GuildId = 1},
         {.Type = POIType::Outpost, .ConfigID = "unknown", .HexPos = hex}}};
    for (const auto& [before, now] : points) {
        Rules::POI& first = state.AddPOI(before);
        if (first.Type() == POIType::Outpost) first.UpdateContestProgress(1, Rules::TimePoint(1), Rules::Duration(25));
        const std::string rich = Show(first);
        Rules::POI& second = state.AddPOI(now);
        const std::string used = Show(second);
        BLWPoolManager::Instance()->GarbageCollect();
        EXPECT_EQ(used, Show(second)) << second.ToString();
        EXPECT_NE(used, rich);
    }
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
