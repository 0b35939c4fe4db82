// The map under the player's finger.
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/play/Journey.h"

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

}  // namespace
}  // namespace Korrin::Client
