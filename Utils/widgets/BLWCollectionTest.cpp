#include "Utils/widgets/BLWCollection.h"

#include "Utils/KitTest.h"
#include "Utils/widgets/BLWKeyboardEditable.h"
#include "Utils/widgets/BLWSlider.h"
#include "Utils/widgets/BLWUIHook.h"

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;

class BLWCollectionTest : public KitTest {
protected:
    BLWCollectionTest() {
        Write(R"("rect": { "pos": [5, 5] }, "with": [{ "is": "BLWUIHook" }])", "Row");
        list = Make<BLWCollection>(
            R"("rect": { "size": [300, 200] }, "with": [{ "is": "BLWCollection", "m_template": "Row" }])");
    }
    BLWCollection* list = nullptr;
};

TEST_F(BLWCollectionTest, UsesHiddenCopiesAgain) {
    const auto five = list->Create<BLWUIHook>(5);
    const auto three = list->Create<BLWUIHook>(3);
    EXPECT_THAT(three, ElementsAre(five[0], five[1], five[2]));
    EXPECT_EQ(list->GetCount(), 3);
    EXPECT_FALSE(five[3]->Owner().IsActive());
    const auto seven = list->Create<BLWUIHook>(7);
    EXPECT_EQ(list->Owner().Children().size(), 7u);
    for (int i = 0; i < 7; ++i) EXPECT_EQ(list->Owner().Children()[i].get(), &seven[i]->Owner());
    EXPECT_EQ(seven[6]->Owner().LocalPosition(), Vector3());
}

TEST_F(BLWCollectionTest, ARowMayGoAsItAppears) {
    struct Leaving : Component {
        void OnWake() override { Owner().Destroy(); }
    };
    Korrin::Platform::Registry::Add<Leaving>("TestLeaving");
    Write(R"("rect": {}, "with": [{ "is": "TestLeaving" }])", "Guest");
    auto& other = *Make<BLWCollection>(R"("rect": {}, "with": [{ "is": "BLWCollection", "m_template": "Guest" }])");
    other.Create(2);
    EXPECT_TRUE(other.Owner().Children().empty());
}

TEST_F(BLWCollectionTest, RemovesSingleCopies) {
    const auto rows = list->Create<BLWUIHook>(4);
    list->RemoveRange(1, 2);
    EXPECT_THAT(list->GetCollection<BLWUIHook>(), ElementsAre(rows[0], rows[3]));
    list->Remove(rows[1]->Owner());
    EXPECT_THAT(stage.TakeErrors(), testing::SizeIs(1));
    EXPECT_THROW(list->GetItem<BLWUIHook>(2), Korrin::OutOfRange);

    rows[2]->Owner().Destroy();  // it was parked first
    EXPECT_EQ(list->GetNewObject<BLWUIHook>(), rows[1]);
    EXPECT_EQ(list->GetItem<BLWUIHook>(2), rows[1]);
    list->RemoveAll();
    EXPECT_EQ(list->GetCount(), 0);
}

class InputWidgetsTest : public KitTest {};

TEST_F(InputWidgetsTest, ATapOpensTheKeyboardForANumber) {
    auto* const number = Make<BLWKeyboardEditable>(
        R"("rect": { "size": [100, 100] }, "with": [{ "is": "BLWTouchable" }, { "is": "BLWKeyboardEditable" },
                                                    { "is": "Label", "text": "12 men" }])",
        stage.CreateCanvas());
    const auto& label = *number->Owner().Find<Korrin::Platform::Label>();
    std::vector<int> entered;
    number->OnGetValue = [] { return 12; };
    number->OnValueEntered = [&](int value) { entered.push_back(value); };
    const auto enter = [&](const std::string& typed, Korrin::Platform::Key end) {
        stage.Tap(number->Owner());
        EXPECT_EQ(Korrin::Platform::TouchKeyboard::Current()->Text(), "12");
        stage.stage.Inputs().Type("\b\b" + typed);
        stage.Step();
        EXPECT_EQ(label.Text(), typed + "|");
        stage.stage.Inputs().KeyDown(end);
        stage.Step(2);
        EXPECT_EQ(label.Text(), "12 men");  // until its owner fills it
    };
    enter("250", Korrin::Platform::Key::Return);
    enter("7", Korrin::Platform::Key::Escape);
    enter("", Korrin::Platform::Key::Return);
    EXPECT_THAT(entered, ElementsAre(250, 0));
    stage.Tap(number->Owner());
    number->Owner().SetActive(false);  // with its screen
    EXPECT_EQ(Korrin::Platform::TouchKeyboard::Current(), nullptr);
}

TEST_F(InputWidgetsTest, ASliderCanBeSetInSilence) {
    auto* const slider = Make<BLWSlider>(R"("rect": {}, "with": [{ "is": "BLWSlider", "max": 10 }])");
    std::vector<float> heard;
    slider->OnValueChanged.Add([&](float value) { heard.push_back(value); });
    slider->SetValueDontNotify(4);
    slider->SetValue(5);
    EXPECT_THAT(heard, ElementsAre(5));
}

}  // namespace
}  // namespace Brellow::Utils
