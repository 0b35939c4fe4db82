#include "Platform/draw/TestHud.h"
#include "Platform/draw/TestMap.h"

namespace Korrin::Platform {

namespace {

TEST(MapPictureTest, ShowsAMapAtThreeZooms) {
    TestScreen screen;
    TestMap map(screen);
    Object* const plates = CreateTestCanvas(screen, "");
    AddTestNameplate(screen, *plates, TestMap::Own.Place() + Vector3(0, 0, -30), "24", "Marshal Ilva", "own");
    AddTestNameplate(screen, *plates, TestMap::Rival.Place() + Vector3(0, 0, -30), "27", "Oskar", "enemy");
    CreateTestCanvas(screen, TestHud(), 1);
    screen.Show("MapAt600");
    map.control->LookAt({-60, 0, 10}, 280);
    screen.Show("MapAt280");
    map.control->LookAt({0, 0, 0}, 1500);
    screen.Show("MapAt1500");
}

}  // namespace
}  // namespace Korrin::Platform
