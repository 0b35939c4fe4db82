#include "Platform/draw/TestMap.h"
#include "Platform/scene/Collider.h"

namespace Korrin::Platform {

namespace {

// A base lies in the plane of x and y, before a camera that looks north. What stands on it leans back, so that it is
// seen from above; the sun stands behind the camera.
TEST(BasePictureTest, ShowsABaseThatCanBeTouched) {
    TestScreen screen;
    screen.Create(R"({ "name": "Eye", "at": { "pos": [0, 0, -90] },
        "with": [{ "is": "Camera", "toSun": [-0.55, 0.55, -0.63] }] })");
    screen.Create(R"({ "name": "Ground", "at": { "pos": [0, 0, 30], "rot": [-90, 0, 0], "scale": [300, 1, 300] },
        "with": [{ "is": "MeshRenderer", "mesh": "Quad", "material": "Materials/Terrain" }] })");
    const auto add = [&](const std::string& model, const std::string& color, const Vector3& place,
                         float size) -> Object& {
        Object& slot =
            *screen.Create(R"({ "name": "7", "with": [{ "is": "Collider", "size": [40, 40, 0] }], "children": [
            { "name": "Model", "at": { "rot": [-42, 0, 0] },
              "with": [{ "is": "MeshRenderer", "mesh": "Models/)" +
                           model + R"(", "material": "Materials/Solid" }] }] })");
        slot.SetPosition(place);
        slot.SetLocalScale({size, size, size});
        slot.FindBelow<MeshRenderer>()->OwnMaterial()->SetColor("_Color", Named(color));
        return slot;
    };
    const Object& town = add("Castle", "own", {0, 0, 0}, 0.9f);
    const Object& mine = add("Mine", "t_rss_c", {36, 5, 0}, 0.6f);
    add("Outpost", "mate", {-36, 8, 0}, 0.6f);
    add("Pine", "own", {-20, -21, 0}, 0.9f);
    add("Oak", "own", {22, -19, 0}, 0.9f);

    const Picture picture = screen.Show("Base");
    EXPECT_TRUE(IsNear(picture.Average({640, 490}, 5), "own", 0.2f));  // the roof of its keep
    const Camera& eye = *Camera::Main();
    const auto touched = [&](Vector2 at) {
        const Collider* const found = Collider::FirstAlong(eye.ScreenPointToRay(at));
        return found ? &found->Owner() : nullptr;
    };
    EXPECT_EQ(touched({640, 360}), &town);
    EXPECT_EQ(touched(eye.WorldToScreen(mine.Position()).XY()), &mine);
    EXPECT_EQ(touched({640, 700}), nullptr);
}

}  // namespace
}  // namespace Korrin::Platform
