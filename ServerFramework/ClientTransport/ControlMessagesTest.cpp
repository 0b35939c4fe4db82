/*
 * Checks the codecs of the control messages against bytes written out by hand, in both directions,
 * and hands them bytes they must refuse. Each message or type sits type-erased in a table, so that
 * one loop can drive every codec through the type's codec pointer. Encode and Decode answer with
 * the number of bytes, or with -1 when they refuse.
 */
#include "ServerFramework/ClientTransport/ControlMessages.h"

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using ServerFramework::AnyMessage;
using ServerFramework::TypeOf;

static std::string Bytes(std::string_view hex) {
    std::string bytes;
    for (std::size_t i = 0; i < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

TEST(ControlMessages, HaveTheirBytes) {
    struct Case {
        AnyMessage message;
        std::string hex;
    };
    // Numbers are little-endian. The top bit of a LargePacketMessage's first word says that an
    // opcode follows: 1500 is 0x5dc, so with an opcode it becomes dc050080, while 500 without one
    // is f4010000. A bundled message marks its query id in the same way in a 16-bit length: one
    // byte of data with query id 9 has the length 0180. An empty reason still writes its length
    // 0000, which keeps it apart from no reason at all.
    const Case cases[] = {
        {AnyMessage::Of(AckMessage{}), ""},
        {AnyMessage::Of(SequenceUpdateMessage{}), ""},
        {AnyMessage::Of(TimeSyncMessage{50000}), "50c3000000000000"},
        {AnyMessage::Of(TimeSyncMessage{50000, -2}), "50c3000000000000feffffffffffffff"},
        {AnyMessage::Of(LargePacketMessage{1500, 0x1234, "ab"}), "dc05008034126162"},
        {AnyMessage::Of(LargePacketMessage{500, {}, "ab"}), "f40100006162"},
        {AnyMessage::Of(LargePacketMessage{0, 1, {}}), "000000800100"},
        {AnyMessage::Of(MessageBundleMessage{{{1, {}, "abc"}, {2, 9, "d"}, {3, {}, {}}}}),
         "01000300616263"
         "0200018009000000"
         "64"
         "03000000"},
        {AnyMessage::Of(TransferMessage{-1}), "ffffffffffffffff"},
        {AnyMessage::Of(SessionEndedMessage{SessionEndedMessage::ShouldReconnectFlag}), "00000080"},
        {AnyMessage::Of(SessionEndedMessage{1, "ü"}), "010000000200c3bc"},
        {AnyMessage::Of(SessionEndedMessage{1, ""}), "010000000000"},
        {AnyMessage::Of(QueryAbortedMessage{}), ""},
        {AnyMessage::Of(CancelQueryMessage{}), ""},
        {AnyMessage::Of(MissingQueryIdMessage{0x1234}), "3412"},
        {AnyMessage::Of(NoServiceMessage{0x1234}), "3412"},
    };
    for (const auto& [message, hex] : cases) {
        const std::string name = message.type->FullName();
        const auto& codec = *message.type->codec;
        std::vector<std::uint8_t> window(hex.size() / 2);
        EXPECT_EQ(codec.Size(message), std::ssize(window)) << name;
        EXPECT_EQ(codec.Encode(message, window), std::ssize(window)) << name;
        EXPECT_EQ(ToHexString(window), hex) << name;
        // An empty window has no byte to give up, and subspan(1) of it would be undefined.
        if (!hex.empty()) {
            EXPECT_EQ(codec.Encode(message, std::span(window).subspan(1)), -1) << name;
        }

        // What is decoded may borrow from window, which therefore has to stay unchanged until the
        // second encoding. The messages have no equality operator, so equal bytes show that
        // nothing was lost.
        AnyMessage read{message.type};
        ASSERT_EQ(codec.Decode(read, window), std::ssize(window)) << name;
        std::vector<std::uint8_t> again(window.size());
        codec.Encode(read, again);
        EXPECT_EQ(again, window) << name;
    }
}

TEST(ControlMessages, RefuseOtherBytes) {
    struct Case {
        const ServerFramework::MessageType* type;
        std::string hex;
    };
    // A TimeSyncMessage has 8 or 16 bytes, and the 12 here fit neither. In "0000008001" the top
    // bit announces an opcode of two bytes, but one follows.
    const Case cases[] = {
        {TypeOf<TimeSyncMessage>(), std::string(24, '0')},
        {TypeOf<LargePacketMessage>(), "000000"},
        {TypeOf<LargePacketMessage>(), "0000008001"},
        {TypeOf<MessageBundleMessage>(), "0100030061626300"},  // one byte left over
        {TypeOf<MessageBundleMessage>(), "01000400616263"},    // data past the end
        {TypeOf<MessageBundleMessage>(), "01000080090000"},    // a query id past the end
        {TypeOf<TransferMessage>(), std::string(14, '0')},
        {TypeOf<SessionEndedMessage>(), "000000"},
        {TypeOf<SessionEndedMessage>(), "0000000001"},
        {TypeOf<SessionEndedMessage>(), "00000000020061"},
        {TypeOf<MissingQueryIdMessage>(), "010203"},
        {TypeOf<NoServiceMessage>(), "01"},
    };
    for (const auto& [type, hex] : cases) {
        AnyMessage read{type};
        EXPECT_EQ(type->codec->Decode(read, Bytes(hex)), -1) << type->FullName() << ' ' << hex;
        EXPECT_FALSE(read.object);
    }
    const std::string data(0x8000, 'x');  // the length has 15 bits
    // Large enough for the data, so that the refusal can't come from a lack of room: 0x8000 is one
    // more than 15 bits hold.
    std::vector<std::uint8_t> window(70'000);
    EXPECT_EQ(MessageBundleMessage::Coder::Encode({{{1, {}, data}}}, window), -1);
}

TEST(ControlMessages, CarryErrors) {
    const auto error = std::make_exception_ptr(Korrin::Failure("units not available"));
    const auto message = AnyMessage::Of(QueryAbortedMessage{error});
    std::vector<std::uint8_t> window(static_cast<std::size_t>(message.type->codec->Size(message)));
    EXPECT_EQ(message.type->codec->Encode(message, window), std::ssize(window));
    // The window is decoded next, so a refused attempt must leave the bytes of the first one
    // intact.
    EXPECT_EQ(message.type->codec->Encode(message, std::span(window).subspan(1)), -1);
    QueryAbortedMessage read;
    EXPECT_EQ(QueryAbortedMessage::Coder::Decode(read, window), std::ssize(window));
    EXPECT_EQ(Korrin::DescribeError(read.error), "units not available");
}

}  // namespace Marlis::ClientTransport
