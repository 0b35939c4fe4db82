#include "Client/map/MapAlerts.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/core/TestState.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapAlert.h"
#include "Client/map/TestPools.h"
#include "Client/screens/HUD.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/SceneList.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;

struct MapAlertsTest : testing::Test {
    MapAlertsTest() {
        AddMapComponents();
        state.AddPlayer(TestState::Enemy, 2);
        CreatePools();
        screen.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        alerts = screen
                     .Create(R"({ "name": "Screen", "with": [{ "is": "Canvas" }, { "is": "CanvasScaler" }],
                                  "children": [{ "from": "Map/Alerts" }] })")
                     ->FindBelow<MapAlerts>();
        Camera().SetBounds({-2000, -2000}, {2000, 2000}, 2500);
        Camera().GoTo({}, 600);
        StateMap::MarkMapAlertsDirty();
    }
    static CameraManager& Camera() { return Map3D::Instance()->CameraManager(); }
    void Step() {
        alerts->UpdateAlerts();
        screen.Step();
    }
    // The arrows that are seen.
    std::vector<Object*> Arrows() const {
        std::vector<Object*> arrows;
        for (const MapAlert* alert : alerts->Owner().FindAllBelow<MapAlert>())
            if (Object* arrow = alert->Owner().Child("Arrow"); arrow->IsActive()) arrows.push_back(arrow);
        return arrows;
    }

    Platform::TestScreen screen;
    TestState state;
    MapAlerts* alerts;
};

TEST_F(MapAlertsTest, PointToWhatIsNotSeen) {
    Step();
    EXPECT_TRUE(Arrows().empty());  // home is in the middle

    const struct {
        Vector3 ground;
        float angle;  // of the arrow, clockwise from straight up
    } cases[] = {{{900, 0, 0}, 270}, {{-900, 0, 0}, 90}, {{0, 0, 900}, 180}, {{0, 0, -900}, 0}, {{0, 0, 1900}, 180}};
    for (const auto& [ground, angle] : cases) {
        Camera().GoTo(ground, 300);
        Step();
        ASSERT_EQ(Arrows().size(), 1) << ground.x << "," << ground.z;
        const Object& arrow = *Arrows().front();
        EXPECT_NEAR(arrow.Up().x, std::sin(Platform::ToRadians(angle)), 0.05f);
        EXPECT_NEAR(arrow.Up().y, std::cos(Platform::ToRadians(angle)), 0.05f);
        const Platform::Rect area = alerts->MapAlertsRect();
        const Vector2 way = arrow.Position().XY() - area.Center();
        EXPECT_NEAR(std::max(std::abs(way.x) / area.width, std::abs(way.y) / area.height), 0.5f, 0.01f);
    }
}

TEST_F(MapAlertsTest, AreMadeAnewOnlyWhenTheyChange) {
    Camera().GoTo({900, 0, 300}, 600);
    Step();
    Object* const home = Arrows().at(0);
    state.March(TestState::Self, {10, 10});
    StateMap::MarkMapAlertsDirty();
    Step();
    EXPECT_EQ(Arrows().at(0), home);
    EXPECT_EQ(home->Child("Own")->IsActive(), true);

    state.AddPOI(
        {.Type = Rules::POI::POIType::MiningSpot, .HexPos = {0, 40}, .PlayerId = TestState::Self, .GuildId = 1});
    state.March(TestState::Enemy, {0, 40});
    StateMap::MarkMapAlertsDirty();
    Step();
    ASSERT_EQ(Arrows().size(), 2);
    EXPECT_EQ(Arrows()[0]->Child("Attack")->IsActive(), true);
    screen.Show("MapAlerts");
}

TEST_F(MapAlertsTest, KeepClearOfTheHud) {
    screen.Create(R"({ "name": "HUD", "from": "Main/HUD" })");
    for (int i = 0; i < 3; ++i) state.March(TestState::Self, {10, 10});
    Core::ReloadComplete();
    GameStateNotification::Notify(NotificationType::All);
    Step();
    const HUD& hud = *HUD::Instance();
    std::vector<Platform::Rect> buttons{hud.GetAvatarRect(), hud.GetBaseButtonRect()};
    ASSERT_EQ(hud.GetArmyIconCount(), 3);
    for (int i = 0; i < 3; ++i) buttons.push_back(hud.GetArmyIconRect(i));
    const Object& content = *hud.Owner().Child("Safe")->Child("Content");
    buttons.push_back(content.Child("Alert")->Rect()->ScreenBounds());
    for (const char* const name : {"Chat", "Settings", "Talk", "Heroes", "Inventory", "Shop", "Inbox"})
        buttons.push_back(content.Child("Bottom")->Child(name)->Rect()->ScreenBounds());

    for (int angle = 0; angle < 360; angle += 5) {
        const float way = Platform::ToRadians(static_cast<float>(angle));
        Camera().GoTo(Vector3(std::cos(way), 0, std::sin(way)) * 900, 600);
        Step();
        ASSERT_EQ(Arrows().size(), 1) << angle;
        const Vector2 place = Arrows().front()->Position().XY();
        constexpr float finger = 15;
        const Platform::Rect touched{place.x - finger, place.y - finger, 2 * finger, 2 * finger};
        for (const Platform::Rect& button : buttons) EXPECT_FALSE(button.Intersects(touched)) << angle;
        EXPECT_TRUE(Platform::Rect::Between({}, screen.screen.ScreenSize()).Contains(place)) << angle;
        if (angle % 15 == 0 && angle <= 45) screen.Show("MapAlertAt" + std::to_string(angle));
    }
    Core::StartReload();
}

}  // namespace
}  // namespace Korrin::Client
