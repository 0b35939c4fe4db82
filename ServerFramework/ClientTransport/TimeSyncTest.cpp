#include "ServerFramework/ClientTransport/TimeSync.h"

#include <deque>

#include "Base/TestClock.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using namespace std::chrono_literals;

struct TimeSyncTest : testing::Test {
    Korrin::TestClock time;
    ConnectionClock clock{30, time};
    RTT rtt;
    TimeSync sync{clock, rtt};

    // Waits for the next question and answers it with the clock of a server that is ahead by this.
    void Exchange(std::chrono::microseconds ahead, std::chrono::microseconds oneWay = 20ms) {
        std::optional<TimeSyncMessage> asked;
        while (!(asked = sync.Update())) time.Step(1ms);
        time.Step(oneWay);
        const std::int64_t replyAt = clock.ConnectionLocalClock() + ahead.count();
        time.Step(oneWay);
        EXPECT_TRUE(sync.Handle({asked->sent_at, replyAt}));
    }
    // Updates each 10 ms until the offset has arrived.
    void Settle() {
        for (int i = 0; i < 10'000; ++i) clock.UpdateDelta(10'000);
    }
};

TEST_F(TimeSyncTest, AsksQuicklyAtFirst) {
    std::vector<std::int64_t> questions;
    for (int i = 0; i < 2000; ++i) {
        time.Step(10ms);
        if (const auto asked = sync.Update()) {
            questions.push_back(asked->sent_at / 1000);
            sync.Handle({asked->sent_at, asked->sent_at});
            EXPECT_EQ(sync.IsReady(), questions.size() > 20);
        }
    }
    ASSERT_EQ(questions.size(), 26u);
    EXPECT_EQ(questions[0], 60);
    EXPECT_EQ(questions[19], 20 * 60);
    EXPECT_EQ(questions[20], 20 * 60 + 3010);

    sync.HardSync();
    time.Step(60ms);
    EXPECT_TRUE(sync.Update());
}

TEST_F(TimeSyncTest, CalmsDownAlsoWhereAnswersTakeLong) {
    std::deque<std::int64_t> underWay;
    for (int i = 0; i < 3000; ++i) {
        time.Step(10ms);
        if (const auto asked = sync.Update()) underWay.push_back(asked->sent_at);
        if (underWay.empty() || underWay.front() + 10'000'000 > clock.ConnectionLocalClock()) continue;
        EXPECT_TRUE(sync.Handle({underWay.front(), underWay.front()}));
        underWay.pop_front();
    }
    EXPECT_LT(underWay.size(), 5u);
}

TEST_F(TimeSyncTest, FindsTheServersClock) {
    Exchange(1980ms);
    Settle();
    EXPECT_EQ(clock.Delta(), 1'980'000);
    EXPECT_EQ(rtt.Roundtrip(), 5'000);

    Exchange(1000ms);
    Settle();
    EXPECT_EQ(clock.Delta(), 1'490'000) << "the mean of both";
    for (int i = 0; i < 40; ++i) Exchange(-500ms);
    Settle();
    EXPECT_EQ(clock.Delta(), -500'000) << "only the latest 40 count";
}

TEST_F(TimeSyncTest, BelievesOnlyAnswersToItsQuestionsAndOnce) {
    time.Step(60ms);
    const auto asked = sync.Update();
    ASSERT_TRUE(asked);
    time.Step(10ms);
    EXPECT_FALSE(sync.Handle({asked->sent_at - 1, 5})) << "never asked";
    EXPECT_FALSE(sync.Handle({0, 5}));
    EXPECT_FALSE(sync.Handle({clock.ConnectionLocalClock() + 1, 5})) << "from the future";
    const TimeSyncMessage answer{asked->sent_at, 1000};
    const auto echo = sync.Handle(answer);
    ASSERT_TRUE(echo);
    EXPECT_EQ(echo->reply_at, answer.reply_at);
    EXPECT_FALSE(sync.Handle(answer)) << "sent again by somebody";

    const auto reply = sync.Handle({123});  // the other side asks
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->sent_at, 123);
    EXPECT_EQ(reply->reply_at, clock.ConnectionLocalClock());
}

TEST_F(TimeSyncTest, GlidesToTheServersClock) {
    struct Case {
        std::int64_t target, span, step;
    };
    const Case cases[] = {
        {90'000, 33'333, 3'333},           // at least a tenth of the time that passed
        {-10'000'000, 33'333, -33'333},    // never backwards
        {10'000'000, 33'333, 333'333},     // in about a second
        {10'000'000, 500'000, 1'000'000},  //
        {1'000, 33'333, 1'000},            // the rest
        {-50, 100, -10},                   //
        {1'200, 0, 10},                    //
        {1'000, -86'400'000'000, 0},       // the connection's clock has started anew
    };
    for (const Case& c : cases) {
        clock.Restart();
        clock.SetDelta(c.target);
        clock.UpdateDelta(c.span);
        EXPECT_EQ(clock.Delta(), c.step) << c.target << ' ' << c.span;
    }
}

// Both sides get each answer. To the one that gave it, its number is a time of the other's clock, which may be ahead.
TEST_F(TimeSyncTest, TakesNoOffenceAtItsOwnAnswer) {
    Log::SetLogLevel(Korrin::LogLevel::Information);
    std::string logged;
    const auto hook = Korrin::HookLog([&](const Korrin::LogRecord& record) { logged += record.text; });
    const auto answer = sync.Handle({clock.ConnectionLocalClock() + 5'000'000});
    ASSERT_TRUE(answer);
    EXPECT_FALSE(sync.Handle(*answer));
    EXPECT_EQ(logged, "");
}

// ---- frames ----

TEST_F(TimeSyncTest, CountsFramesOnTheServersClock) {
    time.Step(1s);
    EXPECT_EQ(clock.FrameId(), 30u);
    clock.MoveInstance(-2'000'000);
    EXPECT_EQ(clock.FrameId(), 90u);
    clock.MoveInstance(2'500'000);
    EXPECT_EQ(clock.FrameId(), 15u);
    clock.MoveInstance(5'000'000);
    EXPECT_EQ(clock.FrameId(), 0u) << "no frame is before the first";

    clock.Restart();
    clock.MoveInstance(7'000'000);
    const Frame frame = clock.MakeFrame(30);
    EXPECT_EQ(frame.Time.RemoteConnectionClock, 8'000'000);
    EXPECT_EQ(frame.Time.Seconds(), 1.0f);
    EXPECT_EQ(frame.Time.Frame(), frame);
    EXPECT_EQ((frame + 15).Id, 45u);
    EXPECT_EQ((frame + 15).Time, frame.Time + 0.5f);
    EXPECT_EQ(frame - 30, clock.MakeFrame(0));
    EXPECT_EQ(frame.AddSeconds(0.5f, 30) - frame, 15);
    EXPECT_LT(frame.Time - 1ms, frame.Time);
    EXPECT_EQ((frame.Time + 250ms) - frame.Time, 0.25f);
    EXPECT_EQ(Frame::FramesToSeconds(15, 30), 0.5f);
    EXPECT_EQ(ConnectionClock(0, time).MakeFrame(5).Time.RemoteConnectionClock, 0);
}

}  // namespace Marlis::ClientTransport
