// An army goes to a mine and back.
#include "Client/play/MapJourney.h"

namespace Korrin::Client {
namespace {

TEST_F(MapJourney, AnArmyDigsUntilItIsCalled) {
    Start();
    const Rules::HexPos mine = FreeMine(5);
    hand.Tap("Map");
    Tap(mine);
    See("Mine");
    hand.Tap("March");
    See("Army");
    hand.Tap("March");
    Until([&] { return ArmiesOut() == 1; });

    // It is needed elsewhere, and turns round.
    Pass(5s);
    TapArmy(MyArmy());
    See("OnTheWay");
    hand.Tap("Recall");
    See("Messengers");
    hand.Tap("Use", "Swift messenger");
    Until([&] { return !MyArmy().IsGoingOut(); });
    See("TurnedRound");
    Pass(10s);
    EXPECT_EQ(ArmiesOut(), 0) << "that messenger brings it home at once";

    // Whoever is called home brings what was dug until then.
    const std::int32_t before = Me().Inventory().SumOfAllItems();
    March(mine);
    PassUntil([&] { return At(mine).PlayerId() == Me().Id(); });
    Pass(60s);
    Tap(mine);
    See("OwnMine");
    hand.Tap("Armies");
    Until([&] { return hand.Sees(ToText(Me().PlayerName())); });
    See("Defenders");
    hand.Tap("Close");
    Tap(mine);
    hand.Tap("Call back");
    hand.Tap("Yes");
    UntilHome();
    EXPECT_GT(Me().Inventory().SumOfAllItems(), before);
}

}  // namespace
}  // namespace Korrin::Client
