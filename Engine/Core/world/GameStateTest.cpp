/*
 * Fixes the order and the kind of the child containers of the world, its players, armies and
 * combats, and checks what a reset leaves. ExpectContainersOf compares the token of each container
 * with its place in the list, so the lists here must follow the declarations in the classes. Since
 * storage goes by that order, moving a declaration or putting a new container in between shifts
 * the tokens after it and breaks these tests.
 */
#include "Engine/Core/world/GameState.h"

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/DestroyedArmy.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using ObjectModel::Child;
using ObjectModel::ChildKind;

// Containers are stored in the order in which their entity declares them.
void ExpectContainersOf(const ObjectModel::Entity& owner,
                        std::initializer_list<std::pair<const Child*, ChildKind>> containers) {
    // Tokens start at 0 for each owner. Only listed containers are compared, so one declared after
    // the last goes unnoticed until it is added to its list.
    std::int32_t token = 0;
    for (const auto& [container, kind] : containers) {
        EXPECT_EQ(container->Owner(), &owner) << token;
        // The macro evaluates its argument once, so the token advances by one step per container.
        EXPECT_EQ(container->Token(), token++);
        EXPECT_EQ(container->Kind(), kind) << token;
    }
}

TEST(GameStateTest, ContainersStandInTheirOrder) {
    const GameState state(std::make_shared<Map>(1));
    ExpectContainersOf(state, {{&state.Players(), ChildKind::Plain},
                               {&state.Guilds(), ChildKind::Plain},
                               {&state.Armies(), ChildKind::Plain}});
    // Asserted, because the map is dereferenced below.
    ASSERT_TRUE(state.Map());
    // The map isn't in the list above: it hangs on the state as a single child, so its parent is
    // checked instead.
    EXPECT_EQ(state.Map()->Parent(), &state);

    const Map& map = *state.Map();
    ExpectContainersOf(map, {{&map.POIs(), ChildKind::Plain},
                             {&map.TerritoryControllers(), ChildKind::EmbeddedField},
                             {&map.ActiveCombats(), ChildKind::Plain}});
    // Settings has token 7 and is the only embedded one of the nine.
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

TEST(GameStateTest, ContainersOfArmiesAndCombatsStandInTheirOrder) {
    const Hero hero("h_test.0");
    ExpectContainersOf(hero, {{&hero.Skills(), ChildKind::EmbeddedField}});
    // Units and heroes have tokens 0 and 1 here as in the OutArmy below, where the cargo follows
    // as 2.
    const DestroyedArmy destroyed(Guid(), 7);
    ExpectContainersOf(
        destroyed, {{&destroyed.Units(), ChildKind::EmbeddedEntity}, {&destroyed.Heroes(), ChildKind::EmbeddedEntity}});
    const OutArmy army(Guid(), 7, {});
    ExpectContainersOf(army, {{&army.Units(), ChildKind::EmbeddedEntity},
                              {&army.Heroes(), ChildKind::EmbeddedEntity},
                              {&army.Cargo(), ChildKind::EmbeddedField}});

    // Input and result are entities of their own below the combat, so each counts from 0:
    // attackers 0 and defenders 1 in the input, but round times 0, attackers 1 and defenders 2 in
    // the result.
    const auto combat = std::make_shared<Combat>(Guid(), CombatInput::Values());
    const CombatInput& input = combat->Input();
    const CombatResult& result = combat->Result();
    EXPECT_EQ(input.Parent(), combat.get());
    EXPECT_EQ(result.Parent(), combat.get());
    ExpectContainersOf(input, {{&input.Attackers(), ChildKind::Plain}, {&input.Defenders(), ChildKind::Plain}});
    ExpectContainersOf(result, {{&result.RoundTimes(), ChildKind::EmbeddedField},
                                {&result.ResultingAttackers(), ChildKind::Plain},
                                {&result.ResultingDefenders(), ChildKind::Plain}});
    const CombatArmy fighting(CombatArmy::Values{});
    ExpectContainersOf(fighting, {{&fighting.StartingArmyUnits(), ChildKind::EmbeddedEntity},
                                  {&fighting.Skills(), ChildKind::EmbeddedEntity},
                                  {&fighting.Boosts(), ChildKind::EmbeddedEntity},
                                  {&fighting.AdditionalUnits(), ChildKind::EmbeddedEntity},
                                  {&fighting.Heroes(), ChildKind::EmbeddedEntity}});
    const CombatAdditionalUnits added(0, UnitList());
    ExpectContainersOf(added, {{&added.ArmyUnits(), ChildKind::EmbeddedEntity}});
    // The cargo comes last, with token 3, and is an embedded field where the other three are
    // embedded entities.
    const CombatResultArmy left(Guid(), {});
    ExpectContainersOf(left, {{&left.ArmyUnits(), ChildKind::EmbeddedEntity},
                              {&left.TotalArmyUnits(), ChildKind::EmbeddedEntity},
                              {&left.Kills(), ChildKind::EmbeddedEntity},
                              {&left.Cargo(), ChildKind::EmbeddedField}});
}

TEST(GameStateTest, AResetKeepsOnlyTheMap) {
    TestWorld world;
    // Gives the reset an army to remove, so that the check of Armies below can't pass just because
    // there was none from the start.
    world.State.Armies().Add(Guid({1}), std::make_shared<OutArmy>(Guid({1}), TestWorld::AnnId, OutArmy::Values()));
    world.State.Reset();
    EXPECT_TRUE(world.State.Players().Empty() && world.State.Guilds().Empty() && world.State.Armies().Empty());
    // Compares addresses: the state must still hold the very same map, not an equal one.
    EXPECT_EQ(world.State.Map(), &world.Map);
}

}  // namespace
}  // namespace Korrin::Engine::Core
