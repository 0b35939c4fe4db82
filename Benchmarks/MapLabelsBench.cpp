#include "Benchmarks/Bench.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/POI3D.h"
#include "Client/map/POIMini3D.h"
#include "Client/map/TestPools.h"
#include "Client/map/labels/POIUI.h"
#include "Platform/scene/TestStage.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Client;
using POIType = Rules::POI::POIType;

// A hundred bases, 180 mines and twenty outposts, all in view.
struct MapLabels {
    MapLabels() {
        AddMapComponents();
        BLWScreenManager::Init(*stage.CreateCanvas()->Rect(), "Screens");
        Platform::Resources::SetFolder("Assets");
        state.AddPlayer(TestState::Enemy, 2);
        CreatePools();
        stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        auto* const screen = BLWScreenManager::Show(ScreenID::MapScreen);
        for (int i = 0; i < 300; ++i) {
            const Rules::HexPos hex(i % 20 - 10, 2 * (i / 20) - 14 + i % 2);
            auto* const point = Object::Create("Point", &Map3D::Instance()->Owner());
            point->SetPosition(Map3D::HexPosToWorldPos(hex));
            Add(*point, i < 100 ? Rules::POI::Values{.Type = POIType::PlayerBase,
                                                     .HexPos = hex,
                                                     .PlayerId = TestState::Enemy,
                                                     .GuildId = 2}
                        : i < 280
                            ? Rules::POI::Values{.Type = POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = hex}
                            : Rules::POI::Values{.Type = POIType::Outpost, .ConfigID = "outpost_a", .HexPos = hex});
        }
        for (auto* const label : screen->Owner().FindAllBelow<POIUI>()) label->Fill();
        Map3D::Instance()->CameraManager().SetBounds({-2000, -2000}, {2000, 2000}, 2500);
    }
    void Add(Object& point, Rules::POI::Values values) {
        point.Add<POI3D>()->Init(Share(state.AddPOI(std::move(values))), *point.Add<POIMini3D>());
    }
    void Frame() {
        Map3D::Instance()->CameraManager().GoTo({static_cast<float>(++frames % 100), 0, 0}, 900);
        stage.Step();
    }

    Platform::TestStage stage;
    TestState state;
    int frames = 0;
};

const Bench labels("map: 300 overlays follow the camera, a frame", "",
                   [] { return Sides([map = std::make_shared<MapLabels>()] { map->Frame(); }); });

}  // namespace
}  // namespace Korrin::Benchmarks
