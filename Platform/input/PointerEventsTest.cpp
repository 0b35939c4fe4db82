#include "Platform/input/PointerEvents.h"

#include "Platform/input/TouchKeyboard.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/ScrollArea.h"
#include "Platform/scene/canvas/Slider.h"
#include "Platform/scene/canvas/TextField.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Button : public Component, public PointerClickHandler, public PointerPressHandler {
public:
    static inline std::vector<std::string> s_seen;
    void OnPointerClick(const PointerEvent&) override { s_seen.push_back(Owner().Name() + " click"); }
    void OnPointerDown(const PointerEvent&) override { s_seen.push_back(Owner().Name() + " down"); }
    void OnPointerUp(const PointerEvent&) override { s_seen.push_back(Owner().Name() + " up"); }
};

class PointerTest : public testing::Test {
protected:
    PointerTest() {
        Registry::Add<Button>("Button");
        Button::s_seen.clear();
    }
    Object& Make(const std::string& json, Object* parent) {
        m_stage.Write("T" + std::to_string(m_made), json);
        return *m_stage.Create("T" + std::to_string(m_made++), parent);
    }
    static std::vector<std::string> Seen() { return std::exchange(Button::s_seen, {}); }

    int m_made = 0;
    TestStage m_stage{{1000, 500}};
    Object* m_canvas = m_stage.CreateCanvas();
};

const std::string ButtonA = R"({ "name": "A", "rect": { "size": [100, 100] }, "with": [{ "is": "Button" }],
    "children": [{ "name": "Face", "rect": { "anchors": [0, 0, 1, 1] }, "with": [{ "is": "Image" }] }] })";

TEST_F(PointerTest, ATapGoesToTheHandlerAboveTheForemostGraphic) {
    Object& a = Make(ButtonA, m_canvas);
    m_stage.Tap(a);
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up", "A click"));
    m_stage.Tap({10, 10});
    EXPECT_THAT(Seen(), IsEmpty());

    Object& cover = Make(R"({ "name": "Cover", "rect": { "size": [50, 50] }, "with": [{ "is": "Image" }] })", m_canvas);
    m_stage.Tap(a);
    EXPECT_THAT(Seen(), IsEmpty());  // the cover has no handler, and lets nothing through
    cover.Find<Image>()->SetTakesTouches(false);
    m_stage.Tap(a);
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up", "A click"));

    cover.Find<Image>()->SetTakesTouches(true);
    cover.SetSiblingIndex(0);
    m_stage.Tap(a);
    EXPECT_EQ(Seen().size(), 3u);
    Make(R"({ "name": "Cover", "rect": { "anchors": [0, 0, 1, 1] }, "with": [{ "is": "Image" }] })",
         m_stage.CreateCanvas(1));
    m_stage.Tap(a);
    EXPECT_THAT(Seen(), IsEmpty());  // canvases of a higher layer lie in front
}

TEST_F(PointerTest, AClickNeedsItsFingerBackOnTheSameObject) {
    Object& a = Make(ButtonA, m_canvas);
    m_stage.Drag({500, 250}, {900, 250});
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up"));
    m_stage.stage.Inputs().Press(0, {500, 250});
    m_stage.Step();
    m_stage.stage.Inputs().Cancel(0);
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up"));
    m_stage.stage.Inputs().Press(0, {500, 250});
    m_stage.Step();
    m_stage.stage.Program().SetFocused(false);  // and nobody tells of its end
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up"));
    EXPECT_THAT(m_stage.stage.Inputs().Touches(), testing::SizeIs(1));
    m_stage.Step();
    EXPECT_THAT(m_stage.stage.Inputs().Touches(), IsEmpty());
    m_stage.stage.Program().SetFocused(true);
    m_stage.stage.Inputs().Press(0, {500, 250});  // down and up within one frame
    m_stage.stage.Inputs().Release(0);
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up", "A click"));
    m_stage.stage.Inputs().Press(0, {500, 250});
    m_stage.Step();
    a.Destroy();
    m_stage.stage.Inputs().Release(0);
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A down"));
}

TEST_F(PointerTest, APressOfWhatIsSwitchedOffStillHasItsRelease) {
    Object& a = Make(ButtonA, m_canvas);
    m_stage.stage.Inputs().Press(0, {500, 250});
    m_stage.Step();
    a.SetActive(false);
    m_stage.stage.Inputs().Release(0);
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up"));
}

// The device says that a finger goes down which is down already.
TEST_F(PointerTest, AFingerWhoseEndWasMissedIsReleasedFirst) {
    Make(ButtonA, m_canvas);
    for (const Vector2 at : {Vector2{500, 250}, Vector2{510, 250}}) {
        m_stage.stage.Inputs().Press(0, at);
        m_stage.Step();
    }
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up", "A click", "A down"));
    m_stage.stage.Inputs().Release(0);
    m_stage.Step(2);
    EXPECT_THAT(Seen(), ElementsAre("A up", "A click"));
    EXPECT_THAT(m_stage.stage.Inputs().Touches(), IsEmpty());
}

