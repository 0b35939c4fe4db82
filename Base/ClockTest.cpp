#include "Base/Clock.h"

#include "Base/SteppedClock.h"
#include "Base/TestClock.h"

namespace Korrin {
namespace {

using namespace std::chrono_literals;

TEST(Clock, TheDevicesClockShowsTheTimeOfDayAndMovesOn) {
    const auto expected = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
    EXPECT_NEAR(static_cast<double>(Clock::System().Now().UnixSeconds()), static_cast<double>(expected), 5);

    const auto before = Clock::System().BootTime();
    std::this_thread::sleep_for(2ms);
    EXPECT_GE(Clock::System().BootTime() - before, 2ms);
}

TEST(Clock, IsReplacedForAWhile) {
    const TestClock outer;
    const TestClock inner;
    ASSERT_EQ(&Clock::Current(), &Clock::System());
    {
        const ClockReplacement first(outer);
        {
            const ClockReplacement second(inner);
            EXPECT_EQ(&Clock::Current(), &inner);
        }
        EXPECT_EQ(&Clock::Current(), &outer);
    }
    EXPECT_EQ(&Clock::Current(), &Clock::System());
}

TEST(TestClock, MovesOnlyWhenStepped) {
    TestClock clock(DateTime::FromUnix(1000));
    const auto boot = clock.BootTime();
    clock.Step(1500ms);
    EXPECT_EQ(clock.Now(), DateTime::FromUnix(1001, 500'000'000));
    EXPECT_EQ(clock.BootTime() - boot, 1500ms);

    clock.SetNow(DateTime::FromUnix(5));
    EXPECT_EQ(clock.Now(), DateTime::FromUnix(5));
    EXPECT_EQ(clock.BootTime() - boot, 1500ms);
}

TEST(FrameClock, CountsALongFrameAsAShortOne) {
    FrameClock clock;
    const auto boot = clock.BootTime();
    const DateTime day = clock.Now();
    std::this_thread::sleep_for(100ms);
    EXPECT_EQ(clock.BootTime(), boot) << "time stands still within a frame";
    clock.Step();
    EXPECT_EQ(clock.BootTime() - boot, 30ms);
    EXPECT_EQ(clock.Now() - day, 30ms);
}

}  // namespace
}  // namespace Korrin
