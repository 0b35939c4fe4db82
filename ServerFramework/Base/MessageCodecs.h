// Codecs for the messages that are no Protocol Buffers. A message names its codec:
//
//     struct TimeSyncMessage {
//         static constexpr std::uint16_t Opcode = 0xFF02;
//         std::int64_t sent_at{};
//
//         struct Coder {
//             static std::int64_t Encode(const TimeSyncMessage& message, std::span<std::uint8_t> window);
//             static std::int64_t Decode(TimeSyncMessage& result, Korrin::ByteView bytes);
//             static std::int64_t Size(const TimeSyncMessage& message);
//         };
//         using Codec = ErasedCodec<TimeSyncMessage, Coder>;
//     };
//
// What the three functions promise stands with IMessageCodec.
#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>

#include "Base/Bytes.h"
#include "ServerFramework/Base/MessageType.h"

namespace ServerFramework {

// Gives the functions of a Coder, which know the type of the message, the face of any codec.
template <class M, class Coder>
class ErasedCodec final : public IMessageCodec {
public:
    std::int64_t Encode(const AnyMessage& message, std::span<std::uint8_t> window) const override {
        return Coder::Encode(Require<M>(message), window);
    }
    std::int64_t Decode(AnyMessage& result, Korrin::ByteView bytes) const override {
        auto message = result.As<M>() ? std::static_pointer_cast<M>(result.object) : std::make_shared<M>();
        const std::int64_t length = Coder::Decode(*message, bytes);
        if (length >= 0) result = {TypeOf<M>(), std::move(message)};
        return length;
    }
    std::int64_t Size(const AnyMessage& message) const override { return Coder::Size(Require<M>(message)); }
};

// For messages that say everything by their opcode. Reading ignores the bytes and always gives a new message.
template <class M>
class EmptyCodec final : public IMessageCodec {
public:
    std::int64_t Encode(const AnyMessage& message, std::span<std::uint8_t>) const override { return Size(message); }
    std::int64_t Decode(AnyMessage& result, Korrin::ByteView) const override {
        result = AnyMessage::Of(M{});
        return 0;
    }
    std::int64_t Size(const AnyMessage& message) const override {
        Require<M>(message);
        return 0;
    }
};

// Bytes that travel as they are. A decoded segment refers to the received bytes and lasts as long as they do.
struct ByteSegment {
    Korrin::ByteView bytes{};

    struct Coder {
        static std::int64_t Encode(const ByteSegment& message, std::span<std::uint8_t> window) {
            if (message.bytes.size() > window.size()) return -1;
            std::ranges::copy(message.bytes, window.begin());
            return Size(message);
        }
        static std::int64_t Decode(ByteSegment& result, Korrin::ByteView bytes) {
            result.bytes = bytes;
            return Size(result);
        }
        static std::int64_t Size(const ByteSegment& message) { return std::ssize(message.bytes); }
    };
    using Codec = ErasedCodec<ByteSegment, Coder>;
};
using ArraySegmentCodec = ByteSegment::Codec;

}  // namespace ServerFramework
