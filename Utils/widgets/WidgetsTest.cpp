// Leaves pictures of the widgets and popups in build/pictures, for a person to judge.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Platform/draw/TestHud.h"
#include "Platform/draw/TestMap.h"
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

    static Vector2 MiddleOf(const Object& object) { return object.Rect()->ScreenBounds().Center(); }
    void Press(const Object& object) {
        screen.stage.Inputs().Press(0, MiddleOf(object));
        screen.Step();
    }
    void Tap(const Object& object) {
        Press(object);
        screen.stage.Inputs().Release(0);
        screen.Step();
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

class PopupTest : public WidgetsTest {
protected:
    PopupTest() {
        hud.Child("Panel")->SetActive(false);
        screen.Step();
    }
    // Without the words of a real message it would be hard to judge.
    void Fill(const std::string& title, const std::string& text, const std::string& main, const std::string& second) {
        box->Child("Title")->Find<BLWText>()->SetLabel(title);
        box->Child("Text")->Find<BLWText>()->SetLabel(text);
        this->main->SetLabel(main);
        box->Child("Buttons")->Child("Second")->Find<BLWButton>()->SetLabel(second);
    }
    void Open(const char* layout) {
        popup = Screens::Show(ScreenID::GenericPopup);
        box = popup->Owner().Child("Box");
        main = box->Child("Buttons")->Child("Main")->Find<BLWButton>();
        box->Find<BLWLayout>()->ActivateLayout(layout);
    }

    Object& hud = *CreateTestCanvas(screen, Korrin::Platform::TestHud());
    BLWScreen* popup = nullptr;
    Object* box = nullptr;
    BLWButton* main = nullptr;
};

TEST_F(PopupTest, ComesIsPressedAndGoes) {
    const Korrin::Platform::TestMap map(screen);
    Open("one button");
    Fill("Connection lost", "The game server can't be reached. Check your connection and try again.", "Reload", "");
    int presses = 0;
    main->SetListener([&](BLWButton&) {
        ++presses;
        popup->HideMe();
    });
    screen.Step(2);
    screen.Show("PopupComes");
    screen.StepSeconds(0.2f);
    const auto open = screen.Show("Popup");
    EXPECT_TRUE(IsNear(open.Average(MiddleOf(main->Owner()) + Vector2{-100, 0}, 5), "accent"));
    Press(main->Owner());
    screen.Show("PopupPressed");
    EXPECT_EQ(presses, 0);
    screen.stage.Inputs().Release(0);
    screen.Step();
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(Screens::TopmostScreen(), nullptr);
    screen.Show("PopupGoes");
    Tap(main->Owner());  // still seen, and deaf
    EXPECT_EQ(presses, 1);
    screen.StepSeconds(0.12f);
    EXPECT_FALSE(popup->Owner().IsActive());
}

TEST_F(PopupTest, ClosesByItsCrossAndByWhatItCovers) {
    Open("two buttons");
    Fill("Move your base?", "Your base moves to this place at once. Armies on the march return there.", "Move",
         "Not now");
    screen.StepSeconds(0.2f);
    screen.Show("PopupWithTwoButtons");
    Tap(*box->Child("Text"));
    EXPECT_EQ(Screens::TopmostScreen(), popup);
    Tap(*box->Child("Close"));
    EXPECT_EQ(Screens::TopmostScreen(), nullptr);

    Open("one button no close");  // while it is still on its way out
    Fill("A new version is there", "Your game is too old for the server.", "Go to store", "");
    screen.StepSeconds(0.5f);
    screen.Show("PopupWithoutClose");
    EXPECT_FALSE(box->Child("Close")->IsActive());
    Tap(*hud.Child("Player"));
    EXPECT_EQ(Screens::TopmostScreen(), nullptr);
}

}  // namespace
}  // namespace Brellow::Utils
