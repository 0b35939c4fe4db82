#include "Base/Task.h"

#include "Base/Log.h"
#include "Base/TestClock.h"

namespace Korrin {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::ThrowsMessage;

Task<int> PlusOne(Task<int> number) { co_return co_await number + 1; }

Task<> Append(Task<std::string> text, std::vector<std::string>& out) {
    try {
        out.push_back(co_await text);
    } catch (const Failure& failure) {
        out.push_back(failure.what());
    }
}

TEST(Task, StartsAtOnceAndKeepsItsOutcomeForMany) {
    std::vector<std::string> heard;
    TaskSource<std::string> source;
    const auto text = source.Get();
    const auto first = Append(text, heard);
    const auto second = Append(text, heard);
    EXPECT_THAT([&] { text.Result(); }, ThrowsMessage<InvalidOperation>("The task has not ended yet"));

    EXPECT_TRUE(source.Set("done"));
    EXPECT_FALSE(source.Set("again"));
    EXPECT_FALSE(source.Fail(std::make_exception_ptr(Failure("late"))));
    EXPECT_TRUE(heard.empty()) << "nobody goes on inside the call that completes a task";
    MainLoop::Current()->Pump();
    EXPECT_THAT(heard, ElementsAre("done", "done"));
    EXPECT_TRUE(first.Done() && second.Done());

    const auto late = Append(text, heard);  // what has ended is not waited for
    EXPECT_TRUE(late.Done());
    EXPECT_EQ(text.Result(), "done");
}

TEST(Task, RaisesItsFailureToEveryone) {
    std::vector<std::string> heard;
    TaskSource<std::string> source;
    const auto text = source.Get();
    const auto first = Append(text, heard);
    const auto second = Append(text, heard);
    source.Fail(std::make_exception_ptr(IoError("no line")));
    MainLoop::Current()->Pump();
    EXPECT_THAT(heard, ElementsAre("no line", "no line"));
    EXPECT_THROW(text.Result(), IoError);
}

TEST(Task, AChainEndsWithinOnePump) {
    TaskSource<int> source;
    auto chain = source.Get();
    for (int i = 0; i < 100; ++i) chain = PlusOne(chain);
    source.Set(1);
    MainLoop::Current()->Pump();
    ASSERT_TRUE(chain.Done());
    EXPECT_EQ(chain.Result(), 101);
}

TEST(Task, IsCancelledWhenNobodyIsLeftToCompleteIt) {
    std::vector<TaskSource<int>> copies(1);
    copies.push_back(copies[0]);
    const auto task = PlusOne(copies[0].Get());
    copies.pop_back();
    MainLoop::Current()->Pump();
    EXPECT_FALSE(task.Done());
    copies.clear();
    EXPECT_THROW(PumpUntilDone(task), Cancelled);
}

// Everything after `done` happens on the thread that called. The counter has no lock: the thread sanitizer would tell.
Task<> CountOnOwnThread(Task<int> done, int& count) {
    const auto thread = std::this_thread::get_id();
    const int value = co_await done;
    EXPECT_EQ(std::this_thread::get_id(), thread);
    count += value;
}

TEST(Task, GoesOnWhereItWaitedWhicheverThreadCompletes) {
    constexpr int count = 2000;
    std::vector<TaskSource<int>> sources(count);
    int sum = 0;
    std::vector<Task<>> waiting;
    std::vector<std::jthread> workers;
    for (int worker = 0; worker < 4; ++worker)  // all race for all sources, while they are being awaited
        workers.emplace_back([sources] {
            for (const auto& source : sources) source.Set(1);
        });
    for (const auto& source : sources) waiting.push_back(CountOnOwnThread(source.Get(), sum));
    for (const auto& task : waiting) PumpUntilDone(task);
    EXPECT_EQ(sum, count);
}

TEST(Task, IsAwaitedByManyThreads) {
    TaskSource<int> source;
    const auto shared = source.Get();
    std::atomic<int> waiting = 0;
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            int count = 0;
            const auto task = CountOnOwnThread(shared, count);
            ++waiting;
            PumpUntilDone(task);
            EXPECT_EQ(count, 3);
        });
    while (waiting < 4) std::this_thread::yield();
    source.Set(3);
}

