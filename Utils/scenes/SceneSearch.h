// Finds components wherever they are: in all loaded scenes, in their order, and behind them among what survives scene
// loads. Inactive objects count. A scene whose objects are still waking is not searched.
#pragma once
#include <vector>

#include "Utils/Engine.h"

namespace Brellow::Utils {

std::vector<Object*> LoadedRoots();

template <class T>
T* FindInScenes() {
    for (const Object* root : LoadedRoots())
        if (T* found = root->FindBelow<T>(Among::All)) return found;
    return nullptr;
}

template <class T>
std::vector<T*> FindAllInScenes() {
    std::vector<T*> all;
    for (const Object* root : LoadedRoots()) {
        const auto below = root->FindAllBelow<T>(Among::All);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

}  // namespace Brellow::Utils
