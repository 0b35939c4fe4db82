/*
 * These tests fix the answers of UnitOps for orders, prices, limits, work and time skips. The
 * fixture builds a fresh world for each test and gives Ann an empty base and an empty hospital,
 * which the tests fill by army type before they ask. Most tables pair an input with one expected
 * Status, and as many inputs break several rules at once, they also pin the order in which the
 * rules are checked. The second fixture adds an army with work under way and follows its effort,
 * start and end through later updates. Times are offsets from one fixed Now, so that results can
 * be compared exactly.
 */
#include "Engine/Core/economy/UnitOps.h"

#include "Base/Errors.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using Stacks = std::vector<std::pair<std::string, std::int32_t>>;
constexpr TimePoint Now = TestWorld::Now;

// Ann is rich, has unlocked level 1 of each unit, and can have 300 units.
struct UnitOpsTest : testing::Test {
    // The armies and unit skills that the world came with are cleared, so the unit totals and
    // unlocked levels in the tests come only from what is set here and in the test itself.
    UnitOpsTest() {
        ann.Inventory().SetTo(ItemCollection("(t_hc=1000,t_rss_a=100000,t_rss_b=100000)"));
        ann.Armies().Clear();
        ann.Armies().Add(PlayerArmy::NewBase(ann.Id()));
        ann.Armies().Add(PlayerArmy::NewHospitalized(ann.Id()));
        ann.ArmyUnitSkills().Clear();
        for (const char* id : {"u_test.1", "u_rocket.1"}) ann.ArmyUnitSkills().Emplace(world.Config.GetArmyUnit(id));
    }

    // Stacks are passed on unchecked and in the given order. Repeated ids and negative amounts
    // have to reach the Test operations as they are, since refusing them is what is tested.
    UnitList Units(const Stacks& stacks) const {
        UnitList units;
        for (const auto& [id, amount] : stacks) units.Emplace(world.Config.GetArmyUnit(id), amount);
        return units;
    }
    // The army must be there already, as the pointer is used at once. The fixture adds base and
    // hospital only; a test adds a healed army before it fills it.
    void SetUnits(PlayerArmyType type, const Stacks& stacks) {
        UnitList units = Units(stacks);
        ann.GetArmyOfType(type)->Units().TakeFrom(units);
    }
    // Looks the structure up a second time by its Guid to get one that can be changed. The player
    // must have a structure with this root id.
    Structure& StructureOf(std::string_view rootId) {
        return *ann.GetStructureWithGuid(ann.GetFirstStructureWithRootId(rootId)->Id());
    }
    // Id and record are set together, because the operations read the level from one and the
    // values from the other.
    void SetLevel(Structure& structure, std::int32_t level) {
        const std::string id = ConfigUtils::GetSpecificLevel(structure.ConfigId(), level);
        structure.SetConfig(id, world.Config.GetStructure(id));
    }

    // The order of these members matters: the references below are bound through the world and
    // Ann, so both must be initialised first. The constructor body runs after all four.
    TestWorld world;
    Player& ann = world.Ann;
    Structure& barracks = StructureOf("b_barracks_unit2");
    Structure& hospital = StructureOf("b_hospital");
};

