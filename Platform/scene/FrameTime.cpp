#include "Platform/scene/FrameTime.h"

#include <algorithm>

namespace Korrin::Platform {

namespace {
// After a halt (a breakpoint, a phone call) the scene goes on where it was, instead of simulating what it missed.
constexpr float LongestFrame = 1.0f / 3;
}  // namespace

double FrameTime::SinceFrame() const {
    return std::chrono::duration<double>(Clock::Current().BootTime() - m_frameStart).count();
}

double FrameTime::RealTime() const { return m_unscaledNow + (m_byHand ? 0 : SinceFrame()); }

void FrameTime::BeginFrame() {
    const auto passed = static_cast<float>(SinceFrame());
    m_frameStart = Clock::Current().BootTime();
    m_byHand = false;
    Advance(passed, std::min(passed, LongestFrame));
}

void FrameTime::BeginFrame(float seconds) {
    m_byHand = true;
    Advance(seconds, seconds);
}

void FrameTime::Advance(float real, float simulated) {
    ++m_frame;
    m_unscaledDelta = std::max(real, 0.0f);
    m_unscaledNow += m_unscaledDelta;
    m_delta = std::max(simulated, 0.0f) * m_scale;
    m_now += m_delta;
    m_smoothDelta = m_frame == 1 ? m_delta : m_smoothDelta + (m_delta - m_smoothDelta) * 0.2f;
}

bool FrameTime::TakeFixedStep() {
    if (m_fixedNow + FixedDelta() > m_now) return false;
    m_fixedNow += FixedDelta();
    return true;
}

}  // namespace Korrin::Platform
