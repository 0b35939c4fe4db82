// A clock whose time of day runs faster than the device's. Spans are the device's: networks and frames go by them.
#pragma once
#include "Base/Clock.h"

namespace Korrin::LocalServer {

class SpeedClock final : public Clock {
public:
    explicit SpeedClock(int speed) : m_speed(speed) {}

    DateTime Now() const override { return m_start + Gained(); }
    std::chrono::microseconds BootTime() const override { return System().BootTime(); }

private:
    std::chrono::microseconds Gained() const { return (System().BootTime() - m_bootStart) * m_speed; }

    const int m_speed;
    const DateTime m_start = System().Now();
    const std::chrono::microseconds m_bootStart = System().BootTime();
};

}  // namespace Korrin::LocalServer
