/*
 * Checks the helpers that count, take, add and merge units, heroes and whole armies, and how an
 * army on the march tells where it is. `Units` and `Heroes` build lists from plain ids, and `Of`
 * turns a unit list back into pairs, so one comparison covers ids, amounts and order of the
 * stacks. The tests build their armies by hand and need neither a game state nor a config. Several
 * go on working with the lists that their earlier steps left, so the order of the steps matters.
 */
#include "Engine/Core/army/ArmyExt.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/DestroyedArmy.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

using testing::HasSubstr;
using Stacks = std::vector<std::pair<std::string, std::int32_t>>;

// Gives each pair a stack of its own, even when an id comes twice; the cases with repeated ids
// rely on that. The stacks know only their ids, so they don't suit calls that need resolved units.
UnitList Units(const Stacks& stacks) {
    UnitList units;
    for (const auto& [id, amount] : stacks) units.Emplace(id, amount);
    return units;
}
HeroList Heroes(const std::vector<std::string>& ids) {
    HeroList heroes;
    for (const auto& id : ids) heroes.Emplace(id);
    return heroes;
}
Stacks Of(const UnitList& units) {
    Stacks stacks;
    for (const ArmyUnits& stack : units) stacks.emplace_back(stack.ConfigId(), stack.Amount());
    return stacks;
}
// The largest amount a stack can hold, for sums that leave the 32-bit range.
constexpr std::int32_t Most = std::numeric_limits<std::int32_t>::max();

TEST(ArmyUnitsTest, WhatAPlayerAsksForHasToBeThere) {
    const UnitList held = Units({{"A", 10}, {"B", 5}});
    // Stacks of the same unit are added up before they are compared: 4 + 6 of A fit into 10, but
    // 10 + 10 do not. In the last case 10 + Most + Most is 4294967304, which would come out as 8
    // in 32 bits and seem to fit.
    const struct {
        Stacks required;
        bool contained;
    } cases[] = {
        {{}, true},
        {{{"A", 10}, {"B", 5}}, true},
        {{{"A", 11}}, false},
        {{{"C", 1}}, false},
        {{{"A", 0}}, true},
        {{{"A", 4}, {"A", 6}}, true},
        {{{"A", 10}, {"A", 10}}, false},                 // each of them alone would do
        {{{"A", 10}, {"B", -5}}, false},                 // would add to the army
        {{{"A", 10}, {"A", Most}, {"A", Most}}, false},  // wraps at 32 bits
    };
    for (const auto& [required, contained] : cases) {
        EXPECT_EQ(ArmyUnits::Contains(held, Units(required)), contained) << testing::PrintToString(required);
        EXPECT_EQ(ArmyExt::HasUnits(held, Units(required)), contained);
    }
}

TEST(ArmyUnitsTest, ListsAreCombinedAndSubtracted) {
    UnitList units = Units({{"A", 3}, {"B", 2}});
    const UnitList added = Units({{"B", 5}, {"C", 1}});
    // B is in both lists and becomes 2 + 5 = 7, while C is new and joins at the end. The list that
    // is added has to stay as it was.
    ArmyUnits::CombineInPlace(units, added);
    EXPECT_EQ(Of(units), Stacks({{"A", 3}, {"B", 7}, {"C", 1}}));
    EXPECT_EQ(Of(added), Stacks({{"B", 5}, {"C", 1}}));
    // A would fall to 3 - 5 = -2 and is removed, B goes from 7 to 6, and D, which is not held,
    // changes nothing.
    ArmyUnits::SubtractInPlace(units, Units({{"A", 5}, {"B", 1}, {"D", 1}}));
    EXPECT_EQ(Of(units), Stacks({{"B", 6}, {"C", 1}}));
}

