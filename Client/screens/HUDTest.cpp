#include "Client/screens/HUD.h"

#include "Client/core/GamePicture.h"
#include "Client/core/TestGame.h"
#include "Client/screens/Components.h"

namespace Korrin::Client {
namespace {

using testing::IsEmpty;

struct HUDTest : TestGame {
    HUDTest() : TestGame(AddScreenComponents) {}
    HUD& hud = *Object::Create<HUD>(Platform::Resources::LoadTemplate("Main/HUD"));
};

TEST_F(HUDTest, Looks) {
    HUD::ShowFeatureNotImplemented();
    TakePicture(stage, "Hud");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
