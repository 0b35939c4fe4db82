#include "ServerFramework/ClientTransport/ClientSession.h"

#include <algorithm>
#include <exception>

#include "Base/Errors.h"
#include "Base/Text.h"
#include "ServerFramework/Base/Pack.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using Korrin::FormatText;
using ServerFramework::AnyMessage;
using ServerFramework::MessageType;

namespace {

// A round holds the lock that sending needs. So a flood of datagrams may not keep it for long. What came together with
// the last one is taken all the same.
constexpr int MaxDatagramsPerRound = 64;

constexpr std::size_t MinPacketSize = PacketLayout{ProtocolMode::Server, false}.EmptyPacket(false);

ServerFramework::OpcodeTable WithControlMessages(ServerFramework::OpcodeTable protocol) {
    for (const auto& [opcode, type] : protocol)
        if (opcode >= FirstControlOpcode)
            throw Korrin::ArgumentError(
                FormatText("Invalid protocol definition: Message {0} uses opcode from reserved space 0xff00..0xffff",
                           type->FullName()));
    protocol.insert(ControlMessageMetaData().begin(), ControlMessageMetaData().end());
    return protocol;
}

// None when the payload is no such message: what comes from outside never raises.
AnyMessage Extract(Korrin::ByteView payload, const MessageType* type) {
    try {
        AnyMessage message{type};
        if (type->codec->Decode(message, payload) >= 0) return message;
    } catch (const std::exception& error) {
        Log::Warning("Could not read a message of type {0}: {1}", type->FullName(), error.what());
    }
    return {type};
}

}  // namespace

ClientSession::ClientSession(const ServerFramework::OpcodeTable& protocol, int tickRate, int timeoutSeconds)
    : m_messageTypes(WithControlMessages(protocol)),
      m_timeout(std::int64_t{timeoutSeconds} * 1'000'000),
      m_clock(tickRate) {
    for (const auto& [opcode, type] : m_messageTypes)
        if (!m_opcodes.emplace(type, opcode).second)
            throw Korrin::ArgumentError(FormatText("Message {0} has more than one opcode", type->FullName()));
}

// ---- states ----

void ClientSession::Transition(ConnEvent event) {
    using enum ConnState;
    struct Row {
        ConnState from;
        ConnEvent event;
        ConnState to;
    };
    static constexpr Row rows[] = {
        {Created, ConnEvent::Connect, Connecting},
        {Connecting, ConnEvent::Timeout, TimedOut},
        {Connecting, ConnEvent::ReceiveFirst, Established},
        {Established, ConnEvent::Timeout, TimedOut},
        {Established, ConnEvent::SessionEnded, SessionEnded},
        {TimedOut, ConnEvent::Connect, Connecting},
        {SessionEnded, ConnEvent::Connect, Connecting},
    };
    const ConnState from = m_state;
    if (from == Established && event == ConnEvent::Connect) return m_session->Acknowledge();
    for (const Row& row : rows) {
        if (row.from != from || row.event != event) continue;
        if (row.to == TimedOut) Log::Warning("Connection timed out.");
        if (row.to == SessionEnded) Log::Info("Session ended.");
        m_state = row.to;
        m_stateChanges.push_back({from, row.to, event});
        return;
    }
    Log::Warning("RTC: Ignored event {0} in state {1}.", event, from);
}

void ClientSession::Fail() {
    if (m_state == ConnState::Created) Transition(ConnEvent::Connect);
    Transition(ConnEvent::Timeout);
}

void ClientSession::Check(const ConnectParams& connectParams) const {
    if (connectParams.ProtocolVersion != ProtocolVersion::V2)
        throw Korrin::ArgumentError("invalid protocol version", "connectParams");
    for (const std::string* key : {&connectParams.ClientSecret, &connectParams.ServerSecret})
        if (key->size() != 16 && key->size() != 32)
            throw Korrin::ArgumentError("A key has 16 or 32 bytes", "connectParams");
    const MessageType* handshake = connectParams.HandshakeMessage.type;
    if (handshake && !m_opcodes.contains(handshake))
        throw Korrin::ArgumentError(
            FormatText("No opcode defined for handshake-message of type {0}", handshake->FullName()));
}

