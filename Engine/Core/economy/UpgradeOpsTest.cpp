/*
 * Checks the rules of upgrades on a small economy whose round numbers let prices and end times be
 * worked out by hand. The fixture fills the configuration, a test gives the player structures,
 * skills or items, and the operations then answer with a status, a price or the times they leave
 * behind. The clock is just a number handed to the calls, so nothing waits. Within a test a step
 * often starts from the state that the step before left, so the order of the lines matters.
 */
#include "Engine/Core/economy/UpgradeOps.h"

#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/economy/TestEconomy.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Skill.h"

namespace Korrin::Engine::Core {
namespace {

using testing::ElementsAre;

// Every upgrade is 100 seconds of work and costs 10 of a resource. A second costs 0.1 hard currency.
class UpgradeOpsTest : public testing::Test {
protected:
    UpgradeOpsTest() {
        AddStructureKind("b_town_hall", "");
        AddStructureKind("b_hospital", "b_town_hall.2");
        AddStructureKind("b_resource_a1", "");
        // The empty entry between the two commas stays in the list of prerequisites and has to
        // count as met.
        AddStructureKind("b_resource_a2", "b_resource_a1.2,,sk_a.1");
        PutRecord(world.Config.Skills, {.ID = "sk_a.[$x=0-3]", .UpgradeTimeFormula = "100"});
        for (const char* id : {"u_a.1/3", "u_a.2/3", "u_a.3/3"})
            PutRecord(world.Config.ArmyUnits, {.ID = id, .UpgradeTimeFormula = "100"});
        PutRecord(world.Config.ShopItems, {.ID = "si_cn_time_skip", .Cost = "0.1"});
        PutRecord(world.Config.ShopItems, {.ID = "si_cn_rss_a", .Cost = "0.5", .Items = "(t_rss_a=1)"});
        PutRecord(world.Config.Items, {.ID = "t_skip", .Type = ItemType::TimeSkip, .Value = "60"});
        PutRecord(world.Config.Items, {.ID = "t_skip_skill", .Type = ItemType::SkillUpgradeTimeSKip, .Value = "60"});
        world.SetCapability(CapabilityEffect::FreeStructureTimeSkip, "0");
    }
    void AddStructureKind(const std::string& baseId, std::string prereqs) {
        // One record stands for the levels 0 to 3. b_resource_a1 and b_resource_a2 share a RootID,
        // so a level of one can meet a prerequisite that names the other.
        PutRecord(world.Config.Structures, {.ID = baseId + ".[$x=0-3]",
                                            .UpgradeTimeFormula = "100",
                                            .UpgradeCostFormula = "(t_rss_a=10)",
                                            .PrereqsFormula = std::move(prereqs),
                                            .RootID = baseId.starts_with("b_resource_a") ? "b_resource_a" : baseId});
    }

