#include "Utils/scenes/BLWSceneLoader.h"

#include <utility>

#include "Platform/scene/Stage.h"

namespace Brellow::Utils {

using Korrin::Bind;
using Korrin::Platform::Stage;

void BLWSceneLoader::RequestLoadScene(std::string sceneName, std::function<void()> callback) {
    m_sceneName = std::move(sceneName);
    m_callback = std::move(callback);
    m_requestPending = true;
}

void BLWSceneLoader::OnLevelFinishedLoading(Korrin::Platform::Scene&, Korrin::Platform::LoadMode) {
    // Taken out first: it may ask for the next scene.
    if (const auto callback = std::exchange(m_callback, nullptr)) callback();
}

void BLWSceneLoader::OnWake() { Stage::Current().Scenes().Loaded.Add(Bind<&OnLevelFinishedLoading>()); }

void BLWSceneLoader::OnDestroy() { Stage::Current().Scenes().Loaded.Remove(Bind<&OnLevelFinishedLoading>()); }

void BLWSceneLoader::OnFrame() {
    if (!std::exchange(m_requestPending, false)) return;
    const std::string name = std::exchange(m_sceneName, {});
    if (!name.empty()) Stage::Current().Scenes().Load(name);
}

}  // namespace Brellow::Utils
