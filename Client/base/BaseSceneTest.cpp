#include "Client/base/Base3D.h"
#include "Client/base/Components.h"
#include "Client/core/TestGame.h"
#include "Client/screens/SceneMaster.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/canvas/CanvasScaler.h"

namespace Korrin::Client {
namespace {

struct BaseSceneTest : TestGame {
    BaseSceneTest() : TestGame(AddBaseComponents) {
        BLWScreenManager::Show(ScreenID::BaseScreen);
        Object::Create("Master")->Add<SceneMaster>()->ShowBaseScene();
        stage.Step(3);
    }
    void See(const std::string& name) {
        static Platform::Screen& screen = *new Platform::Screen;
        std::filesystem::create_directories("build/pictures");
        screen.TakePicture(stage.stage).SavePng("build/pictures/" + name + ".png");
    }
};

TEST_F(BaseSceneTest, Whole) {
    See("Base");
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