TEST(ArmyExtTest, Counting) {
    EXPECT_EQ(ArmyExt::CountUnits(UnitList()), 0);
    EXPECT_EQ(ArmyExt::CountUnits(Units({{"A", 3}, {"B", 2}})), 5);
    // The sum stops at the largest value; in 32 bits it would wrap to -2.
    EXPECT_EQ(ArmyExt::CountUnits(Units({{"A", Most}, {"B", Most}})), Most);
    EXPECT_EQ(ArmyExt::CountUnits(Units({{"A", 3}}), "A"), 3);
    EXPECT_EQ(ArmyExt::CountUnits(Units({{"A", 3}}), "B"), 0);
    EXPECT_FALSE(ArmyExt::HasAnyUnits(UnitList()));
    EXPECT_TRUE(ArmyExt::HasAnyUnits(Units({{"A", 0}})));
}

TEST(ArmyExtTest, TheSlowestUnitsDecide) {
    EXPECT_EQ(ArmyExt::Speed(UnitList()), 1);
    UnitList units;
    // The slowest stands in the middle, so taking the first or the last stack would not pass.
    for (const float speed : {5.0f, 2.5f, 4.0f})
        units.Emplace(std::make_shared<const ConfigArmyUnit>(ConfigArmyUnit{.Speed = speed}), 1);
    EXPECT_EQ(ArmyExt::Speed(units), 2.5f);
}

TEST(ArmyExtTest, UnitsComeAndGo) {
    UnitList units = Units({{"A", 4}});
    const auto given = std::make_shared<ArmyUnits>("B", 1);
    ArmyExt::AddUnits(units, given);
    // Comparing addresses shows that the given object itself is in the list and not a copy of it.
    EXPECT_EQ(&units[1], given.get());
    // A rises to 4 + 2 = 6. The subtraction then leaves 6 - 5 = 1 of A and takes the last B, whose
    // stack disappears.
    ArmyExt::AddUnits(units, Units({{"A", 2}}));
    ArmyExt::Subtract(units, Units({{"A", 5}, {"B", 1}}));
    EXPECT_EQ(Of(units), Stacks({{"A", 1}}));

    UnitList wanted = Units({{"A", 10}, {"B", 2}, {"A", -3}});
    // The single A is taken, so 10 - 1 = 9 are still missing. B is no longer there and stays
    // wanted in full. The negative stack is left alone: taking -3 would add units to the army.
    ArmyExt::TrySubtract(units, wanted);
    EXPECT_TRUE(units.Empty());
    EXPECT_EQ(Of(wanted), Stacks({{"A", 9}, {"B", 2}, {"A", -3}}));
}

TEST(ArmyExtTest, AnArmyHasEachHeroOnce) {
    HeroList heroes = Heroes({"h_a.1", "h_b.1"});
    // Caught by hand because the message is checked too, with the prefix that CoreError puts
    // before it.
    try {
        ArmyExt::AddHero(heroes, std::make_shared<Hero>("h_b.1"));
        FAIL();
    } catch (const CoreError& error) {
        EXPECT_STREQ(error.what(), "Core failure: Duplicate hero: h_b.1");
    }
    EXPECT_TRUE(ArmyExt::HasHeroes(heroes, Heroes({"h_b.1"})));
    EXPECT_FALSE(ArmyExt::HasHeroes(heroes, Heroes({"h_b.1", "h_c.1"})));
    ArmyExt::Subtract(heroes, Heroes({"h_a.1"}));
    EXPECT_FALSE(ArmyExt::GetHero(heroes, "h_a.1"));
    // With h_a.1 gone, h_b.1 has moved up to the first place, and the pointer leads to the hero in
    // the list itself.
    EXPECT_EQ(ArmyExt::GetHero(heroes, "h_b.1"), &heroes[0]);
}

