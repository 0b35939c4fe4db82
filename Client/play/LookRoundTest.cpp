// A player looks at everything that is there, and always finds back.
#include "Client/core/GenericPopup.h"
#include "Client/play/Journey.h"
#include "Client/screens/ChatScreen.h"
#include "Client/screens/ErrorScreen.h"
#include "Platform/scene/Program.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, LooksRoundAtHome) {
    Start();
    Tap("b_town_hall");
    See("TownHall");
    EXPECT_TRUE(hand.Sees("Town hall"));
    hand.Back();
    EXPECT_FALSE(hand.Sees("Town hall") || hand.Sees("Leave the game?"));
    Tap("b_resource_d");  // locked: it says what it waits for
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BuildingInfoScreen);
    See("Locked");
    hand.Back();
    hand.Tap("Resources");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::ResourcesBreakdownScreen);
    See("Resources");
    hand.Back();
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BaseScreen);

    hand.Tap("Map");
    Tap(Core::Player().BaseHexPos());
    See("OwnBase");
    hand.Back();  // from the menu to the map, and on to the base
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::MapScreen);
    hand.Back();
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BaseScreen);

    hand.Back();
    EXPECT_TRUE(hand.Sees("Leave the game?"));
    See("Leave");
    hand.Tap("No");
    EXPECT_TRUE(Platform::Stage::Current().Program().IsPlaying());
    hand.Back();
    hand.Tap("Yes");
    EXPECT_FALSE(Platform::Stage::Current().Program().IsPlaying());
}

TEST_F(Journey, LooksThroughTheSettings) {
    const auto volume = [&](const std::string& of) {
        return device.preferences->GetFloat("korrin.client." + of + "_volume");
    };
    Start();
    hand.Tap("Settings");
    hand.Tap("Slider", "Music");
    EXPECT_NEAR(volume("music"), 0.5, 0.01);
    hand.Tap("Slider", "Effects");
    EXPECT_NEAR(volume("fx"), 0.5, 0.01);
    See("Settings");

    hand.Tap("Community");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::DiscordPopup);
    See("Community");
    hand.Back();
    hand.Tap("Legal");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::LegalScreen);
    See("Legal");
    hand.Back();
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Settings);
    hand.Tap("Credits");
    See("Credits");
    hand.Back();
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BaseScreen);
}

// Nothing in the game leads to these yet.
TEST_F(Journey, FindsBackFromEveryPage) {
    Start();
    void (*const pages[])(){[] { BLWScreenManager::Show(ScreenID::CreditScreen); }, [] { ChatScreen::Open({}); },
                            [] { ErrorScreen::Open("A line for developers."); }};
    for (const auto open : pages) {
        open();
        const ScreenID page = BLWScreenManager::TopmostID();
        EXPECT_NE(page, ScreenID::BaseScreen);
        See(ToText(page));
        hand.Back();
        EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BaseScreen) << ToText(page);
    }
}

// What lies on top goes. A message follows its own rules: one that demands something stays, or meets its demand.
TEST_F(Journey, GoesBackOneStepAtATime) {
    struct Case {
        const char* buttons;
        ScreenID then;
    };
    Start();
    for (const auto& [buttons, then] :
         {Case{"ok", ScreenID::Settings}, Case{"exitGame", ScreenID::Settings}, Case{"contactUs", ScreenID::Settings},
          Case{"update", ScreenID::GenericPopup}}) {
        BLWScreenManager::Show(ScreenID::BaseScreen);
        hand.Tap("Settings");
        GenericPopup::Open("Title", "Message", buttons);
        hand.Back();
        EXPECT_EQ(BLWScreenManager::TopmostID(), then) << buttons;
    }
    GenericPopup::Open("Title", "Message", "reload");
    hand.Back();
    EXPECT_FALSE(Core::Ready());
    UntilInBase();
}

}  // namespace
}  // namespace Korrin::Client
