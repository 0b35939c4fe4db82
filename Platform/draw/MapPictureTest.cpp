#include "Platform/draw/TestMap.h"

namespace Korrin::Platform {

namespace {

TEST(MapPictureTest, ShowsAMapAtThreeZooms) {
    TestScreen screen;
    TestMap map(screen);
    screen.Show("MapAt600");
    map.control->LookAt({-60, 0, 10}, 280);
    screen.Show("MapAt280");
    map.control->LookAt({0, 0, 0}, 1500);
    screen.Show("MapAt1500");
}

}  // namespace
}  // namespace Korrin::Platform
