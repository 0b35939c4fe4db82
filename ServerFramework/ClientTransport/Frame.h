// The clocks of a connection, and points in time that both of its ends can name.
//
// All clocks are in microseconds. They start from the device's boot clock, which counts on while the device sleeps:
//
//     connection clock            since the connection began, here
//     server's connection clock   the same, as the server counts it: connection clock + Delta()
//     instance clock              connection clock - the moment at which the server's instance began
//
// A frame is one tick of the tick rate on the server's instance clock; so both ends count the same frames.
#pragma once
#include <atomic>
#include <chrono>
#include <compare>
#include <cstdint>
#include <string>

#include "Base/Clock.h"

namespace Marlis::ClientTransport {

struct Frame;

// Lasts as long as its connection. Any thread may read it.
class ConnectionClock {
public:
    explicit ConnectionClock(int tickRate, const Korrin::Clock& clock = Korrin::Clock::Current());

    std::int64_t Now() const;  // the transport clock: the device's boot clock
    std::int64_t ConnectionLocalClock() const;
    std::int64_t InstanceLocalClock() const { return ConnectionClockToInstanceClock(ConnectionLocalClock()); }
    std::int64_t ConnectionClockToInstanceClock(std::int64_t time) const { return time - m_instanceCreatedAt; }
    std::int64_t InstanceClockToConnectionClock(std::int64_t time) const { return time + m_instanceCreatedAt; }

    std::int64_t Delta() const { return m_deltaMean; }
    std::int64_t LocalToRemote(std::int64_t local) const { return local + Delta(); }
    std::int64_t RemoteToLocal(std::int64_t remote) const { return remote - Delta(); }

    int TickRate() const { return m_tickRate; }
    std::int64_t FramesToMicroseconds(std::int64_t frames) const;  // 0 without a tick rate
    std::uint32_t FrameId() const { return FrameId(InstanceLocalClock()); }
    std::uint32_t FrameId(std::int64_t instanceClock) const;
    Frame MakeFrame(std::uint32_t id) const;

    // ---- the connection's own ----
    void Restart();                               // the connection begins now
    void MoveInstance(std::int64_t offset);       // the server has moved the session
    void SetDelta(std::int64_t target);           // what the samples say; Delta() glides there
    void UpdateDelta(std::int64_t microseconds);  // one step of that, after this span

private:
    const Korrin::Clock& m_clock;
    const int m_tickRate;
    std::atomic<std::int64_t> m_connectedAt = 0;
    std::atomic<std::int64_t> m_instanceCreatedAt = 0;
    std::atomic<std::int64_t> m_deltaMean = 0;
    std::atomic<std::int64_t> m_deltaMeanTarget = 0;
};

// A moment on the server's connection clock. Only moments of the same connection can be compared.
struct SyncedTime {
    std::int64_t RemoteConnectionClock = 0;
    const ConnectionClock* Rtc = nullptr;

    static SyncedTime FromLocalClock(std::int64_t local, const ConnectionClock& connection);
    static SyncedTime FromRemoteClock(std::int64_t remote, const ConnectionClock& connection);
    static SyncedTime Now(const ConnectionClock& connection);

    std::int64_t RemoteInstanceClock() const;
    std::int64_t Microseconds() const { return RemoteInstanceClock(); }
    float Seconds() const;
    SyncedTime PlusFrames(std::int64_t frames) const;
    ClientTransport::Frame Frame() const;

    friend SyncedTime operator+(SyncedTime time, float seconds);
    friend SyncedTime operator-(SyncedTime time, float seconds);
    friend SyncedTime operator+(SyncedTime time, std::chrono::microseconds span);
    friend SyncedTime operator-(SyncedTime time, std::chrono::microseconds span);
    friend float operator-(SyncedTime a, SyncedTime b);  // seconds
    friend bool operator==(SyncedTime a, SyncedTime b) { return a.RemoteConnectionClock == b.RemoteConnectionClock; }
    friend auto operator<=>(SyncedTime a, SyncedTime b) { return a.RemoteConnectionClock <=> b.RemoteConnectionClock; }
    friend std::string ToText(SyncedTime time);  // its seconds
};

struct Frame {
    std::uint32_t Id = 0;
    SyncedTime Time{};  // when it begins

    Frame AddSeconds(float seconds, int tickrate) const;
    static int SecondsToFrames(float seconds, int tickrate);
    static float FramesToSeconds(int frames, int tickrate);

    friend Frame operator+(Frame frame, std::int64_t count);
    friend Frame operator-(Frame frame, std::int64_t count) { return frame + -count; }
    friend std::int32_t operator-(Frame a, Frame b) { return static_cast<std::int32_t>(a.Id - b.Id); }
    friend bool operator==(Frame a, Frame b) { return a.Id == b.Id; }
    friend auto operator<=>(Frame a, Frame b) { return a.Id <=> b.Id; }
    friend std::string ToText(Frame frame);  // its number
};

}  // namespace Marlis::ClientTransport
