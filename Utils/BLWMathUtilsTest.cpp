/*
 * Tests the plane, angle and rectangle helpers, and with them the functions of BLWEngineUtils that
 * turn places into viewport or screen positions. The fixture's camera hangs 100 above the ground
 * and looks straight down, so a point's depth is 100 less its height and results can be worked out
 * by hand. Computed places may be off by a hundredth.
 */
#include "Utils/BLWMathUtils.h"

#include "Platform/scene/world/Camera.h"
#include "Utils/BLWEngineUtils.h"
#include "Utils/KitTest.h"

namespace Brellow::Utils {

namespace {

using namespace BLWMathUtils;

void ExpectNear(Vector2 seen, Vector2 expected) {
    EXPECT_NEAR(seen.x, expected.x, 0.01f);
    EXPECT_NEAR(seen.y, expected.y, 0.01f);
}

class BLWMathUtilsTest : public KitTest {
protected:
    // 100 above the origin, looking straight down with the north up.
    BLWMathUtilsTest() {
        camera.Owner().SetPosition({0, 100, 0});
        camera.Owner().SetLocalRotation(Korrin::Platform::Rotation::FromEuler({90, 0, 0}));
    }
    Korrin::Platform::Camera& camera = *Object::Create("Camera")->Add<Korrin::Platform::Camera>();
};

TEST_F(BLWMathUtilsTest, FindsTheGroundBelowAPointOfTheScreen) {
    const Vector3 place(12, 0, 7);
    // There and back: the place is projected onto the screen, and the ray through that point has
    // to return to it.
    const Vector3 found = ScreenPointToXZPlane(camera, camera.WorldToScreen(place).XY());
    ExpectNear({found.x, found.z}, {12, 7});
    EXPECT_EQ(found.y, 0);
    EXPECT_FALSE(RayToXZPlane({{0, 5, 0}, {0, 1, 0}}));  // it lies behind
    EXPECT_FALSE(RayToXZPlane({{0, 5, 0}, {1, 0, 0}}));
    EXPECT_EQ(RayToXZPlane({{1, 5, 0}, {0, -1, 0}}), Vector3(1, 0, 0));
}

TEST_F(BLWMathUtilsTest, MeasuresAnglesClockwiseFromUp) {
    // For (-1, -1) atan2 gives -135 degrees, and 90 + 135 is 225. The jump from 270 to -90 lies at
    // straight left.
    const std::pair<Vector2, float> cases[] = {{{0, 1}, 0},    {{1, 0}, 90},   {{0, -1}, 180},
                                               {{-1, 0}, -90}, {{-1, 1}, -45}, {{-1, -1}, 225}};
    for (const auto& [point, angle] : cases) EXPECT_NEAR(GetAngleTo({}, point), angle, 0.001f);
}

TEST_F(BLWMathUtilsTest, LeavesARectangleWhereTheRayDoes) {
    const Rect rect{0, 0, 200, 100};
    ExpectNear(IntersectRectWithRay(rect, {101, 50}), {200, 50});
    ExpectNear(IntersectRectWithRay(rect, {100, 40}), {100, 0});
    // The way to this corner fits exactly once in both directions, so it tries the tie.
    ExpectNear(IntersectRectWithRay(rect, {0, 0}), {0, 0});
    // The way is (-10, 100): 10 times to the side but only half to the edge, so y is 100 and x is
    // 100 - 5.
    ExpectNear(IntersectRectWithRay(rect, {90, 150}), {95, 100});
}

TEST_F(BLWMathUtilsTest, DrawsWhatLiesBehindTheCameraIntoView) {
    using BLWEngineUtils::GetViewportPos;
    // The height is halved from 400 to 200, 100 and 50. At 100 the depth is zero, which is not yet
    // in front, so it takes the third step.
    EXPECT_GT(GetViewportPos(camera, {300, 400, 0}, {0, 0, 0}).value().z, 0);
    // Point and centre coincide, so there is no way left to go and no result.
    EXPECT_FALSE(GetViewportPos(camera, {300, 400, 0}, {300, 400, 0}));
}

TEST_F(BLWMathUtilsTest, GivesRectanglesFromTheUpperLeft) {
    Object* const canvas = stage.CreateCanvas();
    Object* const box = Object::Create(Write(R"("rect": { "anchors": [0, 1, 0, 1], "pivot": [0, 0.5], "pos": [10, -50],
        "size": [200, 60] })"),
                                       canvas);
    box->SetLocalScale({0.5f, 0.5f, 1});
    // The scale makes 200 by 60 into 100 by 30. The pivot is 50 below the top and halfway up the
    // box, so the upper edge is at 50 - 15 = 35.
    EXPECT_EQ(BLWEngineUtils::RectTransformToScreenSpaceRect(*box->Rect(), 720), (Rect{10, 35, 100, 30}));
}

}  // namespace
}  // namespace Brellow::Utils
