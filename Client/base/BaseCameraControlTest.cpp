/*
 * Drives the camera with touches and seeks on a test stage and checks where it comes to rest.
 * There is no Base3D here, so Make calls SetDefaultView itself to start the camera. The expected
 * numbers follow from the defaults in the header, such as a base from -100 to 100 and margins of
 * 15, save for what Make writes into the scene.
 */
#include "Client/base/BaseCameraControl.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/base/Components.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/TestStage.h"
#include "Utils/BLWMathUtils.h"

namespace Korrin::Client {
namespace {

using Brellow::Utils::BLWMathUtils::ScreenPointToXYPlane;

struct DeafListener : TouchListener {
    // The camera asks its listener which fingers are held; taps play no part.
    void Tapped(Vector2) override {}
};

struct BaseCameraControlTest : testing::Test {
    BaseCameraControlTest() {
        AddBaseComponents();
        Platform::Registry::Add<DeafListener>("DeafListener");
        stage.Write("Screens/BaseScreen", R"({ "name": "BaseScreen", "with": [{ "is": "BLWScreen" }] })");
        BLWScreenManager::Init(*stage.CreateCanvas()->Rect(), "Screens");
        // A pinch counts only while this screen is topmost.
        BLWScreenManager::Show(ScreenID::BaseScreen);
        Make("");
    }
    void Make(const std::string& fields) {
        // The fields come as text with a leading comma, and they are part of the template's name
        // too, so that each set has its own.
        stage.Write("Base" + fields, R"({ "name": "Base", "with": [{ "is": "BaseCameraControl", "m_camera": "#Camera",
                "m_initialY": 10, "m_seekCurve": [[0, 0, 1, 1], [1, 1, 1, 1]])" +
                                         fields + R"( }],
            "children": [{ "name": "Camera", "with": [{ "is": "Camera" }] },
                { "name": "Touches", "with": [{ "is": "Canvas", "layer": -10 }], "children": [
                    { "name": "Surface", "rect": { "anchors": [0, 0, 1, 1] },
                      "with": [{ "is": "BLWTouchable" }, { "is": "DeafListener" }] }] }] })");
        if (camera) camera->Owner().Destroy();
        camera = stage.Create("Base" + fields)->Find<BaseCameraControl>();
        camera->SetDefaultView();
        stage.Step();
    }
    // The right edge of what is seen.
    float RightEdge() const { return ScreenPointToXYPlane(camera->TargetCamera(), {1280, 360}).x; }

    Platform::TestStage stage;
    // Taken from stage, which must therefore be declared before it.
    Platform::Input& input = stage.stage.Inputs();
    BaseCameraControl* camera = nullptr;
};

TEST_F(BaseCameraControlTest, AFingerHoldsTheBaseAndTheEdgesGiveWay) {
    EXPECT_EQ(camera->Y(), 10);
    const Vector3 held = ScreenPointToXYPlane(camera->TargetCamera(), {600, 300});
    stage.Press(0, {600, 300});
    stage.Move(0, {640, 330});
    const Vector3 seen = camera->TargetCamera().WorldToScreen(held);
    EXPECT_NEAR(seen.x, 640, 1);
    EXPECT_NEAR(seen.y, 330, 1);

    for (const float x : {500.0f, 300.0f, 100.0f}) stage.Move(0, {x, 330});
    EXPECT_NEAR(RightEdge(), 100, 0.1f);  // the base ends here
    input.Release(0);
    stage.StepSeconds(4);
    // The right margin of 15 has closed again: 100 - 15. Four seconds suffice for the slack and
    // the glide, even from the top speed of 80.
    EXPECT_NEAR(RightEdge(), 85, 0.1f);

    const auto revision = stage.stage.PictureRevision();
    stage.StepSeconds(1);
    // This rests on Fading ending at exactly 0, or the camera would go on moving by tiny steps.
    EXPECT_EQ(stage.stage.PictureRevision(), revision);  // at rest nothing is drawn
}

