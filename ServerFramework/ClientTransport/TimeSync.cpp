#include "ServerFramework/ClientTransport/TimeSync.h"

#include <algorithm>
#include <numeric>

#include "Base/Numbers.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

TimeSync::TimeSync(ConnectionClock& clock, RTT& rtt)
    : m_clock(clock), m_rtt(rtt), m_lastTimeSync(clock.ConnectionLocalClock()) {}

std::optional<TimeSyncMessage> TimeSync::Update() {
    const std::int64_t now = m_clock.ConnectionLocalClock();
    if (now - m_lastTimeSync <= (m_count < INIT_SAMPLES ? INIT_INTERVAL : INTERVAL)) return std::nullopt;
    m_lastTimeSync = now;
    m_asked[m_nextAsked++ % m_asked.size()] = now;
    return TimeSyncMessage{.sent_at = now};
}

std::optional<TimeSyncMessage> TimeSync::Handle(const TimeSyncMessage& message) {
    const std::int64_t now = m_clock.ConnectionLocalClock();
    if (!message.reply_at) return TimeSyncMessage{message.sent_at, now};

    if (!IsExpected(message.sent_at)) return std::nullopt;
    if (now < message.sent_at) {
        Log::Error("timesync arrived before sent; clock changed?");
        return std::nullopt;
    }
    const std::int64_t roundtrip = now - message.sent_at;
    m_rtt.Update(roundtrip);
    AddSample(*message.reply_at - (message.sent_at + roundtrip / 2));
    return message;
}

bool TimeSync::IsExpected(std::int64_t sentAt) {
    const auto asked = std::ranges::find(m_asked, sentAt);
    if (sentAt == 0 || asked == m_asked.end()) return false;
    *asked = 0;
    return true;
}

void TimeSync::AddSample(std::int64_t delta) {
    m_delta[m_index] = static_cast<double>(delta);
    m_index = (m_index + 1) % m_delta.size();
    m_count = std::min(m_count + 1, m_delta.size());
    const double sum = std::accumulate(m_delta.begin(), m_delta.begin() + static_cast<std::ptrdiff_t>(m_count), 0.0);
    m_clock.SetDelta(Korrin::ToInt64(sum / static_cast<double>(m_count)));
}

void TimeSync::HardSync() { m_count = m_index = 0; }

}  // namespace Marlis::ClientTransport
