/*
 * Does the arithmetic between the clocks of a connection, the moments both ends can name and the
 * frames counted from them. Restart() makes the present the beginning and clears the offsets;
 * after that SetDelta() names a target, UpdateDelta() moves the offset in use towards it, and
 * MoveInstance() shifts the point from which frames count. A SyncedTime keeps its moment on the
 * server's connection clock and asks its ConnectionClock for instance time and frame when they are
 * needed.
 */
#include "ServerFramework/ClientTransport/Frame.h"

#include <algorithm>
#include <cstdlib>

#include "Base/Numbers.h"
#include "Base/Text.h"

namespace Marlis::ClientTransport {

static constexpr std::int64_t Second = 1'000'000;

ConnectionClock::ConnectionClock(int tickRate, const Korrin::Clock& clock) : m_clock(clock), m_tickRate(tickRate) {
    Restart();
}

std::int64_t ConnectionClock::Now() const { return m_clock.BootTime().count(); }
std::int64_t ConnectionClock::ConnectionLocalClock() const { return Now() - m_connectedAt; }

std::int64_t ConnectionClock::FramesToMicroseconds(std::int64_t frames) const {
    return m_tickRate == 0 ? 0 : frames * Second / m_tickRate;
}
std::uint32_t ConnectionClock::FrameId(std::int64_t instanceClock) const {
    // Frames begin with the instance: one before that would break the unreliable channels.
    const std::int64_t remote = std::max<std::int64_t>(LocalToRemote(instanceClock), 0);
    // Delta() fits an instance time too, since that differs from connection time only by a
    // constant. Parts of a frame are dropped: at 30 ticks, 1,050,000 microseconds are 31.5 frames
    // and give 31.
    return static_cast<std::uint32_t>(m_tickRate * remote / Second);
}
// The frame keeps a pointer to this clock, which must outlive it.
Frame ConnectionClock::MakeFrame(std::uint32_t id) const {
    return {id, {m_instanceCreatedAt + FramesToMicroseconds(id), this}};
}

void ConnectionClock::Restart() {
    m_connectedAt = Now();
    m_instanceCreatedAt = 0;
    m_deltaMean = 0;
    m_deltaMeanTarget = 0;
}
// A positive offset lets the instance begin later, so its clock and frame numbers fall back:
// 2,000,000 at 30 ticks takes off 60 frames. A SyncedTime keeps its place on the connection clock,
// but its instance time changes.
void ConnectionClock::MoveInstance(std::int64_t offset) { m_instanceCreatedAt += offset; }
void ConnectionClock::SetDelta(std::int64_t target) { m_deltaMeanTarget = target; }

// The offset arrives within about a second of updates. It moves by at least a tenth of the time that passes, and the
// server's clock never runs backwards.
void ConnectionClock::UpdateDelta(std::int64_t microseconds) {
    const std::int64_t rest = m_deltaMeanTarget - m_deltaMean;
    // The connection's clock starts anew when it connects. That is no time that passes.
    if (rest == 0 || microseconds < 0) return;
    const std::int64_t updates = microseconds == 0 ? 120 : std::clamp<std::int64_t>(Second / microseconds, 10, 120);
    // With 20,000 microseconds per update there are 50 updates, and the least step is 2,000. A
    // rest of 200,000 moves by 4,000; one of 50,000 would move by 1,000 and is raised to 2,000;
    // one of 1,500 is taken whole, so that the offset arrives instead of swinging around its
    // target.
    std::int64_t step = rest / updates;
    if (const std::int64_t least = microseconds / 10; std::abs(step) < least)
        step = std::abs(rest) < least ? rest : rest < 0 ? -least : least;
    // The local clock has gained just this span, so taking off more would turn the server's clock
    // back.
    m_deltaMean += std::max(step, -microseconds);
}

// ---- SyncedTime ----

SyncedTime SyncedTime::FromLocalClock(std::int64_t local, const ConnectionClock& connection) {
    // The offset goes in once, here. A later change of Delta() does not move a moment that already
    // exists.
    return {connection.LocalToRemote(local), &connection};
}
SyncedTime SyncedTime::FromRemoteClock(std::int64_t remote, const ConnectionClock& connection) {
    return {remote, &connection};
}
SyncedTime SyncedTime::Now(const ConnectionClock& connection) {
    return FromLocalClock(connection.ConnectionLocalClock(), connection);
}

// Needs Rtc. A default SyncedTime has none: it can be compared or moved by seconds, but not asked
// for instance time or frames.
std::int64_t SyncedTime::RemoteInstanceClock() const {
    return Rtc->ConnectionClockToInstanceClock(RemoteConnectionClock);
}
float SyncedTime::Seconds() const { return static_cast<float>(RemoteInstanceClock()) / static_cast<float>(Second); }
SyncedTime SyncedTime::PlusFrames(std::int64_t frames) const {
    return {RemoteConnectionClock + Rtc->FramesToMicroseconds(frames), Rtc};
}
Frame SyncedTime::Frame() const {
    const float frames = static_cast<float>(RemoteInstanceClock()) * 0.000001f * static_cast<float>(Rtc->TickRate());
    return Rtc->MakeFrame(static_cast<std::uint32_t>(Korrin::ToInt64(frames)));
}

SyncedTime operator+(SyncedTime time, float seconds) {
    return {time.RemoteConnectionClock + Korrin::ToInt64(seconds * static_cast<float>(Second)), time.Rtc};
}
SyncedTime operator-(SyncedTime time, float seconds) { return time + -seconds; }
SyncedTime operator+(SyncedTime time, std::chrono::microseconds span) {
    return {time.RemoteConnectionClock + span.count(), time.Rtc};
}
SyncedTime operator-(SyncedTime time, std::chrono::microseconds span) { return time + -span; }
float operator-(SyncedTime a, SyncedTime b) {
    return static_cast<float>(a.RemoteConnectionClock - b.RemoteConnectionClock) / static_cast<float>(Second);
}
std::string ToText(SyncedTime time) { return Korrin::NumberToText(time.Seconds()); }

// ---- Frame ----

int Frame::SecondsToFrames(float seconds, int tickrate) {
    return Korrin::ToInt32(static_cast<float>(tickrate) * seconds);
}
float Frame::FramesToSeconds(int frames, int tickrate) {
    return 1.0f / static_cast<float>(tickrate) * static_cast<float>(frames);
}
Frame Frame::AddSeconds(float seconds, int tickrate) const { return *this + SecondsToFrames(seconds, tickrate); }

Frame operator+(Frame frame, std::int64_t count) {
    // A negative count works through unsigned wrap-around: 5 plus 0xFFFFFFFF is 4. Time moves by
    // whole microseconds, so at 30 ticks three single steps add 99,999 and one step of three adds
    // 100,000; comparisons look at Id alone.
    return {frame.Id + static_cast<std::uint32_t>(count), frame.Time.PlusFrames(count)};
}
std::string ToText(Frame frame) { return Korrin::NumberToText(frame.Id); }

}  // namespace Marlis::ClientTransport