TEST(ArmyExtTest, AnArmyLeavesHome) {
    const auto home = PlayerArmy::NewBase(7);
    ArmyExt::AddUnits(home->Units(), Units({{"A", 10}, {"B", 5}}));
    ArmyExt::AddHeroes(home->Heroes(), Heroes({"h_a.1", "h_b.1"}));
    // All 10 of A leave, so their stack disappears at home, and 5 - 2 = 3 of B stay.
    const auto army = ArmyExt::ExtractOutArmy(*home, OutArmyType::Traveling, TimePoint(100), Duration(50),
                                              Units({{"A", 10}, {"B", 2}}), Heroes({"h_b.1"}));
    EXPECT_EQ(Of(home->Units()), Stacks({{"B", 3}}));
    EXPECT_EQ(home->Heroes().Count(), 1);
    EXPECT_EQ(Of(army->Units()), Stacks({{"A", 10}, {"B", 2}}));
    EXPECT_TRUE(ArmyExt::GetHero(army->Heroes(), "h_b.1"));
    EXPECT_EQ(army->PlayerId(), 7);
    EXPECT_EQ(army->InitialTravelStarted(), TimePoint(100));

    // Here the army's own lists say what is to leave. They shrink while they are being subtracted,
    // and still all 3 of B have to arrive in the new army.
    const auto rest = ArmyExt::ExtractOutArmy(*home, OutArmyType::Traveling, TimePoint(100), Duration(50),
                                              home->Units(), home->Heroes());
    EXPECT_TRUE(home->Units().Empty());
    EXPECT_EQ(Of(rest->Units()), Stacks({{"B", 3}}));
}

TEST(ArmyExtTest, NewerCopiesAreTakenOver) {
    OutArmy army(Guid(), 7, {.Type = OutArmyType::Scout, .Recalled = TimePoint(3)});
    army.Cargo().Add("t_rss_a", 4);
    army.Units().Emplace("A", 1);
    OutArmy newer(Guid(), 8, {.TargetHexPos = {4, 2}, .SpeedupAmount = 2, .CombatId = Guid::Random()});
    newer.Cargo().Add("t_rss_b", 5);
    newer.Units().Emplace("B", 2);
    // Kept from before the update, so that the expectation does not depend on what is left in
    // `newer`.
    const OutArmy::Values values = newer.GetValues();

    ArmyExt::Update(army, newer);
    EXPECT_EQ(Of(army.Units()), Stacks({{"B", 2}}));
    EXPECT_TRUE(newer.Units().Empty());
    // The cargo is replaced and not added to: t_rss_a is gone.
    EXPECT_EQ(army.Cargo().ToString(), "(t_rss_b=5)");
    EXPECT_EQ(army.Type(), OutArmyType::Scout);
    EXPECT_EQ(army.PlayerId(), 7);
    // The type is not taken over. Once it is set by hand, all values have to be equal, including
    // the time of the recall, which `newer` does not have and which must therefore be gone from
    // `army`.
    army.SetType(values.Type);
    EXPECT_EQ(army.GetValues(), values);

    // Updating an army from itself must not empty it, although an update moves things out of its
    // source.
    ArmyExt::Update(army, army);
    EXPECT_EQ(army.Cargo().ToString(), "(t_rss_b=5)");
    const auto copy = ArmyExt::DeepClone(army);
    EXPECT_EQ(copy->GetValues(), values);
    EXPECT_EQ(copy->ToString(), army.ToString());
}

TEST(ArmyExtTest, TheWorkOnAnArmy) {
    const auto army = PlayerArmy::NewHealed(7);
    EXPECT_EQ(army->UpgradeState(), std::nullopt);
    const UpgradeState work{Duration(60), Duration(30), TimePoint(100), TimePoint(130)};
    army->SetUpgradeState(work);
    army->SetStructureId(Guid::Random());

    PlayerArmy other(army->Id(), 7, PlayerArmyType::Built);
    // The update gets a clone because it may take things out of its source, and `army` is still
    // needed for the comparisons below.
    ArmyExt::Update(other, *ArmyExt::DeepClone(*army));
    EXPECT_EQ(other.UpgradeState(), work);
    EXPECT_EQ(other.StructureId(), army->StructureId());
    EXPECT_EQ(other.Type(), PlayerArmyType::Built);

    // With one part missing the state is neither there nor absent, and asking for it raises an
    // error. Setting an empty state clears the parts together, so the effort time goes as well.
    other.SetEffortEnded({});
    EXPECT_THROW(other.UpgradeState(), InvalidOperation);
    other.SetUpgradeState({});
    EXPECT_EQ(other.EffortTime(), std::nullopt);
}

