#include "Client/map/CameraManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/core/Core.h"
#include "Client/map/Components.h"
#include "Client/screens/TouchListener.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/TestStage.h"
#include "Utils/BLWMathUtils.h"

namespace Korrin::Client {
namespace {

using Brellow::Utils::BLWMathUtils::ScreenPointToXZPlane;
using testing::IsEmpty;

struct Surface : TouchListener {
    void Tapped(Vector2) override { tapped(); }
    std::function<void()> tapped = [] {};
};

struct CameraManagerTest : testing::Test {
    CameraManagerTest() {
        AddMapComponents();
        Platform::Registry::Add<Surface>("Surface");
        stage.Write("Screens/MapScreen", R"({ "name": "MapScreen", "with": [{ "is": "BLWScreen" }] })");
        stage.Write("Screens/Settings", R"({ "name": "Settings", "with": [{ "is": "BLWScreen" }] })");
        BLWScreenManager::Init(*stage.CreateCanvas()->Rect(), "Screens");
        BLWScreenManager::Show(ScreenID::MapScreen);
        stage.Write("Map", R"({ "name": "Map", "with": [{ "is": "CameraManager", "m_targetCamera": "#Camera",
                "m_zoomMin": 200, "m_xRotationCurve": [[0, 0, 1, 1], [1, 1, 1, 1]] }],
            "children": [{ "name": "Camera", "with": [{ "is": "Camera" }] },
                { "name": "Touches", "with": [{ "is": "Canvas", "layer": -10 }], "children": [
                    { "name": "Surface", "rect": { "anchors": [0, 0, 1, 1] },
                      "with": [{ "is": "BLWTouchable" }, { "is": "Surface" }] }] }] })");
        camera = stage.Create("Map")->Find<CameraManager>();
        camera->SetBounds({-1000, -800}, {1000, 800}, 2500);
        camera->SetDefaults({});
        camera->InitialUpdate();
        stage.Step();
    }
    Vector3 GroundAt(Vector2 screen) const { return ScreenPointToXZPlane(camera->TargetCamera(), screen); }
    void ExpectAt(const Vector3& ground, Vector2 screen) const {
        const Vector3 seen = camera->TargetCamera().WorldToScreen(ground);
        EXPECT_NEAR(seen.x, screen.x, 1);
        EXPECT_NEAR(seen.y, screen.y, 1);
    }

    Platform::TestStage stage;
    Platform::Input& input = stage.stage.Inputs();
    CameraManager* camera;
};

TEST_F(CameraManagerTest, TheGroundStaysUnderTheFingers) {
    const Vector3 first = GroundAt({500, 300});
    stage.Press(0, {500, 300});
    stage.Move(0, {700, 420});
    ExpectAt(first, {700, 420});
    EXPECT_TRUE(camera->ManualPanningActive());

    // A second one comes, both move, and the first leaves: nothing jumps, and the other goes on.
    const Vector3 middle = GroundAt({800, 420});
    stage.Press(1, {900, 420});
    input.Move(0, {700, 500});
    stage.Move(1, {900, 500});
    ExpectAt(middle, {800, 500});
    const Vector3 second = GroundAt({900, 500});
    stage.Release(0);
    ExpectAt(second, {900, 500});
    stage.Move(1, {850, 450});
    ExpectAt(second, {850, 450});
    stage.Release(1);
    EXPECT_FALSE(camera->ManualPanningActive());
    EXPECT_GT(camera->PanningEndTime(), camera->PanningStartTime());

    stage.StepSeconds(6);
    EXPECT_EQ(camera->Mode(), CameraMode::Stationary);
    const std::uint64_t movements = camera->Movements();
    stage.StepSeconds(1);
    EXPECT_EQ(camera->Movements(), movements);
}

TEST_F(CameraManagerTest, TwoFingersZoomAndTheLimitsGiveWaySoftly) {
    stage.Press(0, {340, 360});
    stage.Press(1, {940, 360});
    input.Move(0, {490, 360});
    stage.Move(1, {790, 360});
    EXPECT_NEAR(camera->Zoom(), 1200, 1);
    input.Move(0, {639, 360});
    stage.Move(1, {641, 360});
    EXPECT_NEAR(camera->Zoom(), 2675, 1);  // no further
    stage.Release(0);
    stage.Release(1);
    stage.StepSeconds(12);
    EXPECT_NEAR(camera->Zoom(), 2500, 0.1f);

    camera->GoTo({990, 0, 0}, 600);
    stage.Press(0, {1000, 360});
    for (const float x : {700.0f, 400.0f, 100.0f}) stage.Move(0, {x, 360});
    EXPECT_NEAR(camera->GetCurrentGroundPos().x, 1015, 0.1f);
    stage.Release(0);
    stage.StepSeconds(8);
    EXPECT_NEAR(camera->GetCurrentGroundPos().x, 1000, 0.1f);
    EXPECT_EQ(camera->Mode(), CameraMode::Stationary);
}

TEST_F(CameraManagerTest, APinchMayBeginOnOnePixel) {
    stage.Press(0, {640, 360});
    stage.Press(1, {640, 360});
    stage.Move(1, {640, 360});
    EXPECT_NEAR(camera->Zoom(), 600, 1);
    stage.Move(1, {740, 360});
    EXPECT_NEAR(camera->Zoom(), 195, 1);
    EXPECT_TRUE(std::isfinite(camera->TargetCamera().Owner().Position().y));
}