TEST_F(PointerTest, SlidersFollowTheFinger) {
    Object& object = Make(R"({ "name": "S", "rect": { "size": [220, 40] },
        "with": [{ "is": "Image" }, { "is": "Slider", "max": 10, "value": 12, "wholeNumbers": true, "handle": "#Line/Handle" }],
        "children": [{ "name": "Line", "rect": { "size": [200, 4] }, "children": [
            { "name": "Handle", "rect": { "anchors": [0, 0, 0, 1], "size": [20, 0] }, "with": [{ "is": "Image" }] }] }] })",
                          m_canvas);
    Slider& slider = *object.Find<Slider>();
    EXPECT_EQ(slider.Value(), 10);
    std::vector<float> values;
    slider.OnValueChanged.Add([&](float value) { values.push_back(value); });
    m_stage.Tap({460, 250});
    EXPECT_EQ(slider.Value(), 3);
    EXPECT_FLOAT_EQ(object.Child("Line")->Child("Handle")->Rect()->ScreenBounds().Center().x, 460);
    m_stage.Drag({460, 250}, {2000, 250}, 1);
    EXPECT_THAT(values, ElementsAre(3, 10));
    slider.SetMax(4);
    EXPECT_THAT(values, ElementsAre(3, 10, 4));
    slider.SetValue(NAN);
    EXPECT_EQ(slider.Value(), 0);
    slider.SetInteractable(false);
    m_stage.Tap({460, 250});
    EXPECT_EQ(slider.Value(), 0);
}

TEST_F(PointerTest, ScrollAreasMoveTheirContentAndKeepTapsOnIt) {
    Object& object = Make(R"({ "name": "S", "rect": { "size": [100, 200] },
        "with": [{ "is": "Image" }, { "is": "Mask" },
                 { "is": "ScrollArea", "content": "#Content", "moreAbove": "#Above", "moreBelow": "#Below" }],
        "children": [{ "name": "Above" }, { "name": "Below" }, { "name": "Content", "rect": { "anchors": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 1000] },
            "children": [{ "name": "A", "rect": { "anchors": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 100] },
                           "with": [{ "is": "Image" }, { "is": "Button" }] }] }] })",
                          m_canvas);
    ScrollArea& area = *object.Find<ScrollArea>();
    EXPECT_EQ(area.VerticalPosition(), 1);
    EXPECT_EQ(area.HorizontalPosition(), 0);
    Input& input = m_stage.stage.Inputs();
    input.Press(0, {500, 300});
    m_stage.Step();
    input.Move(0, {500, 340});
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A down", "A up"));  // the list has the finger now
    input.Release(0);
    m_stage.Step();
    EXPECT_THAT(Seen(), IsEmpty());  // a drag is no click
    EXPECT_LE(area.VerticalPosition(), 0.95f);
    const float released = area.VerticalPosition();
    m_stage.Step(5);
    EXPECT_LT(area.VerticalPosition(), released);  // glides on
    const auto rests = [&] {
        const float before = area.VerticalPosition();
        m_stage.Step();
        return area.VerticalPosition() == before;
    };
    EXPECT_FALSE(rests());
    input.Press(0, {500, 300});  // until a finger holds it
    m_stage.Step();
    EXPECT_TRUE(rests());
    input.Release(0);
    m_stage.Step();
    EXPECT_TRUE(rests());

    input.Press(0, {500, 300});
    input.Press(1, {520, 300});
    m_stage.Step();
    const float before = area.VerticalPosition();
    input.Move(0, {500, 345});
    input.Move(1, {520, 345});
    m_stage.Step();
    EXPECT_NEAR(area.VerticalPosition(), before - 45 / 800.0f, 1e-4);  // two fingers don't move it twice as far
    m_stage.Step(10);
    input.Release(0);
    input.Release(1);
    m_stage.Step();
    EXPECT_TRUE(rests());  // they had stopped before they went
    Seen();

    EXPECT_TRUE(object.Child("Above")->IsActive());
    area.SetVerticalPosition(0);
    m_stage.Step();
    EXPECT_TRUE(object.Child("Above")->IsActive());
    EXPECT_FALSE(object.Child("Below")->IsActive());
    EXPECT_FLOAT_EQ(object.Child("Content")->Rect()->ScreenBounds().y, 150);
    object.Child("Content")->Rect()->SetHeight(300);  // what has shrunk is held at its end
    m_stage.Step();
    EXPECT_FLOAT_EQ(object.Child("Content")->Rect()->ScreenBounds().y, 150);
    area.SetVerticalPosition(0.5f);
    m_stage.Tap({500, 360});  // on A, but beyond the mask
    EXPECT_THAT(Seen(), IsEmpty());
    m_stage.Tap({500, 340});
    EXPECT_EQ(Seen().size(), 3u);
}

