/*
 * Checks a POI's own rules first and then the POIOps built on them. The points are built from
 * designated values, so a field that a case leaves out has its default. The mining and type cases
 * are tables whose label or type is printed on failure. The outpost test is one sequence in which
 * each step starts from the state that the last one left.
 */
#include "Engine/Core/world/POI.h"

#include "Base/Errors.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Engine::Core {
namespace {

using enum POI::POIType;
using enum POI::POIEffect;

TEST(POITest, APlayerNeedsAGuild) {
    // The parentheses around the braces keep the macro from splitting its arguments at the commas
    // inside.
    EXPECT_THROW(POI({.Type = PlayerBase, .PlayerId = 7}), ArgumentError);
    EXPECT_TRUE(POI({.Type = PlayerBase, .PlayerId = 7, .GuildId = 1}).IsBaseOf(7));
    EXPECT_FALSE(POI({.Type = MiningSpot, .PlayerId = 7, .GuildId = 1}).IsBaseOf(7));
}

TEST(POITest, SaysWhatItIs) {
    // An absent player or guild and an empty ConfigID print as nothing, but their colons stay, so
    // the parts keep their places.
    EXPECT_EQ(POI({.Type = Reserved, .HexPos = {0, 2}}).ToString(), "Korrin.Engine.Core.POI:[Reserved:0,2:::]");
    EXPECT_EQ(POI({.Type = PlayerBase, .HexPos = {4, -2}, .PlayerId = 7, .GuildId = 12}).ToString(),
              "Korrin.Engine.Core.POI:[PlayerBase:4,-2::7:12]");
}

// The two answers differ for HQ and GroupMiningSpot, which can be tapped but are no target for
// armies.
TEST(POITest, WhatAPlayerCanTapAndWhereArmiesCanGo) {
    const struct {
        POI::POIType type;
        bool isInteractable, isTarget;
    } cases[] = {
        {Empty, false, false},          {Reserved, false, false},  {PlayerBase, true, true},
        {MiningSpot, true, true},       {Outpost, true, true},     {HQ, true, false},
        {GroupMiningSpot, true, false}, {Destroyed, false, false}, {Invalid, false, false},
    };
    for (const auto& [type, isInteractable, isTarget] : cases) {
        EXPECT_EQ(POI({.Type = type}).IsInteractable(), isInteractable) << ToText(type);
        EXPECT_EQ(POI({.Type = type}).IsValidArmyTarget(), isTarget) << ToText(type);
    }
}

// The mine holds 50 at time 100. At 130 with 3600 an hour, 30 are gone and 20 are left. At 103
// with 1900 an hour, 1.58 rounds down to 1, which leaves 49. At 151, 51 would be gone, so the
// result stops at 0. The last case gives a product of about 1.6e19, which fits 64 bits only when
// unsigned.
TEST(POITest, AMineHoldsLessWhileItIsMined) {
    const struct {
        const char* what;
        std::optional<std::int64_t> miner;
        std::uint32_t perHour;
        std::uint64_t now;
        std::uint32_t left;
    } cases[] = {
        {"nobody mines", std::nullopt, 3600, 1000, 50},
        {"not yet", 7, 3600, 90, 50},
        {"one a second", 7, 3600, 130, 20},
        {"parts do not count", 7, 1900, 103, 49},
        {"never below 0", 7, 3600, 151, 0},
        {"nor after years", 7, 4000000000, 4000000000, 0},
    };
    for (const auto& [what, miner, perHour, now, left] : cases) {
        const POI mine({.Type = MiningSpot,
                        .PlayerId = miner,
                        .GuildId = 1,
                        .Reserves = 50,
                        .ReservesTime = TimePoint(100),
                        .MinedPerHour = perHour});
        EXPECT_EQ(mine.MineResourcesLeft(TimePoint(now)), left) << what;
    }
    // The type decides before the reserves are looked at.
    EXPECT_EQ(POI({.Type = Outpost, .Reserves = 50}).MineResourcesLeft(TimePoint(100)), 0);
}

// Guild 3's contest has to vanish and guild 4's has to arrive, which shows that the entries are
// replaced and not merged. The newer point must still have its own entry afterwards, so they are
// copied, not moved.
TEST(POITest, TakesOverANewerCopyAndLeavesItWhole) {
    POI held({.Type = Outpost, .HexPos = {0, 2}, .ContesterId = 3});
    held.UpdateContestProgress(3, TimePoint(5), Duration(60));
    POI newer({.Type = Outpost, .HexPos = {0, 2}, .GuildId = 1, .Effects = Shield});
    newer.UpdateContestProgress(4, std::nullopt, Duration(30));
    held.SetClean();

    held.Update(newer);
    EXPECT_EQ(held.State(), ObjectModel::EntityState::Modified);
    EXPECT_EQ(held.GuildId(), 1);
    EXPECT_EQ(held.ContesterId(), std::nullopt);
    EXPECT_TRUE(held.HasEffect(Shield));
    EXPECT_EQ(held.TryGetContestProgress(3), nullptr);
    ASSERT_TRUE(held.TryGetContestProgress(4));
    EXPECT_EQ(held.TryGetContestProgress(4)->Remaining(), Duration(30));
    EXPECT_TRUE(newer.TryGetContestProgress(4));

    // Updating a point with itself returns early and must not empty its contests.
    held.Update(held);
    EXPECT_TRUE(held.TryGetContestProgress(4));
}

TEST(POIOpsTest, FriendsAndAllies) {
    const POI free({.Type = Outpost});
    const POI owned({.Type = PlayerBase, .PlayerId = 7, .GuildId = 1});
    EXPECT_TRUE(POIOps::IsPOIFriendlyToGuild(free, std::nullopt));
    EXPECT_TRUE(POIOps::IsPOIFriendlyToGuild(owned, 1));
    EXPECT_FALSE(POIOps::IsPOIFriendlyToGuild(owned, 2));
    EXPECT_FALSE(POIOps::IsPOIFriendlyToGuild(owned, std::nullopt));

    // True through the player: neither side has one, and two absent ids are equal. Guild 2 plays
    // no part in it.
    EXPECT_TRUE(POIOps::IsPOIAllyToPlayerOrGuild(free, std::nullopt, 2));
    EXPECT_FALSE(POIOps::IsPOIAllyToPlayerOrGuild(free, 7, std::nullopt));  // two without a guild are no allies
    EXPECT_TRUE(POIOps::IsPOIAllyToPlayerOrGuild(owned, 7, std::nullopt));
    EXPECT_TRUE(POIOps::IsPOIAllyToPlayerOrGuild(owned, 8, 1));
    EXPECT_FALSE(POIOps::IsPOIAllyToPlayerOrGuild(owned, 8, 2));
}

TEST(POIOpsTest, ACombatLeavesItsId) {
    POI poi({.Type = Outpost});
    POIOps::StartCombat(poi, Guid({1}));
    EXPECT_EQ(poi.CombatId(), Guid({1}));
    POIOps::StopCombat(poi);
    EXPECT_EQ(poi.CombatId(), std::nullopt);
    // StopCombat sets an empty id, and that same step moves the old one to PrevCombatId.
    EXPECT_EQ(poi.PrevCombatId(), Guid({1}));
}

TEST(POIOpsTest, AnOutpostIsContestedConqueredAndShielded) {
    POI outpost({.Type = Outpost, .GuildId = 1});
    // Runs in a child process, so the outpost is still uncontested for the steps below.
    EXPECT_DEATH(POIOps::PauseContesting(outpost, Duration(1)), "outpost not contested");

    POIOps::StartContesting(outpost, 2, TimePoint(100), Duration(60));
    EXPECT_TRUE(outpost.IsContestActive());
    POIOps::PauseContesting(outpost, Duration(40));
    EXPECT_TRUE(outpost.IsContested());
    EXPECT_FALSE(outpost.IsContestActive());
    // Pausing changed guild 2's entry and did not add a second one.
    EXPECT_EQ(outpost.ContestProgress().Count(), 1);
    EXPECT_EQ(outpost.TryGetContestProgress(2)->Remaining(), Duration(40));

    // Works on a paused contest too, since being contested is enough and no countdown has to run.
    POIOps::FinishContesting(outpost, 2, TimePoint(500));
    EXPECT_EQ(outpost.GuildId(), 2);
    EXPECT_FALSE(outpost.IsContested());
    EXPECT_TRUE(outpost.HasEffect(Shield));
    EXPECT_EQ(outpost.ShieldEndTime(), TimePoint(500));
    POIOps::EndShield(outpost);
    EXPECT_FALSE(outpost.HasEffect(Shield));
    // None has no bits, so this holds even with no effect left.
    EXPECT_TRUE(outpost.HasEffect(None));

    POIOps::StartContesting(outpost, 3, TimePoint(600), Duration(60));
    POIOps::ResetOutpost(outpost, TimePoint(900));
    // Guild 3's contest ends without a conquest, so the owner from the earlier one remains.
    EXPECT_EQ(outpost.GuildId(), 2);
    EXPECT_FALSE(outpost.IsContested());
    EXPECT_EQ(outpost.ShieldEndTime(), TimePoint(900));
}

}  // namespace
}  // namespace Korrin::Engine::Core
