/*
 * Drives a stage with a test clock to see how FrameTime splits real from simulated time, and
 * checks that Program reports changes of its pause.
 */
#include "Platform/scene/FrameTime.h"

#include "Base/TestClock.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {

namespace {

using namespace std::chrono_literals;

TEST(FrameTimeTest, FollowsTheClockButForLongHalts) {
    TestClock clock;
    // Replaced before the stage is made, because FrameTime reads Clock::Current() in its
    // constructor.
    const ClockReplacement replaced(clock);
    TestStage test;
    Stage& stage = test.stage;
    stage.Program().SetFrameRate(0);
    const FrameTime& time = stage.Time();
    clock.Step(100ms);
    stage.Frame();
    EXPECT_FLOAT_EQ(time.Delta(), 0.1f);
    EXPECT_EQ(time.Frame(), 1);
    clock.Step(50ms);
    EXPECT_NEAR(time.RealTime(), 0.15, 1e-6);  // goes on within the frame
    EXPECT_FLOAT_EQ(time.Now(), 0.1f);

    clock.Step(1h);
    stage.Time().SetScale(0.5f);
    stage.Frame();
    EXPECT_NEAR(time.RealTime(), 3600.15, 1e-3);
    // The hour is cut to the longest frame of 1/3 s, then halved by the scale.
    EXPECT_FLOAT_EQ(time.Delta(), 0.5f / 3);  // the scene has not missed an hour
}

TEST(ProgramTest, TellsOnlyChanges) {
    Program program;
    std::vector<bool> told;
    const Subscription subscribed = program.Paused.Subscribe([&](bool paused) { told.push_back(paused); });
    // The first false repeats the initial state, so five calls tell two changes.
    for (const bool paused : {false, true, true, false, false}) program.SetPaused(paused);
    EXPECT_THAT(told, testing::ElementsAre(true, false));
}

}  // namespace
}  // namespace Korrin::Platform
