#include "Utils/scenes/SceneSearch.h"

#include "Platform/scene/SceneList.h"
#include "Platform/scene/Stage.h"

namespace Brellow::Utils {

std::vector<Object*> LoadedRoots() {
    std::vector<Object*> roots;
    const auto add = [&](const Korrin::Platform::Scene& scene) {
        for (const auto& root : scene.Roots()) roots.push_back(root.get());
    };
    const Korrin::Platform::SceneList& scenes = Korrin::Platform::Stage::Current().Scenes();
    for (int i = 0; i < scenes.Count(); ++i)
        if (scenes.At(i).IsLoaded()) add(scenes.At(i));
    add(scenes.Lasting());
    return roots;
}

}  // namespace Brellow::Utils
