// Lies over a popup and takes all touches while it comes. A second quick tap was meant for what opened it, and not for
// the button that is there now: it may cost something.
#pragma once
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Utils/widgets/BLWTouchable.h"

namespace Brellow::Utils {

class FirstMoment : public BLWTouchable {
public:
    void OnEnable() override {
        BLWTouchable::OnEnable();
        m_end = Now() + 0.3f;
    }
    bool IsTouchedAt(Vector2 screen) const override { return Now() < m_end && BLWTouchable::IsTouchedAt(screen); }

private:
    static float Now() { return Korrin::Platform::Stage::Current().Time().UnscaledNow(); }

    float m_end = 0;  // in seconds
};

}  // namespace Brellow::Utils