TEST_F(PointerTest, ASliderInAListLetsTheListMove) {
    Object& object = Make(R"({ "name": "S", "rect": { "size": [100, 200] },
        "with": [{ "is": "ScrollArea", "content": "#Content" }],
        "children": [{ "name": "Content", "rect": { "size": [100, 1000] },
            "with": [{ "is": "Image" }, { "is": "Slider", "value": 1 }] }] })",
                          m_canvas);
    const Slider& slider = *object.Child("Content")->Find<Slider>();
    const ScrollArea& area = *object.Find<ScrollArea>();
    m_stage.Drag({500, 250}, {505, 290});
    EXPECT_EQ(slider.Value(), 1);
    const float moved = area.VerticalPosition();
    EXPECT_LT(moved, 1);
    m_stage.StepSeconds(5);
    m_stage.Drag({500, 250}, {470, 260});
    EXPECT_FLOAT_EQ(slider.Value(), 0.2f);
}

TEST_F(PointerTest, AListThatGotShorterIsHeldAtItsEndInTheSameFrame) {
    std::string rows;
    for (int i = 0; i < 10; ++i) rows += R"({ "name": "Row", "rect": { "size": [100, 100] } },)";
    Object& object =
        Make(R"({ "name": "S", "rect": { "size": [100, 200] }, "with": [{ "is": "ScrollArea", "content": "#Rows" }],
        "children": [{ "name": "Rows", "rect": { "anchors": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 0] },
            "with": [{ "is": "ListLayout", "fits": true }], "children": [)" +
                 rows.substr(0, rows.size() - 1) + "] }] }",
             m_canvas);
    m_stage.Step();
    object.Find<ScrollArea>()->SetVerticalPosition(0);
    m_stage.Step();
    const Object& list = *object.Child("Rows");
    for (int i = 3; i < 10; ++i) list.Children()[i]->SetActive(false);
    m_stage.Step();
    EXPECT_FLOAT_EQ(list.Rect()->ScreenBounds().y, object.Rect()->ScreenBounds().y);
}

TEST_F(PointerTest, TextFieldsTakeWhatIsTyped) {
    Object& object = Make(R"({ "name": "F", "rect": { "size": [100, 40] },
        "with": [{ "is": "Image" }, { "is": "TextField", "label": "#Text", "hint": "#Hint" }],
        "children": [{ "name": "Text", "rect": {}, "with": [{ "is": "Label" }] }, { "name": "Hint" }] })",
                          m_canvas);
    TextField& field = *object.Find<TextField>();
    Input& input = m_stage.stage.Inputs();
    std::vector<std::string> entered;
    field.OnEntered.Add([&](const std::string& text) { entered.push_back(text); });
    input.Type("nobody listens");
    m_stage.Step();
    EXPECT_TRUE(object.Child("Hint")->IsActive());

    m_stage.Tap(object);
    input.Type("Zoë");
    m_stage.Step();
    EXPECT_EQ(object.Child("Text")->Find<Label>()->Text(), "Zoë|");
    EXPECT_FALSE(object.Child("Hint")->IsActive());
    input.Type("\b");
    m_stage.Step();
    input.KeyDown(Key::Return);
    m_stage.Step();
    EXPECT_THAT(entered, ElementsAre("Zo"));
    EXPECT_EQ(object.Child("Text")->Find<Label>()->Text(), "Zo");
    EXPECT_FALSE(field.IsEdited());

    m_stage.Tap(object);
    input.Type("!");
    m_stage.Step();
    input.KeyDown(Key::Escape);
    m_stage.Step();
    EXPECT_FALSE(input.WentDown(Key::Escape));  // it closed the keyboard, and nothing else
    EXPECT_EQ(entered.size(), 1u);
}

TEST_F(PointerTest, NumberPadsTakeDigitsOnlyInPlaceOfTheFormerNumber) {
    const auto pad = TouchKeyboard::Open("12", {.kind = KeyboardKind::NumberPad});
    m_stage.Step();
    EXPECT_EQ(pad->Text(), "12");
    m_stage.stage.Inputs().Type("a3");
    m_stage.Step();
    m_stage.stage.Inputs().Type(",4");
    m_stage.Step();
    EXPECT_EQ(pad->Text(), "34");

    const auto corrected = TouchKeyboard::Open("123", {.kind = KeyboardKind::NumberPad});
    m_stage.stage.Inputs().Type("\b\b5");
    m_stage.Step();
    EXPECT_EQ(corrected->Text(), "15");

    const auto next = TouchKeyboard::Open("");
    EXPECT_EQ(corrected->Status(), KeyboardStatus::LostFocus);
    EXPECT_TRUE(next->IsOpen());
    m_stage.stage.Inputs().Press(0, {});  // on what is to be done with it
    m_stage.Step();
    EXPECT_EQ(next->Status(), KeyboardStatus::Done);
}

}  // namespace
}  // namespace Korrin::Platform
