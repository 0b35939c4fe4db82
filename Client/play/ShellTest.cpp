// What is always on the screen.
#include "Client/core/ServerCmds.h"
#include "Client/play/Journey.h"
#include "Client/screens/HUD.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, SeesItsArmiesAndWhoComes) {
    Start();
    See("Base");
    hand.Tap("Map");
    See("Map");
}

}  // namespace
}  // namespace Korrin::Client
