// Switches to another scene in the next frame. It sits on an object that survives the switch.
#pragma once
#include <functional>
#include <string>

#include "Platform/scene/SceneList.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWSceneLoader : public Component {
public:
    // The callback runs once, after the next scene that is loaded by anyone. A later request before that frame replaces
    // both. An empty name loads nothing and leaves the callback waiting.
    static void RequestLoadScene(std::string sceneName, std::function<void()> callback);
    static void OnLevelFinishedLoading(Korrin::Platform::Scene& scene, Korrin::Platform::LoadMode mode);

    void OnWake() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    static inline std::string m_sceneName;
    static inline bool m_requestPending = false;
    static inline std::function<void()> m_callback;
};

}  // namespace Brellow::Utils
