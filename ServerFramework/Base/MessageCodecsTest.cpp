/*
 * Exercises codecs through the row that TypeOf gives for each message, so calls go through
 * IMessageCodec and not straight to a Coder. One message has a Coder with an optional tail, one
 * consists of its opcode alone, and one carries raw bytes. The cases pin down when Decode fills
 * the message in the result, when it puts a new one there, and when a failure leaves the result
 * alone.
 */
#include "ServerFramework/Base/MessageCodecs.h"

#include "Base/Errors.h"
#include "ServerFramework/Base/Pack.h"

namespace ServerFramework::Sample {

struct Pause {
    static constexpr std::uint16_t Opcode = 0xFF20;
    using Codec = EmptyCodec<Pause>;
    int frames = 5;
};

// Two numbers, of which the second may be missing.
struct Clocks {
    std::uint32_t sent{}, answered{};

    struct Coder {
        static std::int64_t Encode(const Clocks& message, std::span<std::uint8_t> window) {
            if (window.size() < 8) return -1;
            Pack::WriteUInt32(message.sent, window);
            Pack::WriteUInt32(message.answered, window, 4);
            return 8;
        }
        static std::int64_t Decode(Clocks& result, Korrin::ByteView bytes) {
            // Four bytes are enough for `sent`; without the other four, `answered` keeps what it
            // held. So 3 bytes give -1 and 4 bytes give 4.
            if (bytes.size() < 4) return -1;
            result.sent = Pack::ReadUInt32(bytes);
            if (bytes.size() >= 8) result.answered = Pack::ReadUInt32(bytes, 4);
            return std::ssize(bytes);
        }
        static std::int64_t Size(const Clocks&) { return 8; }
    };
    using Codec = ErasedCodec<Clocks, Coder>;
};

TEST(ErasedCodec, GivesACoderTheFaceOfAnyCodec) {
    const IMessageCodec& codec = *TypeOf<Clocks>()->codec;
    std::array<std::uint8_t, 9> window{};
    const auto message = AnyMessage::Of(Clocks{.sent = 0x01020304, .answered = 9});
    EXPECT_EQ(codec.Size(message), 8);
    EXPECT_EQ(codec.Encode(message, std::span(window).first(7)), -1);
    EXPECT_EQ(codec.Encode(message, window), 8);
    // Numbers lie lowest byte first, and the ninth byte is still 0 because Encode writes just 8.
    EXPECT_EQ(window, (std::array<std::uint8_t, 9>{4, 3, 2, 1, 9, 0, 0, 0, 0}));
    EXPECT_THROW(codec.Encode(AnyMessage::Of(Pause{}), window), Korrin::ArgumentError);
    EXPECT_THROW(codec.Size({}), Korrin::ArgumentError);

    auto filled = AnyMessage::Of(Clocks{.answered = 7});
    EXPECT_EQ(codec.Decode(filled, Korrin::ByteView(window).first(4)), 4);
    EXPECT_EQ(filled.As<Clocks>()->sent, 0x01020304u);
    EXPECT_EQ(filled.As<Clocks>()->answered, 7u);

    // The result holds another type, so Decode reads into a new Clocks and assigns it only on
    // success. That is why `answered` ends as 0 here, while above it kept its 7.
    auto replaced = AnyMessage::Of(Pause{});
    EXPECT_EQ(codec.Decode(replaced, Korrin::ByteView(window).first(3)), -1);
    EXPECT_TRUE(replaced.As<Pause>()) << "replaced by half a message";
    EXPECT_EQ(codec.Decode(replaced, Korrin::ByteView(window).first(4)), 4);
    EXPECT_EQ(replaced.As<Clocks>()->answered, 0u);
}

TEST(EmptyCodec, WritesNothingAndReadsANewMessage) {
    const IMessageCodec& codec = *TypeOf<Pause>()->codec;
    const auto message = AnyMessage::Of(Pause{.frames = 1});
    EXPECT_EQ(codec.Size(message), 0);
    EXPECT_EQ(codec.Encode(message, {}), 0);

    // The copy shares its object with `message`. Decode must therefore put a new object into
    // `result`; resetting the shared one would turn the 1 in `message` into 5.
    auto result = message;
    EXPECT_EQ(codec.Decode(result, std::string_view("ignored")), 0);
    EXPECT_EQ(result.As<Pause>()->frames, 5);
    EXPECT_EQ(message.As<Pause>()->frames, 1) << "filled the message that was handed in";
}

TEST(ArraySegmentCodec, ReadsWithoutCopying) {
    const IMessageCodec& codec = *TypeOf<ByteSegment>()->codec;
    const std::string bytes = "abc";
    AnyMessage message;
    EXPECT_EQ(codec.Decode(message, bytes), 3);
    // The same address proves that the segment is a view, so `bytes` has to outlive the decoded
    // message.
    EXPECT_EQ(message.As<ByteSegment>()->bytes.Text().data(), bytes.data());

    std::array<std::uint8_t, 4> window{};
    EXPECT_EQ(codec.Encode(message, std::span(window).first(2)), -1);
    EXPECT_EQ(codec.Encode(message, window), 3);
    EXPECT_EQ(window, (std::array<std::uint8_t, 4>{'a', 'b', 'c', 0}));
}

}  // namespace ServerFramework::Sample
