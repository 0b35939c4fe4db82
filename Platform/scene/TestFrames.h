// Lets time pass on the stage of a test, and a finger touch it.
#pragma once
#include <cmath>

#include "Platform/input/Input.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

class TestFrames {
public:
    static constexpr float FrameLength = 1 / 30.0f;

    // Only binds the reference, so a derived class may pass a stage member that is constructed
    // later. The stage must outlive this object.
    explicit TestFrames(Stage& stage) : m_stage(stage) {}

    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) m_stage.Frame(FrameLength);
    }
    // Rounds to the nearest frame: 0.1 seconds are 3 frames, 0.01 seconds are none.
    void StepSeconds(float seconds) { Step(static_cast<int>(std::lround(seconds / FrameLength))); }

    void Press(int finger, Vector2 at) {
        m_stage.Inputs().Press(finger, at);
        Step();
    }
    void Move(int finger, Vector2 to) {
        m_stage.Inputs().Move(finger, to);
        Step();
    }
    void Release(int finger) {
        m_stage.Inputs().Release(finger);
        Step();
    }
    void Tap(Vector2 at) {
        Press(0, at);
        Release(0);
    }
    void Tap(const Object& object) { Tap(object.Rect()->ScreenBounds().Center()); }
    // With 5 frames from x = 0 to 100 the finger stands at 20, 40, 60, 80 and 100, so it is let go
    // at `to`. Press and release make it 7 frames.
    void Drag(Vector2 from, Vector2 to, int frames = 5) {
        Press(0, from);
        for (int i = 1; i <= frames; ++i) Move(0, Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
        Release(0);
    }

private:
    Stage& m_stage;
};

}  // namespace Korrin::Platform
