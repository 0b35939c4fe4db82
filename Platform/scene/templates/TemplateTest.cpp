/*
 * Follows templates from their files to living objects: fields, references, inheritance by "from"
 * and "set", events, faults, and the cache of Resources. A test writes small files through its
 * TestStage, creates objects from them and compares the result. TakeErrors then gives what was
 * logged since it was last asked, so an empty answer also proves that nothing was reported on the
 * way. Widget has fields of many kinds, and its default values show which ones a file left alone.
 */
#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/canvas/UiEvent.h"

namespace Korrin::Platform {

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

KORRIN_ENUM(Shape, Round, Square)

struct Corner {
    Vector2 at;
    // Starts as Round, which a corner written as {} has to keep.
    Shape shape{};
    static void Describe(Description<Corner>& is) {
        is.Field("at", &Corner::at);
        is.Field("shape", &Corner::shape);
    }
};

class Speaker {  // an interface that fields may refer to
public:
    virtual ~Speaker() = default;
    virtual std::string Speak() const = 0;
};

// Speaker is the second base and has an address of its own within the object, so filling m_speaker
// needs a real conversion from the component.
class Widget : public Component, public Speaker {
public:
    static void Describe(Description<Widget>& is) {
        is.Field("m_text", &Widget::m_text);
        is.Field("m_count", &Widget::m_count);
        is.Field("m_flags", &Widget::m_flags);
        is.Field("m_corners", &Widget::m_corners);
        is.Field("m_curve", &Widget::m_curve);
        is.Field("m_color", &Widget::m_color);
        is.Field("m_object", &Widget::m_object);
        is.Field("m_label", &Widget::m_label);
        is.Field("m_speaker", &Widget::m_speaker);
        is.Field("m_template", &Widget::m_template);
        is.Field("OnDone", &Widget::OnDone);
        is.Field("OnNamed", &Widget::OnNamed);
        // Operations are what the texts of an event name, as in "#A.Widget.Rename".
        is.Operation("Rename", &Widget::Rename);
        is.Operation("Clear", &Widget::Clear);
    }
    std::string Speak() const override { return m_text; }
    void Rename(const std::string& text) { m_text = text; }
    void Clear() { m_text.clear(); }

