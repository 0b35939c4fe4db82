#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Worker : public Component {
public:
    std::vector<std::string> seen;

    void OnFrame() override { seen.push_back("frame"); }
    void OnLateFrame() override { seen.push_back("late"); }

    Routine CountTo(int end) {
        for (int i = 1; i <= end; ++i) {
            seen.push_back(std::to_string(i));
            co_await NextFrame();
        }
    }
    Routine Rest(float seconds) {
        co_await Seconds(seconds);
        seen.push_back("rested");
    }
    Routine AfterDrawing() {
        co_await EndOfFrame();
        seen.push_back("drawn");
    }
    Routine HideItself() {
        co_await NextFrame();
        Owner().SetActive(false);
        seen.push_back("hidden");  // up to its next wait
        co_await NextFrame();
        seen.push_back("never");
    }
    Routine Fail() {
        co_await NextFrame();
        throw Failure("lost the thread");
    }
};

class RoutinesTest : public testing::Test {
protected:
    std::vector<std::string> Seen() { return std::exchange(m_worker.seen, {}); }
    TestStage m_stage;
    Worker& m_worker = *Object::Create("Worker")->Add<Worker>();
};

TEST_F(RoutinesTest, GoOnBetweenTheFrameAndTheLateSteps) {
    EXPECT_NE(m_worker.StartRoutine(m_worker.CountTo(2)), 0u);
    EXPECT_THAT(Seen(), ElementsAre("1"));
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("frame", "2", "late"));
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("frame", "late"));
    m_worker.StartRoutine(m_worker.AfterDrawing());
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("frame", "late", "drawn"));
    EXPECT_EQ(m_worker.StartRoutine(m_worker.CountTo(0)), 0u);
}

TEST_F(RoutinesTest, WaitForScaledTime) {
    m_worker.StartRoutine(m_worker.Rest(1));
    m_stage.stage.Frame(0.6f);
    m_stage.stage.Time().SetScale(0);
    m_stage.stage.Frame(9);
    EXPECT_THAT(Seen(), testing::Not(testing::Contains("rested")));
    m_stage.stage.Time().SetScale(1);
    m_stage.stage.Frame(0.41f);
    EXPECT_THAT(Seen(), testing::Contains("rested"));
    m_worker.StartRoutine(m_worker.Rest(0));
    EXPECT_THAT(Seen(), IsEmpty());  // not before the next frame
    m_stage.Step();
    EXPECT_THAT(Seen(), testing::Contains("rested"));
}

TEST_F(RoutinesTest, EndWhenStoppedDisabledOrDestroyed) {
    const RoutineId id = m_worker.StartRoutine(m_worker.CountTo(9));
    m_worker.StopRoutine(id);
    m_worker.StartRoutine(m_worker.HideItself());
    Seen();
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("frame", "hidden"));
    EXPECT_EQ(m_worker.StartRoutine(m_worker.CountTo(9)), 0u);
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("/Worker")));
    m_worker.Owner().SetActive(true);
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("frame", "late"));

    m_worker.StartRoutine(m_worker.Fail());
    m_stage.Step(2);
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("lost the thread")));
    m_worker.StartRoutine(m_worker.CountTo(9));
    m_worker.Owner().Destroy();
    m_stage.Step(2);
}

}  // namespace
}  // namespace Korrin::Platform
