#include "Utils/scenes/SingletonBehaviour.h"

#include "Platform/scene/Registry.h"
#include "Utils/KitTest.h"
#include "Utils/scenes/BLWPoolManager.h"
#include "Utils/scenes/PoolReserve.h"

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Hud : public SingletonBehaviour<Hud> {};
class Root : public SingletonPersistentBehaviour<Root> {};

class SingletonBehaviourTest : public KitTest {
protected:
    SingletonBehaviourTest() {
        Korrin::Platform::Registry::Add<Hud>("TestHud");
        Korrin::Platform::Registry::Add<Root>("TestRoot");
    }
};

TEST_F(SingletonBehaviourTest, TheFirstOneStaysAndTheWholeObjectOfALaterOneGoes) {
    Hud* const first = Object::Create("First")->Add<Hud>();
    Object* const second = Object::Create("Second");
    const Ref<Object> watched = second;
    second->Add<Hud>();
    EXPECT_FALSE(watched);
    EXPECT_EQ(Hud::Instance(), first);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());

    first->Owner().Add<Hud>();  // the mistake of an author
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("/First")));
    EXPECT_FALSE(Hud::Created());
}

TEST_F(SingletonBehaviourTest, FindsAnInactiveOneWhenItIsAskedFor) {
    Object* const object = Object::Create("Hidden");
    object->SetActive(false);
    Hud* const hidden = object->Add<Hud>();
    EXPECT_FALSE(Hud::Created());
    EXPECT_EQ(Hud::Instance(), hidden);
    EXPECT_TRUE(Hud::Created());
    object->Destroy();
    EXPECT_EQ(Hud::Instance(), nullptr);
}

TEST_F(SingletonBehaviourTest, APersistentOneSurvivesSceneLoadsWithWhatLiesBelowIt) {
    stage.Write("Scenes/Start", R"({ "objects": [
        { "name": "Root", "with": [{ "is": "TestRoot" }], "children": [
            { "name": "Reserve", "active": false, "with": [{ "is": "PoolReserve" }] } ] } ] })");
    stage.Write("Scenes/Next", R"({ "objects": [{ "name": "Another", "with": [{ "is": "TestRoot" }] }] })");
    auto& scenes = stage.stage.Scenes();
    scenes.Load("Start");
    stage.Step();
    const Root* const root = Root::Instance();
    ASSERT_NE(root, nullptr);
    scenes.Load("Next");
    stage.Step();
    EXPECT_EQ(Root::Instance(), root);
    EXPECT_THAT(scenes.Find("Next")->Roots(), IsEmpty());
    ASSERT_NE(PoolReserve::Instance(), nullptr);
    EXPECT_EQ(PoolReserve::Instance()->Owner().Parent(), &root->Owner());
}

// It is in a loaded scene when it wakes, and its own search finds it.
TEST_F(SingletonBehaviourTest, IsNotItsOwnDuplicate) {
    const Root* const root = Make<Root>(R"("with": [{ "is": "TestRoot" }])");
    EXPECT_EQ(Root::Instance(), root);
    EXPECT_TRUE(root->IsAlive());
    EXPECT_EQ(root->Owner().OwnScene(), nullptr);
}

}  // namespace
}  // namespace Brellow::Utils