    std::string m_text = "as made";
    // Not zero, so that a field left alone can be told from one that was cleared.
    int m_count = 7;
    std::vector<bool> m_flags;
    std::vector<Corner> m_corners;
    Curve m_curve;
    Color m_color;
    Ref<Object> m_object;
    Ref<Label> m_label;
    Ref<Speaker> m_speaker;
    std::shared_ptr<const Template> m_template;
    UiEvent<> OnDone;
    UiEvent<std::string> OnNamed;
};

class TemplateTest : public testing::Test {
protected:
    // Runs anew for each test, so adding the same type under the same name again has to work.
    TemplateTest() { Registry::Add<Widget>("Widget"); }
    TestStage m_stage;
};

TEST_F(TemplateTest, FillsFieldsOfEveryKind) {
    m_stage.Write("Other", R"({ "name": "Other" })");
    // The comment in front checks that the parser skips it.
    m_stage.Write("All", R"(// a comment
        { "name": "Root",
          "with": [{ "is": "Widget", "m_text": "hello", "m_flags": [true, false, true], "m_color": "#FF0000",
                     "m_corners": [{ "at": [1, 2], "shape": "Square" }, {}], "m_curve": [[0, 0, 1, 1], [1, 1, 1, 1]],
                     "m_object": "#", "m_label": "#A/B", "m_speaker": "#A", "m_template": "Other" }],
          "children": [{ "name": "A", "with": [{ "is": "Widget", "m_text": "from A" }],
                         "children": [{ "name": "B", "with": [{ "is": "Label", "text": "deep" }] }] }] })");
    Object* const root = m_stage.Create("All");
    const Widget& widget = *root->Find<Widget>();
    EXPECT_EQ(widget.m_text, "hello");
    // The file does not name m_count, so the value from the class stays.
    EXPECT_EQ(widget.m_count, 7);
    EXPECT_THAT(widget.m_flags, ElementsAre(true, false, true));
    EXPECT_EQ(widget.m_corners.at(0).at, (Vector2{1, 2}));
    EXPECT_EQ(widget.m_corners.at(0).shape, Shape::Square);
    EXPECT_EQ(widget.m_corners.at(1).shape, Shape::Round);
    EXPECT_FLOAT_EQ(widget.m_curve.Evaluate(0.25f), 0.25f);
    EXPECT_EQ(widget.m_color, Color::FromBytes(255, 0, 0));
    // "#" alone is the root of the file, here the object that carries the widget.
    EXPECT_EQ(widget.m_object.Get(), root);
    // The path names just the object B; which component is meant follows from the type of the
    // field.
    EXPECT_EQ(widget.m_label->Text(), "deep");
    EXPECT_EQ(widget.m_speaker->Speak(), "from A");
    // Equal pointers: the field and this call get the same template.
    EXPECT_EQ(widget.m_template, Resources::LoadTemplate("Other"));
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST_F(TemplateTest, StartsFromAnotherTemplateAndOverridesIt) {
    m_stage.Write("Button", R"({ "name": "Button", "rect": { "size": [100, 40] },
        "with": [{ "is": "Widget", "m_text": "button", "m_count": 1, "m_label": "#Face/Label" }],
        "children": [{ "name": "Face", "children": [{ "name": "Label", "with": [
            { "is": "Label", "text": "OK", "style": { "size": 30, "font": "Bold" } }] }] }] })");
    // "Yes" changes the button in each possible way: merged components, a merged and an added
    // child, a merged rect, and "set". "No" takes it as it is.
    m_stage.Write("Popup", R"({ "name": "Popup", "with": [{ "is": "Widget", "m_label": "#Box/Yes/Face/Label" }],
        "children": [{ "name": "Box", "children": [
            { "name": "Yes", "from": "Button", "rect": { "pos": [5, 6] }, "set": { "#Face/Label.Label.text": "Yes" },
              "with": [{ "is": "Widget", "m_count": 2, "m_object": "#Box" }],
              "children": [{ "name": "Badge" }, { "name": "Face", "active": false, "children": [
                  { "name": "Label", "with": [{ "is": "Label", "style": { "font": "Medium" } }] }] }] },
            { "name": "No", "from": "Button" }] }] })");
    const Object& popup = *m_stage.Create("Popup");
    const Object& yes = *popup.Child("Box")->Child("Yes");
    const Widget& widget = *yes.Find<Widget>();
    // The two Widgets are merged: the text remains the button's, while the count 2 replaces its 1.
    EXPECT_EQ(widget.m_text, "button");
    EXPECT_EQ(widget.m_count, 2);
    EXPECT_EQ(widget.m_object.Get(), popup.Child("Box"));  // written in the popup: from its root
    EXPECT_EQ(widget.m_label.Get(),
              yes.Child("Face")->Child("Label")->Find<Label>());  // in the button: from the button
    // The popup reaches the same label by the long way from its own root.
    EXPECT_EQ(popup.Find<Widget>()->m_label, widget.m_label);
    // "set" is applied after the merge and so wins over the button's "OK".
    EXPECT_EQ(widget.m_label->Text(), "Yes");
    // "style" is merged as a record inside a component: the size stays 30, only the font changes.
    EXPECT_EQ(widget.m_label->Style().size, 30);
    EXPECT_EQ(widget.m_label->Style().font, TextFont::Medium);
    // The rect is merged as well: the position is the popup's, the width of 100 the button's.
    EXPECT_EQ(yes.Rect()->AnchoredPosition(), (Vector2{5, 6}));
    EXPECT_EQ(yes.Rect()->Width(), 100);
    EXPECT_FALSE(yes.Child("Face")->IsActive());
    EXPECT_TRUE(yes.Child("Badge"));
    // Changing "Yes" must not have changed the button's tree, which "No" uses too.
    EXPECT_EQ(popup.Child("Box")->Child("No")->Find<Widget>()->m_label->Text(), "OK");
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST_F(TemplateTest, EventsCallTheOperationsThatTemplatesName) {
    m_stage.Write("Events", R"({ "name": "Root",
        "with": [{ "is": "Widget", "OnDone": ["#A.Widget.Clear", "#.Widget.Clear"], "OnNamed": ["#A.Widget.Rename"] }],
        "children": [{ "name": "A", "with": [{ "is": "Widget" }] }] })");
    Object* const root = m_stage.Create("Events");
    Widget& widget = *root->Find<Widget>();
    Widget& a = *root->Child("A")->Find<Widget>();
    widget.OnNamed.Raise("new name");
    EXPECT_EQ(a.m_text, "new name");
    // A listener added in code is called along with the operations from the template.
    widget.OnDone.Add([&] { widget.m_count = 99; });
    widget.OnDone.Raise();
    // Both must be empty for the sum to be empty. Before this, a held "new name" and the root "as
    // made".
    EXPECT_EQ(a.m_text + widget.m_text, "");
    EXPECT_EQ(widget.m_count, 99);
    // Lists the components named in the template, in the order written there, without the listener
    // from code.
    EXPECT_THAT(widget.OnDone.Targets(), ElementsAre(&a, &widget));

