// The clocks of a game that is played frame by frame, with a real network: in tests, and in the tour.
//
//     FrameClock frames;
//     SteppedClock clock(frames);
//     ...
//     frames.Step();      // with each frame
//     clock.Step(2h);     // the time of day only: the work of two hours is done
//     clock.Sleep(15s);   // all time: connections notice
#pragma once
#include <algorithm>
#include <atomic>
#include <chrono>
#include <utility>

#include "Base/Clock.h"

namespace Korrin {

// Goes on with the frames, and as fast as the device's clock. But the longest frame counts as a short one: however busy
// the machine is, nobody times out and no army arrives before both ends have had their turns.
class FrameClock final : public Clock {
public:
    DateTime Now() const override { return m_start + m_passed.load(); }
    std::chrono::microseconds BootTime() const override { return m_bootStart + m_passed.load(); }

    void Step() {
        constexpr std::chrono::microseconds longest = std::chrono::milliseconds(30);
        const auto now = System().BootTime();
        m_passed = m_passed.load() + std::min(now - std::exchange(m_lastStep, now), longest);
    }

private:
    const DateTime m_start = System().Now();
    const std::chrono::microseconds m_bootStart = System().BootTime();
    std::chrono::microseconds m_lastStep = m_bootStart;
    std::atomic<std::chrono::microseconds> m_passed{};
};

// Goes on with another clock, and can be put forward.
class SteppedClock final : public Clock {
public:
    explicit SteppedClock(const Clock& clock) : m_clock(clock) {}

    DateTime Now() const override { return m_clock.Now() + m_ahead.load(); }
    std::chrono::microseconds BootTime() const override { return m_clock.BootTime() + m_slept.load(); }

    void Step(std::chrono::microseconds span) { m_ahead = m_ahead.load() + span; }
    void Sleep(std::chrono::microseconds span) {
        Step(span);
        m_slept = m_slept.load() + span;
    }

private:
    const Clock& m_clock;
    std::atomic<std::chrono::microseconds> m_ahead{}, m_slept{};
};

}  // namespace Korrin