void ClientSession::Connect(const ConnectParams& connectParams) {
    Log::Info("RTC: Connecting to {0}", connectParams.IPEndPoint);
    m_endPoint = connectParams.IPEndPoint;
    m_socket.Open(m_endPoint.Family());
    m_session.emplace(ProtocolMode::Client,
                      Session::Secrets{connectParams.SessionID, connectParams.ClientSecret, connectParams.ServerSecret},
                      m_clock, *this);
    m_lastReceived = m_clock.Now();
    Transition(ConnEvent::Connect);
    if (connectParams.HandshakeMessage.object) Send(connectParams.HandshakeMessage, {}, Semantic::FirstReliable);
}

void ClientSession::UpdateConnectionStatus() {
    if (!AreChannelsOpen()) return;
    if (m_session->Broken() || (ConnectionHasTimedOut() && !NoTimeout())) Transition(ConnEvent::Timeout);
}

// ---- the round ----

void ClientSession::ByteCounters::Count(Korrin::ByteView datagram) {
    constexpr std::int64_t carryingHeaders = 28, reliableHeaders = 20, unreliableHeaders = 12;
    if (datagram.size() < MinPacketSize) return;
    const Sequence word{ServerFramework::Pack::ReadUInt32(datagram)};
    const std::int64_t size = std::ssize(datagram);
    bytes += size + carryingHeaders;
    payloadBytes += std::max<std::int64_t>(size - (word.Id().IsReliable() ? reliableHeaders : unreliableHeaders), 0);
}

void ClientSession::Receive() {
    m_jobs.Flush();
    UpdateConnectionStatus();
    m_isRoundOpen = AreChannelsOpen();
    for (int i = 0; (i < MaxDatagramsPerRound || m_socket.HasRest()) && AreChannelsOpen(); ++i) {
        const auto datagram = m_socket.Receive();
        if (!datagram) return;
        m_counters.Count(datagram->bytes);
        const auto packet = m_session->Open(datagram->bytes);
        if (!packet) continue;
        if (packet->Packet.IsNew) m_lastReceived = m_clock.Now();
        if (m_state == ConnState::Connecting) Transition(ConnEvent::ReceiveFirst);
        m_session->Receive(*packet);
    }
}

void ClientSession::Maintain() {
    if (!m_isRoundOpen) return;
    m_session->Update();
    m_session->AskForTime();
}

void ClientSession::Received(const ReceivedMessage& message) {
    const auto entry = m_messageTypes.find(message.Opcode);
    if (entry == m_messageTypes.end()) {
        Log::Warning("Unrecognized opcode {0} from server. Old client?", message.Opcode);
        return Lost(message.QueryId);
    }

    DispatchJob job{.Message = Extract(message.Payload, entry->second), .QueryId = message.QueryId};
    ClientUtil::LogMessage(PacketEvent::Recv, message.FullSequence, message.Opcode, message.Channel, job.Message,
                           message.Payload.size());
    if (message.Opcode == SessionEndedMessage::Opcode) Transition(ConnEvent::SessionEnded);

    if (!job.Message.object) {
        Log::Error("Could not parse a message of type {0}", entry->second->FullName());
        return Lost(message.QueryId);
    }
    if (!message.Channel.IsReliable()) job.Frame = m_clock.MakeFrame(message.FullSequence);
    m_jobs.Put(std::move(job));
}

// Whoever asked has to hear that there is no answer. A push is only missed.
void ClientSession::Lost(QueryId queryId) {
    if (!queryId) return;
    const auto error = std::make_exception_ptr(Korrin::Failure("could not parse response"));
    m_jobs.Put({.Message = AnyMessage::Of(QueryAbortedMessage{error}), .QueryId = queryId});
}

// ---- sending ----

void ClientSession::Send(const AnyMessage& message, QueryId queryId, Semantic channel) {
    const auto entry = m_opcodes.find(message.type);
    if (entry == m_opcodes.end())
        return Log::Error("Trying to send message of type {0} but opcode not found",
                          message.type ? message.type->FullName() : "none");
    if (!m_session->Send(entry->second, queryId, message, *message.type->codec, channel))
        Log::Error("Message of type {0} would overflow buffer.", message.type->FullName());
}

}  // namespace Marlis::ClientTransport