    root->Child("A")->Destroy();
    // The target is destroyed. Raising the event must pass over it, without an error at the end of
    // the test.
    widget.OnNamed.Raise("to nobody");
    widget.OnDone.RemoveAll();
    // If RemoveAll left the template's own entries, Clear would empty this text.
    widget.m_text = "kept";
    widget.OnDone.Raise();
    EXPECT_EQ(widget.m_text, "kept");
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST_F(TemplateTest, EachFaultNamesFileObjectAndKeyAndTheRestIsMade) {
    // content is put behind the name of the root object; told holds the parts that must occur
    // together in one message.
    struct Case {
        std::string content;
        std::vector<std::string> told;
    };
    const Case cases[] = {
        {R"("colour": 1)", {"/Root", "colour", "is not known"}},
        {R"("with": [{ "is": "Gadget" }])", {"/Root", "with", "Gadget"}},
        {R"("with": ["Widget"])", {"/Root", "with", "\"is\""}},
        {R"("children": [7])", {"/Root/", "is no object"}},
        {R"("with": [{ "is": "Widget", "m_txt": "" }])", {"/Root", "Widget.m_txt", "is not known"}},
        {R"("with": [{ "is": "Widget", "m_count": "three" }])", {"Widget.m_count", "is no number"}},
        {R"("with": [{ "is": "Widget", "m_count": 1.5 }])", {"Widget.m_count", "whole number"}},
        {R"("with": [{ "is": "Widget", "m_corners": [{ "shape": "Oval" }] }])", {"Widget.m_corners.shape", "Oval"}},
        {R"("with": [{ "is": "Widget", "m_object": "#Nobody/Here" }])", {"Widget.m_object", "#Nobody/Here"}},
        {R"("with": [{ "is": "Widget", "m_label": "#" }])", {"Widget.m_label", "without such a component"}},
        {R"("with": [{ "is": "Widget", "m_template": "No/Such" }])", {"Widget.m_template", "No/Such"}},
        {R"("with": [{ "is": "Widget", "OnDone": ["#.Widget.Explode"] }])", {"Widget.OnDone", "Explode"}},
        {R"("rect": { "anchors": [0, 0] })", {"rect.anchors", "4 numbers"}},
        {R"("rect": [0, 0, 1, 1])", {"/Root", "rect is no record"}},
        {R"("with": { "is": "Widget" })", {"/Root", "with is no list"}},
        {R"("children": { "name": "A" })", {"/Root", "children is no list"}},
        {R"("active": "no")", {"/Root", "active is neither"}},
        {R"("with": [{ "is": "Widget", "enabled": 1 }])", {"Widget.enabled is neither"}},
        {R"("children": [{ "name": "A", "from": "No/Such" }])", {"/Root/A", "from", "No/Such"}},
        {R"("from": "Faulty")", {"from", "leads back"}},
        {R"("set": { "#A.Label.text": "" })", {"#A.Label.text", "names no object"}},
    };
    for (const Case& c : cases) {
        // Forgets the loaded template and the faults already told. Without it the next case, under
        // the same path, would get the tree of the one before.
        Resources::SetFolder(m_stage.folder.Path());
        m_stage.Write("Faulty", R"({ "name": "Root", )" + c.content + "}");
        Object* const made = m_stage.Create("Faulty");
        // A fault costs only what is at fault; the object itself is still made.
        ASSERT_TRUE(made) << c.content;
        const auto errors = m_stage.TakeErrors();
        const auto isTold = [&](const std::string& error) {
            return std::ranges::all_of(c.told,
                                       [&](const std::string& part) { return error.find(part) != error.npos; }) &&
                   error.find("Faulty") != error.npos;
        };
        // One message has to fit, others may stand beside it: the child 7 is told as "is no
        // object" and again for its missing name.
        EXPECT_TRUE(std::ranges::any_of(errors, isTold)) << c.content << "\n" << testing::PrintToString(errors);
        // The second build meets the same faults of fields and objects, but their texts have been
        // told already.
        m_stage.Create("Faulty");
        EXPECT_THAT(m_stage.TakeErrors(), IsEmpty()) << "told again";
    }
}

// Stands on another, and shows a text.
class Sign : public Component {
public:
    static void Describe(Description<Sign>& is) {
        is.Needs("m_text", &Sign::m_text);
        // Left empty by each sign in the test below. As it is not needed, that neither keeps a
        // sign asleep nor is reported.
        is.Field("m_picture", &Sign::m_picture);
        is.Needs("m_stand", &Sign::m_stand);
    }
    // Leaves a trace in the label, so the test can see who woke.
    void OnWake() override { m_text->SetText("awake"); }

    Ref<Label> m_text;
    Ref<Label> m_picture;
    Ref<Component> m_stand;
};

TEST_F(TemplateTest, WhoLacksWhatItNeedsIsToldAndStaysAsleep) {
    Registry::Add<Sign>("Sign");
    // The first needs the second, and that one the third.
    m_stage.Write("Signs", R"({ "name": "Root", "with": [{ "is": "Label" }], "children": [
        { "name": "A", "with": [{ "is": "Sign", "m_text": "#", "m_stand": "#B" }] },
        { "name": "B", "with": [{ "is": "Sign", "m_text": "#", "m_stand": "#C" }] },
        { "name": "C", "with": [{ "is": "Sign", "m_stand": "#" }] },
        { "name": "Whole", "with": [{ "is": "Sign", "m_text": "#Whole/Text", "m_stand": "#" }],
          "children": [{ "name": "Text", "with": [{ "is": "Label" }] }] }] })");
    const Object& root = *m_stage.Create("Signs");
    // Just one message for each sleeper, naming the field it lacks. Only C lacks something in its
    // file; B and A follow because the one they stand on is gone.
    EXPECT_THAT(m_stage.TakeErrors(),
                UnorderedElementsAre(HasSubstr("Signs: /Root/C: Sign.m_text is needed"),
                                     HasSubstr("Signs: /Root/B: Sign.m_stand"), HasSubstr("/Root/A: Sign.m_stand")));
    for (const char* const asleep : {"A", "B", "C"}) EXPECT_EQ(root.Child(asleep)->Find<Sign>(), nullptr) << asleep;
    // This label is the m_text of both A and B, so an empty text shows that neither of them woke.
    EXPECT_EQ(root.Find<Label>()->Text(), "");
    EXPECT_EQ(root.Child("Whole")->Get<Sign>().m_text->Text(), "awake");
    // Get insists on the component and throws, where Find answers with null.
    EXPECT_THROW(root.Child("A")->Get<Sign>(), InvalidOperation);
    // A later step must neither wake the sleepers nor report them again.
    m_stage.Step();
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST_F(TemplateTest, MakesObjectsForTheirComponent) {
    m_stage.Write("Some", R"({ "name": "Some", "with": [{ "is": "Widget" }] })");
    const auto some = Resources::LoadTemplate("Some");
    EXPECT_EQ(Object::Create<Widget>(some)->Owner().Name(), "Some");
    // Counted after the first object was made, so that the two failing calls can be compared with
    // it.
    const std::size_t count = m_stage.stage.Scenes().Active().Roots().size();
    EXPECT_EQ(Object::Create<Label>(some), nullptr);
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("Some: with lacks")));
    EXPECT_EQ(Object::Create<Widget>(nullptr), nullptr);
    // Neither the template without a Label nor the null one has left an object in the scene.
    EXPECT_EQ(m_stage.stage.Scenes().Active().Roots().size(), count);
}

TEST_F(TemplateTest, ABrokenSpriteLeavesTheOthers) {
    m_stage.Write("sprites", R"({ "a": 5, "b": { "size": ["wide", 1] }, "c": { "size": [30, 20] } })");
    EXPECT_EQ(Resources::FindSprite("c")->size, (Vector2{30, 20}));
    // Only "c" was asked for, yet the faults of the two others are told, and they do not stop it
    // from being found.
    EXPECT_THAT(m_stage.TakeErrors(),
                ElementsAre(HasSubstr("sprites.json: a: size"), HasSubstr("b: size is no number")));
}

TEST_F(TemplateTest, MissingAndBrokenFilesAreNone) {
    EXPECT_EQ(m_stage.Create("No/Such"), nullptr);
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("No/Such.json")));
    m_stage.Write("Broken", R"({ "name": "Root" )");
    EXPECT_EQ(m_stage.Create("Broken"), nullptr);
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("Broken.json")));
    // Lies beside the folder set next, so "../secret" would lead to a file that exists. Getting
    // none shows that the path is refused, not that nothing is there.
    std::ofstream(m_stage.folder / "secret.txt") << "secret";
    Resources::SetFolder(m_stage.folder / "inner");
    for (const char* outside : {"../secret", "/etc/hostname", "a/../../secret", "", "a//b", "..\\secret"})
        EXPECT_EQ(Resources::LoadText(outside), std::nullopt) << outside;
}

TEST_F(TemplateTest, UnusedTemplatesAreForgotten) {
    m_stage.Write("A", R"({ "name": "A" })");
    m_stage.Write("B", R"({ "name": "B" })");
    const auto held = Resources::LoadTemplate("A");
    // A weak pointer does not count as holding the template.
    const std::weak_ptr<const Template> unheld = Resources::LoadTemplate("B");
    // Still there although no one outside holds it: Resources keeps what it has loaded.
    EXPECT_FALSE(unheld.expired());
    Resources::UnloadUnused();
    EXPECT_TRUE(unheld.expired());
    // The same pointer, so the held template was neither dropped nor loaded a second time.
    EXPECT_EQ(Resources::LoadTemplate("A"), held);
}

}  // namespace
}  // namespace Korrin::Platform
