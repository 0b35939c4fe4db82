// Where is my army? The entry at the edge of the screen leads to it, from wherever the player is.
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/play/Journey.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, FindsAnArmyFromTheBaseAndOnTheMap) {
    Start();
    hand.Tap("Map");
    March(Nearest(Rules::POI::POIType::MiningSpot));
    hand.Tap("Base");

    const auto isSelected = [] { return MapScreen::Opened() && MapScreen::Opened()->SelectedArmy(); };
    hand.Tap("On the way");
    Until(isSelected);
    See("FromTheBase");

    MapScreen::Opened()->DeselectAll();
    Map3D::Instance()->CameraManager().GoTo({600, 0, 600}, 1500);
    hand.Tap("On the way");
    Until(isSelected);
    See("OnTheMap");
    EXPECT_FALSE(Map3D::Instance()->InMinimapMode());
}

}  // namespace
}  // namespace Korrin::Client
