#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/map/TestMapView.h"

namespace Korrin::Client {
namespace {

TEST(Map3DPictureTest, ShowsTheOwnBaseAmidTheLandAtFourZooms) {
    Platform::TestScreen screen;
    TestMapView map(screen.stage);
    map.Open();
    const Vector3 home = Map3D::HexPosToWorldPos(Core::Player().BaseHexPos());
    const Vector3 roof(2, 17, 4.5f), marker(25, 0, 0);  // beside the marker's icon
    const struct {
        int zoom;
        Vector3 own;
    } views[] = {{300, roof}, {600, roof}, {1100, marker}, {2200, marker}};
    for (const auto& [zoom, own] : views) {
        map.Camera().GoTo(home, static_cast<float>(zoom));
        const Platform::Picture picture = screen.Show("Map" + NumberToText(zoom));
        const auto colorAt = [&](const Vector3& place) {
            return picture.Average(map.Camera().TargetCamera().WorldToScreen(place).XY(), 1);
        };
        EXPECT_TRUE(Platform::IsNear(colorAt(home + own), "own", 0.25f)) << zoom;
        EXPECT_GT(picture.Average({640, 360}, 300).g, 0.25f) << zoom;  // and land around it
    }
}

}  // namespace
}  // namespace Korrin::Client
