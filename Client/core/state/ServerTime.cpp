/*
 * Tells the server's time by adding a stored difference to the device's clock.
 */
#include "Client/core/state/ServerTime.h"

#include "Base/Clock.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {

namespace {

std::int64_t DeviceTime() {
    using std::chrono::milliseconds;
    return std::chrono::duration_cast<milliseconds>(Clock::Current().Now() - ServerTime::Epoch).count();
}

}  // namespace

void ServerTime::UpdateServerTimeStamp(std::int64_t milliseconds) {
    // If the server says 10,000 and the device 9,400, the difference is 600, and at 9,500 on the
    // device it is 10,100.
    m_deltaMS = milliseconds - DeviceTime();
    Init();
}

std::int64_t ServerTime::NowInMilliseconds() const { return DeviceTime() + m_deltaMS; }

std::int64_t ServerTime::Now() const {
    const std::int64_t frame = Platform::Stage::Current().Time().Frame();
    // Reckoned once per frame, so that calls within a frame agree. Parts of a second are cut off:
    // 1,999 milliseconds are 1.
    if (frame != m_timeNowFrame) {
        m_timeNowFrame = frame;
        m_timeNow = NowInMilliseconds() / 1000;
    }
    return m_timeNow;
}

}  // namespace Korrin::Client
