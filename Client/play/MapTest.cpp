// The map under the player's finger.
#include "Client/core/server/ServerCmds.h"
#include "Client/map/MapSelection.h"
#include "Client/map/armies/POIArmy3D.h"
#include "Client/play/MapJourney.h"
#include "Engine/Core/army/ArmyOps.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, LooksRoundOnTheMap) {
    Start();
    hand.Tap("Map");
    See("Map");
    CameraManager& camera = Map3D::Instance()->CameraManager();
    const Vector3 home = Map3D::HexPosToWorldPos(Core::Player().BaseHexPos());
    EXPECT_EQ(camera.GetCurrentGroundPos(), home);
    for (const float zoom : {280.0f, 1100.0f, 2200.0f}) {
        camera.GoTo(home, zoom);
        See("MapAt" + std::to_string(static_cast<int>(zoom)));
    }
    camera.GoTo(home, 600);
    for (int i = 0; i < 3; ++i) hand.Drag({900, 500}, {300, 200});
    See("Dragged");
}

TEST_F(MapJourney, WatchesAnArmyGoOutAndComeHome) {
    Start();
    hand.Tap("Map");
    const Rules::HexPos mine = FreeMine(5);
    const auto army = Rules::ArmyOps::CreateMostPowerfulArmy(Core::Config(), Core::Player());
    ServerCmds::SendArmy(mine, army.Units, {army.Heroes[0].ConfigId()});
    const auto marching = []() -> Army3D* {
        for (const auto& [id, out] : Core::GameState().Armies())
            if (out.PlayerId() == Core::Player().Id()) return Map3D::Instance()->GetArmy3D(id);
        return nullptr;
    };
    Until(marching);
    const Vector3 before = marching()->GetArmyPosition();
    Pass(10s);
    See("Marches");
    EXPECT_GT((marching()->GetArmyPosition() - before).Length(), 1);

    const CameraManager& camera = Map3D::Instance()->CameraManager();
    TapArmy(MyArmy());
    EXPECT_EQ(camera.Mode(), CameraMode::Following);
    See("Selected");

    Until([&] {
        Pass(5s);
        return !marching();
    });
    See("Digs");
    EXPECT_NE(Map3D::Instance()->Owner().FindBelow<POIArmy3D>(), nullptr);
    EXPECT_EQ(camera.Mode(), CameraMode::Stationary);

    ServerCmds::WithdrawArmy(mine, "", false);
    Until(marching);
    Pass(10s);
    See("ComesHome");
    EXPECT_FALSE(marching()->IsGoingOut());
    EXPECT_EQ(Map3D::Instance()->Owner().FindBelow<POIArmy3D>(), nullptr);

    TapArmy(MyArmy());
    hand.Back();  // from the army's buttons to the map
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::MapScreen);
    EXPECT_EQ(MapSelection::Army(), nullptr);
    Until([&] {
        Pass(5s);
        return !marching();
    });
}

}  // namespace
}  // namespace Korrin::Client
