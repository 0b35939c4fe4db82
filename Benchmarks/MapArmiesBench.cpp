#include "Benchmarks/Bench.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/TestPools.h"
#include "Client/map/armies/Army3D.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/SceneList.h"
#include "Utils/scenes/BLWPoolManager.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Client;

// Fifty armies of a hero and twelve units each, all in view.
struct MapArmies {
    MapArmies() {
        AddMapComponents();
        CreatePools();
        screen.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        auto& pools = *Brellow::Utils::BLWPoolManager::Instance();
        for (int i = 0; i < 50; ++i) {
            const Rules::HexPos from(i % 10 - 5, 2 * (i / 10) - 4 + (i + 1) % 2);
            const auto army = state.March(TestState::Self, from + Rules::HexPos(1, 9), from, 400);
            army->SetTravelStarted(Rules::TimePoint(army->TravelStarted().Value - 200));
            army->Heroes().Emplace(Core::Config().GetHero("u_marshal.1"));
            army->Units().Emplace(Core::Config().GetArmyUnit("u_test.1"), 100);
            Object* const view =
                pools.AllocPoolObject(Platform::Resources::LoadTemplate("Map/Army3D"), &Map3D::Instance()->Owner());
            armies.push_back(view->Find<Army3D>());
            armies.back()->Init(army);
        }
        Map3D::Instance()->CameraManager().SetBounds({-2000, -2000}, {2000, 2000}, 2500);
        Map3D::Instance()->CameraManager().GoTo({}, 600);
    }
    void Frame() {
        for (Army3D* army : armies) army->UpdateArmy();
        screen.Step();
        screen.screen.Finish();
    }

    Platform::TestScreen screen;
    TestState state;
    std::vector<Army3D*> armies;
};

const Bench march("map: 50 armies on the march, a frame", "",
                  [] { return Sides([map = std::make_shared<MapArmies>()] { map->Frame(); }); });

}  // namespace
}  // namespace Korrin::Benchmarks
