// One end of a session: its eight channels, its keys and its clocks. No socket, no thread and no lock: datagrams are
// put in, and come out at the owner. The client and the local server are both made of it.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>

#include "Base/Bytes.h"
#include "ServerFramework/Base/MessageType.h"
#include "ServerFramework/ClientTransport/Channel.h"
#include "ServerFramework/ClientTransport/Frame.h"
#include "ServerFramework/ClientTransport/LargeMessage.h"
#include "ServerFramework/ClientTransport/TimeSync.h"

namespace Marlis::ClientTransport {

// A message on its way up. It borrows its payload.
struct ReceivedMessage {
    Semantic Channel = Semantic::FirstReliable;
    std::uint16_t Opcode = 0;
    ClientTransport::QueryId QueryId{};
    Korrin::ByteView Payload{};
    std::uint32_t FullSequence = 0;  // on an unreliable channel: the frame in which it was sent
};

// Calls from within a session. They may not call it back.
class ISessionOwner {
public:
    virtual void Transmit(Korrin::ByteView packet) = 0;
    // All messages but those that the session itself uses up: acknowledgements, clocks, chunks and bundles.
    virtual void Received(const ReceivedMessage& message) = 0;
    // One that was too long. Whoever asked this has to hear that there is no answer.
    virtual void Lost(QueryId) {}
    // While this is false, messages of reliable channels wait, most of them with the peer. Others are lost.
    virtual bool AcceptsMessages() const = 0;

protected:
    ~ISessionOwner() = default;
};

class Session final : IBLPConnection {
public:
    struct Secrets {
        std::uint32_t SessionID = 0;
        Korrin::ByteView ClientSecret{};  // 16 or 32 bytes each; any other length is an ArgumentError
        Korrin::ByteView ServerSecret{};
    };
    // Starts the clock anew. Clock and owner outlive the session.
    Session(ProtocolMode mode, const Secrets& secrets, ConnectionClock& clock, ISessionOwner& owner);

    // ---- receiving ----
    struct Genuine {
        ClientTransport::Channel* Channel;
        ReceivedPacket Packet;
    };
    // Decrypts a datagram in place. None when it does not come from the peer; nothing has changed then. Else give the
    // packet to Receive(): in between the owner can take note that the peer is there.
    std::optional<Genuine> Open(std::span<std::uint8_t> datagram);
    void Receive(const Genuine& packet) { packet.Channel->Receive(packet.Packet); }

    // ---- sending ----
    // False when the message does not fit into a packet.
    bool Send(std::uint16_t opcode, QueryId queryId, const ServerFramework::AnyMessage& message,
              const ServerFramework::IMessageCodec& codec, Semantic channel);
    bool Send(std::uint16_t opcode, ClientTransport::QueryId queryId, Korrin::ByteView payload, Semantic channel);
    template <ServerFramework::Message M>
    bool Send(const M& message, QueryId queryId = {}, Semantic channel = Semantic::FirstReliable) {
        return Send(M::Opcode, queryId, ServerFramework::AnyMessage::Borrowed(message),
                    *ServerFramework::TypeOf<M>()->codec, channel);
    }
    void Update();       // repeats what was lost and acknowledges; every round
    void AskForTime();   // when it is due; every round of the side that follows the other's clock
    void Acknowledge();  // at once, on every reliable channel

    // ---- state ----
    bool Broken() const;  // it can't go on
    std::size_t Unconfirmed() const;
    std::uint32_t SessionID() const { return m_context.SessionID; }
    const ClientTransport::RTT& RTT() const { return m_context.RTT; }
    std::uint32_t InstanceCounter() const { return m_context.InstanceCounter; }
    // The session goes on in another instance, whose clock is offset by this. A client does so when it is told.
    void Transfer(std::int64_t clockOffset);

private:
    void TransmitPacket(Korrin::ByteView packet) override { m_owner.Transmit(packet); }
    void DispatchReceived(Semantic channel, std::uint16_t opcode, ClientTransport::QueryId queryId,
                          Korrin::ByteView payload, std::uint32_t fullSequence) override;
    bool AcceptsMessages() const override { return m_owner.AcceptsMessages(); }

    void Dispatch(const ReceivedMessage& message);
    void DispatchNested(const ReceivedMessage& message);
    void SendTimeSync(const std::optional<TimeSyncMessage>& message);

    ISessionOwner& m_owner;
    ConnectionClock& m_clock;
    ChannelContext m_context;
    std::array<Channel, Semantic::Count> m_channels;
    std::array<LargeMessageReader, Semantic::Count> m_largeMessages;
    ClientTransport::TimeSync m_timeSync;
    int m_depth = 0;  // of messages inside messages
};

}  // namespace Marlis::ClientTransport
