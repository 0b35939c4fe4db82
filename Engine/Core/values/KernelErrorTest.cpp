/*
 * Pins down what peers and players can observe of Status and of the errors: names, numbers,
 * message texts and bytes. KernelErrorCodec is first tested alone, where it carries just the
 * status, and then through ServerFramework::ExceptionCodec, which must bring back an exception of
 * the same type with the same text. The last test covers KUtil::Assert, which ends the process
 * instead of raising.
 */
#include "Engine/Core/values/KernelError.h"

#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/values/KUtil.h"
#include "ServerFramework/Base/Exceptions.h"

namespace Korrin::Engine::Core {

TEST(StatusTest, NumbersAndNamesStay) {
    // The count catches an entry added or removed, which the samples below can miss.
    EXPECT_EQ(EnumMembers<Status>().size(), 66U);
    const std::pair<const char*, int> fixed[] = {
        {"OK", 0},
        {"CANT_CHANGE_DEFENCE_HERO", 11},
        {"ITEM_NOT_AVAILABLE", 50},
        {"ARMY_NOT_IN_COMBAT", 62},
        {"POI_UNDER_COMBAT", 102},
        {"STRUCTURE_IS_WORKING", 211},
        {"WRONG_UNIT_CLASS", 309},
        {"STRUCTURE_IS_NOT_AVAILABLE", 403},
        {"REWARD_VERSION_IN_FUTURE", 502},
        {"UPGRADABLE_NOT_FOUND", 1002},
        {"OPERATION_SHOULD_NOT_PROCEED", 2001},
        {"CLIENTS_BLOCKED", 3003},
    };
    for (const auto& [name, number] : fixed) {
        EXPECT_EQ(Parse<Status>(name), static_cast<Status>(number)) << name;
        EXPECT_EQ(ToText(static_cast<Status>(number)), name);
    }
}

TEST(KernelErrorTest, SaysWhy) {
    EXPECT_STREQ(CoreError().what(), "Core failure!");
    EXPECT_STREQ(CoreError("no such thing").what(), "Core failure: no such thing");
    EXPECT_STREQ(KernelError().what(), "Kernel failure!");
    EXPECT_STREQ(KernelError("bad").what(), "Kernel failure: bad");
    EXPECT_STREQ(KernelError(Status::INVALID_ARGUMENT).what(), "Kernel failure: INVALID_ARGUMENT");
    EXPECT_STREQ(KernelError("bad", Status::INVALID_ARGUMENT).what(), "Kernel failure: INVALID_ARGUMENT (bad)");
    // 77 falls into a gap of the numbering, so the text shows the number itself.
    EXPECT_STREQ(KernelError(static_cast<Status>(77)).what(), "Kernel failure: 77");
}

TEST(KernelErrorTest, ItsStatusCrossesTheWire) {
    std::string bytes;
    KernelErrorCodec::Write(bytes, KernelError("no status"));
    EXPECT_EQ(bytes, "");
    KernelErrorCodec::Write(bytes, KernelError(Status::ARMY_NOT_FOUND));
    // Little-endian: field id 1 and length 4 in two bytes each, then 1001 (0x03E9) in four. The
    // size is passed along because the literal contains zeros.
    EXPECT_EQ(bytes, std::string("\x01\0\x04\0\xE9\x03\0\0", 8));

    // Field 7 with one byte of content. It stands before and after the status, so the reader has
    // to step over it by its length.
    const std::string unknownField("\x07\0\x01\0x", 5);
    const struct {
        std::string bytes;
        bool complete;
        std::optional<Status> status;
    } cases[] = {
        {"", true, std::nullopt},
        {unknownField + bytes + unknownField, true, Status::ARMY_NOT_FOUND},
        {std::string("\x01\0\x03\0\xE9\x03\0", 7), false, std::nullopt},  // a status of three bytes
        {bytes.substr(0, 7), true, std::nullopt},                         // an incomplete field ends the scan
    };
    for (const auto& [sent, complete, status] : cases) {
        KernelError error;
        EXPECT_EQ(KernelErrorCodec::ReadAppend(sent, error), complete);
        EXPECT_EQ(error.Status, status);
    }
}

TEST(KernelErrorTest, ArrivesAsItself) {
    std::string bytes;
    const KernelError sent("no such army", Status::ARMY_NOT_FOUND);
    ASSERT_TRUE(ServerFramework::ExceptionCodec::Write(bytes, std::make_exception_ptr(sent)));
    const std::string name =
        "Korrin.Engine.Kernel.Util.KernelError, Korrin.Engine.Core, Version=1.0.0.0, Culture=neutral, "
        "PublicKeyToken=null";
    EXPECT_EQ(bytes.substr(4, name.size()), name);

    std::exception_ptr received;
    // Asserted, since rethrowing a null exception_ptr is undefined.
    ASSERT_TRUE(ServerFramework::ExceptionCodec::Read(bytes, received));
    try {
        std::rethrow_exception(received);
    } catch (const KernelError& error) {
        EXPECT_STREQ(error.what(), sent.what());
        EXPECT_EQ(error.Status, Status::ARMY_NOT_FOUND);
    }
}

TEST(KUtilDeathTest, AViolatedAssumptionEndsTheProcess) {
    KUtil::Assert(true, "holds", 1, "file");
    // The handler only prints and returns, so the exit has to come from Assert itself. The block
    // runs in a child process, which keeps the replaced handler out of other tests.
    EXPECT_DEATH(
        {
            KUtil::TerminateHandler = [](const std::string& text) { std::fprintf(stderr, "<%s>\n", text.c_str()); };
            KUtil::Assert(false, "not an outpost", 175, "Engine/Core/Map");
        },
        "<Engine/Core/Map \\(175, 0\\): Assertion failed. Violated assumption: \"not an outpost\">");
}

}  // namespace Korrin::Engine::Core
