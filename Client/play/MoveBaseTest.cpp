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

TEST_F(MapJourney, StaysWhenTheFightIsFasterThanTheAnswer) {
    Start();
    hand.Tap("Map");
    Rules::Player& ben = AddNeighbour("Ben", 0);
    const Rules::HexPos home = Me().BaseHexPos();
    Tap(FreeHexNear(home, 2));
    hand.Tap("Move base here");
    hand.Tap("Use", "World map");
    Attack(ben, home, 5);
    PassUntil([&] { return Core::Map().TryGetPOI(home)->CombatId().has_value(); });
    hand.Tap("Yes");
    Step(30);
    See("Refused");
    EXPECT_TRUE(hand.Sees("Your base can't move while it is under attack."));
    hand.Tap("Close");  // it is no reason to begin anew
    EXPECT_TRUE(Core::Ready());
}

}  // namespace
}  // namespace Korrin::Client
