/*
 * Checks the rows that describe message types, the typed access of AnyMessage, and the Protocol
 * Buffers codec reached through a row. Greeting has an opcode and Part has none, which covers both
 * forms of opcodeMembers. Part also serves as the message of a wrong type in the codec tests.
 */
#include "ServerFramework/Base/MessageType.h"

#include "Base/Errors.h"
#include "Base/records/RecordTable.h"

namespace ServerFramework::Sample {

struct Greeting {
    static constexpr std::uint16_t Opcode = 7;
    std::int32_t id{};
    Korrin::Records::Text text{};
};
KORRIN_RECORD(Greeting);
KORRIN_TABLE(Greeting, FIELD(1, id), FIELD(2, text))

struct Part {
    std::vector<std::int32_t> numbers{};
};
KORRIN_RECORD(Part);
KORRIN_TABLE(Part, FIELD(1, numbers))

TEST(MessageType, KnowsNameAndOpcode) {
    EXPECT_EQ(TypeOf<Greeting>()->FullName(), "ServerFramework.Sample.Greeting");
    EXPECT_EQ(TypeOf<Greeting>()->ns, "ServerFramework.Sample");
    EXPECT_EQ(TypeOf<Greeting>()->name, "Greeting");
    ASSERT_EQ(TypeOf<Greeting>()->opcodeMembers.size(), 1u);
    EXPECT_EQ(TypeOf<Greeting>()->opcodeMembers[0].value, 7);
    EXPECT_TRUE(TypeOf<Part>()->opcodeMembers.empty());
    // The array holds the addresses of the same rows that TypeOf gives, in the order of the
    // arguments, so index 1 is Greeting.
    EXPECT_EQ((rowsOf<Part, Greeting>[1]), TypeOf<Greeting>());
}

TEST(MessageType, AnyMessageGivesOnlyItsOwnType) {
    const Greeting greeting{.id = 3};
    for (const auto& any : {AnyMessage::Of(greeting), AnyMessage::Borrowed(greeting)}) {
        ASSERT_TRUE(any.As<Greeting>());
        EXPECT_EQ(any.As<Greeting>()->id, 3);
        EXPECT_FALSE(any.As<Part>());
    }
    // The type matches, but there is no object, so As gives null all the same.
    EXPECT_FALSE((AnyMessage{TypeOf<Greeting>()}.As<Greeting>()));
}

TEST(ProtobufCodec, EncodesIntoAWindowThatIsLargeEnough) {
    const IMessageCodec& codec = *TypeOf<Greeting>()->codec;
    const auto message = AnyMessage::Of(Greeting{.id = 3, .text = "ab"});
    std::vector<std::uint8_t> window(8);
    EXPECT_EQ(codec.Size(message), 6);
    EXPECT_EQ(codec.Encode(message, std::span(window).first(5)), -1);
    EXPECT_EQ(codec.Encode(message, std::span(window).first(6)), 6);
    // Field 1 is the key 0x08 and the value 3; field 2 is the key 0x12, the length 2 and two
    // characters. That makes the 6 bytes of Size, and the last two of the window stay untouched.
    EXPECT_EQ(window, (std::vector<std::uint8_t>{0x08, 3, 0x12, 2, 'a', 'b', 0, 0}));

    EXPECT_THROW(codec.Encode(AnyMessage::Of(Part{}), window), Korrin::ArgumentError);
    EXPECT_THROW(codec.Size({TypeOf<Greeting>()}), Korrin::ArgumentError);
}

TEST(ProtobufCodec, FillsAMessageOfItsTypeAndReplacesAnyOther) {
    const IMessageCodec& codec = *TypeOf<Greeting>()->codec;
    const std::string_view bytes("\x08\x05", 2);

    auto filled = AnyMessage::Of(Greeting{.id = 3, .text = "ab"});
    // The bytes hold field 1 alone: `id` goes from 3 to 5, and `text` keeps its value because
    // nothing mentions it.
    EXPECT_EQ(codec.Decode(filled, bytes), 2);
    EXPECT_EQ(filled.As<Greeting>()->id, 5);
    EXPECT_EQ(filled.As<Greeting>()->text, "ab");

    auto replaced = AnyMessage::Of(Part{});
    // A key without its value ends too early, which gives -1 and not an exception, and the Part
    // stays in place.
    EXPECT_EQ(codec.Decode(replaced, bytes.substr(0, 1)), -1);
    EXPECT_TRUE(replaced.As<Part>()) << "replaced by half a message";
    EXPECT_EQ(codec.Decode(replaced, bytes), 2);
    ASSERT_TRUE(replaced.As<Greeting>());
    EXPECT_EQ(replaced.As<Greeting>()->id, 5);
}

}  // namespace ServerFramework::Sample
