// The clocks of a frame, in seconds. All but RealTime stand still within it.
#pragma once
#include <chrono>
#include <cstdint>

#include "Base/Clock.h"

namespace Korrin::Platform {

class FrameTime {
public:
    std::int64_t Frame() const { return m_frame; }  // the number of this frame, from 1
    float Now() const { return static_cast<float>(m_now); }
    double PreciseNow() const { return m_now; }  // to add to: after a day the other one goes in steps of 8 ms
    float Delta() const { return m_delta; }      // since the last frame
    float SmoothDelta() const { return m_smoothDelta; }
    float UnscaledNow() const { return static_cast<float>(m_unscaledNow); }
    float UnscaledDelta() const { return m_unscaledDelta; }
    // Equal steps of simulated time. They catch up with Now once a frame, and lag behind it by less than one step.
    float FixedNow() const { return static_cast<float>(m_fixedNow); }
    float FixedDelta() const { return 0.02f; }
    // Since the stage was made; goes on within a frame, unless frames are stepped by hand.
    double RealTime() const;
    double SinceFrame() const;  // real time since this frame began

    // The pace of Now, Delta and the fixed steps: 1 = real time, 0 = halted.
    float Scale() const { return m_scale; }
    void SetScale(float scale) { m_scale = scale > 0 ? scale : 0; }

private:
    friend class Stage;
    void BeginFrame();               // by the clock
    void BeginFrame(float seconds);  // by hand
    void Advance(float real, float simulated);
    bool TakeFixedStep();  // while there is time for another one

    std::int64_t m_frame = 0;
    double m_now = 0, m_unscaledNow = 0, m_fixedNow = 0;
    float m_delta = 0, m_unscaledDelta = 0, m_smoothDelta = 0;
    float m_scale = 1;
    std::chrono::microseconds m_frameStart = Clock::Current().BootTime();
    bool m_byHand = false;
};

}  // namespace Korrin::Platform
