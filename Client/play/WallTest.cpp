// Who stands on the wall when somebody comes.
#include "Client/play/Journey.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, ChoosesWhoDefendsTheBase) {
    Start();
    const std::string before = Me().DefenceHero();
    Tap("b_wall");
    See("Wall");
    hand.Tap("Defend");
    See("Defence");
    hand.Tap("Change hero");
    See("Heroes");
    hand.Tap("HeroSelectionButton");
    hand.Tap("Choose");
    Until([&] { return Me().DefenceHero() != before; });
    See("Changed");
    hand.Back();
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BaseScreen);
}

}  // namespace
}  // namespace Korrin::Client
