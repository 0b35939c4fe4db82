/*
 * Draws the map at four zooms and checks by colour that the player's base can be found in the
 * picture. It projects known places near the base onto the screen and compares the picture there
 * with the colour named own.
 */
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
    // A neighbour's label may hide the one or the other.
    const std::vector<Vector3> roofs{{2, 17, 4.5f}, {0, 11, -17}}, marker{{25, 0, 0}};  // beside its icon
    const struct {
        int zoom;
        // Refers to the lists above, which must outlive the loop.
        const std::vector<Vector3>& own;
    } views[] = {{300, roofs}, {600, roofs}, {1100, marker}, {2200, marker}};
    for (const auto& [zoom, own] : views) {
        map.Camera().GoTo(home, static_cast<float>(zoom));
        const Platform::Picture picture = screen.Show("Map" + NumberToText(zoom));
        // One matching place is enough.
        EXPECT_TRUE(std::ranges::any_of(own, [&](const Vector3& place) {
            const Vector2 onScreen = map.Camera().TargetCamera().WorldToScreen(home + place).XY();
            return Platform::IsNear(picture.Average(onScreen, 1), "own", 0.25f);
        })) << zoom;
        EXPECT_GT(picture.Average({640, 360}, 300).g, 0.25f) << zoom;  // and land around it
    }
}

}  // namespace
}  // namespace Korrin::Client
