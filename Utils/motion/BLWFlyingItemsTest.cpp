#include "Utils/motion/BLWFlyingItems.h"

#include "Platform/scene/canvas/Image.h"
#include "Utils/KitTest.h"

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BLWFlyingItemsTest : public KitTest {
protected:
    BLWFlyingItemsTest() {
        Write(R"("rect": { "size": [20, 20] }, "with": [{ "is": "Image" }])", "Coin");
        MakeTarget("counter", "[500, 300]");
        root = MakeTarget("root", "[0, 0]");
    }
    Object* MakeTarget(const std::string& name, const std::string& at) {
        return Object::Create(Write(R"("rect": { "pos": )" + at +
                                    R"( }, "with": [{ "is": "BLWUITarget", "m_targetId": ")" + name + "\" }]"),
                              canvas);
    }
    BLWFlyingItems& MakeItems(const std::string& more = "") {
        return *Make<BLWFlyingItems>(
            R"("rect": { "pos": [-100, -100] }, "with": [{ "is": "BLWFlyingItems", )" + more +
                R"("m_targetId": "counter", "m_rootId": "root", "m_itemTemplates": ["Coin"] }])",
            canvas);
    }

    Object* canvas = stage.CreateCanvas();
    Object* root = nullptr;
};

TEST_F(BLWFlyingItemsTest, FlyToTheirTargetOneAfterTheOther) {
    BLWFlyingItems& items = MakeItems(R"("m_fadeInTime": 0.2, "m_fadeOutTime": 0.2, )");
    EXPECT_FALSE(items.IsActive());
    items.Spawn(5);
    EXPECT_EQ(root->Children().size(), 1u);
    EXPECT_EQ(root->Children()[0]->Find<Korrin::Platform::Image>()->Tint().a, 0);
    stage.StepSeconds(0.5f);
    items.Spawn(5);  // joins the run
    const Object& first = *root->Children()[0];
    // Half of the time takes it to the bend, which lies on the straight line here.
    EXPECT_NEAR(first.Position().x, 540 + 600 * 0.4f, 30);
    EXPECT_NEAR(first.Position().y, 260 + 400 * 0.4f, 20);
    EXPECT_EQ(first.Find<Korrin::Platform::Image>()->Tint().a, 1);
    stage.StepSeconds(0.5f);
    EXPECT_NEAR(static_cast<double>(root->Children().size()), 5, 1);
    stage.StepSeconds(1.2f);
    EXPECT_TRUE(items.IsActive());
    stage.StepSeconds(1.5f);
    EXPECT_FALSE(items.IsActive());
    EXPECT_THAT(root->Children(), IsEmpty());
}

TEST_F(BLWFlyingItemsTest, EndWithTheirRootOrWithoutATarget) {
    BLWFlyingItems& items = MakeItems(R"("m_num": 3, )");
    stage.Step(5);
    EXPECT_TRUE(items.IsActive());
    root->SetActive(false);
    stage.Step();
    EXPECT_FALSE(items.IsActive());
    items.Init(*canvas, "nobody", Korrin::Platform::Resources::LoadTemplate("Coin"));
    items.Spawn(3);
    EXPECT_FALSE(items.IsActive());

    BLWFlyingItems& others = MakeItems();
    root->SetActive(true);
    others.Spawn(3);
    EXPECT_TRUE(others.IsActive());
    root->Destroy();
    stage.StepSeconds(1);
    EXPECT_FALSE(others.IsActive());
    others.Owner().SetActive(false);
    others.Spawn(3);
    EXPECT_FALSE(others.IsActive());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BLWFlyingItemsTest, EndWithARootThatGoesAsTheyAppear) {
    struct Heavy : Component {
        void OnWake() override { Owner().Parent()->Destroy(); }
    };
    Korrin::Platform::Registry::Add<Heavy>("TestHeavy");
    Write(R"("rect": {}, "with": [{ "is": "TestHeavy" }])", "Stone");
    BLWFlyingItems& items = MakeItems();
    items.Init(*canvas, "counter", Korrin::Platform::Resources::LoadTemplate("Stone"));
    items.Spawn(3);
    stage.StepSeconds(1);
    EXPECT_FALSE(items.IsActive());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BLWFlyingItemsTest, ASecondTargetOfANameIsRefusedAndFreesIt) {
    Object* const second = MakeTarget("root", "[0, 0]");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("BLWUITarget already defined: root"));
    EXPECT_EQ(&BLWUITarget::GetTarget("root")->Owner(), root);
    second->SetActive(false);
    EXPECT_EQ(BLWUITarget::GetTarget("root"), nullptr);
}

}  // namespace
}  // namespace Brellow::Utils
