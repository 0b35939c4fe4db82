#include "Login/IDateTime.h"

#include "Base/TestClock.h"

namespace Korrin::EnvSelector::Common {
namespace {

TEST(IDateTime, FollowsTheClockOrTheHand) {
    TestClock clock;
    const ClockReplacement replaced(clock);
    const DateTime begin = clock.Now();
    const UTCDateTime utc;
    ManualDateTime manual(begin);
    clock.Step(std::chrono::seconds(5));
    EXPECT_EQ(utc.Now(), begin + std::chrono::seconds(5));
    EXPECT_EQ(manual.Now(), begin);
    manual.SetNow(DateTime::Latest());
    EXPECT_EQ(manual.Now(), DateTime::Latest());
}

}  // namespace
}  // namespace Korrin::EnvSelector::Common