TEST_F(CameraManagerTest, StandsStillBelowAPopupAndAfterAPause) {
    BLWScreenManager::Show(ScreenID::Settings);
    stage.Drag({500, 300}, {700, 420});
    EXPECT_EQ(camera->GetCurrentGroundPos(), Vector3());
    BLWScreenManager::Hide(ScreenID::Settings);

    stage.Press(0, {500, 300});
    stage.Move(0, {550, 300});
    stage.Release(0);
    const float before = camera->GetCurrentGroundPos().x;
    stage.stage.Frame(60);
    stage.Step(10);
    EXPECT_NEAR(camera->GetCurrentGroundPos().x, before, 60);
}

TEST_F(CameraManagerTest, OneFingerZoomsRightAfterATap) {
    Rules::Config config;
    config.Consts.EnableOneFingerZoom = true;
    Core::SetPlayer(std::make_shared<Rules::Player>(1));
    Core::BeginGame(std::move(config));

    stage.Press(0, {640, 360});  // no tap yet
    stage.Move(0, {640, 500});
    EXPECT_EQ(camera->Zoom(), 600);
    stage.Release(0);
    stage.StepSeconds(3);

    stage.Tap({640, 360});
    stage.Press(0, {640, 360});
    const Vector3 ground = camera->GetCurrentGroundPos();
    stage.Move(0, {640, 500});
    EXPECT_TRUE(camera->OneFingerZoomMode());
    EXPECT_NEAR(camera->Zoom(), 600 * std::pow(500 / 360.0f, 1.7f), 1);
    EXPECT_EQ(camera->GetCurrentGroundPos(), ground);
    stage.Release(0);
    EXPECT_FALSE(camera->OneFingerZoomMode());
}

TEST_F(CameraManagerTest, SeeksAndFollows) {
    camera->SeekTo({600, 0, 0}, 0);
    stage.StepSeconds(0.7f);
    EXPECT_TRUE(camera->IsSeeking());
    stage.StepSeconds(0.2f);
    EXPECT_EQ(camera->Mode(), CameraMode::Stationary);
    EXPECT_EQ(camera->GetCurrentGroundPos(), Vector3(600, 0, 0));
    EXPECT_EQ(camera->Zoom(), 600);

    camera->SeekTo({5000, 0, 0}, 0);
    stage.StepSeconds(1);
    EXPECT_EQ(camera->GetCurrentGroundPos(), Vector3(1000, 0, 0)) << "The map ends there";

    const Ref<Object> army = Object::Create("Army");
    army->SetPosition({100, 0, 100});
    camera->SeekAndFollow(army, 300);
    stage.Step(5);
    army->SetPosition({200, 0, 100});
    stage.StepSeconds(1);
    EXPECT_EQ(camera->Mode(), CameraMode::Following);
    EXPECT_EQ(camera->Zoom(), 300);
    army->SetPosition({220, 0, 120});
    stage.Step();
    EXPECT_EQ(camera->GetCurrentGroundPos(), army->Position());

    // Who lets go of it on the way there doesn't go with it either.
    camera->SeekAndFollow(army, 300);
    stage.Step(2);
    camera->StopFollowingTransform();
    const Vector3 here = camera->GetCurrentGroundPos();
    army->SetPosition({400, 0, 120});
    stage.StepSeconds(1);
    EXPECT_EQ(camera->GetCurrentGroundPos(), here);
    camera->FollowTransform(army, 0);
    army->SetPosition({220, 0, 120});
    stage.Step();

    // The figure goes back to the pool, and out again for another army.
    camera->LetGo(*army);
    army->SetPosition({-500, 0, 0});
    stage.Step(3);
    EXPECT_EQ(camera->GetCurrentGroundPos(), Vector3(220, 0, 120));

    // A tap may send it somewhere while the finger goes up.
    Surface& surface = *camera->Owner().FindBelow<Surface>();
    surface.tapped = [&] { camera->FollowTransform(army, 0); };
    stage.Tap({640, 360});
    EXPECT_EQ(camera->Mode(), CameraMode::Following);
    army->Destroy();
    stage.Step(3);
    EXPECT_EQ(camera->Mode(), CameraMode::Stationary);
}

TEST_F(CameraManagerTest, ShowsTwoPlacesTogether) {
    const Vector3 places[][2] = {
        {{0, 0, 0}, {60, 0, 40}}, {{-700, 0, 300}, {-400, 0, 100}}, {{500, 0, 0}, {-300, 0, 200}}};
    for (const auto& [home, target] : places) {
        camera->GoTo({0, 0, 0}, 600);
        camera->ZoomToArea(home, target, 1000);
        EXPECT_EQ(camera->GetCurrentGroundPos(), Vector3());
        stage.StepSeconds(1);
        for (const Vector3& place : {home, target}) {
            const Vector3 seen = camera->TargetCamera().WorldToViewport(place);
            EXPECT_GT(seen.x, 0.05f);
            EXPECT_LT(seen.x, 0.95f);
            EXPECT_GT(seen.y, 0.1f);
            EXPECT_LT(seen.y, 0.95f);
        }
        EXPECT_LE(camera->Zoom(), 1000);
    }
}

TEST_F(CameraManagerTest, AnyBoundsLeaveAPlaceToBe) {
    for (const float zoomMax : {60.0f, 2147483647.0f}) {
        camera->SetBounds({50, 10}, {-50, -10}, zoomMax);
        camera->SetDefaults({900, 0, 0});
        stage.Drag({640, 360}, {600, 300});
        stage.StepSeconds(1);
        EXPECT_GE(camera->Zoom(), 200);
        EXPECT_TRUE(std::isfinite(camera->TargetCamera().Owner().Position().y));
    }
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
