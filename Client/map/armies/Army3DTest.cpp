#include "Client/map/armies/Army3D.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/TestClock.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/TestPools.h"
#include "Client/map/armies/LineIntersection.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Platform/scene/world/SpriteRenderer.h"
#include "Utils/scenes/BLWPoolManager.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using Rules::OutArmy;
using Rules::OutArmyType;
using Rules::TimePoint;
using testing::IsEmpty;
using POIType = Rules::POI::POIType;

constexpr HexPos Far{10, 0};  // from home, to the east

struct Army3DTest : testing::Test {
    Army3DTest() {
        AddMapComponents();
        Platform::Resources::SetFolder("Assets");
        CreatePools();
        stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        Camera().SetBounds({-1000, -1000}, {1000, 1000}, 2500);
        Camera().SetDefaults({});
        pools = Brellow::Utils::BLWPoolManager::Instance();
    }
    static CameraManager& Camera() { return Map3D::Instance()->CameraManager(); }
    Army3D& Show(const std::shared_ptr<OutArmy>& army) {
        auto* const view =
            pools->AllocPoolObject(Platform::Resources::LoadTemplate("Map/Army3D"), &Map3D::Instance()->Owner())
                ->Find<Army3D>();
        view->Init(army);
        return *view;
    }
    static std::shared_ptr<OutArmy> Led(std::shared_ptr<OutArmy> army) {
        army->Heroes().Emplace(Core::Config().GetHero("u_marshal.1"));
        return army;
    }
    static void AddUnits(OutArmy& army, std::string_view id, std::int32_t amount) {
        army.Units().Emplace(Core::Config().GetArmyUnit(id), amount);
    }
    // Those that are seen, in order: "marshal sniper sniper sniper".
    static std::string Figures(const Army3D& army) {
        std::string names;
        for (const auto& child : army.GetArmyPositionTransform()->Children())
            if (child->IsActiveInHierarchy()) names += (names.empty() ? "" : " ") + child->Name();
        return names;
    }
    static std::string Times(int count, const std::string& name) {
        std::string names;
        for (int i = 0; i < count; ++i) names += " " + name;
        return names;
    }

    TestClock clock;
    ClockReplacement replaced{clock};
    Platform::TestStage stage;
    TestState state;
    Brellow::Utils::BLWPoolManager* pools;
};

TEST_F(Army3DTest, HasRowsByTheShareOfEachClass) {
    const struct {
        std::vector<std::pair<const char*, int>> units;
        std::string figures;
    } cases[] = {
        {{{"u_test.1", 100}}, Times(12, "test")},
        {{{"u_truck.1", 5}, {"u_test.1", 5}, {"u_tank.1", 5}, {"u_rocket.1", 5}},
         Times(3, "test") + Times(3, "rocket") + Times(2, "tank") + Times(1, "truck")},
        {{{"u_test.1", 50}, {"u_sniper.2", 50}},
         Times(12, "sniper")},  // of equal stacks the higher tier stands for all
        {{{"u_test.1", 60}, {"u_sniper.2", 40}}, Times(12, "test")},
        {{{"u_test.1", 0}}, ""},
    };
    for (const auto& [units, figures] : cases) {
        const auto army = Led(state.March(TestState::Self, Far, TestState::Home));
        for (const auto& [id, amount] : units) AddUnits(*army, id, amount);
        EXPECT_EQ(Figures(Show(army)), "marshal" + figures);
    }
    EXPECT_EQ(Figures(Show(state.March(TestState::Self, Far, TestState::Home, 100, OutArmyType::Scout))),
              "char_scout_prefab");
    EXPECT_EQ(Figures(Show(state.March(TestState::Self, Far, TestState::Home))), "");  // nobody leads it
}

TEST_F(Army3DTest, StandsWhereItIsByNow) {
    const float way = Map3D::HexPosToWorldPos(Far).x;
    const auto later = [](int seconds) {
        return [seconds](OutArmy& army) { army.SetTravelStarted(TimePoint(army.TravelStarted().Value - seconds)); };
    };
    const struct {
        const char* what;
        std::function<void(OutArmy&)> change;
        float at;
    } cases[] = {
        {"sets out", later(0), 10},
        {"half way", later(50), 5 + way / 2},
        {"arrives", later(100), way},
        {"is late", later(500), way},
        {"is ahead of this clock", later(-60), 10},
        {"needs no time", [](OutArmy& army) { army.SetTravelDuration({}); }, way},
        {"turns round", [](OutArmy& army) { army.SetRecalled(army.TravelStarted()); }, way - 10},
        {"half way home", [](OutArmy& army) { army.SetRecalled(TimePoint(army.TravelStarted().Value - 50)); },
         (way - 10) / 2},
    };
    for (const auto& [what, change, at] : cases) {
        const auto army = Led(state.March(TestState::Self, Far, TestState::Home));
        Army3D& view = Show(army);
        change(*army);
        view.UpdateArmy();
        EXPECT_NEAR(view.GetArmyPosition().x, at, 0.5f) << what;
        EXPECT_NEAR(view.GetArmyPositionTransform()->Forward().x, army->IsReturning() ? -1 : 1, 0.001f) << what;
    }
}

