#include "Engine/Core/world/GameState.h"

#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using ObjectModel::Child;
using ObjectModel::ChildKind;

// Containers are stored in the order in which their entity declares them.
void ExpectContainersOf(const ObjectModel::Entity& owner,
                        std::initializer_list<std::pair<const Child*, ChildKind>> containers) {
    std::int32_t token = 0;
    for (const auto& [container, kind] : containers) {
        EXPECT_EQ(container->Owner(), &owner) << token;
        EXPECT_EQ(container->Token(), token++);
        EXPECT_EQ(container->Kind(), kind) << token;
    }
}

TEST(GameStateTest, ContainersStandInTheirOrder) {
    const GameState state(std::make_shared<Map>(1));
    ExpectContainersOf(state, {{&state.Players(), ChildKind::Plain},
                               {&state.Guilds(), ChildKind::Plain},
                               {&state.Armies(), ChildKind::Plain}});
    ASSERT_TRUE(state.Map());
    EXPECT_EQ(state.Map()->Parent(), &state);

    const Map& map = *state.Map();
    ExpectContainersOf(map, {{&map.POIs(), ChildKind::Plain},
                             {&map.TerritoryControllers(), ChildKind::EmbeddedField},
                             {&map.ActiveCombats(), ChildKind::Plain}});
    const Player player(7);
    ExpectContainersOf(player, {{&player.Inventory(), ChildKind::Plain},
                                {&player.Structures(), ChildKind::Plain},
                                {&player.Skills(), ChildKind::Plain},
                                {&player.ArmyUnitSkills(), ChildKind::Plain},
                                {&player.Boosts(), ChildKind::Plain},
                                {&player.Armies(), ChildKind::Plain},
                                {&player.ScoutReportInfos(), ChildKind::Plain},
                                {&player.Settings(), ChildKind::EmbeddedField},
                                {&player.Rewards(), ChildKind::Plain}});
    const POI poi({.Type = POI::POIType::Outpost});
    ExpectContainersOf(poi, {{&poi.ContestProgress(), ChildKind::Plain}});
}

}  // namespace
}  // namespace Korrin::Engine::Core
