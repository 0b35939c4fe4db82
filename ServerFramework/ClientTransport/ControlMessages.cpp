#include "ServerFramework/ClientTransport/ControlMessages.h"

#include <algorithm>

#include "ServerFramework/Base/Exceptions.h"
#include "ServerFramework/Base/Pack.h"

namespace Marlis::ClientTransport {

namespace Pack = ServerFramework::Pack;
using Korrin::ByteView;
using Window = std::span<std::uint8_t>;

// ---- TimeSyncMessage ----

std::int64_t TimeSyncMessage::Coder::Encode(const TimeSyncMessage& message, Window window) {
    const std::int64_t size = Size(message);
    if (std::ssize(window) < size) return -1;
    Pack::WriteInt64(message.sent_at, window);
    if (message.reply_at) Pack::WriteInt64(*message.reply_at, window, 8);
    return size;
}
std::int64_t TimeSyncMessage::Coder::Decode(TimeSyncMessage& result, ByteView bytes) {
    if (bytes.size() != 8 && bytes.size() != 16) return -1;
    result.sent_at = Pack::ReadInt64(bytes);
    result.reply_at = bytes.size() == 16 ? std::optional(Pack::ReadInt64(bytes, 8)) : std::nullopt;
    return std::ssize(bytes);
}
std::int64_t TimeSyncMessage::Coder::Size(const TimeSyncMessage& message) { return message.reply_at ? 16 : 8; }

// ---- LargePacketMessage ----

static constexpr std::uint32_t FirstChunkBit = 0x80000000;

std::int64_t LargePacketMessage::Coder::Encode(const LargePacketMessage& message, Window window) {
    const std::int64_t size = Size(message);
    if (std::ssize(window) < size) return -1;
    Pack::WriteUInt32(message.remaining | (message.nested_opcode ? FirstChunkBit : 0), window);
    if (message.nested_opcode) Pack::WriteUInt16(*message.nested_opcode, window, 4);
    std::ranges::copy(message.nested_data, window.begin() + (message.nested_opcode ? 6 : 4));
    return size;
}
std::int64_t LargePacketMessage::Coder::Decode(LargePacketMessage& result, ByteView bytes) {
    if (bytes.size() < 4) return -1;
    const std::uint32_t head = Pack::ReadUInt32(bytes);
    const bool isFirst = head & FirstChunkBit;
    if (isFirst && bytes.size() < 6) return -1;
    result.remaining = head & ~FirstChunkBit;
    result.nested_opcode = isFirst ? std::optional(Pack::ReadUInt16(bytes, 4)) : std::nullopt;
    result.nested_data = bytes.subspan(isFirst ? 6 : 4);
    return std::ssize(bytes);
}
std::int64_t LargePacketMessage::Coder::Size(const LargePacketMessage& message) {
    return std::ssize(message.nested_data) + (message.nested_opcode ? 6 : 4);
}

// ---- MessageBundleMessage ----

static constexpr std::uint16_t QueryIdBit = 0x8000;

std::int64_t MessageBundleMessage::Coder::Encode(const MessageBundleMessage& message, Window window) {
    const std::int64_t size = Size(message);
    if (std::ssize(window) < size) return -1;
    for (const BundledMessage& entry : message.messages) {
        if (entry.data.size() >= QueryIdBit) return -1;
        Pack::WriteUInt16(entry.opcode, window);
        Pack::WriteUInt16(static_cast<std::uint16_t>(entry.data.size() | (entry.queryId ? QueryIdBit : 0)), window, 2);
        if (entry.queryId) Pack::WriteUInt32(*entry.queryId, window, 4);
        window = window.subspan(entry.queryId ? 8 : 4);
        std::ranges::copy(entry.data, window.begin());
        window = window.subspan(entry.data.size());
    }
    return size;
}
std::int64_t MessageBundleMessage::Coder::Decode(MessageBundleMessage& result, ByteView bytes) {
    result.messages.clear();
    for (ByteView rest = bytes; !rest.empty();) {
        if (rest.size() < 4) return -1;
        const std::uint16_t word = Pack::ReadUInt16(rest, 2);
        const std::size_t head = word & QueryIdBit ? 8 : 4;
        const std::size_t length = word & ~QueryIdBit;
        if (rest.size() < head + length) return -1;
        BundledMessage& entry = result.messages.emplace_back();
        entry.opcode = Pack::ReadUInt16(rest);
        if (word & QueryIdBit) entry.queryId = Pack::ReadUInt32(rest, 4);
        entry.data = rest.subspan(head, length);
        rest = rest.subspan(head + length);
    }
    return std::ssize(bytes);
}
std::int64_t MessageBundleMessage::Coder::Size(const MessageBundleMessage& message) {
    std::int64_t size = 0;
    for (const BundledMessage& entry : message.messages) size += std::ssize(entry.data) + (entry.queryId ? 8 : 4);
    return size;
}

// ---- TransferMessage ----

std::int64_t TransferMessage::Coder::Encode(const TransferMessage& message, Window window) {
    if (window.size() < 8) return -1;
    Pack::WriteInt64(message.clock_offset, window);
    return 8;
}
std::int64_t TransferMessage::Coder::Decode(TransferMessage& result, ByteView bytes) {
    if (bytes.size() < 8) return -1;
    result.clock_offset = Pack::ReadInt64(bytes);
    return 8;
}
std::int64_t TransferMessage::Coder::Size(const TransferMessage&) { return 8; }

// ---- SessionEndedMessage ----

std::int64_t SessionEndedMessage::Coder::Encode(const SessionEndedMessage& message, Window window) {
    const std::int64_t size = Size(message);
    if (std::ssize(window) < size) return -1;
    Pack::WriteUInt32(message.flags, window);
    if (!message.reason_string) return size;
    if (message.reason_string->size() > 0xFFFF) return -1;
    Pack::WriteUInt16(static_cast<std::uint16_t>(message.reason_string->size()), window, 4);
    std::ranges::copy(*message.reason_string, window.begin() + 6);
    return size;
}
std::int64_t SessionEndedMessage::Coder::Decode(SessionEndedMessage& result, ByteView bytes) {
    if (bytes.size() < 4) return -1;
    if (bytes.size() == 4) {
        result = {Pack::ReadUInt32(bytes)};
        return 4;
    }
    if (bytes.size() < 6) return -1;
    const std::size_t length = Pack::ReadUInt16(bytes, 4);
    if (bytes.size() < length + 6) return -1;
    result = {Pack::ReadUInt32(bytes), ServerFramework::ToArray(bytes.subspan(6, length))};
    return static_cast<std::int64_t>(length) + 6;
}
std::int64_t SessionEndedMessage::Coder::Size(const SessionEndedMessage& message) {
    return message.reason_string ? std::ssize(*message.reason_string) + 6 : 4;
}

// ---- QueryAbortedMessage ----

// The bytes of the error; none when one of its texts is too long.
static std::optional<std::string> Written(const QueryAbortedMessage& message) {
    std::string bytes;
    if (message.error && !ServerFramework::ExceptionCodec::Write(bytes, message.error)) return std::nullopt;
    return bytes;
}
std::int64_t QueryAbortedMessage::Coder::Encode(const QueryAbortedMessage& message, Window window) {
    const auto bytes = Written(message);
    if (!bytes || bytes->size() > window.size()) return -1;
    std::ranges::copy(*bytes, window.begin());
    return std::ssize(*bytes);
}
std::int64_t QueryAbortedMessage::Coder::Decode(QueryAbortedMessage& result, ByteView bytes) {
    return ServerFramework::ExceptionCodec::Read(bytes, result.error) ? std::ssize(bytes) : -1;
}
std::int64_t QueryAbortedMessage::Coder::Size(const QueryAbortedMessage& message) {
    const auto bytes = Written(message);
    return bytes ? std::ssize(*bytes) : -1;
}

// ---- MissingQueryIdMessage, NoServiceMessage ----

static std::int64_t EncodeOpcode(std::uint16_t opcode, Window window) {
    if (window.size() < 2) return -1;
    Pack::WriteUInt16(opcode, window);
    return 2;
}
static std::int64_t DecodeOpcode(std::uint16_t& opcode, ByteView bytes) {
    if (bytes.size() != 2) return -1;
    opcode = Pack::ReadUInt16(bytes);
    return 2;
}
std::int64_t MissingQueryIdMessage::Coder::Encode(const MissingQueryIdMessage& message, Window window) {
    return EncodeOpcode(message.opcode, window);
}
std::int64_t MissingQueryIdMessage::Coder::Decode(MissingQueryIdMessage& result, ByteView bytes) {
    return DecodeOpcode(result.opcode, bytes);
}
std::int64_t MissingQueryIdMessage::Coder::Size(const MissingQueryIdMessage&) { return 2; }
std::int64_t NoServiceMessage::Coder::Encode(const NoServiceMessage& message, Window window) {
    return EncodeOpcode(message.opcode, window);
}
std::int64_t NoServiceMessage::Coder::Decode(NoServiceMessage& result, ByteView bytes) {
    return DecodeOpcode(result.opcode, bytes);
}
std::int64_t NoServiceMessage::Coder::Size(const NoServiceMessage&) { return 2; }

// ---- the table ----

const ServerFramework::OpcodeTable& ControlMessageMetaData() {
    static const ServerFramework::OpcodeTable table = ServerFramework::CreateProtocol(
        ServerFramework::rowsOf<AckMessage, SequenceUpdateMessage, TimeSyncMessage, LargePacketMessage,
                                MessageBundleMessage, TransferMessage, SessionEndedMessage, QueryAbortedMessage,
                                CancelQueryMessage, MissingQueryIdMessage, NoServiceMessage>);
    return table;
}

}  // namespace Marlis::ClientTransport
