/*
 * Checks the queue of a thread: the order of posted work, pumping from within work, timers,
 * waiting with a limit, posting from other threads, and what happens once the owning thread has
 * ended. Tests that run on one thread share its loop through MainLoop::Current(), so none may
 * leave work behind that refers to its locals.
 */
#include "Base/MainLoop.h"

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Base/TestClock.h"

namespace Korrin {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

TEST(MainLoop, RunsWhatWasPostedBeforeThePump) {
    MainLoop& loop = *MainLoop::Current();
    std::vector<int> ran;
    std::string logged;
    const LogHook hook = HookLog([&](const LogRecord& record) { logged = record.text; });

    loop.Post([&] {
        ran.push_back(1);
        // Posted during the pump, so its number is past the end that the pump took at its start.
        // On a fresh loop that end is 3 and this job has the number 3.
        loop.Post([&] { ran.push_back(4); });
    });
    // The failure is caught and logged for this job alone, so the next one still runs.
    loop.Post([] { throw Failure("broken"); });
    loop.Post([&] { ran.push_back(2); });
    EXPECT_TRUE(loop.Pump());
    EXPECT_THAT(ran, ElementsAre(1, 2));
    EXPECT_THAT(logged, testing::HasSubstr("broken"));
    EXPECT_TRUE(loop.Pump());
    EXPECT_THAT(ran, ElementsAre(1, 2, 4));
    EXPECT_FALSE(loop.Pump());
}

TEST(MainLoop, WorkMayPump) {
    MainLoop& loop = *MainLoop::Current();
    std::vector<int> ran;
    loop.Post([&] {
        // The running job has already left the queue, so the inner pump finds only the second one,
        // and 2 comes before 1.
        loop.Pump();
        ran.push_back(1);
        loop.Post([&] { ran.push_back(3); });
    });
    loop.Post([&] { ran.push_back(2); });
    loop.Pump();
    EXPECT_THAT(ran, ElementsAre(2, 1));
    loop.Pump();
    EXPECT_THAT(ran, ElementsAre(2, 1, 3));
}

TEST(MainLoop, TimersFollowTheClock) {
    TestClock clock;
    // Stands before the first CallAfter(), which reckons the due time from the current clock.
    const ClockReplacement replaced(clock);
    MainLoop& loop = *MainLoop::Current();
    std::vector<int> ran;
    MainLoop::Timer third;
    // A pump lists the due keys first, but takes each timer out of the map just before running it.
    // One that was dropped in between is not found any more.
    const auto second = loop.CallAfter(2s, [&] {
        ran.push_back(2);
        third.reset();  // due in the same pump, and still does not run
    });
    third = loop.CallAfter(2s, [&] { ran.push_back(3); });
    const auto first = loop.CallAfter(1s, [&] { ran.push_back(1); });
    // The timer lives only as long as its handle, so 4 never runs.
    loop.CallAfter(1s, [&] { ran.push_back(4); }).reset();

    clock.Step(999ms);
    EXPECT_FALSE(loop.Pump());
    // The clock is now at 5.999 s from the start, past both due times. The order is that of the
    // due times, not of the calls: 1 was set up after 2.
    clock.Step(5s);
    EXPECT_TRUE(loop.Pump());
    EXPECT_THAT(ran, ElementsAre(1, 2));

    // A timer that starts itself anew runs once a pump, also when the clock stands still.
    int times = 0;
    MainLoop::Timer again;
    std::function<void()> tick = [&] {
        ++times;
        again = loop.CallAfter(0s, tick);
    };
    tick();
    // The timer set by this run is not among the keys already listed, so there is one direct call
    // and one from the pump.
    loop.Pump();
    EXPECT_EQ(times, 2);
}

TEST(MainLoop, PumpingForAConditionEndsInTime) {
    MainLoop& loop = *MainLoop::Current();
    EXPECT_FALSE(loop.PumpUntil([] { return false; }, 20ms));

    // Each Pump() stops at the work posted before it, so PumpUntil() gets back to look at the
    // time.
    std::function<void()> busy = [&] { loop.Post(busy); };  // always something to do
    busy();
    EXPECT_FALSE(loop.PumpUntil([] { return false; }, 20ms));
    busy = [] {};
    // The copy still queued refers to `busy` and must run while that exists. It posts the empty
    // work, which refers to nothing and may stay queued.
    loop.Pump();
}

TEST(MainLoop, TakesWorkFromManyThreadsInTheirOrder) {
    constexpr int threads = 4;
    constexpr int each = 2000;
    const auto loop = MainLoop::Current();
    std::array<int, threads> next{};  // no lock: only this thread touches it
    int ran = 0;
    // Declared after what the threads use, so they are joined before any of it goes.
    std::vector<std::jthread> workers;
    for (int thread = 0; thread < threads; ++thread)
        workers.emplace_back([&, thread] {
            for (int i = 0; i < each; ++i)
                loop->Post([&, thread, i] {
                    // The order holds within each posting thread; between threads there is none to
                    // check.
                    EXPECT_EQ(next[thread]++, i);
                    ++ran;
                });
        });
    EXPECT_TRUE(loop->PumpUntil([&] { return ran == threads * each; }));
}

TEST(MainLoop, OutlivesItsThreadWithoutDoingAnything) {
    std::shared_ptr<MainLoop> loop;
    const auto held = std::make_shared<int>();
    std::thread([&] {
        loop = MainLoop::Current();
        loop->Post([held] { ADD_FAILURE() << "nobody pumps"; });
    }).join();
    // The thread's end closed the loop, which dropped the queued work and its copy of `held`.
    EXPECT_EQ(held.use_count(), 1);
    // A closed loop does not store the work, so this copy goes as well.
    loop->Post([held] { ADD_FAILURE() << "nobody pumps"; });
    EXPECT_EQ(held.use_count(), 1);
}

}  // namespace
}  // namespace Korrin
