#include "Benchmarks/Bench.h"
#include "Client/Components.h"
#include "Client/base/Base3D.h"
#include "Client/base/BaseCameraControl.h"
#include "Client/core/Core.h"
#include "Client/core/TestPicture.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "LocalServer/GameConfig.h"
#include "LocalServer/world/World.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/CanvasScaler.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Client;

// The base of somebody who has just begun, with its screen and the HUD, as a finger moves it.
struct BasePicture {
    BasePicture() {
        AddClientComponents();
        LocalServer::World world(LocalServer::GameConfig(), Clock::Current(), 1);
        // She lives on in the client.
        Core::SetPlayer(world.State().Players().Release(world.AddPlayer("Ann").Id()));
        Core::BeginGame(world.Config());
        Core::ReloadComplete();

        ShowSprites();
        screen.Create(R"({ "name": "HUD", "from": "Main/HUD" })");
        Object& canvas = *screen.Create(
            R"({ "name": "Screens", "rect": {}, "with": [{ "is": "Canvas" }, { "is": "CanvasScaler" }] })");
        BLWScreenManager::Init(*canvas.Rect(), "Screens");
        screen.stage.Scenes().Load("Base", Platform::LoadMode::Add);
        BLWScreenManager::Show(ScreenID::BaseScreen);
        screen.Step(3);
    }
    ~BasePicture() { Core::StartReload(); }
    void Frame() {
        Base3D::Instance()->CameraManager().GoTo(static_cast<float>(++m_count % 20), 0);
        screen.Step();
        screen.screen.Finish();
    }

    Platform::TestScreen screen;

private:
    int m_count = 0;
};

const Bench panned("base: 29 buildings with overlays, panned, a frame", "",
                   [] { return Sides([picture = std::make_shared<BasePicture>()] { picture->Frame(); }); });

}  // namespace
}  // namespace Korrin::Benchmarks