TEST_F(BaseCameraControlTest, TwoFingersZoomPastTheRangeAndItComesBack) {
    stage.Press(0, {600, 360});
    stage.Press(1, {680, 360});
    const float before = camera->GetZoomFactor();
    for (const float apart : {200.0f, 320.0f, 440.0f}) {
        input.Move(0, {640 - apart, 360});
        stage.Move(1, {640 + apart, 360});
    }
    // The least zoom of 0.45 less the rebound of 0.2, which is open while both fingers hold.
    EXPECT_NEAR(camera->Zoom(), 0.25f, 0.001f);
    EXPECT_LT(camera->GetZoomFactor(), before);
    input.Release(0);
    input.Release(1);
    stage.StepSeconds(4);
    EXPECT_NEAR(camera->Zoom(), 0.45f, 0.001f);
    // The floor has risen with the zoom: 0.45 gives 0 now, as 0.25 did before.
    EXPECT_EQ(camera->GetZoomFactor(), 0);
}

TEST_F(BaseCameraControlTest, StandsStillAfterAPause) {
    stage.Press(0, {600, 360});
    stage.Move(0, {560, 360});
    input.Release(0);
    const float before = camera->X();
    // One frame of 60 s: 1 - 3 * 60 is far below 0, and without Fading's limit the view would be
    // flung away.
    stage.stage.Frame(60);
    stage.Step(30);
    EXPECT_NEAR(camera->X(), before, 0.01f);
}

TEST_F(BaseCameraControlTest, GlidesToABuildingUntilAFingerStopsIt) {
    camera->SeekTo(16, -20);
    stage.StepSeconds(0.2f);
    // Half of the 0.4 s, along a way of 16.
    EXPECT_NEAR(camera->X(), 8, 1);
    stage.StepSeconds(0.3f);
    EXPECT_NEAR(camera->X(), 16, 0.01f);
    EXPECT_NEAR(camera->Y(), -20, 0.01f);

    camera->SeekTo(0, 0);
    stage.StepSeconds(0.2f);
    stage.Press(0, {600, 360});
    const float stopped = camera->X();
    stage.StepSeconds(0.5f);
    EXPECT_EQ(camera->X(), stopped);
}

TEST_F(BaseCameraControlTest, GoesBackToWhereThePlayerLookedUnlessAFingerMovedTheBase) {
    const auto visit = [&](auto&& meanwhile) {
        // Forgets the place remembered by the last visit, so that each starts from (0, 10).
        camera->SetDefaultView();
        camera->SeekTo(16, -20);
        stage.StepSeconds(0.2f);
        camera->SeekTo(-16, 0);  // another one, on the way
        stage.StepSeconds(1);
        meanwhile();
        camera->SeekBack();
        stage.StepSeconds(1);
        return Vector2{camera->X(), camera->Y()};
    };
    const Vector2 before{0, 10};
    EXPECT_LT((visit([&] { stage.Tap({600, 300}); }) - before).Length(), 0.1f);
    EXPECT_LT((visit([&] { camera->GoTo(5, 5); }) - before).Length(), 0.1f);
    const Vector2 dragged = visit([&] { stage.Drag({600, 360}, {700, 360}); });
    // Dragging to the right takes the eye left of -16, and SeekBack then has nowhere to go.
    EXPECT_LT(dragged.x, -16);
}

TEST_F(BaseCameraControlTest, ANarrowScreenShowsItsWidthFromFartherAway) {
    Make(R"(, "m_initialWidth": 120)");
    const auto seen = [&](Vector2 screen) {
        stage.renderer.SetScreenSize(screen);
        stage.Step();
        const auto& eye = camera->TargetCamera();
        return ScreenPointToXYPlane(eye, screen) - ScreenPointToXYPlane(eye, {0, 0});
    };
    const float height = seen({1280, 720}).y;
    // Both widths show at least 120, so the distance stays the same and the wider screen just
    // shows more at the sides.
    EXPECT_NEAR(seen({1600, 720}).y, height, 0.1f);
    EXPECT_NEAR(seen({960, 720}).x, 120, 0.1f);
    EXPECT_NEAR(camera->Zoom(), 1, 0.001f);  // its range is the same on each
}

TEST_F(BaseCameraControlTest, ABaseNarrowerThanTheScreenStaysWhereItIs) {
    Make(R"(, "m_baseLeftX": -20, "m_baseRightX": 20)");
    const float at = camera->X();
    stage.Drag({600, 360}, {300, 360});
    stage.StepSeconds(4);
    // The limits cross, and the same one wins again once the margins have shut.
    EXPECT_EQ(camera->X(), at);
    EXPECT_TRUE(std::isfinite(at));
}

}  // namespace
}  // namespace Korrin::Client
