#include "Platform/draw/TestHud.h"
#include "Platform/draw/TestMap.h"

namespace Korrin::Platform {

namespace {

class MapPictureTest : public testing::Test {
protected:
    // As it is seen at a place of the world. What glows, shines or is in the shade differs a little from the palette.
    Color At(const Picture& picture, const Vector3& world, int size = 3) const {
        return picture.Average(m_map.camera->WorldToScreen(world).XY(), size);
    }
    Vector3 GroundAt(Vector2 screen) const {
        const Ray ray = m_map.camera->ScreenPointToRay(screen);
        return ray.At(-ray.origin.y / ray.direction.y);
    }

    TestScreen m_screen;
    TestMap m_map{m_screen};
    const Vector3 m_home = TestMap::Own.Place();
};

TEST_F(MapPictureTest, ShowsWhoseIsWhat) {
    m_map.control->LookAt({0, 0, 60}, 500);
    const Picture picture = m_screen.Show("MapOnly");
    EXPECT_TRUE(IsNear(At(picture, m_home + Vector3(0, 20, 1)), "own", 0.2f));  // the roof of the keep
    EXPECT_TRUE(IsNear(At(picture, TestHex{-5, 9}.Place() + Vector3(0, 0, 21)), "guild.1", 0.2f));  // the border's line
    const Color inside = At(picture, TestHex{-5, 9}.Place() + Vector3(0, 0, 17)),
                outside = At(picture, TestHex{-5, 9}.Place() + Vector3(0, 0, 30));
    EXPECT_GT(inside.b, outside.b + 0.15f);  // it glows to one side only
    const Color march = At(picture, Lerp(m_home, TestHex{0, 8}.Place(), 0.25f), 8);
    EXPECT_GT(march.r - march.b, 0.3f);
}

TEST_F(MapPictureTest, FollowsAFingerAndTwo) {
    m_map.control->LookAt({0, 0, 0}, 600);
    m_screen.Step();
    const Vector3 held = GroundAt({500, 300});
    m_screen.Drag({500, 300}, {700, 420});
    const Vector3 moved = m_map.camera->WorldToScreen(held);
    EXPECT_NEAR(moved.x, 700, 2);
    EXPECT_NEAR(moved.y, 420, 2);

    m_map.control->LookAt({0, 0, 0}, 600);
    Input& fingers = m_screen.stage.Inputs();
    fingers.Press(0, {340, 360});
    fingers.Press(1, {940, 360});
    m_screen.Step();
    fingers.Move(0, {520, 360});
    fingers.Move(1, {760, 360});
    m_screen.Step();
    EXPECT_NEAR(m_map.control->Zoom(), 1500, 5);
    const Picture picture = m_screen.Show("MapPinched");
    EXPECT_TRUE(IsNear(At(picture, m_home + Vector3(14, 0, 10), 2), "own"));  // a marker beside its icon
}

TEST_F(MapPictureTest, ShowsTheGameAtThreeZooms) {
    Object* const plates = CreateTestCanvas(m_screen, "");
    AddTestNameplate(m_screen, *plates, TestMap::Own.Place(), "24", "Marshal Ilva", "own");
    AddTestNameplate(m_screen, *plates, TestMap::Rival.Place(), "27", "Oskar", "enemy");
    CreateTestCanvas(m_screen, TestHud(), 1);
    const struct {
        const char* name;
        Vector3 ground;
        float zoom;
    } views[] = {{"MapAt280", {-60, 0, 10}, 280}, {"MapAt600", {75, 0, -10}, 600}, {"MapAt1500", {100, 0, 0}, 1500}};
    for (const auto& [name, ground, zoom] : views) {
        m_map.control->LookAt(ground, zoom);
        const Picture picture = m_screen.Show(name);
        EXPECT_TRUE(IsNear(picture.Average({970, 260}, 5), "accent", 0.1f)) << name;  // the panel lies over it
        EXPECT_GT(picture.Average({600, 300}, 200).g, 0.25f) << name;
    }
}

}  // namespace
}  // namespace Korrin::Platform
