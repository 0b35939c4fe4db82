// An outpost, and the land around it.
#include "Client/play/MapJourney.h"

namespace Korrin::Client {
namespace {

TEST_F(MapJourney, TakesAnOutpostFromThoseWhoContestIt) {
    Start();
    hand.Tap("Map");
    Rules::Player& ben = AddNeighbour("Ben", 0);
    const Rules::HexPos outpost = Nearest(POIType::Outpost);
    Attack(ben, outpost, 2);
    PassUntil([&] { return At(outpost).IsContestActive(); });
    Pass(5s);
    Tap(outpost);
    See("Contested");
    hand.Tap("Guilds");
    See("Guilds");
    hand.Tap("Back");
    hand.Tap("March");
    hand.Tap("March");
    Until([&] { return ArmiesOut() == 1; });
    PassUntil([&] { return At(outpost).IsContestActive() && At(outpost).ContesterId() == Me().GuildId(); });
    Pass(20s);  // those who were beaten are on their way home
    Tap(outpost);
    hand.Tap("Guilds");
    See("BothGuilds");

    PassUntil([&] { return At(outpost).GuildId() == Me().GuildId(); });
    Until([&] { return Core::GameState().Map()->GetTerritoryControllerForHexPos(outpost) == Me().GuildId(); });
    Until([&] { return hand.Sees("Safe for"); });  // the menu is still open, and lists no guilds any more
    See("Shielded");
    hand.Tap("Call back");
    hand.Tap("Yes");
    UntilHome();
}

}  // namespace
}  // namespace Korrin::Client
