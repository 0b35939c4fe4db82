// A player looks at everything that is there, and always finds back.
#include "Client/core/GenericPopup.h"
#include "Client/play/Journey.h"
#include "Platform/scene/Program.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, LooksRoundAtHome) {
    Start();
    Tap("b_town_hall");
    See("TownHall");
    EXPECT_TRUE(hand.Sees("Town hall"));

    hand.Tap("Settings");
    EXPECT_TRUE(hand.Sees("Music") && hand.Sees("Effects"));
    See("Settings");
    hand.Tap("Community");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::DiscordPopup);
    See("Community");
    hand.Back();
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
    hand.Tap("No");
    EXPECT_TRUE(Platform::Stage::Current().Program().IsPlaying());
    hand.Back();
    hand.Tap("Yes");
    EXPECT_FALSE(Platform::Stage::Current().Program().IsPlaying());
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
        GenericPopup::Open("Title", "Message", "one button", buttons);
        hand.Back();
        EXPECT_EQ(BLWScreenManager::TopmostID(), then) << buttons;
    }
    GenericPopup::Open("Title", "Message", "one button", "reload");
    hand.Back();
    EXPECT_FALSE(Core::Ready());
    UntilInBase();
}

}  // namespace
}  // namespace Korrin::Client
