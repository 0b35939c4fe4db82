/*
 * Checks the choice of the strongest army, the sorting and cleaning of stacks, and the totals of
 * size and power, against the units and players of a TestWorld. Units are resolved through that
 * world's config, because ranking and power read their records. Each test fills the base army of
 * the player Ann, or replaces her armies, before it asks.
 */
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"

namespace Korrin::Engine::Core {
namespace {

using Stacks = std::vector<std::pair<std::string, std::int32_t>>;

Stacks Of(const UnitList& units) {
    Stacks stacks;
    for (const ArmyUnits& stack : units) stacks.emplace_back(stack.ConfigId(), stack.Amount());
    return stacks;
}

// `home` is bound to the base army inside `world`, so `world` has to be declared first.
struct ArmyCompositionTest : testing::Test {
    UnitList Units(const Stacks& stacks) const {
        UnitList units;
        for (const auto& [id, amount] : stacks) units.Emplace(world.Config.GetArmyUnit(id), amount);
        return units;
    }

    TestWorld world;
    PlayerArmy& home = *world.Ann.GetBaseArmy();
};

// The tier is 1 more than the level.
TEST_F(ArmyCompositionTest, TheStrongestUnitsGoFirst) {
    // The amounts below are chosen for this limit: after 50 of the strongest only 10 places are
    // left for the 15 trucks, and none for the last stack.
    ASSERT_EQ(PlayerOps::MaxArmySize(world.Config, world.Ann), 60);
    UnitList units = Units({{"u_new_unit.0", 3}, {"u_truck.1", 15}, {"u_rocket.1", 0}, {"u_test.2", 50}});
    home.Units().TakeFrom(units);

    const ArmyOps::ComposedArmy army = ArmyOps::CreateMostPowerfulArmy(world.Config, world.Ann);
    // The rockets are missing altogether since their stack was empty at home, while the new units,
    // which were there but found no room, stand with 0.
    EXPECT_EQ(Of(army.Units), Stacks({{"u_test.2", 50}, {"u_truck.1", 10}, {"u_new_unit.0", 0}}));
    ASSERT_EQ(world.Ann.DefenceHero(), "u_marshal.1");
    EXPECT_EQ(HeroOps::GetHeroIds(army.Heroes), std::vector<std::string>{"u_rambo.1"});

    // What stays at home is still there.
    EXPECT_EQ(home.Units()[3].Amount(), 50);
    EXPECT_EQ(home.Heroes().Count(), 2);
}

TEST_F(ArmyCompositionTest, UnitsAreSortedByTierAndPower) {
    // A copy of u_test.1 with 1 more power. It has to come before u_truck.1, which has the same
    // tier and the power that u_test.1 had before.
    ConfigArmyUnit record = *world.Config.GetArmyUnit("u_test.1");
    record.Power += 1;
    UnitList units =
        Units({{"u_new_unit.0", 1}, {"u_truck.1", 2}, {"u_tank.2", 0}, {"u_rocket.1", 3}, {"u_buggy.1", -1}});
    units.Emplace(std::make_shared<const ConfigArmyUnit>(record), 4);

    ArmyOps::SortUnits(units, false);
    // Sorting removes nothing: the stacks of 0 and -1 keep their places by strength.
    EXPECT_EQ(Of(units), Stacks({{"u_tank.2", 0},
                                 {"u_test.1", 4},
                                 {"u_truck.1", 2},
                                 {"u_rocket.1", 3},
                                 {"u_buggy.1", -1},
                                 {"u_new_unit.0", 1}}));
    ArmyOps::SortUnits(units, true);
    EXPECT_EQ(units[0].ConfigId(), "u_new_unit.0");
    EXPECT_EQ(units[5].ConfigId(), "u_tank.2");

    // The list goes home in the reversed order, so GetSortedUnits has to sort it again by itself,
    // and it leaves out the stacks of 0 and -1.
    home.Units().CopyFrom(units);
    Stacks sorted;
    for (const ArmyUnits* const stack : ArmyOps::GetSortedUnits(home))
        sorted.emplace_back(stack->ConfigId(), stack->Amount());
    EXPECT_EQ(sorted, Stacks({{"u_test.1", 4}, {"u_truck.1", 2}, {"u_rocket.1", 3}, {"u_new_unit.0", 1}}));
    // The list is still in reverse. The trucks stand before the rockets in both directions,
    // because the two are equally strong and keep their order.
    EXPECT_EQ(Of(ArmyOps::CleanupZeros(units)),
              Stacks({{"u_new_unit.0", 1}, {"u_truck.1", 2}, {"u_rocket.1", 3}, {"u_test.1", 4}}));
}

TEST_F(ArmyCompositionTest, UnitsAndHeroesAddUp) {
    const UnitList units = Units({{"u_test.1", 10}, {"u_sniper.2", 2}, {"u_truck.1", 5}});
    EXPECT_EQ(ArmyOps::TotalArmyUnitsOfClass(units, UnitClass::Assault), 12);
    EXPECT_EQ(ArmyOps::TotalArmyUnitsOfClass(units, UnitClass::Mechanized), 0);
    EXPECT_EQ(ArmyOps::TotalArmyPower(units, HeroList()), 10 * 3 + 2 * 5 + 5 * 3);

    home.Units().CopyFrom(units);
    // The units give 30 + 10 + 15 = 55, and the two heroes at home add 20 each.
    EXPECT_EQ(ArmyOps::TotalArmyPower(home), 55 + 2 * 20);
}

TEST_F(ArmyCompositionTest, HealedUnitsDoNotCountYet) {
    Player& ann = world.Ann;
    // This drops the army that `home` refers to, so the test must not use `home` from here on.
    ann.Armies().Clear();
    // Each army gets ten times the units of the one before, so the digits of the sum tell which
    // were counted: 1 + 10 + 100 + 10,000 without the healed 1,000, and 100,000 from the army that
    // is out.
    std::int32_t amount = 1;
    for (const auto& army :
         {PlayerArmy::NewBase(ann.Id()), PlayerArmy::NewHospitalized(ann.Id()), PlayerArmy::NewBuilt(ann.Id()),
          PlayerArmy::NewHealed(ann.Id()), PlayerArmy::NewPromoted(ann.Id())}) {
        army->Units().Emplace(world.Config.GetArmyUnit("u_test.1"), amount);
        amount *= 10;
        ann.Armies().Add(army);
    }
    // Ben's army has the same units as Ann's and must not appear in her totals.
    for (const std::int64_t playerId : {ann.Id(), world.Ben.Id()}) {
        const auto out = OutArmy::NewTraveling(playerId, TestWorld::Now, Duration(10));
        out->Units().Emplace(world.Config.GetArmyUnit("u_truck.1"), 5);
        out->Units().Emplace(world.Config.GetArmyUnit("u_test.1"), 100'000);
        world.State.Armies().Add(out->Id(), out);
    }
    EXPECT_EQ(Of(ArmyOps::GetCombinedPlayerArmies(world.State, ann)),
              Stacks({{"u_truck.1", 5}, {"u_test.1", 110'111}}));
    EXPECT_EQ(ArmyOps::TotalPlayerArmySize(world.State, ann), 110'116);
    EXPECT_EQ(ann.GetBaseArmy()->Units()[0].Amount(), 1);
}

}  // namespace
}  // namespace Korrin::Engine::Core