// One order of each kind against a barracks that takes 20 units at a time, then the total of 300,
// then the state of the structure.
TEST_F(UnitOpsTest, OnlySoundOrdersAreBuilt) {
    const Guid here = barracks.Id();
    // The largest amount breaks the limit of 20 as well, yet the answer is that it can't be paid:
    // the price is checked before the limit. With 21 units, which cost 210 and 105, the price is
    // no obstacle and the limit answers.
    const struct {
        Stacks units;
        Guid structure;
        Status expected;
    } cases[] = {
        {{{"u_test.1", 20}}, here, Status::OK},
        {{{"u_test.1", 21}}, here, Status::UNIT_BUILD_LIMIT_EXCEEDED},
        {{{"u_test.1", 2'147'483'647}}, here, Status::CANT_AFFORD_UNITS},
        {{{"u_test.1", 0}}, here, Status::INVALID_UNIT_LIST},
        {{{"u_test.1", -5}}, here, Status::INVALID_UNIT_LIST},
        {{{"u_test.1", 1}, {"u_test.1", 1}}, here, Status::INVALID_UNIT_LIST},
        {{}, here, Status::INVALID_UNIT_LIST},
        {{{"u_rocket.1", 1}}, here, Status::WRONG_UNIT_CLASS},
        {{{"u_test.2", 1}}, here, Status::CANT_BUILD_UNITS},
        {{{"u_sniper.1", 1}}, here, Status::CANT_BUILD_UNITS},
        // The formulas of these cost nothing; units of the last one would never join the others.
        {{{"u_test.0", 1}}, here, Status::CANT_BUILD_UNITS},
        {{{"u_test.-5", 1}}, here, Status::CANT_BUILD_UNITS},
        {{{"u_test", 1}}, here, Status::CANT_BUILD_UNITS},
        {{{"u_test.1/2", 1}}, here, Status::CANT_BUILD_UNITS},
        {{{"u_test.01", 1}}, here, Status::CANT_BUILD_UNITS},
        {{{"u_test.1", 1}}, StructureOf("b_town_hall").Id(), Status::WRONG_UNIT_CLASS},  // it trains nobody
        {{{"u_test.1", 1}}, hospital.Id(), Status::STRUCTURE_IS_NOT_BUILT},
        {{{"u_test.1", 1}}, world.Ben.Structures()[0].Id(), Status::INTERNAL_ERROR},
    };
    // Without a maximum of hard currency the order is paid in resources and takes its time.
    const auto test = [&](const Stacks& units, const Guid& structure) {
        return UnitOps::TestBuildUnits(world.State, world.Config, ann, Units(units), structure, {});
    };
    for (const auto& [units, structure, expected] : cases)
        EXPECT_EQ(test(units, structure), expected) << testing::PrintToString(units);

    // 285 at base and 5 in the hospital are 290, so 10 more just reach 300 and 11 make 301. Both
    // orders stay below the 20 of the barracks, so only the total can refuse the second one.
    SetUnits(PlayerArmyType::Base, {{"u_rocket.1", 285}});
    SetUnits(PlayerArmyType::Hospitalized, {{"u_rocket.1", 5}});
    EXPECT_EQ(test({{"u_test.1", 10}}, here), Status::OK);
    EXPECT_EQ(test({{"u_test.1", 11}}, here), Status::MAX_UNITS_EXCEEDED);

    // A higher unit skill unlocks what is below it.
    ann.ArmyUnitSkills().Clear();
    // Only the skill of level 2 is left, so level 1 has to be derived from it.
    ann.ArmyUnitSkills().Emplace(world.Config.GetArmyUnit("u_test.2"));
    EXPECT_EQ(test({{"u_test.1", 1}}, here), Status::OK);

    // An upgrade whose time is up still blocks the structure until it is collected. The empty
    // list, which is refused as invalid above, shows that the structure is checked before the
    // units.
    barracks.SetUpgradeFinishedAt(TestWorld::NowSeconds);
    EXPECT_EQ(test({}, here), Status::STRUCTURE_IS_BEING_UPGRADED);
    // The upgrade is still set, so this also shows that a structure with an army waiting in it is
    // reported as busy first.
    ann.Armies().Add(PlayerArmy::NewPromoted(ann.Id())).SetStructureId(here);
    EXPECT_EQ(test({}, here), Status::STRUCTURE_IS_BUSY);
}

TEST_F(UnitOpsTest, AnOrderAtOnceCostsNoMoreThanAccepted) {
    const UnitList units = Units({{"u_test.1", 20}});
    // 200 of A and 100 of B are 2 each, and 40 seconds are 4.
    EXPECT_EQ(UnitOps::UnitsBuildGetNowCost(world.Config, ann, units, barracks.Id()), ItemCollection("(t_hc=8)"));
    const auto test = [&](std::int32_t maxHC) {
        return UnitOps::TestBuildUnits(world.State, world.Config, ann, units, barracks.Id(), maxHC);
    };
    // There are no resources left at all: an order at once is paid in hard currency alone.
    ann.Inventory().SetTo(ItemCollection("(t_hc=8)"));
    EXPECT_EQ(test(8), Status::OK);
    // She has the 8, but agreed to 7 only.
    EXPECT_EQ(test(7), Status::CANT_AFFORD_UNITS);
    // Now 8 are accepted and 7 are there. The resources would pay for the ordinary order, but they
    // don't make up for the missing one.
    ann.Inventory().SetTo(ItemCollection("(t_hc=7,t_rss_a=1000,t_rss_b=1000)"));
    EXPECT_EQ(test(8), Status::CANT_AFFORD_UNITS);
}

TEST_F(UnitOpsTest, OnlyTheHospitalsUnitsAreHealed) {
    // A hospital at its first level counts as built; in the test above it was refused as not
    // built.
    SetLevel(hospital, 1);
    // 280 and 20 are exactly the 300 she can have. Healing moves units that are counted already,
    // so the first order must pass at the full total.
    SetUnits(PlayerArmyType::Base, {{"u_test.1", 280}});
    SetUnits(PlayerArmyType::Hospitalized, {{"u_test.1", 10}, {"u_rocket.1", 10}});
    // Amounts are held against what lies in the hospital. Two stacks of 10 ask for 20 where 10
    // are, although each of them alone would do. A negative stack gets the same answer, and only
    // the empty list is called invalid.
    const struct {
        Stacks units;
        Status expected;
    } cases[] = {
        {{{"u_test.1", 10}, {"u_rocket.1", 10}}, Status::OK},
        {{}, Status::INVALID_UNIT_LIST},
        {{{"u_test.1", 11}}, Status::CANT_HEAL_UNITS},
        {{{"u_test.1", 10}, {"u_test.1", 10}}, Status::CANT_HEAL_UNITS},
        {{{"u_test.1", 10}, {"u_rocket.1", -5}}, Status::CANT_HEAL_UNITS},
        {{{"u_truck.1", 1}}, Status::CANT_HEAL_UNITS},
    };
    const auto test = [&](const Stacks& units, std::optional<std::int32_t> maxHC = {}) {
        return UnitOps::TestHealUnits(world.State, world.Config, ann, Units(units), maxHC);
    };
    for (const auto& [units, expected] : cases) EXPECT_EQ(test(units), expected) << testing::PrintToString(units);

    const Stacks one{{"u_test.1", 1}};
    // Even one unit costs at least one at once, so a maximum of zero can't be met.
    EXPECT_EQ(test(one, 0), Status::CANT_AFFORD_UNITS);
    hospital.SetUpgradeFinishedAt(TestWorld::NowSeconds);
    EXPECT_EQ(test(one), Status::STRUCTURE_IS_NOT_AVAILABLE);
    // The upgrade from above goes on, so being busy is checked before being available.
    PlayerArmy& healed = ann.Armies().Add(PlayerArmy::NewHealed(ann.Id()));
    EXPECT_EQ(test(one), Status::STRUCTURE_IS_BUSY);
    // No structure was set on the healed army. Its type alone keeps the hospital occupied.
    EXPECT_FALSE(UnitOps::IsUnitStructureIdle(ann, hospital.Id()));

    // All units count, but those that are healed.
    healed.Units().Emplace(world.Config.GetArmyUnit("u_test.1"), 100);
    EXPECT_EQ(test(one), Status::STRUCTURE_IS_BUSY);
    // One more at base takes the total past 300, and this is reported ahead of the busy hospital.
    SetUnits(PlayerArmyType::Base, {{"u_test.1", 281}});
    EXPECT_EQ(test(one), Status::MAX_UNITS_EXCEEDED);
}

TEST_F(UnitOpsTest, PromotedUnitsAreHeldAndHaveAnUnlockedNextLevel) {
    SetUnits(PlayerArmyType::Base, {{"u_test.1", 30}, {"u_rocket.1", 5}});
    const Guid here = barracks.Id();
    const auto test = [&](const Stacks& units, const Guid& structure) {
        return UnitOps::TestPromoteUnits(world.State, world.Config, ann, Units(units), structure, {});
    };
    // She has the units and 20 fit into one order, but level 2 is still locked.
    EXPECT_EQ(test({{"u_test.1", 20}}, here), Status::CANT_PROMOTE_UNITS);
    ann.ArmyUnitSkills().Emplace(world.Config.GetArmyUnit("u_test.2"));

    // 31 units are more than the 30 she has and more than the limit of 20; what she holds is
    // checked first. The rocket unit is at base but belongs to another class, and its next level
    // isn't unlocked either, so the class is checked before that.
    const struct {
        Stacks units;
        Guid structure;
        Status expected;
    } cases[] = {
        {{{"u_test.1", 20}}, here, Status::OK},
        {{{"u_test.1", 21}}, here, Status::UNIT_BUILD_LIMIT_EXCEEDED},
        {{{"u_test.1", 31}}, here, Status::CANT_PROMOTE_UNITS},
        {{{"u_test.1", -1}}, here, Status::INVALID_UNIT_LIST},
        {{{"u_test.1", 1}, {"u_test.1", 1}}, here, Status::INVALID_UNIT_LIST},
        {{{"u_rocket.1", 1}}, here, Status::WRONG_UNIT_CLASS},
        {{{"u_test.1", 1}}, StructureOf("b_town_hall").Id(), Status::WRONG_UNIT_CLASS},
        {{{"u_test.1", 1}}, hospital.Id(), Status::STRUCTURE_IS_NOT_BUILT},
        {{{"u_test.1", 1}}, Guid({1}), Status::INTERNAL_ERROR},
    };
    for (const auto& [units, structure, expected] : cases)
        EXPECT_EQ(test(units, structure), expected) << testing::PrintToString(units);
}

TEST_F(UnitOpsTest, UnitsAreDismissedFromBaseAndHospitalTogether) {
    SetUnits(PlayerArmyType::Base, {{"u_test.1", 20}});
    SetUnits(PlayerArmyType::Hospitalized, {{"u_test.1", 10}, {"u_rocket.1", 5}});
    // Base and hospital hold 30 of the first unit together, so 30 can go and 31 can't, while from
    // the hospital alone only 10 can. Two stacks of 30 are summed to 60. An amount of zero makes
    // the list invalid, but a negative one is answered as units that can't be dismissed.
    const struct {
        Stacks units;
        bool fromHospital;
        Status expected;
    } cases[] = {
        {{{"u_test.1", 30}, {"u_rocket.1", 5}}, false, Status::OK},
        {{{"u_test.1", 31}}, false, Status::CANT_DISMISS_UNITS},
        {{{"u_test.1", 30}, {"u_test.1", 30}}, false, Status::CANT_DISMISS_UNITS},
        {{{"u_test.1", 30}, {"u_rocket.1", -5}}, false, Status::CANT_DISMISS_UNITS},
        {{{"u_test.1", 10}}, true, Status::OK},
        {{{"u_test.1", 30}}, true, Status::CANT_DISMISS_UNITS},
        {{{"u_test.1", 0}}, false, Status::INVALID_UNIT_LIST},
    };
    const auto test = [&](const Stacks& units, bool fromHospital) {
        return UnitOps::TestDismissUnits(ann, Units(units), world.Map, fromHospital);
    };
    for (const auto& [units, fromHospital, expected] : cases)
        EXPECT_EQ(test(units, fromHospital), expected) << testing::PrintToString(units);

    // Four of the wounded are being healed.
    ann.Armies().Add(PlayerArmy::NewHealed(ann.Id()));
    // Those being healed are still among the 10 in the hospital, so 4 are taken off both sums: 10
    // - 4 = 6 from the hospital, and 20 + 10 - 4 = 26 from both together.
    SetUnits(PlayerArmyType::Healed, {{"u_test.1", 4}});
    EXPECT_EQ(test({{"u_test.1", 6}}, true), Status::OK);
    EXPECT_EQ(test({{"u_test.1", 7}}, true), Status::CANT_DISMISS_UNITS);
    EXPECT_EQ(test({{"u_test.1", 26}}, false), Status::OK);
    EXPECT_EQ(test({{"u_test.1", 27}}, false), Status::CANT_DISMISS_UNITS);

    // Units can't leave while there is combat at the base. Without a POI at its position the
    // question can't be answered and the order is refused too.
    world.Map.TryGetPOI(ann.BaseHexPos())->SetCombat(Guid({1}));
    EXPECT_EQ(test({{"u_test.1", 1}}, false), Status::POI_UNDER_COMBAT);
    world.Map.POIs().Remove(ann.BaseHexPos());
    EXPECT_EQ(test({{"u_test.1", 1}}, false), Status::INVALID_POI);
}

TEST_F(UnitOpsTest, OrdersCostWhatTheirUnitsCost) {
    const UnitList units = Units({{"u_test.1", 10}, {"u_test.2", 2}});
    const Guid here = barracks.Id();
    // Level 1 costs 10 and 5 each and level 2 costs 20 and 10, so A is 10 * 10 + 2 * 20 = 140 and
    // B is 50 + 20 = 70.
    EXPECT_EQ(UnitOps::UnitsBuildCost(world.Config, ann, units, here), ItemCollection("(t_rss_a=140,t_rss_b=70)"));
    EXPECT_EQ(UnitOps::UnitsBuildCost(world.Config, ann, units[1], here), ItemCollection("(t_rss_a=40,t_rss_b=20)"));
    EXPECT_EQ(UnitOps::UnitsHealCost(world.Config, ann, units), ItemCollection("(t_rss_a=70)"));
    EXPECT_EQ(UnitOps::UnitsPromoteCost(world.Config, ann, units, here), ItemCollection("(t_rss_b=140)"));
    EXPECT_EQ(UnitOps::UnitsRefund(units), ItemCollection("(t_rss_a=28)"));

    // Ten units take 2 seconds each and two take 4, so 20 + 8 = 28.
    EXPECT_EQ(UnitOps::UnitsBuildTime(units), Duration(28));
    EXPECT_EQ(UnitOps::UnitsHealTime(units), Duration(14));
    EXPECT_EQ(UnitOps::UnitsPromoteTime(units[0]), Duration(30));
    EXPECT_THROW(UnitOps::UnitsBuildTime(Units({{"u_test.1", -1}})), InvalidTimeException);
    // Work that no formula can count is not done at once.
    EXPECT_EQ(UnitOps::UnitsBuildTime(Units({{"u_test.1", 2'147'483'647}})), Duration(2'147'483'647));

    ConfigCapability price = *world.Config.GetCapability(CapabilityEffect::UnitBuildCost);
    // The record is changed in a copy and put back whole. The caches must be cleared afterwards,
    // or prices could still come from the old formula.
    const auto setPrice = [&](const char* formula) {
        price.Aux0 = formula;
        PutRecord(world.Config.Capabilities, price);
        world.Config.ClearCaches();
    };
    // Nor is a price that no number can hold nothing.
    setPrice("[$COST*1.5]");
    // For A, 200000000 * 10 * 1.5 is 3000000000 and is held at the largest 32-bit number. For B,
    // half of that still fits and comes out exact.
    EXPECT_EQ(UnitOps::UnitsBuildCost(world.Config, ann, Units({{"u_test.1", 200'000'000}}), here),
              ItemCollection("(t_rss_a=2147483647,t_rss_b=1500000000)"));

    // What costs neither resources nor time costs one all the same, but for nobody.
    setPrice("[0]");
    EXPECT_TRUE(UnitOps::UnitsBuildCost(world.Config, ann, units, here).IsEmpty());
    // Records are shared and constant, so the unit without build time is a copy that only this
    // test uses.
    ConfigArmyUnit quick = *world.Config.GetArmyUnit("u_test.1");
    quick.BuildTime = 0;
    const auto record = std::make_shared<const ConfigArmyUnit>(quick);
    EXPECT_EQ(UnitOps::UnitsBuildGetNowCost(world.Config, ann, ArmyUnits(record, 3), here), ItemCollection("(t_hc=1)"));
    EXPECT_TRUE(UnitOps::UnitsBuildGetNowCost(world.Config, ann, ArmyUnits(record, 0), here).IsEmpty());
    EXPECT_TRUE(UnitOps::UnitsBuildGetNowCost(world.Config, ann, UnitList(), here).IsEmpty());
}

TEST_F(UnitOpsTest, HospitalsAddUp) {
    EXPECT_EQ(UnitOps::HospitalLimit(world.Config, ann), 0);
    // Hospitals that are not built yet add no room and can't take anybody in.
    EXPECT_FALSE(UnitOps::IsAnyHospitalAvailable(ann));
    for (Structure& structure : ann.Structures())
        if (structure.Config()->RootID == "b_hospital") SetLevel(structure, 2);
    EXPECT_EQ(UnitOps::HospitalLimit(world.Config, ann), 400);
    // The question for level 3 is answered while the hospitals stay at level 2.
    EXPECT_EQ(UnitOps::HospitalLimit(world.Config, ann, 3), 600);
    EXPECT_TRUE(UnitOps::IsAnyHospitalAvailable(ann));
}

// ---- the work on an army ----

struct UnitWorkTest : UnitOpsTest {
    // 1100 seconds of work at a speed of 1.1.
    PlayerArmy& StartBuilding() {
        // The order of steps matters: the update needs a start to count from, and the time left is
        // known only after the update has set the end. Here 1100 / 1.1 gives 1000 seconds. They
        // are kept as the whole time, against which progress is measured later.
        PlayerArmy& army = ann.Armies().Add(PlayerArmy::NewBuilt(ann.Id()));
        army.SetStructureId(barracks.Id());
        army.SetEffort(Duration(1100));
        army.SetEffortStarted(Now);
        UnitOps::UpdateUnitsEffort(army, world.Config, ann, Duration::Zero, Now);
        army.SetEffortTime(UnitOps::EffortTimeLeft(army, Now));
        return army;
    }
};

TEST_F(UnitWorkTest, WorkGoesOnAndIsSkipped) {
    PlayerArmy& army = StartBuilding();
    EXPECT_EQ(army.EffortTime(), Duration(1000));
    EXPECT_EQ(army.EffortEnded(), Now + Duration(1000));
    EXPECT_FLOAT_EQ(UnitOps::ProgressRatio(army, Now + Duration(250)), 0.25F);

    const TimePoint later = Now + Duration(250);
    // In 250 seconds 250 * 1.1 = 275 of the work was done, which leaves 825. At the same speed
    // that takes 750 more seconds, so the end stays where it was. The start moves along, or the
    // same 275 would be counted again next time.
    UnitOps::UpdateUnitsEffort(army, world.Config, ann, Duration::Zero, later);
    EXPECT_EQ(army.Effort(), Duration(825));
    EXPECT_EQ(army.EffortStarted(), later);
    EXPECT_EQ(army.EffortEnded(), Now + Duration(1000));

    // Skipping 500 seconds does 550 of the 825, and the remaining 275 take 250 seconds. The whole
    // time stays at 1000, so progress is 1 - 250 / 1000.
    UnitOps::UpdateUnitsEffort(army, world.Config, ann, Duration(500), later);
    EXPECT_EQ(army.EffortEnded(), Now + Duration(500));
    EXPECT_EQ(army.EffortTime(), Duration(1000));
    EXPECT_FLOAT_EQ(UnitOps::ProgressRatio(army, later), 0.75F);
}

TEST_F(UnitWorkTest, SkippingAllThatIsLeftEndsTheWork) {
    PlayerArmy& army = StartBuilding();
    // Exactly the time that is left, more than 32 bits hold, and the largest number there is,
    // which would be -1 if it were read as signed. The work is set anew each time, because the
    // update before has ended it.
    for (const std::uint64_t skipped : {std::uint64_t{1000}, std::uint64_t{5'000'000'000}, ~std::uint64_t{0}}) {
        army.SetEffort(Duration(1100));
        army.SetEffortEnded(Now + Duration(1000));
        UnitOps::UpdateUnitsEffort(army, world.Config, ann, Duration(skipped), Now);
        EXPECT_EQ(army.Effort(), Duration::Zero) << skipped;
        EXPECT_EQ(army.EffortEnded(), Now) << skipped;
    }
}

TEST_F(UnitWorkTest, ABoostCountsUntilItEnds) {
    // Without a structure the speed is 1, and 1.5 with the boost.
    PutRecord(world.Config.Skills, {.ID = "sk_build_boost.1",
                                    .Effect = CapabilityEffect::UnitBuildSpeed,
                                    .EffectDetail = "*",
                                    .ValueFormula = "[0.5]",
                                    .Type = SkillType::Boost});
    PutRecord(world.Config.Boosts, {.ID = "bu_build", .Skills = "sk_build_boost.1", .Duration = 100});
    world.Config.ClearCaches();
    const auto timeFor = [&](std::uint64_t effort) {
        return UnitOps::UnitsEffortComplete(world.Config, ann, CapabilityEffect::UnitBuildSpeed, {}, Duration(effort),
                                            Now);
    };
    EXPECT_EQ(timeFor(0), Duration::Zero);
    EXPECT_EQ(timeFor(150), Duration(150));
    // A boost lasts 100 seconds here, so the one from 40 seconds ago has 60 left.
    for (const std::int64_t started : {-1000, -40})  // the first one has ended
        ann.Boosts().Emplace(world.Config.GetBoost("bu_build"), TestWorld::NowSeconds + started, 100);
    // 60 / 1.5 = 40, which is over before the boost ends. Of 150, the boost does 60 * 1.5 = 90 in
    // its last 60 seconds, and the other 60 take 60 seconds at normal speed.
    EXPECT_EQ(timeFor(60), Duration(40));
    EXPECT_EQ(timeFor(150), Duration(60 + 60));
}

TEST_F(UnitWorkTest, OnlyFinishedWorkIsCollected) {
    // Work that ends at this very moment is finished; one second earlier it isn't. Armies without
    // an end have no work to collect.
    const struct {
        PlayerArmyType type;
        std::optional<TimePoint> ended;
        Status expected;
    } cases[] = {
        {PlayerArmyType::Built, Now, Status::OK},
        {PlayerArmyType::Healed, Now, Status::OK},
        {PlayerArmyType::Promoted, Now, Status::OK},
        {PlayerArmyType::Built, Now + Duration(1), Status::UNITS_NOT_READY},
        {PlayerArmyType::Hospitalized, {}, Status::UNITS_NOT_READY},  // nobody is healed for nothing
        {PlayerArmyType::Base, {}, Status::UNITS_NOT_READY},
    };
    for (const auto& [type, ended, expected] : cases) {
        PlayerArmy army(Guid({1}), ann.Id(), type);
        army.SetEffortEnded(ended);
        EXPECT_EQ(UnitOps::TestCollectUnits(army, Now), expected) << ToText(type);
    }
}

TEST_F(UnitWorkTest, ProgressNeedsWork) {
    PlayerArmy army(Guid({1}), ann.Id(), PlayerArmyType::Built);
    EXPECT_EQ(UnitOps::ProgressRatio(army, Now), 0);
    army.SetEffort(Duration(10));
    // There is work but no end to wait for, so it counts as complete.
    EXPECT_EQ(UnitOps::ProgressRatio(army, Now), 1);
    // Without a start the work done can't be counted. The effort must be unchanged after the
    // exception.
    EXPECT_THROW(UnitOps::UpdateUnitsEffort(army, world.Config, ann, Duration(1), Now), InvalidOperation);
    EXPECT_EQ(army.Effort(), Duration(10));
}

TEST_F(UnitWorkTest, TimeSkipsSuitTheWork) {
    PlayerArmy& army = StartBuilding();
    ann.Inventory().SetTo(ItemCollection("(t_hc=100,t_time_skip=5,t_time_skip_build_units=1)"));
    // The amount of 2^32 would be zero if it were cut to 32 bits, so it has to be refused as an
    // argument and not priced. The item for building suits only an army that is being built.
    const struct {
        TimeSkip skip;
        Status whileBuilding, whileHealing;
    } cases[] = {
        {{.TimeSkipItem = "t_time_skip", .Amount = 5}, Status::OK, Status::OK},
        {{.TimeSkipItem = "t_time_skip", .Amount = 6}, Status::CANT_AFFORD_SKIPTIME, Status::CANT_AFFORD_SKIPTIME},
        {{.TimeSkipItem = "t_time_skip", .Amount = std::uint64_t{1} << 32},
         Status::INVALID_ARGUMENT,
         Status::INVALID_ARGUMENT},
        {{.TimeSkipItem = "t_time_skip_build_units", .Amount = 1}, Status::OK, Status::INVALID_ARGUMENT},
        {{.Type = TimeSkipType::HardCurrency, .Complete = true}, Status::OK, Status::OK},
        {{.Type = static_cast<TimeSkipType>(2), .Amount = 1}, Status::INVALID_ARGUMENT, Status::INVALID_ARGUMENT},
    };
    for (const auto& [skip, whileBuilding, whileHealing] : cases) {
        SCOPED_TRACE(FormatText("{0} {1} {2}", skip.Type, skip.TimeSkipItem, skip.Amount));
        // The same army takes both roles: its times stay equal, so only the type can change the
        // answer.
        army.SetType(PlayerArmyType::Built);
        EXPECT_EQ(UnitOps::TestSkipTime(world.Config, ann, army, skip, Now), whileBuilding);
        army.SetType(PlayerArmyType::Healed);
        EXPECT_EQ(UnitOps::TestSkipTime(world.Config, ann, army, skip, Now), whileHealing);
    }
    const TimeSkip rest{.Type = TimeSkipType::HardCurrency, .Complete = true};
    // 100 seconds are left and cost 10. At the end of the work nothing is left, so the price is
    // empty and not the minimum of one.
    EXPECT_EQ(UnitOps::SkipTimeCost(world.Config, army, rest, Now + Duration(900)), ItemCollection("(t_hc=10)"));
    EXPECT_EQ(UnitOps::SkipTimeAmount(world.Config, army, rest, Now + Duration(900)), 100U);
    EXPECT_TRUE(UnitOps::SkipTimeCost(world.Config, army, rest, Now + Duration(1000)).IsEmpty());
}

}  // namespace
}  // namespace Korrin::Engine::Core
