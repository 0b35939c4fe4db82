#include "Utils/widgets/BLWButton.h"

#include "Platform/scene/templates/Resources.h"
#include "Utils/KitTest.h"

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum BLWText::BLWTextFieldID;

// A look with a main text, two timers, a price, an icon, and a mark of its state.
constexpr const char* Look = R"("rect": { "size": [200, 100] },
    "with": [{ "is": "Image" }, { "is": "BLWButtonTemplate" }, { "is": "BLWLayout", "m_layoutNames": ["active", "pressed", "disabled"] }],
    "children": [
        { "name": "Main", "rect": {}, "with": [{ "is": "Label" }, { "is": "BLWText", "m_textLabel": "#Main" }] },
        { "name": "Time", "rect": {}, "with": [{ "is": "Label" }, { "is": "BLWText", "m_textLabel": "#Time", "m_fieldID": "Timer", "m_setFromScript": true }] },
        { "name": "Time2", "rect": {}, "with": [{ "is": "Label" }, { "is": "BLWText", "m_textLabel": "#Time2", "m_fieldID": "Timer", "m_setFromScript": true }] },
        { "name": "Price", "rect": {}, "with": [{ "is": "Label" }, { "is": "BLWText", "m_textLabel": "#Price", "m_fieldID": "Price" }] },
        { "name": "Icon", "rect": {}, "with": [{ "is": "Image", "enabled": false }, { "is": "BLWButtonIcon", "m_iconNumber": 1 }] },
        { "name": "Off", "rect": {}, "with": [{ "is": "BLWLayoutPiece", "m_positions": [[0, 0], [0, 0], [0, 0]], "m_enabled": [false, false, true] }] },
        { "name": "Down", "rect": {}, "with": [{ "is": "BLWLayoutPiece", "m_positions": [[0, 0], [0, 0], [0, 0]], "m_enabled": [false, true, false] }] }
    ])";

class BLWButtonTest : public KitTest {
protected:
    BLWButtonTest() {
        Write(Look, "Look");
        button = Make<BLWButton>(R"("rect": { "size": [200, 100] }, "with": [{ "is": "BLWButton", "m_key": "Build",
                "m_visualButton": "#Look", "m_otherLabels": ["Price", "Timer"], "m_otherLabelValues": ["Free"] }],
                "children": [{ "name": "Look", "from": "Look" }])",
                                 stage.CreateCanvas());
    }
    std::string Shown(const char* part) const {
        return button->VisualButton()->Owner().Child(part)->Find<BLWText>()->Text();
    }
    bool IsSeen(const char* part) const { return button->VisualButton()->Owner().Child(part)->IsActive(); }

    BLWButton* button = nullptr;
};

TEST_F(BLWButtonTest, FillsTheTextsOfItsLook) {
    EXPECT_EQ(Shown("Main"), "Build");
    EXPECT_EQ(Shown("Price"), "Free");
    EXPECT_EQ(Shown("Time"), "");
    button->SetLabel("02:10", Timer);
    button->SetLabel("Upgrade");
    EXPECT_EQ(Shown("Main"), "Upgrade");
    EXPECT_EQ(Shown("Time"), "02:10");
    EXPECT_EQ(Shown("Time2"), "02:10");
}

TEST_F(BLWButtonTest, WakesAsAScriptHasLeftIt) {
    for (const bool isSwitchedOff : {false, true}) {
        Object* const panel = stage.CreateCanvas();
        panel->SetActive(false);
        auto* const late = Make<BLWButton>(R"("rect": {}, "with": [{ "is": "BLWButton", "m_visualButton": "#Look",
                "m_activeLayout": "pressed" }], "children": [{ "name": "Look", "from": "Look" }])",
                                           panel);
        if (isSwitchedOff) late->SetActive(false);
        panel->SetActive(true);
        EXPECT_EQ(late->VisualButton()->Owner().Child("Off")->IsActive(), isSwitchedOff);
        EXPECT_EQ(late->VisualButton()->Owner().Child("Down")->IsActive(), !isSwitchedOff);
    }
}

TEST_F(BLWButtonTest, CallsItsListenersInOrder) {
    std::vector<std::string> heard;
    const auto hear = [&](const char* what) { return [&heard, what] { heard.emplace_back(what); }; };
    button->OnClick.Add(hear("click"));
    button->OnDisabledClick.Add(hear("disabled click"));
    stage.Tap(button->Owner());
    button->SetListener([&](BLWButton& tapped) {
        EXPECT_EQ(&tapped, button);
        heard.emplace_back("first listener");
        button->SetListener([&](BLWButton&) { heard.emplace_back("second listener"); });
    });
    stage.Tap(button->Owner());
    stage.Tap(button->Owner());
    button->SetActive(false);
    stage.Tap(button->Owner());
    EXPECT_THAT(heard, ElementsAre("click", "first listener", "second listener", "disabled click"));
}

