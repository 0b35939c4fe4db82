// Lets a screen come and go softly. It stands on the root of the screen's template beside a CanvasGroup; "m_box" is
// what grows a little while it comes: a popup's panel.
//
// A screen that goes is deaf to touches from the first moment on. One that covers everything is there at once: else the
// world behind would shine through between two of them.
#pragma once
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class ScreenMotion : public Component {
public:
    static void Describe(Description<ScreenMotion>& is);

    void OnWake() override { m_group = Owner().Find<Korrin::Platform::CanvasGroup>(); }
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void Leave();  // its object is inactive in the end

private:
    enum class Phase { Rests, Comes, Goes };
    void Show(float part);  // of the way in

    Ref<Object> m_box;
    Ref<Korrin::Platform::CanvasGroup> m_group;
    Phase m_phase = Phase::Rests;
    float m_seconds = 0;       // in this phase. Its own, so that nobody who ends animations ends these
    float m_alphaAtStart = 1;  // of the way out
};

}  // namespace Brellow::Utils
