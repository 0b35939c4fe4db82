// Everything that runs in one window: the open scenes, time, input, and the order of a frame.
//
// There is one at a time; tests make a fresh one each. Main thread only.
//
//     Stage stage({.renderer = &renderer});
//     stage.Scenes().Load("Boot");
//     while (stage.Program().IsPlaying()) stage.Frame();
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
//  10  what was destroyed goes; scenes are replaced and unloaded, and loaded ones reported
//  11  the picture is shown
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <ranges>
#include <vector>

#include "Platform/scene/ComponentType.h"
#include "Platform/scene/values/Rect.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Animations;
class Program;
class FrameTime;
class Input;
class Lifecycle;
class Renderer;
class Routines;
class SceneList;
class SoundEngine;
struct OverlayLabel;

struct StageSettings {
    Renderer* renderer = nullptr;   // outlives the stage; none = nothing is drawn
    SoundEngine* sound = nullptr;   // likewise; none = silence
    Vector2 screenSize{1280, 720};  // without a renderer
};

class Stage {
public:
    explicit Stage(const StageSettings& settings = {});
    ~Stage();  // disables and destroys everything
    Stage(const Stage&) = delete;

    static Stage& Current();  // raises InvalidOperation when there is none

    // Waits until the frame is due, then runs it.
    void Frame();
    // At once, as if this much time had passed: for tests and for pictures that come out the same each time.
    void Frame(float seconds);

    SceneList& Scenes();
    FrameTime& Time();
    Input& Inputs();
    Animations& Tweens();
    SoundEngine& Sound();
    Renderer& Drawing();
    Platform::Program& Program();

    Vector2 ScreenSize() const;  // in pixels
    // Where nothing covers the screen: no notch, no round corner. In pixels from the lower left.
    Rect SafeArea() const;
    void SetSafeArea(const std::optional<Rect>& area);  // none = the whole screen
    // A text over everything, for this frame. Call it from OnOverlay.
    void ShowOverlay(OverlayLabel label);

    // The components that are enabled and active, in the order in which they were enabled. T is a type that says
    // `using Listed = T;`; types derived from it are in the list too. The list changes while components come and go.
    template <class T>
    auto Running() const {
        return RunningOf(ComponentType::Of<T>()) |
               std::views::transform([](Component* component) { return static_cast<T*>(component); });
    }

    // Rises whenever something visible may have changed.
    std::uint64_t PictureRevision() const { return m_pictureRevision; }
    void PictureChanged() { ++m_pictureRevision; }

    // ---- for Platform/scene ----
    Lifecycle& Life();
    Routines& RoutineRunner();

private:
    const std::vector<Component*>& RunningOf(const ComponentType& type) const;
    void RunFrame();

    struct Parts;
    std::unique_ptr<Parts> m_parts;
    std::uint64_t m_pictureRevision = 1;
};

}  // namespace Korrin::Platform
