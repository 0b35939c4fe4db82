#include "Platform/draw/TestMap.h"
#include "Platform/scene/world/Collider.h"

namespace Korrin::Platform {

namespace {

// A base lies in the plane of x and y, before a camera that looks north. What stands on it leans back, so that it is
// seen from above; the sun stands behind the camera.
class BasePictureTest : public testing::Test {
protected:
    BasePictureTest() {
        m_screen.Create(R"({ "name": "Eye", "at": { "pos": [0, 0, -90] },
            "with": [{ "is": "Camera", "toSun": [-0.5, 0.3, -0.81] }] })");
        m_screen.Create(R"({ "name": "Ground", "at": { "rot": [-90, 0, 0], "scale": [300, 1, 300] },
            "with": [{ "is": "MeshRenderer", "mesh": "Quad", "material": "Materials/BaseGround" }] })");
    }

    void AddSoil(Vector2 place, Vector2 size, float turn = 0) {
        Object& soil = *m_screen.Create(R"({ "name": "Soil",
            "with": [{ "is": "MeshRenderer", "mesh": "Quad", "material": "Materials/Soil" }] })");
        soil.SetPosition(Vector3(place));
        soil.SetWorldRotation(Rotation::FromEuler({0, 0, turn}) * Rotation::FromEuler({-90, 0, 0}));
        soil.SetLocalScale({size.x, 1, size.y});
    }
    Object& AddModel(const std::string& model, const std::string& color, Vector2 place, float size) {
        Object& slot = *m_screen.Create(R"({ "name": "7", "children": [{ "name": "Model", "at": { "rot": [-42, 0, 0] },
            "with": [{ "is": "MeshRenderer", "mesh": "Models/)" +
                                        model + R"(", "material": "Materials/Solid" }] }] })");
        slot.SetPosition(Vector3(place));
        slot.SetLocalScale({size, size, size});
        slot.FindBelow<MeshRenderer>()->OwnMaterial()->SetColor("_Color", Named(color));
        return slot;
    }
    Object& AddBuilding(const std::string& model, const std::string& color, Vector2 place, float size) {
        Object& slot = AddModel("Base/" + model, color, place, size);
        m_screen.Create(R"({ "name": "Touch", "at": { "pos": [0, 6, 0] }, "with": [
            { "is": "Collider", "size": [30, 28, 0] }] })",
                        &slot);
        return slot;
    }

    TestScreen m_screen;
};

TEST_F(BasePictureTest, ShowsABaseThatCanBeTouched) {
    for (const auto& [place, size, turn] : {std::tuple(Vector2{0, 2}, Vector2{60, 34}, 0.0f),
                                            {{0, -16}, {14, 50}, 0},
                                            {{-30, 4}, {60, 9}, 14},
                                            {{30, 4}, {60, 9}, -14},
                                            {{-26, -14}, {64, 9}, -8},
                                            {{26, -14}, {64, 9}, 8}})
        AddSoil(place, size, turn);
    const Object& town = AddBuilding("TownHall", "own", {0, 4}, 0.95f);
    AddBuilding("Barracks", "own", {-38, 13}, 0.78f);
    AddBuilding("Hospital", "own", {38, 13}, 0.78f);
    AddBuilding("Academy", "own", {-44, -10}, 0.74f);
    AddBuilding("Tavern", "own", {44, -10}, 0.78f);
    const Object& mill = AddBuilding("Mill", "t_rss_b", {-17, -17}, 0.72f);
    AddBuilding("Foundry", "t_rss_a", {17, -17}, 0.72f);
    for (int i = 0; i < 70; ++i) {
        const float turn = Random::Between(0, 6.28f), away = Random::Between(0.97f, 1.2f);
        AddModel(i % 3 ? "Pine" : "Oak", "own", Vector2{std::cos(turn) * 66, std::sin(turn) * 32} * away, 0.75f);
    }

    const Picture picture = m_screen.Show("Base");
    const Camera& eye = *Camera::Main();
    const Vector3 roof = town.Child("Model")->ToWorld({7, 15, -3});
    EXPECT_TRUE(IsNear(picture.Average(eye.WorldToScreen(roof).XY(), 5), "own", 0.2f));
    const auto touched = [&](Vector2 at) {
        const Collider* const found = Collider::FirstAlong(eye.ScreenPointToRay(at));
        return found ? found->Owner().Parent() : nullptr;
    };
    EXPECT_EQ(touched(eye.WorldToScreen(town.Position()).XY()), &town);
    EXPECT_EQ(touched(eye.WorldToScreen(mill.Position()).XY()), &mill);
    EXPECT_EQ(touched({640, 700}), nullptr);
}

}  // namespace
}  // namespace Korrin::Platform
