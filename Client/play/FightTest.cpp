// A neighbour is looked at, attacked, and beaten at last.
#include "Client/play/MapJourney.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/combat/Combat.h"

namespace Korrin::Client {
namespace {

TEST_F(MapJourney, BeatsANeighbourAtTheSecondTry) {
    Start();
    hand.Tap("Map");
    Rules::Player& ben = AddNeighbour("Ben", 60);
    const Rules::HexPos enemy = ben.BaseHexPos();
    Tap(enemy);
    See("Neighbour");
    hand.Tap("Scout");
    Until([&] { return ArmiesOut() == 1; });
    UntilHome();
    Until([&] { return !Core::Player().ScoutReportInfos().Empty(); });
    Tap(enemy);
    hand.Tap("Scout report");
    Until([&] { return hand.Sees(ToText(ben.PlayerName())); });
    See("ScoutReport");
    hand.Tap("Close");

    // They are too many: the army has to get away.
    Me().Inventory().Set("t_recall_retreat", 2);
    March(enemy);
    PassUntil([&] { return At(enemy).CombatId().has_value(); });
    Tap(enemy);
    See("Combat");
    hand.Tap("See the fight");
    Until([&] { return hand.Sees("The fight goes on"); });
    See("NoReportYet");
    const auto& combat = World().Map().ActiveCombats().At(*At(enemy).CombatId());
    Until([&] { return hand.Sees(FormatText("{0} of 60 left", combat.DefendersCount())); });
    See("Running");
    hand.Tap("Close");
    Pass(21s);  // some rounds
    Tap(enemy);
    hand.Tap("Retreat");
    See("Retreat");
    hand.Tap("Use", "Retreat");
    // It fights on for a round. Who orders it once more reads so, and stays in the game.
    ExpectError("ARMY_ALREADY_WITHDRAWN");
    Tap(enemy);
    hand.Tap("Retreat");
    Step(10);
    hand.Tap("Use", "Retreat");
    Until([&] { return hand.Sees("This army leaves the fight soon."); });
    hand.Tap("OK");
    UntilHome();
    EXPECT_GT(Rules::ArmyExt::CountUnits(Me().GetBaseArmy()->Units()), 0);

    World().JoinBaseArmy(Me(), Units(200));
    Until([&] { return Rules::ArmyExt::CountUnits(Core::Player().GetBaseArmy()->Units()) > 200; });
    March(enemy);
    UntilFought(enemy);
    const int loot = World().State().Armies().At(MyArmy().Id()).Cargo().SumOfAllItems();
    Until([&] { return hand.Sees(FormatText("You won: {0} copper.", loot)); });
    See("Won");
    UntilHome();
    Tap(enemy);
    See("Beaten");
    hand.Tap("Last fight");
    Until([&] { return hand.Sees("The attackers won"); });
    See("CombatReport");
}

}  // namespace
}  // namespace Korrin::Client
