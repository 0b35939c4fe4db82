/*
 * Runs one end of a session on top of its eight channels. Open() finds a datagram's channel and
 * has it decrypted, Receive() passes the packet on to that channel, and messages come back through
 * DispatchReceived(). Control messages are used up here, chunks and bundles are unpacked and
 * dispatched again, and the rest goes to the owner. Sending encodes a message into a pooled buffer
 * and hands that to the channel. The channels share one context with clock, keys and buffers.
 */
#include "ServerFramework/ClientTransport/Session.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "ServerFramework/Base/Pack.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using Korrin::ByteView;
using ServerFramework::AnyMessage;

namespace {

// A bundle may hold a chunk, whose message may be a bundle. No honest peer goes further.
constexpr int MaxDepth = 4;

// Builds the channels in the order of their ids, so that an id is also an index; Open() and Send()
// rely on that.
template <std::size_t... Id>
std::array<Channel, sizeof...(Id)> MakeChannels(ChannelContext& context, std::index_sequence<Id...>) {
    return {Channel(Semantic(Id), context)...};
}

// Lets the initializer list restart the clock before the channels and the time sync are built on
// it.
ConnectionClock& Restarted(ConnectionClock& clock) {
    clock.Restart();
    return clock;
}

// For what goes no further than the session. None when the payload is no such message.
template <class M>
std::optional<M> Read(const ReceivedMessage& from) {
    M message;
    if (M::Coder::Decode(message, from.Payload) < 0) return std::nullopt;
    ClientUtil::LogMessage(PacketEvent::Recv, from.FullSequence, from.Opcode, from.Channel,
                           AnyMessage::Borrowed(message), from.Payload.size());
    return message;
}

}  // namespace

// The secrets swap places with the mode, so that what one end encrypts the other can decrypt. The
// context has to be declared before the channels and the time sync, which are built from it.
Session::Session(ProtocolMode mode, const Secrets& secrets, ConnectionClock& clock, ISessionOwner& owner)
    : m_owner(owner),
      m_clock(Restarted(clock)),
      m_context{
          .Connection = *this,
          .Clock = clock,
          .Mode = mode,
          .SessionID = secrets.SessionID,
          .SendCrypto = Korrin::ChaCha8(mode == ProtocolMode::Client ? secrets.ClientSecret : secrets.ServerSecret),
          .RecvCrypto = Korrin::ChaCha8(mode == ProtocolMode::Client ? secrets.ServerSecret : secrets.ClientSecret)},
      m_channels(MakeChannels(m_context, std::make_index_sequence<Semantic::Count>())),
      m_timeSync(clock, m_context.RTT) {}

// ---- receiving ----

std::optional<Session::Genuine> Session::Open(std::span<std::uint8_t> datagram) {
    // The smallest packet is an unreliable one without a query id: 10 bytes from a server, 14 from
    // a client. Checking this first keeps the read of the sequence word inside the datagram.
    const PacketLayout smallest{m_context.Mode == ProtocolMode::Client ? ProtocolMode::Server : ProtocolMode::Client,
                                false};
    if (datagram.size() < smallest.EmptyPacket(false) || datagram.size() > MESSAGE_BUFFER_SIZE) return std::nullopt;
    // The word isn't verified yet, but its three channel bits can only give 0 to 7, so the index
    // stays in range.
    const Sequence word{ServerFramework::Pack::ReadUInt32(datagram, smallest.Sequence())};
    Channel& channel = m_channels[word.Id().ID];
    const auto packet = channel.Open(datagram);
    return packet ? std::optional(Genuine{&channel, *packet}) : std::nullopt;
}

void Session::DispatchReceived(Semantic channel, std::uint16_t opcode, QueryId queryId, ByteView payload,
                               std::uint32_t fullSequence) {
    m_depth = 0;
    Dispatch({channel, opcode, queryId, payload, fullSequence});
}

