// What a newcomer finds in any world: neighbours who dig, a raid that those at home beat, and work that ends soon.
#include <gmock/gmock.h>

#include <algorithm>

#include "Base/Log.h"
#include "Base/TestClock.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/combat/CombatInput.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "LocalServer/GameConfig.h"
#include "LocalServer/GameServer.h"

namespace Korrin::LocalServer {
namespace {

using namespace Engine::Core;
using namespace std::chrono_literals;

struct FirstHour : testing::TestWithParam<std::uint32_t> {
    void Live(std::chrono::seconds span) {
        time.Step(span);
        server.Update();
    }
    bool IsComing(OutArmyType type) {
        for (const auto [id, army] : world.State().Armies())
            if (army.Type() == type && army.TargetHexPos() == ann.BaseHexPos()) return true;
        return false;
    }

    TestClock time;
    GameServer server{{.Seed = GetParam()}, time};
    World& world = server.World();
    Player& ann = world.AddPlayer("Ann");
};

TEST_P(FirstHour, BringsAScoutAndARaidThatThoseAtHomeBeat) {
    std::vector<std::string> errors;
    const LogHook hook = HookLog([&](const LogRecord& record) {
        if (record.level >= LogLevel::Error) errors.emplace_back(record.text);
    });
    for (const Structure& structure : ann.Structures())
        EXPECT_EQ(structure.Produced() > 0, structure.Level() > 0 && structure.Config()->ProducedType.starts_with("t_"))
            << structure.ConfigId();
    EXPECT_GE(world.Map().TerritoryControllers().Count(), 3);

    Live(1min);
    EXPECT_FALSE(world.State().Armies().Empty()) << "Nobody digs";
    EXPECT_FALSE(IsComing(OutArmyType::Scout));
    Live(7min + 1s);
    EXPECT_TRUE(IsComing(OutArmyType::Scout));
    Live(5min);
    EXPECT_TRUE(IsComing(OutArmyType::Traveling));

    Live(7min);
    const auto& reports = world.Map().CachedCombatReports();
    const auto raid = std::ranges::find_if(
        reports, [&](const auto& entry) { return entry.Value()->Input->HexPos() == ann.BaseHexPos(); });
    ASSERT_NE(raid, reports.end());
    EXPECT_EQ(raid->Value()->Result->Status(), CombatResult::CombatStatus::DefendersWon);
    Live(40min);
    EXPECT_THAT(errors, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(InAnyWorld, FirstHour, testing::Range(1U, 9U));

TEST(FirstHourTest, NothingTakesLongerThanFourMinutes) {
    constexpr std::int32_t most = 240, levels = 5;
    const TestClock time;
    World world(GameConfig(), time, 1);
    const Config& config = world.Config();
    const Player& ann = world.AddPlayer("Ann");
    for (const Structure& structure : ann.Structures()) {
        const std::string& kind = structure.Config()->RootID;
        for (std::int32_t level = 0; level != levels; ++level)
            EXPECT_LE(config.GetStructure(FormatText("{0}.{1}", kind, level))->UpgradeTime, most) << kind;
        if (!kind.starts_with("b_barracks")) continue;
        const std::int32_t batch = StructureOps::GetUnitBuildLimit(config, ann, structure, levels);
        const std::int32_t speed = StructureOps::GetUnitBuildSpeed(config, ann, structure, levels);  // in percent
        for (const auto& [id, unit] : config.ArmyUnits) {
            const std::string best = ConfigUtils::GetSpecificLevel(id, unit->IndexRange().second);
            EXPECT_LE(batch * config.GetArmyUnit(best)->BuildTime * 100 / speed, most) << best;
        }
    }
    for (const auto& [id, outpost] : config.Outposts)
        EXPECT_LE(std::max(outpost->ConquestDuration, outpost->ReclaimDuration), most) << id;
}

}  // namespace
}  // namespace Korrin::LocalServer
