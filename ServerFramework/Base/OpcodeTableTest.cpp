#include "ServerFramework/Base/OpcodeTable.h"

#include "Base/Errors.h"
#include "Base/Log.h"

namespace ServerFramework {

constexpr OpcodeMember seven[]{{"Other", 1}, {"opcode", 7}};
constexpr OpcodeMember big[]{{"Opcode", 0x1FEFF}};
constexpr OpcodeMember other[]{{"Other", 7}};
constexpr MessageType load{"Game", "Load", seven, nullptr}, kick{"Game.Sys", "Kick", big, nullptr};
constexpr MessageType part{"Game", "Part", {}, nullptr}, broken{"Game", "Broken", other, nullptr};
constexpr MessageType twin{"Twins", "Load", seven, nullptr};

TEST(OpcodeTable, TakesTheMessagesOfANamespace) {
    constexpr const MessageType* types[]{&load, &part, &kick};
    EXPECT_EQ(CreateProtocol(types), (OpcodeTable{{7, &load}, {0xFEFF, &kick}}));
    EXPECT_EQ(CreateProtocol(types, "Game.Sys"), (OpcodeTable{{0xFEFF, &kick}}));
    EXPECT_EQ(CreateProtocol(types, "Game.Sys", {{1, &part}}), (OpcodeTable{{1, &part}, {0xFEFF, &kick}}));
}

TEST(OpcodeTable, RefusesAnOpcodeThatIsTaken) {
    constexpr const MessageType* types[]{&load, &twin};
    try {
        CreateProtocol(types);
        FAIL() << "accepted";
    } catch (const Korrin::InvalidOperation& error) {
        EXPECT_STREQ(error.what(), "Duplicate opcode: 7 is used by both Twins.Load and Game.Load");
    }
}

TEST(OpcodeTable, LeavesOutAMessageWithoutOpcodeMember) {
    std::string logged;
    const auto hook = Korrin::HookLog([&](const Korrin::LogRecord& record) { logged += record.text; });
    constexpr const MessageType* types[]{&broken, &load};
    EXPECT_EQ(CreateProtocol(types), (OpcodeTable{{7, &load}}));
    EXPECT_EQ(logged, "Opcode enum of message \"Game.Broken\" doesn't have OPCODE member");
}

}  // namespace ServerFramework
