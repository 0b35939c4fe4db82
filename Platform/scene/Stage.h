// Everything that runs in one window: the open scenes, time, input, and the order of a frame.
//
// There is one at a time; tests make a fresh one each. Main thread only.
//
//     Stage stage({.renderer = &renderer});
//     stage.LoadScene("Boot");
//     while (stage.IsPlaying()) stage.Frame();
//
// One frame:
//   1  input, then pointer events to the components they meet
//   2  tasks that were waited for go on
//   3  fixed steps, as many as the time that has passed holds
//   4  OnStart of those that are new, then OnFrame
//   5  routines go on
//   6  value animations, and what their ends call
//   7  OnLateFrame
//   8  layout; drawing
//   9  OnOverlay; routines that waited for the end of the frame
//  10  what was destroyed goes; scene loads that replace the others; SceneLoaded events
//  11  the picture is shown; waiting for the frame rate
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Event.h"
#include "Platform/scene/ComponentType.h"
#include "Platform/scene/Scene.h"

namespace Korrin::Platform {

class Animations;
class FrameTime;
class Input;
class Lifecycle;
class Renderer;
class Routines;
class SoundEngine;
struct OverlayLabel;

struct StageSettings {
    Renderer* renderer = nullptr;   // outlives the stage; none = nothing is drawn
    Vector2 screenSize{1280, 720};  // without a renderer
};

class Stage {
public:
    explicit Stage(const StageSettings& settings = {});
    ~Stage();  // disables and destroys everything
    Stage(const Stage&) = delete;

    static Stage& Current();  // raises InvalidOperation when there is none

    void Frame();
    // Advances the scene by this much time, whatever the clock says: for tests and for reproducible pictures.
    void Frame(float seconds);

    // ---- scenes ----
    int SceneCount() const;  // without the objects that survive scene loads
    Scene& SceneAt(int index);
    Scene* FindScene(std::string_view name);
    // Replace: at the end of the frame, all others go. Add: complete on return. False when there is no such scene.
    bool LoadScene(std::string_view name, LoadMode mode = LoadMode::Replace);
    void UnloadScene(std::string_view name);  // at the end of the frame
    Scene& ActiveScene();                     // where new objects without a parent go
    void SetActiveScene(Scene& scene);
    Event<Scene&, LoadMode> SceneLoaded;  // raised at the end of the frame in which it was loaded

    // ---- what runs ----
    // The components that are enabled and active, in the order in which they were enabled. T is a type that says
    // `using Listed = T;`; types derived from it are in the list too. The list changes while components come and go.
    template <class T>
    auto Running() const {
        return RunningOf(ComponentType::Of<T>()) |
               std::views::transform([](Component* component) { return static_cast<T*>(component); });
    }

    // Rises whenever something visible may have changed.
    std::uint64_t PictureRevision() const;

    // ---- the parts ----
    FrameTime& Time();
    Input& Inputs();
    Animations& Tweens();
    SoundEngine& Sound();
    Renderer& Drawing();
    Vector2 ScreenSize() const;

    // ---- the application ----
    bool IsPlaying() const;
    void Quit();         // IsPlaying turns false; the frame is finished
    Event<bool> Paused;  // true = paused. Only when it changed
    Event<bool> Focused;
    Event<> LowMemory;
    Event<> Quitting;

private:
    friend class Lifecycle;
    const std::vector<Component*>& RunningOf(const ComponentType& type) const;

    struct Parts;
    std::unique_ptr<Parts> m_parts;
};

}  // namespace Korrin::Platform
