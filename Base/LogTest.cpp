/*
 * Checks how the log fills patterns and prints lines, and how hooks fare when they log, throw, end
 * themselves or are called from several threads. Hooks gather what they hear in locals of the
 * test, and Printed() captures the standard error stream. The last test covers Guarded(), whose
 * reports also go through the log.
 */
#include "Base/Log.h"

#include "Base/Errors.h"

using namespace Korrin;

namespace {

// The standard error stream while `work` runs.
template <class Work>
std::string Printed(Work work) {
    testing::internal::CaptureStderr();
    work();
    return testing::internal::GetCapturedStderr();
}

}  // namespace

TEST(Log, FillsBracesInOrder) {
    std::vector<std::string> texts;
    // Copies the text, because the view in the record ends with the call that logged it.
    const LogHook hook = HookLog([&](const LogRecord& record) { texts.emplace_back(record.text); });
    // Trace lies below the level that is printed, so these records are made for the hook alone.
    Log(LogLevel::Trace, "{who} sends {what}", "Ada", 12);
    // Braces inside an argument are not filled again, and {what} stays because there is no second
    // argument.
    Log(LogLevel::Trace, "{who} sends {what}", "{x}");
    // The first opening brace reaches to the first closing one, so "{ and {shut}" is one place for
    // 1.5, and the 2 is left over.
    Log(LogLevel::Trace, "open { and {shut} and }", 1.5, 2);
    Log(LogLevel::Trace, "none", 1);
    EXPECT_EQ(texts, (std::vector<std::string>{"Ada sends 12", "{x} sends {what}", "open 1.5 and }", "none"}));
}

TEST(Log, PrintsOneLineARecordFromItsLevelOn) {
    const std::string printed = Printed([] {
        Log(LogLevel::Information, "not seen");
        // The line break is printed as a backslash and an n, the escape character as a blank.
        Log(LogLevel::Warning, 12, "Message {type} has no listener", "a\nb\x1B[31m");
    });
    EXPECT_THAT(printed,
                testing::MatchesRegex(
                    "[0-9]+:[0-9]+:[0-9]+\\.[0-9]+ warning \\[12\\] Message a\\\\nb \\[31m has no listener\n"));
    SetLogLevel(LogLevel::Debug);
    EXPECT_THAT(Printed([] { Log(LogLevel::Debug, "seen"); }), testing::HasSubstr("debug seen\n"));
    // The level belongs to the whole process, so it is put back for the tests that follow.
    SetLogLevel(LogLevel::Warning);
}

TEST(Log, AHookMayLogThrowAndEnd) {
    int heard = 0;
    LogHook first, second;
    first = HookLog([&](const LogRecord&) {
        ++heard;
        Log(LogLevel::Error, "from the hook");
        first.reset();
        second = HookLog([&](const LogRecord& record) { heard += record.event; });
        throw Failure("thrown by the hook");
    });
    const std::string printed = Printed([] { Log(LogLevel::Information, 10, "one"); });
    EXPECT_THAT(printed, testing::AllOf(testing::HasSubstr("from the hook"), testing::HasSubstr("thrown by the hook")));
    // Neither the hook's own record nor the hook added meanwhile counts here; had the new one
    // heard the first record, its 10 would show.
    EXPECT_EQ(heard, 1);
    Log(LogLevel::Information, 20, "two");
    // Only the second hook is left, and it adds the event number: 1 + 20.
    EXPECT_EQ(heard, 21);
}

TEST(Log, HooksHearAllThreadsOneByOneAndNothingAfterTheirEnd) {
    int heard = 0;  // not atomic: the log has to keep the threads apart
    auto alive = std::make_unique<int>(0);
    LogHook counter = HookLog([&](const LogRecord&) { ++heard; });
    LogHook ending = HookLog([&](const LogRecord&) { ++*alive; });
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([] {
            for (int n = 0; n < 2000; ++n) Log(LogLevel::Debug, "{n}", n);
        });
    }
    // Returns only once no sink of this hook is running, so the number it writes to can be freed
    // next.
    ending.reset();
    alive.reset();
    // Joins the threads, so all 4 * 2000 records are counted before `heard` is read.
    threads.clear();
    EXPECT_EQ(heard, 8000);
}

TEST(Errors, GuardedLogsWhatEscapes) {
    std::vector<std::string> texts;
    const LogHook hook = HookLog([&](const LogRecord& record) { texts.emplace_back(record.text); });
    const std::string printed = Printed([] {
        EXPECT_TRUE(Guarded("quiet", [] {}));
        EXPECT_FALSE(Guarded("socket", [] { throw OutOfRange("too far", "index"); }));
        // An int carries no message, so the report falls back on a general text.
        EXPECT_FALSE(Guarded("thread", [] { throw 7; }));
    });
    EXPECT_EQ(texts, (std::vector<std::string>{"socket: too far", "thread: an exception of an unknown type"}));
    EXPECT_EQ(DescribeError(nullptr), "no error");
}
