#include "Client/play/Journey.h"
#include "Utils/scenes/SceneSearch.h"

namespace Korrin::Client {
namespace {

class Neighbours : public Journey {
protected:
    Neighbours() : Journey({}) {}
};

// An hour of other people's armies, seen on the map.
TEST_F(Neighbours, AnHourOnTheMapLeavesNothingBehind) {
    Start();
    hand.Tap("Map");
    const auto countObjects = [] { return Brellow::Utils::FindAllInScenes<Component>().size(); };
    Pass(5min);
    const auto before = countObjects();
    Pass(55min);
    See("Map");
    EXPECT_LT(countObjects(), before * 1.1);
}

}  // namespace
}  // namespace Korrin::Client
