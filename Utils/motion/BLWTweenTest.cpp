#include "Utils/motion/BLWTween.h"

#include "Platform/scene/Animations.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Utils/KitTest.h"
#include "Utils/motion/BLWComboTween.h"

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Counts the calls of events in templates.
class Counter : public Component {
public:
    static void Describe(Description<Counter>& is) {
        is.Operation("Start", &Counter::Start);
        is.Operation("End", &Counter::End);
    }
    void Start() { ++starts; }
    void End() { ++ends; }
    int starts = 0, ends = 0;
};

class BLWTweenTest : public KitTest {
protected:
    BLWTweenTest() { Korrin::Platform::Registry::Add<Counter>("TestCounter"); }

    // A UI object with this record, 100 wide, in a parent that is 200 by 100.
    BLWTween& Play(const std::string& record, const std::string& components = "", const std::string& more = "") {
        Object* const parent = Object::Create(Write(R"("rect": { "size": [200, 100] })"), stage.CreateCanvas());
        BLWTween* const tween = Make<BLWTween>(
            R"("rect": {}, "with": [)" + components + R"({ "is": "TestCounter" }, { "is": "BLWTween", )" +
                R"("m_startMethod": ["#.TestCounter.Start"], "m_endMethod": ["#.TestCounter.End"], )" + more +
                R"("m_tween": { )" + record + " } }]",
            parent);
        return *tween;
    }
    static const Counter& CallsOf(const Component& component) { return *component.Owner().Find<Counter>(); }
    static float X(const Component& component) { return component.Owner().Rect()->AnchoredPosition().x; }
};

TEST_F(BLWTweenTest, PlaysOnceWhenItIsEnabled) {
    const BLWTween& tween = Play(R"("Type": "MoveX")");
    stage.StepSeconds(0.5f);
    EXPECT_NEAR(X(tween), 0.5f, 0.04f);
    stage.StepSeconds(3);
    EXPECT_EQ(X(tween), 1);
    EXPECT_EQ(CallsOf(tween).starts, 1);
    EXPECT_EQ(CallsOf(tween).ends, 1);

    const BLWTween& swapped = Play(R"("Type": "MoveX")", "", R"("m_swapFromTo": true, )");
    stage.StepSeconds(2);
    EXPECT_EQ(X(swapped), 0);
}

TEST_F(BLWTweenTest, AnimatesWhatItsKindSays) {
    const std::string to = R"(, "Time": 0.1, "From": [0, 0, 0, 0], "To": [0.5, 0.25, 2, 1])";
    const std::string group = R"({ "is": "CanvasGroup" }, )", image = R"({ "is": "Image" }, )";
    const auto play = [&](const std::string& kind, const std::string& components) -> Object& {
        Object& object = Play(R"("Type": ")" + kind + "\"" + to, components).Owner();
        stage.StepSeconds(0.2f);
        return object;
    };
    using namespace Korrin::Platform;
    EXPECT_EQ(play("ScaleFactor", "").LocalScale(), Vector3(0.5f, 0.5f, 0.5f));
    EXPECT_EQ(play("ScaleY", "").LocalScale(), Vector3(1, 0.25f, 1));
    EXPECT_EQ(play("MoveXYZ", "").Rect()->AnchoredPosition(), Vector2(0.5f, 0.25f));
    EXPECT_EQ(play("MoveLocalY", "").LocalPosition().y, 0.5f);
    EXPECT_EQ(play("Color", image).Find<Image>()->Tint(), (Color{0.5f, 0.25f, 2, 1}));
    const Object& both = play("Alpha", group + image);
    EXPECT_EQ(both.Find<CanvasGroup>()->Alpha(), 0.5f);
    EXPECT_EQ(both.Find<Image>()->Tint().a, 1);
    EXPECT_EQ(play("AlphaImage", group + image).Find<Image>()->Tint().a, 0.5f);
    EXPECT_EQ(play("TextAlpha", R"({ "is": "Label" }, )").Find<Label>()->Tint().a, 0.5f);
    const BLWTween& turned =
        Play(R"("Type": "RotateAroundZ", "Time": 0.1, "From": [0, 0, 30, 0], "To": [15, 0, 0, 0])");
    stage.StepSeconds(0.2f);
    EXPECT_NEAR(turned.Owner().LocalRotation().Euler().z, 45, 0.01f);  // from 30 degrees by 15
    EXPECT_EQ(CallsOf(*play("Alpha", "").Find<BLWTween>()).ends, 1);   // nothing to fade: it only takes its time
    EXPECT_EQ(CallsOf(*play("TextAlpha", "").Find<BLWTween>()).ends, 0);
}