TEST_F(BLWButtonTest, ShowsItsState) {
    const Vector2 middle = button->Owner().Rect()->ScreenBounds().Center();
    stage.stage.Inputs().Press(0, middle);
    stage.Step();
    EXPECT_TRUE(IsSeen("Down"));
    stage.stage.Inputs().Release(0);
    stage.Step();
    EXPECT_FALSE(IsSeen("Down"));
    button->SetActive(false);
    EXPECT_TRUE(IsSeen("Off"));
    stage.stage.Inputs().Press(0, middle);
    stage.Step();
    EXPECT_FALSE(IsSeen("Down"));
}

TEST_F(BLWButtonTest, ALookWithoutThatStateShrinksUnderTheFinger) {
    const auto scaleWhilePressed = [&] {
        stage.stage.Inputs().Press(0, button->Owner().Rect()->ScreenBounds().Center());
        stage.Step();
        const float scale = button->VisualButton()->Owner().LocalScale().x;
        stage.stage.Inputs().Release(0);
        stage.Step();
        EXPECT_EQ(button->VisualButton()->Owner().LocalScale().x, 1);
        return scale;
    };
    EXPECT_EQ(scaleWhilePressed(), 1);
    button->SetTemplate(Write(R"("rect": {}, "with": [{ "is": "Image" }, { "is": "BLWButtonTemplate" },
        { "is": "BLWLayout", "m_layoutNames": ["cost", "timer"] }])"));
    EXPECT_LT(scaleWhilePressed(), 1);
    button->SetActive(false);
    EXPECT_EQ(scaleWhilePressed(), 1);
}

TEST_F(BLWButtonTest, ChangesItsLookAndBack) {
    const auto other = Write(Look, "OtherLook");
    const Ref<Object> first = &button->VisualButton()->Owner();
    first->Rect()->SetAnchoredPosition({7, 3});
    first->Rect()->SetSize({150, 60});
    button->SetLabel("Upgrade");
    button->SetTemplate(other);
    EXPECT_EQ(Shown("Main"), "Upgrade");
    EXPECT_EQ(button->VisualButton()->Owner().Name(), "OtherLook");
    EXPECT_EQ(button->VisualButton()->Owner().Rect()->AnchoredPosition(), Vector2(7, 3));
    EXPECT_EQ(button->VisualButton()->Owner().Rect()->Width(), 150);
    EXPECT_FALSE(first->IsActive());

    button->SetActive(false);
    button->SetTemplate(Korrin::Platform::Resources::LoadTemplate("Look"));
    EXPECT_EQ(&button->VisualButton()->Owner(), first.Get());
    EXPECT_TRUE(first->IsActive());
    EXPECT_TRUE(IsSeen("Off"));
    button->SetTemplate(Write(R"("rect": {})"));  // it is no look
    EXPECT_EQ(&button->VisualButton()->Owner(), first.Get());
}

TEST_F(BLWButtonTest, ALookWithoutLayoutsCostsNoMoreThanTheCall) {
    button->SetTemplate(Write(R"("rect": {}, "with": [{ "is": "BLWButtonTemplate" }])"));
    button->SetActive(false);
    EXPECT_THROW(button->Layout()->ActivateLayout("cost"), Korrin::InvalidOperation);
}

TEST_F(BLWButtonTest, ShowsAnIconOnlyWhereThereIsOne) {
    const auto sprite = std::make_shared<const Korrin::Platform::Sprite>();
    const auto& icon = *button->VisualButton()->Owner().Child("Icon")->Find<Korrin::Platform::Image>();
    button->SetIcon(sprite, 0);
    EXPECT_FALSE(icon.IsEnabled());
    button->SetIcon(sprite, 1);
    EXPECT_TRUE(icon.IsEnabled());
    EXPECT_EQ(icon.Shown(), sprite);
    button->SetIcon(nullptr, 1);
    EXPECT_FALSE(icon.IsEnabled());
}

class BLWTextTest : public KitTest {};

TEST_F(BLWTextTest, ShowsItsKeyUntilAScriptSaysOtherwise) {
    Upward::Current().text = [](std::string_view key) { return "<" + std::string(key) + ">"; };
    auto* const text =
        Make<BLWText>(R"("rect": { "size": [100, 40] }, "with": [{ "is": "Label", "style": { "alignment": "Right" } },
        { "is": "BLWText", "m_textLabel": "#", "m_key": "straße", "m_forceUpperCase": true, "m_overflowMode": "Shrink" }])");
    EXPECT_EQ(text->Text(), "<STRASSE>");
    EXPECT_EQ(text->TextLabel()->Style().alignment, Korrin::Platform::TextAlignment::Right);
    EXPECT_EQ(text->TextLabel()->Style().overflow, Korrin::Platform::TextOverflow::Shrink);
    text->SetLabel("7", Timer);
    EXPECT_EQ(text->Text(), "<STRASSE>");
    text->SetLabel("own");
    EXPECT_EQ(text->Text(), "OWN");
    text->SetKey("ok");
    EXPECT_EQ(text->Text(), "<OK>");
    text->ClearLabel();
    EXPECT_EQ(text->Text(), "");
}

