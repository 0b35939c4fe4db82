// The transport's own messages, with opcodes from 0xFF00 on. PROTOCOL.md shows their bytes.
//
// Acknowledgements, time synchronisation, chunks and bundles are used up by the transport. The others reach listeners
// like any message; the application listens to QueryAbortedMessage, the answer to a query that failed.
#pragma once
#include <cstdint>
#include <exception>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Base/Bytes.h"
#include "ServerFramework/Base/MessageCodecs.h"
#include "ServerFramework/Base/OpcodeTable.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

inline constexpr std::uint16_t FirstControlOpcode = 0xFF00;

// Declares what ErasedCodec needs of a message with bytes of its own.
#define MARLIS_CODER(MESSAGE)                                                               \
    struct Coder {                                                                          \
        static std::int64_t Encode(const MESSAGE& message, std::span<std::uint8_t> window); \
        static std::int64_t Decode(MESSAGE& result, Korrin::ByteView bytes);                \
        static std::int64_t Size(const MESSAGE& message);                                   \
    };                                                                                      \
    using Codec = ServerFramework::ErasedCodec<MESSAGE, Coder>;

// Says nothing but how far the sender has received, as every reliable packet does. Never delivered.
struct AckMessage {
    static constexpr std::uint16_t Opcode = 0xFF00;
    using Codec = ServerFramework::EmptyCodec<AckMessage>;
};

// Takes a number of its own, so that the acknowledgements after it have a new one to go with.
struct SequenceUpdateMessage {
    static constexpr std::uint16_t Opcode = 0xFF01;
    using Codec = ServerFramework::EmptyCodec<SequenceUpdateMessage>;
};

// A question for the peer's clock, or the answer to one.
struct TimeSyncMessage {
    static constexpr std::uint16_t Opcode = 0xFF02;
    std::int64_t sent_at = 0;                // the connection clock of the side that asks, in microseconds
    std::optional<std::int64_t> reply_at{};  // that of the side that answers
    MARLIS_CODER(TimeSyncMessage)
};

// One chunk of a message that is too large for a packet.
struct LargePacketMessage {
    static constexpr std::uint16_t Opcode = 0xFF03;
    std::uint32_t remaining = 0;                   // bytes of the whole message after this chunk; 31 bits
    std::optional<std::uint16_t> nested_opcode{};  // that of the whole message: the first chunk has it
    Korrin::ByteView nested_data{};                // borrowed
    MARLIS_CODER(LargePacketMessage)
};

// Several small messages in one packet.
struct MessageBundleMessage {
    static constexpr std::uint16_t Opcode = 0xFF04;
    struct BundledMessage {
        std::uint16_t opcode = 0;
        QueryId queryId{};
        Korrin::ByteView data{};  // borrowed; at most 32767 bytes
    };
    std::vector<BundledMessage> messages{};
    MARLIS_CODER(MessageBundleMessage)
};

// The server has moved the session to another instance.
struct TransferMessage {
    static constexpr std::uint16_t Opcode = 0xFF05;
    std::int64_t clock_offset = 0;  // by which the instance clock moves, in microseconds
    MARLIS_CODER(TransferMessage)
};

struct SessionEndedMessage {
    static constexpr std::uint16_t Opcode = 0xFF06;
    static constexpr std::uint32_t ShouldReconnectFlag = 0x80000000;
    std::uint32_t flags = 0;
    std::optional<std::string> reason_string{};
    MARLIS_CODER(SessionEndedMessage)
};

// The query that the packet names has failed.
struct QueryAbortedMessage {
    static constexpr std::uint16_t Opcode = 0xFF07;
    std::exception_ptr error{};  // none: the peer gives no reason
    MARLIS_CODER(QueryAbortedMessage)
};

// Nobody waits any more for the answer to the query that the packet names.
struct CancelQueryMessage {
    static constexpr std::uint16_t Opcode = 0xFF08;
    using Codec = ServerFramework::EmptyCodec<CancelQueryMessage>;
};

// The peer can't answer a message without a query id.
struct MissingQueryIdMessage {
    static constexpr std::uint16_t Opcode = 0xFF09;
    std::uint16_t opcode = 0;  // of the message concerned
    MARLIS_CODER(MissingQueryIdMessage)
};

// The peer has no use for the message.
struct NoServiceMessage {
    static constexpr std::uint16_t Opcode = 0xFF0A;
    std::uint16_t opcode = 0;  // of the message concerned
    MARLIS_CODER(NoServiceMessage)
};

#undef MARLIS_CODER

// All eleven by their opcode.
const ServerFramework::OpcodeTable& ControlMessageMetaData();

}  // namespace Marlis::ClientTransport
