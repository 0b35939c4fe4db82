#include "Platform/scene/FrameTime.h"

#include <algorithm>

namespace Korrin::Platform {

namespace {
// After a halt (a breakpoint, a phone call) the scene goes on where it was, instead of simulating what it missed.
constexpr float LongestFrame = 1.0f / 3;

double SecondsSince(std::chrono::microseconds start) {
    return std::chrono::duration<double>(Clock::Current().BootTime() - start).count();
}
}  // namespace

double FrameTime::RealTime() const { return m_unscaledNow + (m_byHand ? 0 : SinceFrame()); }

double FrameTime::SinceFrame() const { return SecondsSince(m_frameStart); }

void FrameTime::BeginFrame() {
    const double passed = SecondsSince(m_frameStart);
    m_frameStart = Clock::Current().BootTime();
    BeginFrame(std::min(static_cast<float>(passed), LongestFrame));
    m_byHand = false;
}

void FrameTime::BeginFrame(float seconds) {
    m_byHand = true;
    ++m_frame;
    m_unscaledDelta = std::max(seconds, 0.0f);
    m_unscaledNow += m_unscaledDelta;
    m_delta = m_unscaledDelta * m_scale;
    m_now += m_delta;
    m_smoothDelta = m_frame == 1 ? m_delta : m_smoothDelta + (m_delta - m_smoothDelta) * 0.2f;
}

bool FrameTime::TakeFixedStep() {
    if (m_fixedNow + m_fixedDelta > m_now) return false;
    m_fixedNow += m_fixedDelta;
    return true;
}

}  // namespace Korrin::Platform
