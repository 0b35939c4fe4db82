/*
 * Checks scale and position at half the reference width and then at twice that width, on the same
 * object.
 */
#include "Client/screens/ScaleUIComponent.h"

#include <gtest/gtest.h>

#include "Client/screens/Components.h"
#include "Platform/scene/TestStage.h"

namespace Korrin::Client {
namespace {

TEST(ScaleUIComponentTest, GrowsAndMovesWithTheRectangleAroundIt) {
    Platform::TestStage stage({1920, 1080});
    AddScreenComponents();
    stage.Write("Around", R"({ "name": "Around", "rect": { "size": [960, 100] }, "children": [
        { "name": "Inside", "rect": { "pos": [30, 40] }, "with": [{ "is": "ScaleUIComponent", "m_adjustPosition": true }] } ] })");
    Object& around = *stage.Create("Around", stage.CreateCanvas());
    const Object& inside = *around.Child("Inside");
    // The factors are 0.5 and 2, so the position goes from (15, 20) to (60, 80). The second round
    // would find (30, 40) if the first result were scaled on.
    for (const float width : {960.0f, 3840.0f}) {
        around.Rect()->SetWidth(width);
        stage.Step();
        EXPECT_EQ(inside.LocalScale().x, width / 1920);
        EXPECT_EQ(inside.Rect()->AnchoredPosition(), Vector2(30, 40) * (width / 1920));
    }
}

}  // namespace
}  // namespace Korrin::Client
