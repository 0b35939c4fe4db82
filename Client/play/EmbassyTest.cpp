// A building grows: with patience, with hourglasses, and with gold.
#include "Client/play/Journey.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Client {
namespace {

class Embassy : public Journey {
protected:
    int Level() { return Me().GetFirstStructureWithRootId("b_embassy")->Level(); }
    int Gold() { return Me().Inventory().Num(Rules::Strings::ITEM_HARD_CURRENCY); }
    void SetGold(int amount) {
        Me().Inventory().Set(std::string(Rules::Strings::ITEM_HARD_CURRENCY), amount);
        Until([=] { return Core::Player().Inventory().Num(Rules::Strings::ITEM_HARD_CURRENCY) == amount; });
    }
};

TEST_F(Embassy, IsRaisedInAllWays) {
    Start();
    Tap("b_embassy");
    See("Selected");
    hand.Tap("Upgrade");
    See("Upgrade");
    hand.Tap("Upgrade");
    Until([] { return BLWScreenManager::TopmostID() == ScreenID::SurveyPopup; });
    See("Survey");
    hand.Back();

    Tap("b_embassy");
    See("AtWork");
    hand.Tap("Speed up");
    See("Hourglasses");
    hand.Tap("Use", "Builders' help, 20s");
    Until([&] { return hand.Sees("x2"); });  // so many more are of use
    See("Shorter");
    hand.Tap("Use", "Hourglass, 5m");
    See("Waste");
    hand.Tap("Yes");
    Until([] { return BLWScreenManager::TopmostID() == ScreenID::BaseScreen; });
    See("Built");
    Tap("b_embassy");
    Until([&] { return Level() == 2; });

    // More needs a larger town hall, which can be had at once, for gold.
    Tap("b_embassy");
    hand.Tap("Upgrade");
    See("Needs");
    hand.Tap("Go");
    See("Town");
    hand.Tap("Upgrade");
    See("TownHall");
    const int gold = Gold();
    hand.Tap("At once");
    Until([&] { return Gold() < gold; });
    EXPECT_EQ(Me().GetFirstStructureWithRootId("b_town_hall")->Level(), 2);
    See("AtOnce");
}

TEST_F(Embassy, IsNotBuiltWithoutGold) {
    Start();
    SetGold(30);
    Me().Inventory().Set(std::string(Rules::Strings::ITEM_TIME_SKIP), 0);
    Tap("b_embassy");
    hand.Tap("Upgrade");
    hand.Tap("Upgrade");
    Pass(1s);
    Until([&] { return Core::Player().GetFirstStructureWithRootId("b_embassy")->IsUpgradeInProgress(); });
    Tap("b_embassy");
    hand.Tap("Speed up");
    hand.Tap("Buy and use");
    hand.Tap("Yes");  // some time is wasted
    See("Price");
    hand.Tap("Yes");
    Until([&] { return Gold() == 0; });
    Until([] { return BLWScreenManager::TopmostID() == ScreenID::BaseScreen; });
    Tap("b_embassy");
    Until([&] { return Level() == 2; });

    Tap("b_town_hall");
    hand.Tap("Upgrade");
    hand.Tap("At once");
    See("NoGold");
    hand.Tap("OK");
}

}  // namespace
}  // namespace Korrin::Client
