#include "Platform/draw/TestHud.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Platform/scene/canvas/Image.h"

namespace Korrin::Platform {

namespace {

class CanvasPictureTest : public testing::Test {
protected:
    // White squares of 100 pixels in a row, the first one around (100, 100).
    void AddSquare(int place, const std::string& more, const std::string& components = "", const std::string& at = "") {
        m_screen.Create(R"({ "name": "Square", "rect": { "anchors": [0, 0, 0, 0], "pos": [)" +
                            std::to_string(100 + 150 * place) + R"(, 100], "size": [100, 100] }, )" + at +
                            R"("with": [{ "is": "Image" )" + more + " }" + components + "] }",
                        m_canvas);
    }
    static Vector2 In(int place, float x, float y) { return {100 + 150 * static_cast<float>(place) + x, 100 + y}; }

    TestScreen m_screen;
    Object* m_canvas = m_screen.Create(R"({ "name": "Canvas", "with": [{ "is": "Canvas" }] })");
    const Color m_white{1, 1, 1, 1}, m_black{0, 0, 0, 1};
};

TEST_F(CanvasPictureTest, DrawsThePartOfAnImageThatIsFilled) {
    AddSquare(0, R"(, "fill": "Horizontal", "amount": 0.3)");
    AddSquare(1, R"(, "fill": "Vertical", "amount": 0.3)");
    AddSquare(2, R"(, "fill": "Radial", "amount": 0.6)");
    AddSquare(3, R"(, "sprite": "disc", "color": "own")");
    AddSquare(4, R"(, "sprite": "ring", "color": "own")", "", R"("at": { "rot": [0, 0, 45] }, )");
    AddSquare(5, R"(, "sprite": "pill", "fill": "Horizontal", "amount": 0.5)");  // stays round at its end
    const Picture picture = m_screen.Show("Fills");
    const struct {
        int square;
        float x, y;
        Color color;
    } expected[] = {{0, -30, 30, m_white},  {0, -15, 0, m_black},  {1, 30, -30, m_white},
                    {1, 0, -15, m_black},   {2, 30, 30, m_white},  {2, 30, -30, m_white},
                    {2, -10, -45, m_white}, {2, -30, 30, m_black}, {3, 0, 0, Resources::FindColor("own").value()},
                    {3, -45, -45, m_black}, {4, 0, 0, m_black},    {4, 46, 0, Resources::FindColor("own").value()},
                    {5, -25, 0, m_white},   {5, -4, 45, m_black},  {5, 4, 0, m_black}};
    for (const auto& [square, x, y, color] : expected)
        EXPECT_TRUE(IsNear(picture.At(In(square, x, y)), color)) << square << ": " << x << ", " << y;
}

TEST_F(CanvasPictureTest, DrawsALineOfOnePixelOnce) {
    m_screen.Create(
        R"({ "name": "Line", "rect": { "anchors": [0, 0, 0, 0], "pivot": [0, 0], "pos": [50, 50], "size": [200, 1] },
        "with": [{ "is": "Image", "color": "#FFFFFF80" }] })",
        m_canvas);
    const Picture picture = m_screen.Show("Line");
    EXPECT_TRUE(IsNear(picture.At({150, 50}), Color{0.5f, 0.5f, 0.5f, 1}));
    EXPECT_TRUE(IsNear(picture.At({150, 51}), m_black));
    EXPECT_TRUE(IsNear(picture.At({150, 49}), m_black));
}

TEST_F(CanvasPictureTest, KeepsToMasksAndGroups) {
    m_screen.Create(R"({ "name": "Mask", "rect": { "anchors": [0, 0, 0, 0], "pos": [100, 100], "size": [50, 100] },
        "with": [{ "is": "Mask" }], "children": [{ "name": "Wide", "rect": { "size": [100, 100] }, "with": [{ "is": "Image" }] }] })",
                    m_canvas);
    AddSquare(1, "", R"(, { "is": "CanvasGroup" })");
    AddSquare(2, R"(, "color": "#FF000080")");
    m_canvas->FindBelow<CanvasGroup>()->SetAlpha(0.5f);
    const Picture picture = m_screen.Show("Masks");
    EXPECT_TRUE(IsNear(picture.At(In(0, 20, 0)), m_white));
    EXPECT_TRUE(IsNear(picture.At(In(0, 30, 0)), m_black));
    EXPECT_TRUE(IsNear(picture.At(In(1, 0, 0)), Color{0.5f, 0.5f, 0.5f, 1}));
    EXPECT_TRUE(IsNear(picture.At(In(2, 0, 0)), Color{0.5f, 0, 0, 1}));
}

// A screen as the game has it. What it looks like, a person judges; that all of it is there, this does.
TEST_F(CanvasPictureTest, ShowsAScreen) {
    Object& canvas = *CreateTestCanvas(m_screen, TestHud());
    const Picture picture = m_screen.Show("Hud");
    const auto at = [&](const Object& object) { return object.Rect()->ScreenBounds(); };
    const auto brightest = [&](const Rect& area) {
        float found = 0;
        for (float x = area.x; x < area.Max().x; ++x)
            for (float y = area.y; y < area.Max().y; ++y) found = std::max(found, picture.At({x, y}).g);
        return found;
    };
    const Object& panel = *canvas.Child("Panel");
    EXPECT_TRUE(IsNear(picture.Average(at(*panel.Child("Main")).Min() + Vector2{30, 20}, 5), "accent", 0.1f));
    EXPECT_TRUE(IsNear(picture.Average(at(panel).Min() + Vector2{8, 200}, 3), "panel", 0.05f));
    for (const Label* label : canvas.FindAllBelow<Label>()) {
        if (label->Tint().g < 0.9f) continue;  // dark ones lie on something bright
        EXPECT_GT(brightest(at(label->Owner())), 0.85f) << label->Text();
    }
}

TEST_F(CanvasPictureTest, ShowsManyWidgets) {
    CreateTestCanvas(m_screen, TestRows());
    EXPECT_TRUE(IsNear(m_screen.Show("ManyWidgets").Average({200, 695}, 2), "raised", 0.1f));
}

}  // namespace
}  // namespace Korrin::Platform
