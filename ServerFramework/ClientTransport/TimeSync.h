// Finds out how the peer's clock stands to ours: one side asks, the other answers with its time. Quickly at first, then
// every 3 seconds.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>

#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/Frame.h"
#include "ServerFramework/ClientTransport/RTT.h"

namespace Marlis::ClientTransport {

// A side that never calls Update() only answers. What the two functions give goes to the peer.
class TimeSync {
public:
    TimeSync(ConnectionClock& clock, RTT& rtt);  // which both learn from the answers

    std::optional<TimeSyncMessage> Update();  // a question, when one is due; every round
    // An answer counts once, and only for one of the latest questions: anybody can send an old one again. It is sent
    // back, so that the peer can measure too.
    std::optional<TimeSyncMessage> Handle(const TimeSyncMessage& message);

    bool IsReady() const { return m_count > INIT_SAMPLES; }
    void HardSync();  // asks quickly again

private:
    static constexpr std::int64_t INIT_INTERVAL = 50'000, INTERVAL = 3'000'000;
    static constexpr std::size_t INIT_SAMPLES = 20;

    bool IsExpected(std::int64_t sentAt);
    void AddSample(std::int64_t delta);

    ConnectionClock& m_clock;
    RTT& m_rtt;
    std::int64_t m_lastTimeSync;
    // When; 0 once it is answered. Enough for 25 seconds: no connection waits longer for a sign of life.
    std::array<std::int64_t, 512> m_asked{};
    std::size_t m_nextAsked = 0;
    std::array<double, 40> m_delta{};  // the latest samples
    std::size_t m_count = 0;
    std::size_t m_index = 0;  // of the next sample
};

}  // namespace Marlis::ClientTransport
