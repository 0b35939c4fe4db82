/*
 * Checks that the camera's ways from screen to world and back undo each other, and how it treats
 * points behind it, places that are not finite and values it must refuse. The fixture sets one
 * camera above the ground, tilted down and turned, so that mixed-up axes do not cancel out. The
 * last test adds more cameras to see which one Main picks.
 */
#include "Platform/scene/world/Camera.h"

#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {

namespace {

class CameraTest : public testing::Test {
protected:
    CameraTest() {
        // From a height of 100, tilted down by 60 degrees, the middle of the upper edge still
        // looks 60 - 22.5 = 37.5 degrees below the horizon, so its ray reaches the ground.
        m_camera.Owner().SetPosition({10, 100, -50});
        m_camera.Owner().SetWorldRotation(Rotation::FromEuler({60, 20, 0}));
    }
    static void ExpectNear(const Vector3& a, const Vector3& b, float tolerance) {
        EXPECT_LT((a - b).Length(), tolerance) << a.x << " " << a.y << " " << a.z;
    }

    // Must be declared before the camera: members are initialised in this order, and the stage has
    // to stand when Object::Create runs.
    TestStage m_stage;
    Camera& m_camera = *Object::Create("Eye")->Add<Camera>();
};

TEST_F(CameraTest, FindsThePointOfTheScreenUnderWhichAPlaceLies) {
    for (const Vector2 screen : {Vector2{0, 0}, {1279, 719}, {640, 360}, {200, 600}}) {
        const Ray ray = m_camera.ScreenPointToRay(screen);
        EXPECT_NEAR(ray.direction.Length(), 1, 1e-5f);
        // Solves origin.y + distance * direction.y = 0. From a height of 100, a direction.y of
        // -0.5 meets the ground after 200 units.
        const Vector3 ground = ray.At(-ray.origin.y / ray.direction.y);
        const Vector3 back = m_camera.WorldToScreen(ground);
        // The depth is left out, since the screen point has none; the tolerance is in pixels.
        ExpectNear({back.x, back.y, 0}, Vector3(screen), 0.05f);
        EXPECT_GT(back.z, 0);
        const Vector2 viewport = m_camera.WorldToViewport(ground).XY();
        ExpectNear(Vector3(m_camera.ViewportToScreen(viewport)), Vector3(screen), 0.05f);
    }
    // The middle looks along the eye's own axis; half the angle lies between it and the upper edge.
    ExpectNear(m_camera.ViewportPointToRay({0.5f, 0.5f}).direction, m_camera.Owner().Forward(), 1e-4f);
    // Both directions have length 1, so their dot product is the cosine of the angle between them.
    const float half = std::acos(Dot(m_camera.ViewportPointToRay({0.5f, 1}).direction, m_camera.Owner().Forward()));
    EXPECT_NEAR(ToDegrees(half), m_camera.FieldOfView() / 2, 0.01f);
}

TEST_F(CameraTest, TellsWhatLiesBehindIt) {
    EXPECT_FLOAT_EQ(m_camera.WorldToScreen(m_camera.Owner().Position() - m_camera.Owner().Forward() * 7).z, -7);
    // One unit to the right the depth is about 0, where a plain division would give infinite or
    // huge numbers.
    const Vector3 beside = m_camera.WorldToScreen(m_camera.Owner().Position() + m_camera.Owner().Right());
    EXPECT_TRUE(std::isfinite(beside.x) && std::isfinite(beside.y));
}

TEST_F(CameraTest, StaysWhereItWasWhenItIsPutNowhere) {
    // This call also stores the finite place that the later ones fall back on; without it they
    // would find the identity matrix that m_place starts as.
    const Vector3 before = m_camera.Place().Position();
    constexpr float none = std::numeric_limits<float>::quiet_NaN();
    for (const float place : {none, std::numeric_limits<float>::infinity()}) {
        m_camera.Owner().SetPosition({place, 0, 0});
        EXPECT_EQ(m_camera.Place().Position(), before);
        EXPECT_TRUE(std::isfinite(m_camera.ScreenPointToRay({1, 1}).direction.x));
        EXPECT_TRUE(std::isfinite(m_camera.WorldToScreen({}).x));
    }
    // All four calls must be dropped, so the values the camera started with are expected below.
    m_camera.SetFar(none);
    m_camera.SetFar(1);  // nearer than the nearest
    m_camera.SetNear(0);
    m_camera.SetFieldOfView(180);
    EXPECT_EQ(m_camera.Far(), 5000);
    EXPECT_EQ(m_camera.Near(), 5);
    EXPECT_EQ(m_camera.FieldOfView(), 45);
}

TEST_F(CameraTest, TheMainOneIsTheFirstThatShowsTheWorld) {
    // This camera shows only the UI, so Main must pass it over even when the fixture's camera is
    // off.
    m_stage.Write("UiEye", R"({ "name": "UiEye", "with": [{ "is": "Camera", "shows": ["UI"] }] })");
    m_stage.Create("UiEye");
    Camera* const second = Object::Create("Second")->Add<Camera>();
    EXPECT_EQ(Camera::Main(), &m_camera);
    m_camera.SetEnabled(false);
    EXPECT_EQ(Camera::Main(), second);
    // Switching off the object counts just as switching off the component did above.
    second->Owner().SetActive(false);
    EXPECT_EQ(Camera::Main(), nullptr);
}

}  // namespace
}  // namespace Korrin::Platform
