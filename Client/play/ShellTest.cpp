// What is always on the screen.
#include "Client/core/server/ServerCmds.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/play/Journey.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/world/Guild.h"
#include "LocalServer/world/Marches.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, SeesItsArmiesAndWhoComes) {
    Start();
    const Rules::HexPos mine = Nearest(Rules::POI::POIType::MiningSpot);
    ServerCmds::SendArmy(mine, Core::Player().GetBaseArmy()->Units(), {"u_rambo.1"});
    ServerCmds::SendScout(mine);
    Until([] { return HUD::Instance()->GetArmyIconCount() == 2; });

    Rules::Player& enemy = World().AddPlayer("Ann", World().AddGuild());
    LocalServer::Marches::SendScout(World(), enemy, Me().BaseHexPos());
    Until([&] { return hand.Sees("Scouts are coming to your base"); });
    const std::string heroes[] = {"u_rambo.1"};
    LocalServer::Marches::Send(World(), enemy, Me().BaseHexPos(), enemy.GetBaseArmy()->Units(), heroes);
    Until([&] { return hand.Sees("Enemies are coming for your base"); });
    World().Say(enemy, "That mine is mine.");
    World().Say(enemy, "You were warned.");
    Step(30);
    See("Base");
    hand.Tap("Map");
    Step(10);
    See("Map");
    EXPECT_TRUE(hand.Sees("Enemies are coming for your base"));
    hand.TapAt({690, 625});  // on the warning, not on the mine behind it
    Step(30);
    EXPECT_FALSE(MapScreen::Opened()->IsPOIMenuVisible());
}

TEST_F(Journey, IsAtTheBaseAgainAfterAReloadOnTheMap) {
    Start();
    hand.Tap("Map");
    EXPECT_TRUE(hand.Sees("Base"));
    Core::OnReloadWanted.Raise();
    Until([] { return !Core::Ready(); });
    Until([] { return Core::Ready() && BLWScreenManager::TopmostID() == ScreenID::BaseScreen; });
    Step(10);
    EXPECT_TRUE(hand.Sees("Map"));
    EXPECT_FALSE(hand.Sees("Base"));
}

TEST_F(Journey, KeepsClearOfANotch) {
    Start();
    Platform::Stage& stage = Platform::Stage::Current();
    const Platform::Vector2 screen = stage.ScreenSize();
    const Platform::Rect area{90, 24, screen.x - 150, screen.y - 24};
    stage.SetSafeArea(area);
    Step();
    const auto isInside = [&](const Platform::Rect& part) { return part.Intersection(area) == part; };
    EXPECT_TRUE(isInside(HUD::Instance()->GetAvatarRect()));
    EXPECT_TRUE(isInside(HUD::Instance()->GetBaseButtonRect()));
    HUD::Instance()->SettingsClicked();
    Step(10);
    See("Settings");
    const Object& settings = BLWScreenManager::TopmostScreen()->Owner();
    EXPECT_EQ(settings.Child("Shade")->Rect()->ScreenBounds(), Platform::Rect(0, 0, screen.x, screen.y));
    EXPECT_TRUE(isInside(settings.Child("Box")->Rect()->ScreenBounds()));
}

}  // namespace
}  // namespace Korrin::Client
