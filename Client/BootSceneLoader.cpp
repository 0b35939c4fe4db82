#include "Client/BootSceneLoader.h"

#include "Client/Bootstrap.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {

void BootSceneLoader::OnWake() {
    if (!Bootstrap::Instance()) Platform::Stage::Current().Scenes().Load("Boot");
    Owner().Destroy();
}

}  // namespace Korrin::Client
