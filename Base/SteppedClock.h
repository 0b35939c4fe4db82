// A clock that goes on by itself and can be put forward, for tests that play with a real network.
//
//     clock.Step(2h);     // the time of day only: the work of two hours is done
//     clock.Sleep(15s);   // all time: connections notice
#pragma once
#include <atomic>
#include <chrono>

#include "Base/Clock.h"

namespace Korrin {

class SteppedClock final : public Clock {
public:
    DateTime Now() const override { return System().Now() + m_ahead.load(); }
    std::chrono::microseconds BootTime() const override { return System().BootTime() + m_slept.load(); }

    void Step(std::chrono::microseconds span) { m_ahead = m_ahead.load() + span; }
    void Sleep(std::chrono::microseconds span) {
        Step(span);
        m_slept = m_slept.load() + span;
    }

private:
    std::atomic<std::chrono::microseconds> m_ahead{}, m_slept{};
};

}  // namespace Korrin
