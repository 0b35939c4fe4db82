/*
 * Checks how a scout is sent out, and how a scout report is resolved, copied and summed up. The
 * second test takes one report through these steps in order: it is filled with ids, resolved,
 * cloned, changed and then turned into a list entry.
 */
#include "Engine/Core/army/ScoutReport.h"

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"

namespace Korrin::Engine::Core {

TEST(ScoutReportTest, AScoutGoesAlone) {
    const TestWorld world;
    const auto scout = ArmyOps::CreateScout(world.Config, world.Ann, TestWorld::Now, TestWorld::Now + Duration(10),
                                            TestWorld::AnnsBase, TestWorld::MinePos);
    OutArmy::Values expected = OutArmy::SettingOut(OutArmyType::Scout, TestWorld::Now, Duration(10));
    expected.OriginHexPos = TestWorld::AnnsBase;
    expected.TargetHexPos = TestWorld::MinePos;
    // The arrival is already written down when the scout leaves, while HasArrivedAtPoi is still
    // false. Comparing the whole Values also catches a field that was changed unasked.
    expected.Arrived = TestWorld::Now + Duration(10);
    EXPECT_EQ(scout->GetValues(), expected);
    EXPECT_EQ(scout->PlayerId(), TestWorld::AnnId);
    EXPECT_TRUE(scout->Units().Empty() && scout->Heroes().Empty());
}

TEST(ScoutReportTest, ACopyIsAReportOfItsOwn) {
    const Config config = Config::TestConfig();
    ScoutReport report{
        .CreationTime = 200, .Position = {4, 2}, .POIType = POI::POIType::Outpost, .POICreationTime = 100};
    // A reference into the vector: adding another army could move the elements and leave it
    // dangling.
    ScoutedArmy& army = report.Armies.emplace_back(ScoutedArmy{.PlayerId = 7});
    army.ArmyUnits.Emplace("u_test.1", 3);
    army.Heroes.Emplace("u_rambo.1");
    report.Resources.Add("t_rss_a", 5);
    report.Players.push_back({.Id = 7, .GuildName = "Us"});

    report.ResolveConfig(config);
    EXPECT_EQ(army.ArmyUnits[0].Config(), config.GetArmyUnit("u_test.1"));
    EXPECT_EQ(army.Heroes[0].Config(), config.GetHero("u_rambo.1"));

    const ScoutReport copy = report.DeepClone();
    // Changed after the copy was made: the copy has to keep 3.
    army.ArmyUnits[0].SetAmount(1);
    EXPECT_NE(copy.Id, report.Id);
    EXPECT_EQ(copy.Armies[0].PlayerId, 7);
    EXPECT_EQ(copy.Armies[0].ArmyUnits[0].Amount(), 3);
    EXPECT_EQ(copy.Resources, report.Resources);
    EXPECT_EQ(copy.Players[0].GuildName, "Us");

    const ScoutReportInfo info{report.Id, TimePoint(200), {4, 2}, POI::POIType::Outpost, TimePoint(100)};
    EXPECT_EQ(ScoutReportExt::GetInfo(report), info);
    // One second before 1970, which TimePoint doesn't take.
    report.CreationTime = -1;
    EXPECT_THROW(ScoutReportExt::GetInfo(report), InvalidTimeException);
}

}  // namespace Korrin::Engine::Core
