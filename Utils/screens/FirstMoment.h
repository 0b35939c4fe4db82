// Lies over a popup and takes all touches while it comes. A second quick tap was meant for what opened it, and not for
// the button that is there now: it may cost something.
#pragma once
#include <algorithm>

#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Utils/widgets/BLWTouchable.h"

namespace Brellow::Utils {

class FirstMoment : public BLWTouchable {
public:
    void OnEnable() override {
        BLWTouchable::OnEnable();
        m_secondsLeft = 0.3f;
    }
    void OnFrame() override {
        constexpr float longest = 0.05f;  // nobody sees anything during a frame that takes longer, as the first one may
        m_secondsLeft -= std::min(Korrin::Platform::Stage::Current().Time().UnscaledDelta(), longest);
    }
    bool IsTouchedAt(Vector2 screen) const override { return m_secondsLeft > 0 && BLWTouchable::IsTouchedAt(screen); }

private:
    float m_secondsLeft = 0;
};

}  // namespace Brellow::Utils