void Session::Dispatch(const ReceivedMessage& message) {
    switch (message.Opcode) {
        case TimeSyncMessage::Opcode:
            if (const auto time = Read<TimeSyncMessage>(message)) SendTimeSync(m_timeSync.Handle(*time));
            return;
        case LargePacketMessage::Opcode:
            if (const auto chunk = Read<LargePacketMessage>(message))
                if (const auto whole = m_largeMessages[message.Channel.ID].Add(*chunk, message.QueryId)) {
                    if (whole->IsTooLong) return m_owner.Lost(whole->QueryId);
                    DispatchNested({message.Channel, whole->Opcode, whole->QueryId, whole->Data, message.FullSequence});
                }
            return;
        case MessageBundleMessage::Opcode:
            if (const auto bundle = Read<MessageBundleMessage>(message))
                for (const auto& entry : bundle->messages)
                    DispatchNested({message.Channel, entry.opcode, entry.queryId, entry.data, message.FullSequence});
            return;
        case TransferMessage::Opcode: {
            TransferMessage transfer;
            if (TransferMessage::Coder::Decode(transfer, message.Payload) < 0) return;
            // Done before the owner hears of it, so that it finds the session already moved.
            Transfer(transfer.clock_offset);
            break;
        }
        default:
            break;
    }
    m_owner.Received(message);
}

void Session::DispatchNested(const ReceivedMessage& message) {
    // Four levels below the outermost message are dispatched and a fifth is dropped; its container
    // goes on with the next entry.
    if (m_depth == MaxDepth) {
        Log::Error("A message is nested too deeply in others");
        return;
    }
    ++m_depth;
    Dispatch(message);
    --m_depth;
}

void Session::Transfer(std::int64_t clockOffset) {
    // The clock moves first, because the frame read below has to be the new instance's. Unreliable
    // channels number by frame and restart there; reliable ones number messages and carry on.
    m_clock.MoveInstance(clockOffset);
    ++m_context.InstanceCounter;
    const std::uint32_t frame = m_clock.FrameId();
    for (Channel& channel : m_channels)
        if (!channel.Id().IsReliable()) channel.RestartAt(frame);
}

// ---- sending ----

bool Session::Send(std::uint16_t opcode, QueryId queryId, const AnyMessage& message,
                   const ServerFramework::IMessageCodec& codec, Semantic channel) {
    Channel& to = m_channels[channel.ID];
    auto buffer = m_context.Buffers.Alloc(opcode, queryId);
    // The codec gets only the room that the packet leaves for a payload. A negative length means
    // failure, and the channel then never hears of the message.
    const std::int64_t length = codec.Encode(message, std::span(buffer->Data).first(to.MaxPayload(queryId)));
    if (length < 0) return false;
    buffer->Length = static_cast<std::size_t>(length);
    to.SendMessage(std::move(buffer), message);
    return true;
}

bool Session::Send(std::uint16_t opcode, QueryId queryId, ByteView payload, Semantic channel) {
    static constexpr ServerFramework::ArraySegmentCodec codec;
    const ServerFramework::ByteSegment message{payload};
    return Send(opcode, queryId, AnyMessage::Borrowed(message), codec, channel);
}

void Session::SendTimeSync(const std::optional<TimeSyncMessage>& message) {
    if (message) Send(*message, {}, Semantic::FirstUnreliable);
}

void Session::Update() {
    for (Channel& channel : m_channels) channel.Update();
}
void Session::AskForTime() { SendTimeSync(m_timeSync.Update()); }
void Session::Acknowledge() {
    for (Channel& channel : m_channels)
        if (channel.Id().IsReliable()) channel.SendAck();
}

// ---- state ----

bool Session::Broken() const {
    return std::ranges::any_of(m_channels, [](const Channel& channel) { return channel.Broken(); });
}
std::size_t Session::Unconfirmed() const {
    return std::accumulate(m_channels.begin(), m_channels.end(), std::size_t{0},
                           [](std::size_t sum, const Channel& channel) { return sum + channel.Unconfirmed(); });
}

}  // namespace Marlis::ClientTransport