    TestEconomy world;
    const Config& config = world.Config;
    Player& player = world.Player;
};

TEST_F(UpgradeOpsTest, AnUpgradeFromStartToEnd) {
    Structure& hall = world.AddStructure("b_town_hall.1");
    EXPECT_EQ(UpgradeOps::TestCollectUpgrade(hall, 0), Status::NOT_BEING_UPGRADED);
    EXPECT_EQ(UpgradeOps::UpgradeProgressRatio(hall, 0), 0);

    UpgradeOps::Upgrade(hall, config, player, 1000);
    // The whole work, the work left, the second it was last counted, and the second it ends.
    EXPECT_EQ(hall.Times(), (UpgradeTimes{100, 100, 1000, 1100}));
    EXPECT_EQ(UpgradeOps::UpgradeProgressRatio(hall, 1075), 0.75F);

    // From 1050 on the work goes twice as fast.
    world.AddBoost(CapabilityEffect::StructureUpgradeSpeed, 1050, 1060);
    // By 1050, 50 of the 100 are done. The boost does 20 in its 10 seconds and the last 30 take 30
    // more, so the end moves from 1100 to 1090.
    EXPECT_TRUE(UpgradeOps::UpdateUpgradeTime(hall, config, player, 0, 1050));
    EXPECT_EQ(hall.Times(), (UpgradeTimes{100, 50, 1050, 1090}));
    EXPECT_FALSE(UpgradeOps::UpdateUpgradeTime(hall, config, player, 0, 1050));

    EXPECT_EQ(UpgradeOps::TestCollectUpgrade(hall, 1089), Status::UPGRADE_NOT_FINISHED);
    EXPECT_EQ(UpgradeOps::TestCollectUpgrade(hall, 1090), Status::OK);
    EXPECT_EQ(UpgradeOps::UpgradeTimeLeft(hall, 2000), 0);
    EXPECT_EQ(UpgradeOps::UpgradeProgressRatio(hall, 2000), 1);
    UpgradeOps::CollectUpgrade(hall, config);
    EXPECT_EQ(hall.ConfigId(), "b_town_hall.2");
    EXPECT_EQ(hall.Times(), UpgradeTimes());

    // This reaches level 3, the last one. The second call has no level to go to and must leave the
    // structure as it was.
    UpgradeOps::GetNow(hall, config);
    EXPECT_THROW(UpgradeOps::GetNow(hall, config), Failure);
    EXPECT_EQ(hall.ConfigId(), "b_town_hall.3");
}

// Everything speaks against it; what is mended on the way leaves the next reason.
TEST_F(UpgradeOpsTest, ReasonsAgainstAnUpgradeInTheirOrder) {
    Structure& hospital = world.AddStructure("b_hospital.3");
    // An end time other than 0 marks an upgrade as in progress, and this one takes up the only
    // place there is.
    Structure& hall = world.AddStructure("b_town_hall.1", {.Times = {.UpgradeFinishedAt = 1}});
    PlayerArmy& patients = player.Armies().Add(PlayerArmy::NewHealed(7));
    patients.SetStructureId(hospital.Id());
    const auto test = [&] { return UpgradeOps::TestUpgrade(hospital, config, player); };
    const auto testGetNow = [&](std::optional<std::int32_t> maxHC) {
        return UpgradeOps::TestGetNow(hospital, config, player, 0, maxHC);
    };

    EXPECT_EQ(test(), Status::MAX_UPGRADES_IN_PROGRESS);
    // Getting a level at once needs no place among the running upgrades, so the next reason shows
    // already.
    EXPECT_EQ(testGetNow({}), Status::STRUCTURE_IS_WORKING);
    UpgradeOps::CollectUpgrade(hall, config);
    EXPECT_EQ(test(), Status::STRUCTURE_IS_WORKING);
    player.Armies().Clear();
    EXPECT_EQ(test(), Status::CANT_AFFORD_UPGRADE);
    EXPECT_EQ(testGetNow(15), Status::CANT_AFFORD_GETNOW);
    player.Inventory().Add(ItemCollection("(t_rss_a=10),(t_hc=15)"));
    EXPECT_EQ(testGetNow(14), Status::CANT_AFFORD_GETNOW);  // more than the player accepted
    EXPECT_EQ(test(), Status::CANT_BE_UPGRADED_FURTHER);
    EXPECT_EQ(testGetNow(15), Status::CANT_BE_UPGRADED_FURTHER);
    // Collecting raised the hall to 2, which would satisfy the hospital. Both go back to 1 so that
    // the prerequisite b_town_hall.2 is missing.
    hospital.SetConfig("b_hospital.1", config.GetStructure("b_hospital.1"));
    hall.SetConfig("b_town_hall.1", config.GetStructure("b_town_hall.1"));
    EXPECT_EQ(test(), Status::UPGRADE_PREREQS_MISSING);
    EXPECT_EQ(testGetNow(15), Status::UPGRADE_PREREQS_MISSING);
    UpgradeOps::GetNow(hall, config);
    EXPECT_EQ(test(), Status::OK);
    EXPECT_EQ(testGetNow(15), Status::OK);
    hospital.SetUpgradeFinishedAt(1);
    EXPECT_EQ(testGetNow(15), Status::UPGRADE_NOT_FINISHED);
}

TEST_F(UpgradeOpsTest, AUnitSkillIsUnlockedOnce) {
    ArmyUnitSkill& first = player.ArmyUnitSkills().Emplace(config.GetArmyUnit("u_a.1"));
    EXPECT_EQ(UpgradeOps::TestUpgrade(first, config, player), Status::OK);
    // Each level of a unit skill is held as an entry of its own. With u_a.2 there, raising u_a.1
    // would unlock the same level a second time.
    player.ArmyUnitSkills().Emplace(config.GetArmyUnit("u_a.2"));
    EXPECT_EQ(UpgradeOps::TestUpgrade(first, config, player), Status::UPGRADE_NOT_POSSIBLE);
}

TEST_F(UpgradeOpsTest, PrerequisitesAreMetByAnyOfTheKind) {
    const Structure& second = world.AddStructure("b_resource_a2.0");
    EXPECT_THAT(UpgradeOps::GetPrereqs(second), ElementsAre("b_resource_a1.2", "", "sk_a.1"));
    EXPECT_FALSE(UpgradeOps::HasAllPrerequisities(second, player));
    player.Skills().Emplace(config.GetSkill("sk_a.2"));
    EXPECT_FALSE(UpgradeOps::HasAllPrerequisities(second, player));
    const Structure& highest = world.AddStructure("b_resource_a2.2");
    EXPECT_EQ(UpgradeOps::GetUpgradable(player, "b_resource_a1.2"), &highest);
    EXPECT_TRUE(UpgradeOps::HasAllPrerequisities(second, player));

    // The structure itself comes first, however low it is.
    const Structure& named = world.AddStructure("b_resource_a1.1");
    EXPECT_EQ(UpgradeOps::GetUpgradable(player, "b_resource_a1.2"), &named);
    // The named structure is at 1 and hides the level 2 of the other, so what was met a moment ago
    // no longer is.
    EXPECT_FALSE(UpgradeOps::HasAllPrerequisities(second, player));

    player.ArmyUnitSkills().Emplace(config.GetArmyUnit("u_a.2"));
    EXPECT_TRUE(UpgradeOps::HasPrereq(player, "u_a.2"));
    EXPECT_FALSE(UpgradeOps::HasPrereq(player, "u_a.3"));
    EXPECT_FALSE(UpgradeOps::HasPrereq(player, "t_hc"));
}

TEST_F(UpgradeOpsTest, TheNextLevelUnlocksTheLowestOfEachKind) {
    // Levels 0 and 1 name b_town_hall.20, which must not be taken for b_town_hall.2. Levels 2 and
    // 3 name the right one, in second place, so b_wall.2 is the lowest that counts.
    AddStructureKind("b_wall", "{[$x > 1] ? b_a.1,b_town_hall.2 : b_town_hall.20}");
    const Structure& hall = world.AddStructure("b_town_hall.1");
    std::vector<std::string> ids;
    for (const auto& structure : UpgradeOps::GetUnlocks(hall, config)) ids.push_back(structure->ID);
    EXPECT_THAT(ids, ElementsAre("b_hospital.0", "b_wall.2"));
}

TEST_F(UpgradeOpsTest, WhateverIsDueCostsAtLeastOne) {
    Structure& hall = world.AddStructure("b_town_hall.1");
    const auto price = [&] { return UpgradeOps::GetNowCost(hall, config, player, 0).ToString(); };
    EXPECT_EQ(price(), "(t_hc=15)");  // 5 for the resources, 10 for the time
    // Once the upgrade is in progress, the 5 for the resources drop out of the price and only the
    // 10 for the time remain.
    hall.SetUpgradeFinishedAt(1);
    EXPECT_EQ(price(), "(t_hc=10)");

    world.SetCapability(CapabilityEffect::FreeStructureTimeSkip, "100");
    EXPECT_EQ(price(), "");
    EXPECT_EQ(UpgradeOps::GetFreeTimeSkipAmount(player.Skills().Emplace(config.GetSkill("sk_a.1")), config, player), 0);
    hall.SetUpgradeFinishedAt(0);
    EXPECT_EQ(price(), "(t_hc=5)");
    // The same ID replaces the earlier record. The resources are now worth 0 but still due, and
    // that lifts the price to 1.
    PutRecord(world.Config.ShopItems, {.ID = "si_cn_rss_a", .Cost = "0", .Items = "(t_rss_a=1)"});
    EXPECT_EQ(price(), "(t_hc=1)");
}

TEST_F(UpgradeOpsTest, WorkingOutTheEndAnewGivesNothingAway) {
    Structure& hall = world.AddStructure("b_town_hall.1");
    EXPECT_FALSE(UpgradeOps::UpdateUpgradeTime(hall, config, player, 0, 1000));
    EXPECT_EQ(UpgradeOps::TestCollectUpgrade(hall, 1000), Status::NOT_BEING_UPGRADED);

    // It is ready after 70 seconds, also when the boost that helped is gone.
    world.AddBoost(CapabilityEffect::StructureUpgradeSpeed, 900, 1030);
    // The boost covers the first 30 seconds, which do 60 of the work. The other 40 run at normal
    // speed until 1070.
    UpgradeOps::Upgrade(hall, config, player, 1000);
    player.Boosts().Clear();
    // Counted anew at normal speed, 70 seconds would do only 70 of the 100. The end has been
    // reached, though, and must stand.
    UpgradeOps::UpdateUpgradeTime(hall, config, player, 0, 1070);
    EXPECT_EQ(UpgradeOps::TestCollectUpgrade(hall, 1070), Status::OK);

    // However much is skipped, it was paid for.
    for (const std::int64_t skipped : {std::int64_t{100}, std::int64_t{5'000'000'000}}) {
        UpgradeOps::Upgrade(hall, config, player, 1000);
        UpgradeOps::UpdateUpgradeTime(hall, config, player, skipped, 1000);
        EXPECT_EQ(UpgradeOps::TestCollectUpgrade(hall, 1000), Status::OK) << skipped;
    }
}

TEST_F(UpgradeOpsTest, SkippingTime) {
    Skill& skill = player.Skills().Emplace(config.GetSkill("sk_a.1"));
    player.Inventory().Add(ItemCollection("(t_skip=9),(t_skip_skill=9)"));
    const TimeSkip skip{.Type = TimeSkipType::Item, .TimeSkipItem = "t_skip", .Amount = 1};
    const TimeSkip own{.Type = TimeSkipType::Item, .TimeSkipItem = "t_skip_skill", .Amount = 1};
    EXPECT_EQ(UpgradeOps::TestSkipTime(skill, config, player, skip, 1000), Status::NOT_BEING_UPGRADED);
    UpgradeOps::SkipTime(skill, 60);
    EXPECT_EQ(skill.Times(), UpgradeTimes());

    UpgradeOps::Upgrade(skill, config, player, 1000);
    EXPECT_EQ(UpgradeOps::TestSkipTime(skill, config, player, skip, 1000), Status::OK);
    EXPECT_EQ(UpgradeOps::TestSkipTime(skill, config, player, own, 1000), Status::INVALID_ARGUMENT);
    // One t_skip is worth 60 seconds. They come off both the work left, 100 to 40, and the end,
    // 1100 to 1040.
    UpgradeOps::SkipTime(skill, UpgradeOps::SkipTimeAmount(skill, config, player, skip, 1000));
    EXPECT_EQ(skill.Times(), (UpgradeTimes{100, 40, 1000, 1040}));

    // The paid upgrade is not lost, however much is skipped.
    for (const std::uint64_t seconds : {std::uint64_t{1'000'000}, std::numeric_limits<std::uint64_t>::max()}) {
        UpgradeOps::SkipTime(skill, seconds);
        EXPECT_EQ(skill.UpgradeEffort(), 0);
        EXPECT_EQ(UpgradeOps::TestCollectUpgrade(skill, 1000), Status::OK);
    }
}

}  // namespace
}  // namespace Korrin::Engine::Core
