/*
 * Checks the promise TestWorld makes to other tests: far from the centre stand the bases and the
 * mine alone, and each player owns a base and has armies.
 */
#include "Engine/Core/TestWorld.h"

#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {

TEST(TestWorldTest, OnlyKnownPointsStandAwayFromTheCentre) {
    const TestWorld world;
    std::vector<HexPos> away;
    for (const auto [hexPos, poi] : world.Map.POIs())
        if (MapOps::Distance(HexPos::Center, hexPos) >= 4) away.push_back(hexPos);
    // Fails on an extra point as well as on a missing one; the order of the map does not matter.
    EXPECT_THAT(away, testing::UnorderedElementsAre(TestWorld::AnnsBase, TestWorld::BensBase, TestWorld::CleosBase,
                                                    TestWorld::MinePos));
    for (const Player* const player : {&world.Ann, &world.Ben, &world.Cleo}) {
        EXPECT_TRUE(world.Map.TryGetPOI(player->BaseHexPos())->IsBaseOf(player->Id()));
        EXPECT_FALSE(player->Armies().Empty());
    }
}

}  // namespace Korrin::Engine::Core
