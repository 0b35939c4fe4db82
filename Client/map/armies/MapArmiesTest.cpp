#include "Client/map/armies/MapArmies.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/TestClock.h"
#include "Client/core/TestState.h"
#include "Client/core/state/StateMap.h"
#include "Client/core/state/StateUpdates.h"
#include "Client/map/Components.h"
#include "Client/map/TestPools.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/armies/POIArmy3D.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {
namespace {

class MapArmiesTest : public testing::Test {
protected:
    MapArmiesTest() {
        AddMapComponents();
        Platform::Resources::SetFolder("Assets");
        CreatePools();
        StateUpdates::ClearUpdatedArmies();
        stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        armies = stage.stage.Scenes().Find("Map")->Roots().front()->Find<MapArmies>();
        armies->Reset();
    }
    void Changed(const std::shared_ptr<Rules::OutArmy>& army) {
        TestState::Changed(army);
        armies->Update();
    }
    std::size_t RoutesHome() { return armies->Owner().FindAllBelow<POIArmy3D>().size(); }

    TestClock clock;
    ClockReplacement replaced{clock};
    Platform::TestStage stage;
    TestState state;
    MapArmies* armies;
};

TEST_F(MapArmiesTest, ShowsWhoMarchesAndTheWayHomeOfOwnOnes) {
    state.AddPlayer(TestState::Enemy, 2);
    for (const std::int64_t who : {TestState::Self, TestState::Enemy}) {
        const auto army = state.March(who, {4, 4});
        const std::size_t own = who == TestState::Self ? 1 : 0;
        Changed(army);
        EXPECT_TRUE(armies->Find(army->Id())) << who;

        army->SetHasArrivedAtPoi(true);
        army->SetArrived(Rules::TimePoint(1));
        Changed(army);
        EXPECT_FALSE(armies->Find(army->Id())) << who;
        EXPECT_EQ(RoutesHome(), own);

        army->SetRecalled(Rules::TimePoint(2));
        Changed(army);
        EXPECT_TRUE(armies->Find(army->Id())) << who;
        EXPECT_EQ(RoutesHome(), 0u);

        Core::Writable::GameState().Armies().Remove(army->Id());
        Changed(army);
        EXPECT_FALSE(armies->Find(army->Id())) << who;
    }
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST_F(MapArmiesTest, ARouteTurnsRedWhenItsTargetIsThePlayers) {
    state.AddPlayer(TestState::Enemy, 2);
    const auto army = state.March(TestState::Enemy, {4, 4});
    Changed(army);
    const Object& view = armies->Find(army->Id())->Owner();
    armies->Find(army->Id())->Owner().SetActive(true);
    const auto color = [&] {
        return view.Child("Line")->Find<Platform::MeshRenderer>()->Material()->GetColor("_AttackColor");
    };
    EXPECT_EQ(color(), Platform::Resources::FindColor("march.neutral"));
    state.AddPOI(
        {.Type = Rules::POI::POIType::MiningSpot, .HexPos = {4, 4}, .PlayerId = TestState::Self, .GuildId = 1});
    StateMap::MarkMapAlertsDirty();
    armies->Update();
    EXPECT_EQ(color(), armies->Find(army->Id())->GetLineColor());
    EXPECT_NE(color(), Platform::Resources::FindColor("march.neutral"));
}

TEST_F(MapArmiesTest, ForgetsAllWhenTheGameWasLoadedAnew) {
    const auto army = state.March(TestState::Self, {4, 4});
    Changed(army);
    armies->Reset();
    EXPECT_TRUE(armies->Find(army->Id()));
    StateUpdates::ResetUpdatedArmies();
    armies->Reset();
    EXPECT_FALSE(armies->Find(army->Id()));
}

}  // namespace
}  // namespace Korrin::Client