class BLWLayoutTest : public KitTest {};

TEST_F(BLWLayoutTest, ArrangesItsPiecesByName) {
    auto* const layout = Make<BLWLayout>(R"("rect": { "size": [400, 300] },
        "with": [{ "is": "BLWLayout", "m_layoutNames": ["cost", "timer"] }], "children": [
        { "name": "Box", "rect": { "size": [100, 100] }, "with": [{ "is": "BLWLayoutPiece",
            "m_positions": [[10, 0], [20, 5]], "m_sizes": [[0, 0], [50, 60]], "m_enableSize": [false, true],
            "m_anchors": [{}, { "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0] }], "m_enableAnchors": [false, true],
            "m_enabled": [true] }] },
        { "name": "Inner", "rect": {}, "with": [{ "is": "BLWLayout", "m_layoutNames": ["a", "b"] },
            { "is": "BLWLayoutPiece", "m_positions": [[0, 0], [0, 0]], "m_enabled": [false, true] }], "children": [
            { "name": "Piece", "rect": {}, "with": [{ "is": "BLWLayoutPiece", "m_positions": [[1, 1], [2, 2]], "m_enabled": [true, true] }] }] }])",
                                         stage.CreateCanvas());
    const Object &box = *layout->Owner().Child("Box"), &inner = *layout->Owner().Child("Inner");
    EXPECT_EQ(box.Rect()->AnchoredPosition(), Vector2(10, 0));
    EXPECT_EQ(box.Rect()->Width(), 100);
    EXPECT_FALSE(inner.IsActive());

    layout->ActivateLayout("TIMER");
    EXPECT_EQ(layout->EnabledLayout(), 1);
    EXPECT_EQ(box.Rect()->ScreenBounds(), (Rect{460, 215, 50, 60}));
    EXPECT_TRUE(box.IsActive());  // its list of flags is too short
    EXPECT_TRUE(inner.IsActive());
    EXPECT_EQ(inner.Child("Piece")->Rect()->AnchoredPosition(), Vector2(1, 1));  // the inner layout's
    layout->ActivateLayout("nothing");
    EXPECT_EQ(layout->EnabledLayout(), 1);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

struct Founder : Component {
    void OnWake() override {
        for (int i = 0; i < 20; ++i) Object::Create("Another", Owner().Parent());
    }
};

TEST_F(BLWLayoutTest, PiecesMayBringOthersWhenTheyWake) {
    Korrin::Platform::Registry::Add<Founder>("TestFounder");
    auto* const layout = Make<BLWLayout>(R"("rect": {}, "with": [{ "is": "BLWLayout", "m_layoutNames": ["a", "b"] }],
        "children": [{ "name": "First", "rect": {}, "with": [{ "is": "BLWLayoutPiece", "m_shownIn": ["b"] }, { "is": "TestFounder" }] },
                     { "name": "Last", "rect": {}, "with": [{ "is": "BLWLayoutPiece", "m_shownIn": ["a"] }] }])");
    layout->ActivateLayout("b");
    EXPECT_EQ(layout->Owner().Children().size(), 22u);
    EXPECT_FALSE(layout->Owner().Child("Last")->IsActive());
}

TEST_F(BLWLayoutTest, PiecesMayNameTheLayoutsThatShowThem) {
    auto* const layout =
        Make<BLWLayout>(R"("rect": {}, "with": [{ "is": "BLWLayout", "m_layoutNames": ["a", "b", "c"] }],
        "children": [{ "name": "Piece", "rect": { "pos": [5, 5] }, "with": [{ "is": "BLWLayoutPiece", "m_shownIn": ["b", "c", "d"] }] }])");
    const Object& piece = *layout->Owner().Child("Piece");
    EXPECT_FALSE(piece.IsActive());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(testing::HasSubstr("names no layout: d")));
    layout->ActivateLayout("C");
    EXPECT_TRUE(piece.IsActive());
    EXPECT_EQ(piece.Rect()->AnchoredPosition(), Vector2(5, 5));
    layout->ActivateLayout("a");
    EXPECT_FALSE(piece.IsActive());
}

}  // namespace
}  // namespace Brellow::Utils
