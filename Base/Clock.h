// Where every room reads the time. The whole process can be given another clock: tests step theirs by hand
// (Base/TestClock.h), and a server may let its time run faster.
//
//     const auto now = Clock::Current().Now();
//
// A class whose tests need two clocks at once takes a `const Clock&` that is Clock::Current() unless stated.
#pragma once
#include <chrono>

#include "Base/DateTime.h"

namespace Korrin {

// Any thread may read any clock.
class Clock {
public:
    virtual ~Clock() = default;

    // The time of day in UTC. It jumps when the device's clock is set.
    virtual DateTime Now() const = 0;
    // Since the device started. It never goes back and counts on while the device sleeps: measure spans with it.
    virtual std::chrono::microseconds BootTime() const = 0;

    static const Clock& System();   // the device's
    static const Clock& Current();  // the process's: System() unless it is replaced
};

// Replaces the process's clock until it goes; the one before it then returns. Replacements end in reverse order, and
// only when no other thread still uses the clock.
class ClockReplacement {
public:
    explicit ClockReplacement(const Clock& clock);
    ~ClockReplacement();
    ClockReplacement(const ClockReplacement&) = delete;
    ClockReplacement& operator=(const ClockReplacement&) = delete;

private:
    const Clock* m_former;
};

}  // namespace Korrin