TEST_F(BLWTweenTest, ReadsPlacesAsPartsOfARectangle) {
    const char* const cases[] = {"PercentageFromParent", "PercentageFromScreen"};
    const float expected[] = {50, 320};  // of a parent from -100 to 100, and a screen from -640 to 640
    for (int i = 0; i < 2; ++i) {
        const BLWTween& tween =
            Play(R"("Type": "MoveX", "Time": 0.1, "To": [0.75, 0, 0, 0], "Units": ")" + std::string(cases[i]) + "\"");
        stage.StepSeconds(0.2f);
        EXPECT_EQ(X(tween), expected[i]);
    }
}

TEST_F(BLWTweenTest, PausesBetweenItsRuns) {
    const char* const record = R"("Type": "MoveX", "LoopType": "LoopDelay", "LoopCount": 3, "LoopDelay": 2)";
    const BLWTween& tween = Play(record);
    BLWTween& stopped = Play(record);
    stage.StepSeconds(2);
    EXPECT_EQ(X(tween), 1);
    stage.StepSeconds(1.6f);
    EXPECT_NEAR(X(tween), 0.55f, 0.1f);  // of the second run
    stopped.Owner().SetActive(false);
    stage.StepSeconds(3);
    EXPECT_EQ(CallsOf(tween).ends, 0);
    stage.StepSeconds(2);
    EXPECT_EQ(CallsOf(tween).ends, 1);
    EXPECT_EQ(CallsOf(stopped).ends, 0);
}

TEST_F(BLWTweenTest, EndsWithItsObjectWhateverItAnimates) {
    const std::string children = R"(, "children": [{ "name": "Text", "rect": {}, "with": [{ "is": "Label" }] }])";
    stage.Write("BLWComboTweens/Blink", R"({ "Tweens": [{ "Type": "TextAlpha", "LoopType": "Loop" }] })");
    const std::string players[] = {
        R"({ "is": "BLWTween", "m_tween": { "Type": "TextAlpha" }, "m_endMethod": ["#.TestCounter.End"] })",
        R"({ "is": "BLWTween", "m_target": "#Text", "m_tween": { "Type": "MoveX", "LoopType": "Loop" } })",
        R"({ "is": "BLWComboTween", "m_templateName": "Blink" })"};
    for (const std::string& player : players) {
        Object& screen = Make<Counter>(R"("rect": {}, "with": [{ "is": "TestCounter" }, )" + player + "]" + children,
                                       stage.CreateCanvas())
                             ->Owner();
        stage.StepSeconds(0.5f);
        EXPECT_TRUE(stage.stage.Tweens().IsAnimated(*screen.Child("Text"))) << player;
        screen.SetActive(false);
        stage.Step();
        EXPECT_FALSE(stage.stage.Tweens().IsAnimated(*screen.Child("Text"))) << player;
        stage.StepSeconds(1);
        EXPECT_EQ(CallsOf(*screen.Find<Counter>()).ends, 0);
    }
}

TEST_F(BLWTweenTest, IsStoppedWhateverItAnimates) {
    const Object& panel =
        Make<BLWTween>(R"("rect": {}, "with": [{ "is": "BLWTween", "m_tween": { "Type": "TextAlpha" } }],
                          "children": [{ "name": "Text", "rect": {}, "with": [{ "is": "Label" }] }])",
                       stage.CreateCanvas())
            ->Owner();
    stage.Step();
    EXPECT_TRUE(stage.stage.Tweens().IsAnimated(*panel.Child("Text")));
    BLWTween::StopTweensInChildren(&panel);
    EXPECT_FALSE(stage.stage.Tweens().IsAnimated(*panel.Child("Text")));
}

TEST_F(BLWTweenTest, ADisabledOnePlaysOnRequestAndRestsAgain) {
    BLWTween& tween = Play(R"("Type": "MoveX", "Time": 0.1)", "", R"("enabled": false, "m_id": "show", )");
    const Object& object = tween.Owner();
    stage.StepSeconds(1);
    EXPECT_EQ(CallsOf(tween).starts, 0);
    BLWTween::TweenNamed(&object, "");
    BLWTween::TweenNamed(&object, "hide");
    BLWTween::TweenNamedInChildren(object.Parent(), "show");
    EXPECT_TRUE(tween.IsEnabled());
    stage.StepSeconds(1);
    EXPECT_FALSE(tween.IsEnabled());
    EXPECT_EQ(CallsOf(tween).starts, 1);
    EXPECT_EQ(CallsOf(tween).ends, 1);

    BLWTween::StartTweensInChildren(object.Parent());
    BLWTween::StopTweensInChildren(object.Parent());
    stage.StepSeconds(1);
    EXPECT_EQ(CallsOf(tween).ends, 1);
}

