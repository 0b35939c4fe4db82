// One of the eight channels of a connection: a state machine without socket, thread or lock.
//
// A reliable channel numbers its messages from 1 on. It keeps each until the peer has acknowledged it, sends it again
// when that takes too long, and delivers what it receives once and in order. An unreliable channel stamps each message
// with the frame in which it is sent, and delivers whatever arrives, at once.
//
// Both ends of a connection use this class.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <optional>
#include <span>
#include <string>

#include "Base/Bytes.h"
#include "Base/Crypto.h"
#include "ServerFramework/Base/MessageType.h"
#include "ServerFramework/ClientTransport/Frame.h"
#include "ServerFramework/ClientTransport/MessageBuffer.h"
#include "ServerFramework/ClientTransport/Packet.h"
#include "ServerFramework/ClientTransport/RTT.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

// The connection as its channels see it.
class IBLPConnection {
public:
    virtual void TransmitPacket(Korrin::ByteView packet) = 0;
    // What it throws is logged; the message counts as delivered.
    virtual void DispatchReceived(Semantic channel, std::uint16_t opcode, QueryId queryId, Korrin::ByteView payload,
                                  std::uint32_t fullSequence) = 0;
    // False while nobody takes messages. A reliable channel then holds up to 32, and its peer keeps the others.
    virtual bool AcceptsMessages() const = 0;

protected:
    ~IBLPConnection() = default;
};

// Says what was wrong with packets, but at most once a second: anybody can send us garbage.
class RejectionLog {
public:
    bool IsDue(std::int64_t now);

private:
    std::int64_t m_next = 0;
    std::uint64_t m_silent = 0;  // rejections since the last one that was logged
};

// What the channels of a connection share.
struct ChannelContext {
    IBLPConnection& Connection;
    const ConnectionClock& Clock;
    ProtocolMode Mode;  // which end this is
    std::uint32_t SessionID;
    Korrin::ChaCha8 SendCrypto;
    Korrin::ChaCha8 RecvCrypto;
    std::uint32_t InstanceCounter = 0;  // how often the session has moved
    ClientTransport::RTT RTT{};
    MessageBufferPool Buffers{};
    RejectionLog Rejections{};
};

// A packet whose checksum holds. It borrows its bytes.
struct ReceivedPacket {
    std::uint32_t FullSequence = 0;
    std::uint64_t Order = 0;  // the peer sends the packets of a channel in this order
    // The newest so far. Any other may be an old one that somebody who listens on the way has sent again.
    bool IsNew = false;
    std::uint16_t Opcode = 0;
    ClientTransport::QueryId QueryId{};
    std::uint32_t ReceivePosition = 0;  // the peer's; reliable channels only
    std::uint32_t ReceiveWindow = 0;
    Korrin::ByteView Payload{};
};

class Channel {
public:
    Channel(Semantic id, ChannelContext& context);  // which outlives it

    Semantic Id() const { return m_id; }
    // It can't go on: a message was sent 256 times in vain, or the frame number jumped too far.
    bool Broken() const { return m_broken; }
    std::size_t Unconfirmed() const;  // messages that wait or are on their way
    // Goes on from this number in both directions, as if it were the newest one. Nothing may be on its way.
    void RestartAt(std::uint32_t fullSequence);

    // ---- sending ----
    // With 32 messages on their way a reliable channel keeps the next ones until there is room.
    void SendMessage(MessageBufferPool::Buffer buffer, const ServerFramework::AnyMessage& traced = {});
    // Delivers what had to wait, sends again what is overdue, and acknowledges what is owed. Every round.
    void Update();
    void SendAck();
    std::size_t MaxPayload(QueryId queryId) const { return m_sent.MaxPayload(queryId.has_value()); }

    // ---- receiving ----
    // Decrypts a packet in place. None when it is too short, too far from where the channel is, or not genuine; nothing
    // has changed then.
    std::optional<ReceivedPacket> Open(std::span<std::uint8_t> packet);
    void Receive(const ReceivedPacket& packet);

    // ---- how long to wait for an acknowledgement, in microseconds ----
    static std::int64_t RTO(const RTT& rtt);
    static std::int64_t Backoff(std::int64_t rto, int resends);

private:
    static constexpr std::uint32_t WindowSize = 32;
    using Buffer = MessageBufferPool::Buffer;
    struct Waiting {  // a message for which there is no room yet
        Buffer Message;
        ServerFramework::AnyMessage Traced;
    };
    struct Incoming {  // a message that came early, or that nobody takes yet
        std::uint16_t Opcode = 0;
        ClientTransport::QueryId QueryId{};
        std::string Payload{};
    };

    bool IsWindowFull() const { return m_sendState.Window & 1; }
    void SendReliable(Buffer buffer, const ServerFramework::AnyMessage& traced);
    void SendUnreliable(MessageBuffer& buffer, const ServerFramework::AnyMessage& traced);
    bool TakeFrameStamp(std::uint32_t frame);
    void TransmitFirst(MessageBuffer& buffer, const ServerFramework::AnyMessage& traced);
    void Transmit(const MessageBuffer& buffer);
    void Transmit(std::uint32_t fullSequence, std::uint32_t ackCounter, std::uint16_t opcode, QueryId queryId,
                  Korrin::ByteView payload);
    void ResendOverdue();
    void Resend(MessageBuffer& buffer);
    void DrainBacklog();

    void Acknowledge(const ReceivedPacket& packet);
    void DeliverHeld();
    std::uint32_t AdvanceReceived();  // gives the new number
    void ProcessRemoteAcks(std::uint32_t position, std::uint32_t window);
    void Deliver(std::uint32_t fullSequence, std::uint16_t opcode, QueryId queryId, Korrin::ByteView payload);
    std::uint64_t Nonce(Sequence word, std::uint32_t epoch) const;
    bool MayLog();  // of what others can cause again and again

    Buffer& Outgoing(std::uint32_t number) { return m_outgoing[number % WindowSize]; }

    const Semantic m_id;
    ChannelContext& m_context;
    const PacketLayout m_sent;
    const PacketLayout m_received;
    bool m_broken = false;
    bool m_needAck = false;  // an acknowledgement is owed

    // Reliable: the newest number given out, and how many acknowledgements and retransmissions have gone with it; bit i
    // of the window says that number newest - 31 + i is on its way. Unreliable: the newest frame stamp, and how many
    // other messages have it.
    State m_sendState;
    // Reliable: the newest number delivered; bit i of the window says that number delivered + 1 + i is held.
    // Unreliable: the newest frame stamp.
    State m_recvState;
    std::optional<std::uint64_t> m_newestReceived;  // the order of a packet

    std::array<Buffer, WindowSize> m_outgoing;    // number n is in place n % 32
    std::array<Incoming, WindowSize> m_incoming;  // likewise
    std::deque<Waiting> m_backlog;                // empty unless the window is full
};

}  // namespace Marlis::ClientTransport
