// The player moves house.
#include "Client/play/MapJourney.h"

namespace Korrin::Client {
namespace {

TEST_F(MapJourney, MovesTheBaseWithADearItemThoughWarned) {
    Start();
    hand.Tap("Map");
    const Rules::HexPos before = Me().BaseHexPos(), target = FreeHexNear(before, 2);
    Tap(target);
    See("OpenLand");
    hand.Tap("Move base here");
    See("Items");
    hand.Tap("Use", "World map");
    EXPECT_TRUE(hand.Sees("Use this item?"));
    See("Warned");
    hand.Tap("Yes");
    Until([&] { return Core::Player().BaseHexPos() == target; });
    See("Moved");
    EXPECT_FALSE(World().Map().ContainsPOI(before));
    Tap(target);
    EXPECT_TRUE(hand.Sees("Your base"));
}

}  // namespace
}  // namespace Korrin::Client
