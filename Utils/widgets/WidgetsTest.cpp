// Leaves a picture of the widgets in build/pictures, for a person to judge.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Platform/draw/TestHud.h"
#include "Utils/Components.h"
#include "Utils/screens/BLWScreenManager.h"
#include "Utils/widgets/BLWButton.h"

namespace Brellow::Utils {

namespace {

using Korrin::Platform::TestScreen;
namespace Screens = BLWScreenManager;

class WidgetsTest : public testing::Test {
protected:
    WidgetsTest() {
        AddComponents();
        Screens::Init(*CreateTestCanvas(screen, "", 1)->Rect(), "Screens");
    }

    TestScreen screen;
};

TEST_F(WidgetsTest, ShowsAllAtOnce) {
    const Object& page = Screens::Show(ScreenID::TestBase)->Owner();
    screen.Step(10);
    const auto picture = screen.Show("Widgets");
    const auto colorOf = [&](const char* button) {
        const Rect area = page.Child("Right")->Child(button)->Rect()->ScreenBounds();
        return picture.Average(area.Min() + Vector2{30, area.height / 2}, 5);
    };
    EXPECT_TRUE(IsNear(colorOf("Accent"), "accent"));
    EXPECT_TRUE(IsNear(colorOf("Quiet"), "quiet"));
    EXPECT_LT(colorOf("AccentDown").r, colorOf("Accent").r - 0.05f);
    EXPECT_LT(colorOf("AccentOff").r, 0.2f);

    const int drawn = screen.screen.PictureCount();
    screen.Step(10);
    EXPECT_EQ(screen.screen.PictureCount(), drawn);  // a screen on which nothing happens costs nothing
}

}  // namespace
}  // namespace Brellow::Utils
