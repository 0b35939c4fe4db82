// Somebody comes for the player's base.
#include "Client/play/MapJourney.h"

namespace Korrin::Client {
namespace {

TEST_F(MapJourney, IsScoutedAndAttacked) {
    Start();
    Rules::Player& ben = AddNeighbour("Ben", 0);
    const Rules::HexPos home = Me().BaseHexPos();
    LocalServer::Marches::SendScout(World(), ben, home);
    Until([&] { return hand.Sees("Scouts are coming to your base"); });
    See("Scouted");
    PassUntil([&] { return !hand.Sees("Scouts are coming to your base"); });

    Attack(ben, home, 5);
    Until([&] { return hand.Sees("Enemies are coming for your base"); });
    See("Attacked");

    // Far away from home an arrow leads back there.
    hand.Tap("Map");
    CameraManager& camera = Map3D::Instance()->CameraManager();
    for (int i = 0; i < 4; ++i) hand.Drag({900, 600}, {100, 100});
    See("FarFromHome");
    hand.Tap("Arrow");
    const Vector3 base = Map3D::HexPosToWorldPos(home);
    Until([&] { return (camera.GetCurrentGroundPos() - base).Length() < 1; });
    See("BackAtHome");

    PassUntil([&] { return At(home).CombatId().has_value(); });
    Until([&] { return hand.Sees("Your base is under attack"); });
    See("Combat");
    PassUntil([&] { return !At(home).CombatId(); });
    Until([&] { return hand.Sees("Your base held. 5 attackers fell."); });
    See("Held");
    Until([&] { return !hand.Sees("Your base is under attack"); });

    // He comes back with more.
    const Rules::OutArmy& raiders = Attack(ben, home, 50);
    UntilFought(home);
    const int loot = raiders.Cargo().SumOfAllItems();
    Until(
        [&] { return hand.Sees(FormatText("Your base fell. They took {0} copper that you hadn't collected.", loot)); });
    See("Fallen");

    // After that he would rather be called otherwise.
    World().Rename(ben, {.Name = "Bernard"});
    const std::string guild = World().State().Guilds().At(*ben.GuildId()).GuildShortName();
    Until([&] { return hand.Sees(FormatText("({0}) {1}", guild, ToText(ben.PlayerName()))); });
    See("Renamed");
}

TEST_F(MapJourney, HearsOfTheRaidThatCameMeanwhile) {
    Start();
    Rules::Player& ben = AddNeighbour("Ben", 0);
    const Rules::HexPos home = Me().BaseHexPos();
    Close();  // for some seconds the server goes on telling
    const Rules::OutArmy& raiders = Attack(ben, home, 50);
    for (int i = 0; i < 1000 && !At(home).PrevCombatId(); ++i) {
        clock.Step(1s);
        server->Update();
    }
    const int loot = raiders.Cargo().SumOfAllItems();
    Open();
    UntilInBase();
    Until(
        [&] { return hand.Sees(FormatText("Your base fell. They took {0} copper that you hadn't collected.", loot)); });
    See("Back");
    Until([&] { return !hand.Sees("Your base fell"); });
    EXPECT_FALSE(hand.Sees("An enemy army is on its way"));
}

}  // namespace
}  // namespace Korrin::Client