TEST_F(Army3DTest, ItsRouteTellsWhatItMeansToThePlayer) {
    constexpr std::int64_t loner = 4, unknown = 99;
    constexpr HexPos matesMine{2, 0}, outpost{4, 0}, enemysMine{6, 0}, nothing{8, 0};
    state.AddPlayer(TestState::Mate, 1);
    state.AddPlayer(TestState::Enemy, 2);
    state.AddPlayer(loner, {});
    state.AddPOI({.Type = POIType::MiningSpot, .HexPos = matesMine, .PlayerId = TestState::Mate, .GuildId = 1});
    state.AddPOI({.Type = POIType::Outpost, .HexPos = outpost});
    state.AddPOI({.Type = POIType::MiningSpot, .HexPos = enemysMine, .PlayerId = TestState::Enemy, .GuildId = 2});
    state.March(TestState::Self, outpost)->SetHasArrivedAtPoi(true);

    const struct {
        const char* what;
        std::int64_t who;
        HexPos target;
        bool isReturning;
        const char* color;
    } cases[] = {
        {"own", TestState::Self, enemysMine, false, "own"},
        {"towards the base", TestState::Enemy, TestState::Home, false, "enemy"},
        {"on its way back", TestState::Enemy, TestState::Home, true, "march.neutral"},
        {"towards an army of ours", loner, outpost, false, "enemy"},
        {"towards a mate", loner, matesMine, false, "warn"},
        {"of a mate", TestState::Mate, TestState::Home, false, "march.neutral"},
        {"towards others", loner, enemysMine, false, "march.neutral"},
        {"towards nothing", loner, nothing, false, "march.neutral"},
        {"of nobody", unknown, TestState::Home, false, "march.neutral"},
    };
    for (const auto& [what, who, target, isReturning, color] : cases) {
        const auto army = state.March(who, target);
        if (isReturning) army->SetRecalled(army->TravelStarted());
        const Army3D& view = Show(army);
        EXPECT_EQ(view.GetLineColor(), Platform::Resources::FindColor(color)) << what;
        const auto& line = view.Owner().Child("Line")->Find<Platform::MeshRenderer>()->Material();
        EXPECT_EQ(line->GetColor("_AttackColor"), view.GetLineColor()) << what;
        EXPECT_EQ(line->Direction(), isReturning ? 0 : 1) << what;
    }
}

TEST_F(Army3DTest, ShowsWhatTheZoomLetsSee) {
    const auto army = Led(state.March(TestState::Self, Far, TestState::Home));
    AddUnits(*army, "u_truck.1", 10);
    Army3D& view = Show(army);
    const auto at = [&](float zoom) {
        Camera().GoTo({}, zoom);
        view.UpdateArmy();
        return Figures(view) + (view.Owner().Child("Icon")->IsActive() ? "icon" : "");
    };
    EXPECT_EQ(at(900), "marshal");
    EXPECT_EQ(at(1500), "icon");
    EXPECT_EQ(at(300), "marshal truck truck truck truck");

    // They come out of the gate one by one.
    const auto seen = [&] {
        return std::ranges::count_if(view.GetArmyPositionTransform()->FindAllBelow<Platform::SpriteRenderer>(),
                                     [](const auto* sprite) { return sprite->IsEnabled(); });
    };
    EXPECT_EQ(seen(), 1);
    clock.Step(std::chrono::seconds(50));
    view.UpdateArmy();
    EXPECT_EQ(seen(), 5);
}

TEST_F(Army3DTest, LeavesNothingBehindInThePool) {
    const auto army = Led(state.March(TestState::Self, Far, TestState::Home));
    AddUnits(*army, "u_test.1", 10);
    Army3D& view = Show(army);
    Camera().FollowTransform(view.GetArmyPositionTransform(), 0);
    view.SetSelected(true);
    AddUnits(*army, "u_truck.1", 10);
    view.Init(army);  // has changed
    EXPECT_EQ(Camera().Mode(), CameraMode::Following);
    EXPECT_THAT(Figures(view), testing::HasSubstr("Selection"));

    pools->DeallocPoolObject(&view.Owner());
    EXPECT_EQ(Camera().Mode(), CameraMode::Idle);
    EXPECT_TRUE(view.IsDestroyed());
    const auto scout = state.March(TestState::Self, Far, TestState::Home, 100, OutArmyType::Scout);
    EXPECT_EQ(&Show(scout), &view);
    EXPECT_EQ(Figures(view), "char_scout_prefab");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST(LineIntersectionTest, FindsWhatCrossesTheRectangle) {
    constexpr Platform::Rect rect{0, 0, 10, 10};
    const struct {
        Vector2 from, to;
        bool crosses;
    } cases[] = {
        {{2, 2}, {8, 3}, true},                                  // within
        {{-5, 5}, {15, 5}, true},                                // through it
        {{-5, 5}, {15, 5.1f}, true}, {{-5, 8}, {8, 15}, false},  // past a corner
        {{-1, 8}, {3, 12}, true},                                // across one
        {{-5, 12}, {20, 12}, false}, {{5, 5}, {5, 5}, true},      {{-5, 5}, {-5, 5}, false},
        {{-5, 10}, {15, 10}, true},  {{11, 11}, {20, 20}, false},
    };
    for (const auto& [from, to, crosses] : cases) {
        EXPECT_EQ(LineIntersection::IntersectLine(rect, from, to), crosses) << from.x << "," << from.y;
        EXPECT_EQ(LineIntersection::IntersectLine(rect, to, from), crosses) << from.x << "," << from.y;
    }
}

}  // namespace
}  // namespace Korrin::Client
