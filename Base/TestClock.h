// A clock that stands still until a test steps it.
//
//     TestClock clock;
//     ClockReplacement replaced(clock);
//     clock.Step(3s);
#pragma once
#include <atomic>
#include <chrono>

#include "Base/Clock.h"

namespace Korrin {

class TestClock : public Clock {
public:
    explicit TestClock(DateTime now = DateTime::FromUnix(1'700'000'000)) : m_now(now) {}

    DateTime Now() const override { return m_now; }
    std::chrono::microseconds BootTime() const override { return m_bootTime; }

    void Step(std::chrono::microseconds span) {  // time passes
        m_now = m_now.load() + span;
        m_bootTime = m_bootTime.load() + span;
    }
    void SetNow(DateTime now) { m_now = now; }  // somebody sets the time of day; no time passes

private:
    std::atomic<DateTime> m_now;
    std::atomic<std::chrono::microseconds> m_bootTime{std::chrono::hours(1)};
};

}  // namespace Korrin