// ---- groups ----

class BLWComboTweenTest : public BLWTweenTest {
protected:
    BLWComboTween& PlayGroup(const std::string& name, const std::string& tweens) {
        stage.Write("BLWComboTweens/" + name, R"({ "Tweens": [)" + tweens + "] }");
        return MakeGroup(name, "");
    }
    BLWComboTween& MakeGroup(const std::string& name, const std::string& more) {
        return *Make<BLWComboTween>(R"("rect": {}, "with": [{ "is": "TestCounter" }, { "is": "BLWComboTween", )" +
                                        more + R"("m_templateName": ")" + name +
                                        R"(", "m_startMethod": ["#.TestCounter.Start"],
                                            "m_endMethdod": ["#.TestCounter.End"] }])",
                                    stage.CreateCanvas());
    }
};

TEST_F(BLWComboTweenTest, EndsWithTheLastOfItsTweens) {
    const BLWComboTween& group =
        PlayGroup("Pop", R"({ "Type": "MoveX", "Time": 0.2 }, { "Type": "ScaleFactor", "Time": 1 },
                           { "Type": "MoveY", "LoopType": "Loop" }, {}, { "Type": "TextLabelAlpha" })");
    stage.StepSeconds(0.5f);
    EXPECT_EQ(CallsOf(group).ends, 0);
    stage.StepSeconds(1);
    EXPECT_EQ(CallsOf(group).ends, 1);

    EXPECT_EQ(CallsOf(PlayGroup("Nothing", "{}")).ends, 1);  // at once: there is nothing to wait for
    const BLWComboTween& endless = PlayGroup("Endless", R"({ "Type": "MoveX", "LoopType": "Loop" })");
    stage.StepSeconds(3);
    EXPECT_EQ(CallsOf(endless).starts, 1);
    EXPECT_EQ(CallsOf(endless).ends, 0);
}

TEST_F(BLWComboTweenTest, EventsMayLeadBack) {
    stage.Write("BLWComboTweens/Circle", R"({ "Tweens": [{}] })");
    auto* const group = Make<BLWComboTween>(R"("with": [{ "is": "TestCounter" }, { "is": "BLWComboTween",
        "m_templateName": "Circle", "m_startMethod": ["#.BLWComboTween.Tween", "#.TestCounter.Start"],
        "m_endMethdod": ["#.BLWComboTween.Tween", "#.TestCounter.End"] }])");
    group->InternalTweenRecursively();
    EXPECT_EQ(CallsOf(*group).starts, 2);
    EXPECT_EQ(CallsOf(*group).ends, 2);
    const BLWTween& tween = Play(R"("Type": "MoveX", "Time": 0)", R"({ "is": "BLWTween", "m_id": "first",
        "m_startMethod": ["#.BLWTween.Tween"], "m_tween": { "Type": "MoveX" } }, )");
    stage.StepSeconds(1);
    EXPECT_EQ(CallsOf(tween).starts, 1);
}

TEST_F(BLWComboTweenTest, ManyMayShareATemplate) {
    const BLWComboTween& first = PlayGroup("Shared", R"({ "Type": "MoveX", "LoopType": "LoopDelay", "LoopCount": 2 })");
    stage.StepSeconds(0.5f);
    const BLWComboTween& second = MakeGroup("Shared", R"("m_swapFromTo": true, "m_timeMultiplier": 2, )");
    stage.StepSeconds(1.2f);
    EXPECT_EQ(CallsOf(first).ends, 0);
    EXPECT_EQ(CallsOf(second).ends, 1);
    EXPECT_EQ(X(second), 0);
    stage.StepSeconds(1);
    EXPECT_EQ(CallsOf(first).ends, 1);
    EXPECT_EQ(X(first), 1);
    EXPECT_EQ(CallsOf(second).ends, 1);
}

TEST_F(BLWComboTweenTest, ReportsATemplateThatIsMissing) {
    MakeGroup("Unknown", "");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("BLWComboTween template missing: Unknown"));
}

}  // namespace
}  // namespace Brellow::Utils
