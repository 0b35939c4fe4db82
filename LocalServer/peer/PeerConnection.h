// The server's end of one client's session. The clients and services of the query framework work on it as on any
// connection.
#pragma once
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Base/Bytes.h"
#include "Base/Clock.h"
#include "LocalServer/peer/MessagePacker.h"
#include "ServerFramework/Base/ChainDispatcher.h"
#include "ServerFramework/Base/Connection.h"
#include "ServerFramework/ClientTransport/ConnectParams.h"
#include "ServerFramework/ClientTransport/Session.h"

namespace Korrin::LocalServer {

// Sends everything on reliable channel 0, whatever its size, and when GamePeer next updates. After the connection has
// closed, what is sent goes nowhere.
class PeerConnection final : public ServerFramework::IConnection,
                             public std::enable_shared_from_this<PeerConnection>,
                             Marlis::ClientTransport::ISessionOwner {
public:
    using IPEndPoint = Marlis::ClientTransport::IPEndPoint;
    using QueryId = Marlis::ClientTransport::QueryId;
    using Transmitter = std::function<void(ByteView packet, const IPEndPoint& to)>;

    // `wake` is called when Update() has something to do, other than to see whether some packet is due again.
    PeerConnection(
        const Marlis::ClientTransport::ConnectParams& session, const Clock& clock, Transmitter transmit,
        std::function<void()> wake = [] {});

    std::uint32_t SessionID() const { return m_sessionId; }
    const IPEndPoint& EndPoint() const { return m_endPoint; }
    // From the client's first packet until it falls silent, or has heard that the session ended.
    bool IsOpen() const { return m_state == State::Open; }
    bool IsClosed() const { return m_state == State::Closed; }
    // Whether the client has got all that was sent before the last Update().
    bool IsConfirmed() const { return m_session.Unconfirmed() == 0; }

    // Raises ArgumentError for more than 512 KB.
    void Send(std::uint16_t opcode, QueryId queryId, ByteView payload);
    void Send(const ServerFramework::AnyMessage& message, std::uint16_t opcode, QueryId queryId);
    template <ServerFramework::Message M>
    void Send(const M& message, QueryId queryId = {}) {
        Send(ServerFramework::AnyMessage::Borrowed(message), M::Opcode, queryId);
    }
    // The last word of the session.
    void EndSession(std::uint32_t flags = 0, std::optional<std::string> reason = {});
    // The session goes on in another instance, whose clock is offset by this.
    void Transfer(std::chrono::microseconds clockOffset);

    // ---- for clients and services ----
    void AddDispatcher(std::shared_ptr<ServerFramework::IDispatch> dispatch) override;
    void RemoveDispatcher(const ServerFramework::IDispatch& dispatch) override;
    ServerFramework::QueryContext CreateContext(bool requireQueryId) override;
    void Transmit(ServerFramework::IQueryContext& context, std::uint16_t opcode, ByteView payload) override;
    void TransmitAndUnlock(ServerFramework::IQueryContext& context, std::uint16_t opcode, ByteView payload,
                           ServerFramework::BufferHandle& handle) override;
    ServerFramework::BufferHandle LockSendBuffer() override;  // several may be lent at a time
    void UnlockSendBuffer(ServerFramework::BufferHandle& handle) noexcept override;

    // ---- for GamePeer ----
    // Takes a datagram in, which it decrypts in place. One that is not this client's changes nothing.
    void Receive(std::span<std::uint8_t> datagram, const IPEndPoint& from);
    // Gives the dispatchers what has come. Then sends: their answers, acknowledgements, and what was lost.
    void Update();
    void Close();

private:
    enum class State { Waiting, Open, Ending, Closed };
    struct Incoming {
        std::uint16_t opcode;
        QueryId queryId;
        std::string payload;
    };
    class Query;

    void Transmit(ByteView packet) override { m_transmit(packet, m_endPoint); }
    void Received(const Marlis::ClientTransport::ReceivedMessage& message) override;
    // Whoever asks faster than it takes the answers keeps its further messages for now.
    bool AcceptsMessages() const override { return m_incoming.size() < MostWaitingMessages; }

    static constexpr std::size_t MostWaitingMessages = 256;

    void Wake();
    void DispatchIncoming();
    void CloseWhenDone();

    const std::uint32_t m_sessionId;
    const Transmitter m_transmit;
    const std::function<void()> m_wake;
    IPEndPoint m_endPoint;  // of the client's newest packet: it may move
    Marlis::ClientTransport::ConnectionClock m_clock;
    Marlis::ClientTransport::Session m_session;
    MessagePacker m_packer;

    State m_state = State::Waiting;
    bool m_isAwake = false;
    std::int64_t m_lastReceived = 0;
    std::int64_t m_endsAt = 0;
    std::deque<Incoming> m_incoming;
    ServerFramework::ChainDispatcher m_dispatchers;
    std::uint32_t m_lastQuery = 0;
    std::vector<std::shared_ptr<void>> m_sendBuffers;  // those that nobody has on loan
};

}  // namespace Korrin::LocalServer
