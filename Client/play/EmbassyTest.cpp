// A building grows: with patience, with hourglasses, and with gold.
#include "Client/base/Base3D.h"
#include "Client/base/BaseStructure.h"
#include "Client/play/Journey.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Client {
namespace {

class Embassy : public Journey {
protected:
    int Level() { return Me().GetFirstStructureWithRootId("b_embassy")->Level(); }
    int Gold() { return Me().Inventory().Num(Rules::Strings::ITEM_HARD_CURRENCY); }
    void Give(std::string_view item, int amount) {
        Me().Inventory().Set(std::string(item), amount);
        Until([=] { return Core::Player().Inventory().Num(item) == amount; });
    }
};

TEST_F(Embassy, IsRaised) {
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
    hand.Tap("Use", "Builders' help, 10m");
    See("Waste");
    hand.Tap("Yes");
    Until([] { return BLWScreenManager::TopmostID() == ScreenID::BaseScreen; });
    See("Built");
    Tap("b_embassy");
    Until([&] { return Level() == 2; });
    See("Collected");
}

}  // namespace
}  // namespace Korrin::Client