TEST(OutArmyTest, WhereItIs) {
    using Values = OutArmy::Values;
    const TimePoint started(100), recalled(150);
    const Duration duration(60);
    // An army sent at 100 for 60 arrives at 160, and that very moment counts as being there; at
    // 110 it has 50 left. Recalled at 150, it needs the full 60 from then on: 210 - 110 = 100. A
    // recall outweighs an arrival. In the last case the way was over at 70, and the time left is 0
    // instead of wrapping below it; the army still counts as going out until its arrival is
    // marked.
    const struct {
        Values values;
        bool goingOut, inPoi, returning, inPoiAt160;
        std::uint64_t leftAt110;
    } cases[] = {
        {{.TravelStarted = started, .TravelDuration = duration}, true, false, false, true, 50},
        {{.TravelStarted = started, .TravelDuration = duration, .HasArrivedAtPoi = true}, false, true, false, true, 0},
        {{.TravelStarted = started, .TravelDuration = duration, .Recalled = recalled}, false, false, true, false, 100},
        {{.TravelStarted = started, .TravelDuration = duration, .Recalled = recalled, .HasArrivedAtPoi = true},
         false,
         false,
         true,
         false,
         100},
        {{.TravelStarted = TimePoint(10), .TravelDuration = duration}, true, false, false, true, 0},
    };
    for (const auto& at : cases) {
        const OutArmy army(Guid(), 7, at.values);
        SCOPED_TRACE(army.ToString());
        EXPECT_EQ(army.IsGoingOut(), at.goingOut);
        EXPECT_EQ(army.IsInPoi(), at.inPoi);
        EXPECT_EQ(army.IsReturning(), at.returning);
        EXPECT_EQ(army.WouldBeInPoiBy(TimePoint(160)), at.inPoiAt160);
        EXPECT_EQ(army.TravelTimeLeft(TimePoint(110)).Value, at.leftAt110);
    }
}

TEST(ArmyExtTest, KindsInMessages) {
    for (const std::int32_t type : {0, 4}) EXPECT_TRUE(ArmyExt::IsPlayerArmyType(type));
    for (const std::int32_t type : {10, 11}) EXPECT_TRUE(ArmyExt::IsOutArmyType(type));
    EXPECT_TRUE(ArmyExt::IsDestroyedArmyType(999));
    // The neighbours of the valid ranges: below 0, above 4, above 11 and below 999.
    for (const std::int32_t type : {-1, 5, 12, 998})
        EXPECT_FALSE(ArmyExt::IsPlayerArmyType(type) || ArmyExt::IsOutArmyType(type) ||
                     ArmyExt::IsDestroyedArmyType(type));
}

TEST(ArmyExtTest, OneLineForTheLog) {
    OutArmy army(Guid(), 7, {.TravelStarted = TimePoint(5), .TravelDuration = Duration(60)});
    army.Units().Emplace("A", 3);
    EXPECT_THAT(army.ToString(), HasSubstr("PlayerId: 7 ArmyUnits: 3 A Type: Traveling OriginHexPos: 0,0"));
    EXPECT_THAT(army.ToString(), HasSubstr("TravelStarted: 5.epoch"));
    EXPECT_THAT(army.ToString(), HasSubstr("TravelDuration: 60.s"));
    // A time that is not set prints as nothing, which leaves two spaces in a row, whereas a
    // missing combat id prints as null.
    EXPECT_THAT(army.ToString(), HasSubstr("Recalled:  "));
    EXPECT_THAT(army.ToString(), testing::EndsWith("CombatId: null"));
    EXPECT_EQ(ArmyExt::AsDestroyed(army)->ToString(), "Id: 00000000-0000-0000-0000-000000000000 PlayerId: 7");
}

}  // namespace
}  // namespace Korrin::Engine::Core
