// What the client's end of a connection does: its states, its time-out, and what becomes of received messages. It has a
// socket, but neither a thread nor a lock. BLPConnection has those, and holds the lock when it calls.
#pragma once
#include <atomic>
#include <cstdint>
#include <optional>
#include <span>
#include <unordered_map>
#include <utility>
#include <vector>

#include "ServerFramework/Base/OpcodeTable.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"
#include "ServerFramework/ClientTransport/DispatchQueue.h"
#include "ServerFramework/ClientTransport/Session.h"
#include "ServerFramework/ClientTransport/UdpSocket.h"

namespace Marlis::ClientTransport {

class ClientSession final : public ISessionOwner {
public:
    using ConnState = BLPConnection::ConnState;
    using ConnEvent = BLPConnection::ConnEvent;
    struct StateChange {
        ConnState from;
        ConnState to;
        ConnEvent cause;
    };

    ClientSession(const ServerFramework::OpcodeTable& protocol, int tickRate, int timeoutSeconds);

    // Raises ArgumentError when Connect() could not use them.
    void Check(const ConnectParams& connectParams) const;
    void Connect(const ConnectParams& connectParams);
    // After an error that nobody expected: the connection counts as timed out, whatever its state was.
    void Fail();
    // Those since the last call. Tell others of them when no lock is held.
    std::vector<StateChange> TakeStateChanges() { return std::exchange(m_stateChanges, {}); }

    // The two halves of a round. There is one every 10 ms, and when a datagram has come.
    void Receive();
    void Maintain();  // repeats what was lost, acknowledges, asks for the time

    // While the channels are open.
    void Send(const ServerFramework::AnyMessage& message, QueryId queryId, Semantic channel);
    // Nothing leaves before this.
    void Flush() { m_socket.Flush(); }

    const ServerFramework::OpcodeTable& MessageTypes() const { return m_messageTypes; }
    // None before the first Connect().
    std::optional<Session>& Current() { return m_session; }
    const UdpSocket& Socket() const { return m_socket; }
    const IPEndPoint& EndPoint() const { return m_endPoint; }

    // ---- any thread, without the lock ----
    ConnState State() const { return m_state; }
    bool AreChannelsOpen() const { return State() == ConnState::Connecting || State() == ConnState::Established; }
    bool NoTimeout() const { return m_noTimeout; }
    void SetNoTimeout(bool value) { m_noTimeout = value; }
    std::int64_t LastReceived() const { return m_lastReceived; }
    bool ConnectionHasTimedOut() const { return m_timeout < m_clock.Now() - m_lastReceived; }
    struct ByteCounters {
        std::atomic<std::int64_t> bytes = 0;
        std::atomic<std::int64_t> payloadBytes = 0;
        void Reset() { bytes = payloadBytes = 0; }
        void Count(Korrin::ByteView datagram);
    };
    ByteCounters& Counters() { return m_counters; }
    ConnectionClock& Clock() { return m_clock; }
    // Received messages. One thread takes them.
    std::optional<DispatchJob> TakeJob() { return m_jobs.Take(); }

private:
    void Transmit(Korrin::ByteView packet) override { m_socket.Send(packet, m_endPoint); }
    void Received(const ReceivedMessage& message) override;
    void Lost(QueryId queryId) override;
    bool AcceptsMessages() const override { return m_jobs.HasRoom(); }

    void Transition(ConnEvent event);
    void UpdateConnectionStatus();

    ServerFramework::OpcodeTable m_messageTypes;  // the protocol and the control messages
    std::unordered_map<const ServerFramework::MessageType*, std::uint16_t> m_opcodes;
    const std::int64_t m_timeout;  // in microseconds

    ConnectionClock m_clock;
    UdpSocket m_socket;
    IPEndPoint m_endPoint;
    std::optional<Session> m_session;

    std::atomic<ConnState> m_state = ConnState::Created;
    bool m_isRoundOpen = false;  // as it began: the end of the session has to be acknowledged in the same round
    std::vector<StateChange> m_stateChanges;
    std::atomic<bool> m_noTimeout = false;
    std::atomic<std::int64_t> m_lastReceived = 0;  // the server's newest packet, on the transport clock
    ByteCounters m_counters;
    DispatchQueue<DispatchJob> m_jobs{1024};
};

}  // namespace Marlis::ClientTransport
