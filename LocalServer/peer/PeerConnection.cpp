#include "LocalServer/peer/PeerConnection.h"

#include <utility>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/LargeMessage.h"

namespace Korrin::LocalServer {

using namespace Marlis::ClientTransport;
using ServerFramework::AnyMessage;
using ServerFramework::BufferHandle;
using ServerFramework::IQueryContext;
using ServerFramework::QueryID32;
using ServerFramework::QueryID64;

static constexpr std::int64_t Second = 1'000'000;
static constexpr std::int64_t SilenceLimit = 15 * Second;
static constexpr std::int64_t FarewellLimit = Second;
// Packets under way. Beyond the first limit a client is answered nothing more until it has taken some, beyond the
// second it is given up.
static constexpr std::size_t EnoughUnconfirmed = 1024, TooManyUnconfirmed = 16 * 1024;

// Keeps its connection, so that a late answer finds one, be it closed.
class PeerConnection::Query final : public IQueryContext {
public:
    Query(std::shared_ptr<PeerConnection> connection, PeerConnection::QueryId id)
        : m_connection(std::move(connection)), m_id(id) {}

    PeerConnection::QueryId Id() const { return m_id; }
    std::uint64_t ConnectionId() const override { return m_connection->SessionID(); }
    std::optional<QueryID64> TryGetQueryId() const override {
        return m_id ? std::optional(QueryID64{*m_id}) : std::nullopt;
    }

    void Reply(std::uint16_t opcode, ByteView payload) override { m_connection->Send(opcode, m_id, payload); }
    void ReplyAndUnlockSendBuffer(std::uint16_t opcode, ByteView payload, BufferHandle& handle) override {
        m_connection->TransmitAndUnlock(*this, opcode, payload, handle);
    }
    // The protocol has no word for these two: the client expects none.
    void ReplySuccess() override {}
    void ReplyDuplicateQueryId() override {}
    void ReplyAbort(const std::exception_ptr& error) override {
        try {
            m_connection->Send(QueryAbortedMessage{error}, m_id);
        } catch (const ArgumentError&) {
            m_connection->Send(QueryAbortedMessage(), m_id);  // the error has too much to say
        }
    }
    void ReplyNoService(std::uint16_t opcode) override { m_connection->Send(NoServiceMessage{opcode}, m_id); }
    void ReplyMissingQueryId(std::uint16_t opcode) override { m_connection->Send(MissingQueryIdMessage{opcode}, m_id); }

    bool IsCancelOpcode(std::uint16_t opcode) const override { return opcode == CancelQueryMessage::Opcode; }
    bool IsAbortOpcode(std::uint16_t opcode) const override { return opcode == QueryAbortedMessage::Opcode; }
    void SendCancel() override { m_connection->Send(CancelQueryMessage{}, m_id); }

