#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/map/TestMapView.h"

namespace Korrin::Client {
namespace {

TEST(Map3DPictureTest, ShowsTheGamesMapAtFourZooms) {
    Platform::TestScreen screen;
    TestMapView map(screen.stage);
    map.Open();
    screen.Show("MapFirst");
    const Vector3 home = Map3D::HexPosToWorldPos(Core::Player().BaseHexPos());
    for (const int zoom : {300, 600, 1100, 2200}) {
        map.Camera().GoTo(home, static_cast<float>(zoom));
        screen.Show("Map" + NumberToText(zoom));
    }
}

}  // namespace
}  // namespace Korrin::Client
