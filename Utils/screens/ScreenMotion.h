// Lets a screen come and go softly. It stands on the root of the screen's template beside a CanvasGroup; "m_box" is
// what grows a little while it comes: a popup's panel.
//
// A screen that goes is deaf to touches from the first moment on.
#pragma once
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class ScreenMotion : public Component {
public:
    static void Describe(Description<ScreenMotion>& is);

    void OnWake() override { m_group = Owner().Find<Korrin::Platform::CanvasGroup>(); }
    void OnEnable() override;
    void OnDisable() override;
    void Leave();  // its object is inactive in the end

private:
    bool m_isLeaving = false;
    Ref<Object> m_box;
    Ref<Korrin::Platform::CanvasGroup> m_group;
};

}  // namespace Brellow::Utils