    BufferHandle LockSendBuffer() override { return m_connection->LockSendBuffer(); }
    void UnlockSendBuffer(BufferHandle& handle) noexcept override { m_connection->UnlockSendBuffer(handle); }

private:
    const std::shared_ptr<PeerConnection> m_connection;
    const PeerConnection::QueryId m_id;
};

PeerConnection::PeerConnection(const ConnectParams& session, const Clock& clock, Transmitter transmit,
                               std::function<void()> wake)
    : m_sessionId(session.SessionID),
      m_transmit(std::move(transmit)),
      m_wake(std::move(wake)),
      m_clock(30, clock),
      m_session(ProtocolMode::Server, {session.SessionID, session.ClientSecret, session.ServerSecret}, m_clock, *this),
      m_packer([this](std::uint16_t opcode, QueryId queryId, ByteView payload) {
          m_session.Send(opcode, queryId, payload, Semantic::FirstReliable);
      }) {}

// ---- sending ----

void PeerConnection::Send(std::uint16_t opcode, QueryId queryId, ByteView payload) {
    if (m_state != State::Open) return;
    m_packer.Add(opcode, queryId, payload);
    Wake();
}
void PeerConnection::Send(const AnyMessage& message, std::uint16_t opcode, QueryId queryId) {
    BufferHandle handle = LockSendBuffer();
    const std::int64_t length = message.type->codec->Encode(message, handle.buffer);
    if (length < 0) throw ArgumentError("A message has at most 512 KB", "message");
    Send(opcode, queryId, handle.buffer.first(static_cast<std::size_t>(length)));
}
void PeerConnection::EndSession(std::uint32_t flags, std::optional<std::string> reason) {
    Send(SessionEndedMessage{flags, std::move(reason)});
    if (m_state != State::Open) return;
    m_state = State::Ending;
    m_endsAt = m_clock.Now() + FarewellLimit;
}
void PeerConnection::Transfer(std::chrono::microseconds clockOffset) {
    Send(TransferMessage{clockOffset.count()});
    m_session.Transfer(clockOffset.count());
}

// ---- for clients and services ----

void PeerConnection::AddDispatcher(std::shared_ptr<ServerFramework::IDispatch> dispatch) {
    m_dispatchers.Add(std::move(dispatch));
}
void PeerConnection::RemoveDispatcher(const ServerFramework::IDispatch& dispatch) { m_dispatchers.Remove(dispatch); }

ServerFramework::QueryContext PeerConnection::CreateContext(bool requireQueryId) {
    QueryId id;
    if (requireQueryId) id = ++m_lastQuery | QueryID32::EntityMask;
    return std::make_shared<Query>(shared_from_this(), id);
}
void PeerConnection::Transmit(IQueryContext& context, std::uint16_t opcode, ByteView payload) {
    Send(opcode, static_cast<Query&>(context).Id(), payload);
}
void PeerConnection::TransmitAndUnlock(IQueryContext& context, std::uint16_t opcode, ByteView payload,
                                       BufferHandle& handle) {
    Transmit(context, opcode, payload);
    UnlockSendBuffer(handle);
}

BufferHandle PeerConnection::LockSendBuffer() {
    using Buffer = std::array<std::uint8_t, LARGE_PACKET_MAX_SIZE>;
    if (m_sendBuffers.empty()) m_sendBuffers.push_back(std::make_shared_for_overwrite<Buffer>());
    std::shared_ptr<void> buffer = std::move(m_sendBuffers.back());
    m_sendBuffers.pop_back();
    return {*static_cast<Buffer*>(buffer.get()), this, buffer};
}
void PeerConnection::UnlockSendBuffer(BufferHandle& handle) noexcept {
    m_sendBuffers.push_back(std::move(handle.context));
    handle.Consume();
}

void PeerConnection::Wake() {
    if (!std::exchange(m_isAwake, true)) m_wake();
}

// ---- receiving ----

void PeerConnection::Receive(std::span<std::uint8_t> datagram, const IPEndPoint& from) {
    if (m_state == State::Closed) return;
    const auto packet = m_session.Open(datagram);
    if (!packet) return;
    if (m_state == State::Waiting) {
        m_state = State::Open;
        m_clock.Restart();
    }
    Wake();
    if (packet->Packet.IsNew) {
        m_endPoint = from;
        m_lastReceived = m_clock.Now();
    }
    m_session.Receive(*packet);
}

void PeerConnection::Received(const ReceivedMessage& message) {
    if (message.Opcode < FirstControlOpcode || message.Opcode == CancelQueryMessage::Opcode)
        m_incoming.push_back({message.Opcode, message.QueryId, std::string(message.Payload.Text())});
}

void PeerConnection::Update() {
    if (m_state == State::Waiting || m_state == State::Closed) return;
    DispatchIncoming();
    Guarded("a dispatcher", [this] { m_dispatchers.Update(); });
    m_packer.Flush();
    m_session.Update();
    m_isAwake = false;
    CloseWhenDone();
}

// Once the session has ended, nobody would get the answers.
void PeerConnection::DispatchIncoming() {
    while (m_state == State::Open && !m_incoming.empty() && m_session.Unconfirmed() < EnoughUnconfirmed) {
        const Incoming message = std::move(m_incoming.front());
        m_incoming.pop_front();
        const auto context = std::make_shared<Query>(shared_from_this(), message.queryId);
        Guarded("a dispatcher", [&] {
            if (m_dispatchers.Dispatch(context, message.opcode, message.payload) ==
                ServerFramework::DispatchResult::Dispatched)
                return;
            if (message.opcode == CancelQueryMessage::Opcode) return;  // the answer was faster
            Log(LogLevel::Warning, "Nobody takes messages with opcode {0}", message.opcode);
            if (message.queryId) context->ReplyNoService(message.opcode);
        });
    }
}

void PeerConnection::CloseWhenDone() {
    const std::int64_t now = m_clock.Now();
    const bool isSilent = now - m_lastReceived > SilenceLimit;
    const bool hasSaidFarewell = m_state == State::Ending && (now > m_endsAt || m_session.Unconfirmed() == 0);
    const bool takesNothing = m_session.Unconfirmed() > TooManyUnconfirmed;
    if (isSilent || hasSaidFarewell || takesNothing || m_session.Broken()) Close();
}

void PeerConnection::Close() {
    m_state = State::Closed;
    Wake();
    m_incoming.clear();
    m_dispatchers = ServerFramework::ChainDispatcher();  // queries that they are still at work on keep this connection
}

}  // namespace Korrin::LocalServer
