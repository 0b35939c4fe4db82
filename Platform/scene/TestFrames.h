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

    explicit TestFrames(Stage& stage) : m_stage(stage) {}

    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) m_stage.Frame(FrameLength);
    }
    void StepSeconds(float seconds) { Step(static_cast<int>(std::lround(seconds / FrameLength))); }

    void Tap(Vector2 at) {
        m_stage.Inputs().Press(0, at);
        Step();
        m_stage.Inputs().Release(0);
        Step();
    }
    void Tap(const Object& object) { Tap(object.Rect()->ScreenBounds().Center()); }
    void Drag(Vector2 from, Vector2 to, int frames = 5) {
        m_stage.Inputs().Press(0, from);
        Step();
        for (int i = 1; i <= frames; ++i) {
            m_stage.Inputs().Move(0, Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
            Step();
        }
        m_stage.Inputs().Release(0);
        Step();
    }

private:
    Stage& m_stage;
};

}  // namespace Korrin::Platform
