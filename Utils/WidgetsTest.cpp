// Leaves pictures of the widgets in build/pictures, for a person to judge.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Platform/draw/TestHud.h"
#include "Platform/draw/TestMap.h"
#include "Platform/scene/Image.h"
#include "Utils/BLWButton.h"
#include "Utils/BLWScreenManager.h"
#include "Utils/BLWSlider.h"
#include "Utils/Components.h"

namespace Brellow::Utils {

namespace {

using Korrin::Platform::TestScreen;

class WidgetsTest : public testing::Test {
protected:
    WidgetsTest() {
        AddComponents();
        BLWScreenManager::Init(*CreateTestCanvas(screen, "", 1)->Rect(), "Screens");
    }

    TestScreen screen;
};

TEST_F(WidgetsTest, AllAtOnce) {
    BLWScreenManager::Show(ScreenID::TestBase);
    screen.Step(10);
    screen.Show("Kit");
}

TEST_F(WidgetsTest, Popups) {
    Korrin::Platform::TestMap map(screen);
    Object& hud = *CreateTestCanvas(screen, Korrin::Platform::TestHud());
    hud.Child("Panel")->SetActive(false);
    BLWScreen& popup = *BLWScreenManager::Show(ScreenID::GenericPopup);
    const Object& box = *popup.Owner().Child("Box");
    box.Child("Title")->Find<BLWText>()->SetLabel("Connection lost");
    box.Child("Text")->Find<BLWText>()->SetLabel(
        "The game server can't be reached. Check your connection and try again.");
    box.Child("Buttons")->Child("Main")->Find<BLWButton>()->SetLabel("Reload");
    screen.Step(1);
    screen.Show("PopupComes");
    screen.Step(10);
    screen.Show("PopupOneButton");
    box.Child("Title")->Find<BLWText>()->SetLabel("Move your base?");
    box.Child("Text")->Find<BLWText>()->SetLabel(
        "Your base moves to this place at once. Armies on the march return there when they are done.");
    box.Child("Buttons")->Child("Main")->Find<BLWButton>()->SetLabel("Move");
    box.Child("Buttons")->Child("Second")->Find<BLWButton>()->SetLabel("Not now");
    box.Find<BLWLayout>()->ActivateLayout("two buttons");
    screen.Show("PopupTwoButtons");
}

}  // namespace
}  // namespace Brellow::Utils
