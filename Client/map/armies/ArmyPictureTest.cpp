#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/TestClock.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/TestPools.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/armies/POIArmy3D.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Utils/scenes/BLWPoolManager.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using Rules::OutArmyType;

TEST(ArmyPictureTest, ShowsWhoMarchesAndWhatItMeans) {
    TestClock clock;
    const ClockReplacement replaced(clock);
    Platform::TestScreen screen;
    AddMapComponents();
    TestState state;
    state.AddPlayer(TestState::Mate, 1);
    state.AddPlayer(TestState::Enemy, 2);
    state.AddPOI(
        {.Type = Rules::POI::POIType::MiningSpot, .HexPos = {0, -10}, .PlayerId = TestState::Mate, .GuildId = 1});
    CreatePools();
    ASSERT_TRUE(screen.stage.Scenes().Load("Map", Platform::LoadMode::Add));
    Object& map = Map3D::Instance()->Owner();
    Object* const ground = Object::Create("Ground", &map);
    ground->SetLocalScale({4000, 1, 4000});
    ground->Add<Platform::MeshRenderer>()->SetMesh(Platform::Resources::LoadMesh("Quad"));
    ground->Find<Platform::MeshRenderer>()->SetMaterial(Platform::Resources::LoadMaterial("Materials/Terrain"));

    const auto show = [&](const char* from) {
        return Brellow::Utils::BLWPoolManager::Instance()->AllocPoolObject(Platform::Resources::LoadTemplate(from),
                                                                           &map);
    };
    using Units = std::vector<std::pair<const char*, int>>;
    const struct {
        std::int64_t who;
        HexPos from, to;
        int seconds;
        Units units;
    } marches[] = {
        {TestState::Self,
         {0, 0},
         {8, 4},
         50,
         {{"u_test.1", 50}, {"u_sniper.1", 60}, {"u_rocket.1", 30}, {"u_truck.1", 9}}},
        {TestState::Enemy, {-9, 3}, {0, 0}, 50, {{"u_tank.1", 50}, {"u_rocket.1", 60}}},
        {TestState::Enemy, {8, -6}, {0, -10}, 40, {{"u_buggy.1", 50}, {"u_truck.1", 60}}},
        {TestState::Mate, {-8, -6}, {0, 10}, 70, {{"u_new_unit.0", 50}}},
        {TestState::Enemy, {-8, 10}, {0, 0}, 60, {}},
    };
    std::vector<Army3D*> views;
    for (const auto& [who, from, to, seconds, units] : marches) {
        const auto army = state.March(who, to, from, 100, units.empty() ? OutArmyType::Scout : OutArmyType::Traveling);
        army->SetTravelStarted(Rules::TimePoint(army->TravelStarted().Value - static_cast<std::uint64_t>(seconds)));
        if (!units.empty()) army->Heroes().Emplace(Core::Config().GetHero("u_marshal.1"));
        for (const auto& [id, amount] : units) army->Units().Emplace(Core::Config().GetArmyUnit(id), amount);
        views.push_back(show("Map/Army3D")->Find<Army3D>());
        views.back()->Init(army);
    }
    views.front()->SetSelected(true);
    show("Map/POIArmy3D")->Find<POIArmy3D>()->Init(state.March(TestState::Self, {4, -10}, {0, 0}));

    CameraManager& camera = Map3D::Instance()->CameraManager();
    camera.SetBounds({-1000, -1000}, {1000, 1000}, 2500);
    for (const float zoom : {280.0f, 600.0f, 900.0f, 1500.0f}) {
        camera.GoTo({0, 0, 0}, zoom);
        for (Army3D* view : views) view->UpdateArmy();
        const auto picture = screen.Show("ArmiesAt" + std::to_string(static_cast<int>(zoom)));
        const Vector3 route = Lerp(Vector3(), Map3D::HexPosToWorldPos({8, 4}), 0.2f);
        const Color seen = picture.Average(camera.TargetCamera().WorldToScreen(route).XY(), 3);
        EXPECT_GT(seen.r - seen.b, 0.2f) << zoom;
    }
}

}  // namespace
}  // namespace Korrin::Client
