#include "Base/Clock.h"

#include <time.h>

#include <atomic>

namespace Korrin {

namespace {

class SystemClock : public Clock {
public:
    DateTime Now() const override {
        const timespec time = Read(CLOCK_REALTIME);
        return DateTime::FromUnix(time.tv_sec, static_cast<std::int32_t>(time.tv_nsec));
    }
    std::chrono::microseconds BootTime() const override {
        const timespec time = Read(CLOCK_BOOTTIME);
        return std::chrono::seconds(time.tv_sec) + std::chrono::microseconds(time.tv_nsec / 1000);
    }

private:
    static timespec Read(clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return time;
    }
};

std::atomic<const Clock*> replacement = nullptr;

}  // namespace

const Clock& Clock::System() {
    static const SystemClock clock;
    return clock;
}

const Clock& Clock::Current() {
    const Clock* clock = replacement;
    return clock ? *clock : System();
}

ClockReplacement::ClockReplacement(const Clock& clock) : m_former(replacement.exchange(&clock)) {}
ClockReplacement::~ClockReplacement() { replacement = m_former; }

}  // namespace Korrin