TEST(Task, AWorkerMayFailOrForgetItsWork) {
    for (const bool forget : {false, true}) {
        TaskSource<int> source;
        const auto task = PlusOne(source.Get());
        const std::jthread worker([forget, source = std::move(source)]() mutable {
            if (!forget) source.Fail(std::make_exception_ptr(IoError("no line")));
            source = TaskSource<int>();
        });
        if (forget)
            EXPECT_THROW(PumpUntilDone(task), Cancelled);
        else
            EXPECT_THROW(PumpUntilDone(task), IoError);
    }
}

TEST(Task, IsDroppedWithTheThreadThatWaits) {
    TaskSource<int> ended;
    std::optional<Task<int>> outer;
    std::thread([&] {
        outer = PlusOne(PlusOne(ended.Get()));
        ended.Set(1);  // ready to go on, but nobody pumps
    }).join();
    ASSERT_TRUE(outer->Done());
    EXPECT_THROW(outer->Result(), Cancelled);
}

TEST(Delay, FollowsTheClockAndEndsEarlyWhenStopped) {
    TestClock clock;
    const ClockReplacement replaced(clock);
    MainLoop& loop = *MainLoop::Current();
    std::stop_source stop;
    const auto passes = Delay(2s, stop.get_token());
    const auto stopped = Delay(3s, stop.get_token());
    clock.Step(1s);
    loop.Pump();
    EXPECT_FALSE(passes.Done());
    clock.Step(1s);
    loop.Pump();
    EXPECT_TRUE(passes.Done());
    EXPECT_NO_THROW(passes.Result());

    EXPECT_FALSE(stopped.Done());
    stop.request_stop();
    EXPECT_THROW(PumpUntilDone(stopped), Cancelled);
    EXPECT_THROW(PumpUntilDone(Delay(1s, stop.get_token())), Cancelled);
    loop.Pump();
    clock.Step(10s);
    EXPECT_FALSE(loop.Pump()) << "a stopped delay leaves no timer";
}

TEST(UntilStopped, EndsWithWhatComesFirst) {
    std::stop_source stop;
    TaskSource<int> source;
    const auto work = source.Get();
    const auto heard = UntilStopped(work, stop.get_token());
    const auto unheard = UntilStopped(work, stop.get_token());
    const auto other = UntilStopped(PlusOne(work), std::stop_token());
    std::jthread([&] { stop.request_stop(); }).join();
    EXPECT_THROW(PumpUntilDone(heard), Cancelled);
    EXPECT_THROW(PumpUntilDone(unheard), Cancelled);

    source.Set(5);  // the work itself went on
    EXPECT_EQ(PumpUntilDone(other), 6);
    EXPECT_EQ(PumpUntilDone(UntilStopped(work, stop.get_token())), 5) << "it had ended before the question";
}

Task<> FailWith(std::exception_ptr error) {
    std::rethrow_exception(error);
    co_return;
}

TEST(Detach, LogsFailuresButNoCancelling) {
    std::vector<std::string> logged;
    const LogHook hook = HookLog([&](const LogRecord& record) { logged.emplace_back(record.text); });
    Detach(FailWith(std::make_exception_ptr(Cancelled())), "Saving");
    EXPECT_TRUE(logged.empty());
    Detach(FailWith(std::make_exception_ptr(IoError("disk full"))), "Saving");
    EXPECT_THAT(logged, ElementsAre("Saving: disk full"));
}

TEST(PumpUntilDone, GivesUpInTime) {
    const TaskSource<int> source;
    EXPECT_THAT([&] { PumpUntilDone(source.Get(), 20ms); }, ThrowsMessage<Failure>("The task did not end in time"));
}

}  // namespace
}  // namespace Korrin
