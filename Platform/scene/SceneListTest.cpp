#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Notes whether its scene counted as loaded when it woke.
class Arrival : public Component {
public:
    static inline std::vector<std::string> s_seen;
    void OnWake() override {
        const Scene* const scene = Owner().OwnScene();
        s_seen.push_back(scene->Name() + (scene->IsLoaded() ? " loaded" : " loading"));
    }
    void OnDestroy() override { s_seen.push_back("gone"); }
};

class SceneListTest : public testing::Test {
protected:
    SceneListTest() {
        Registry::Add<Arrival>("Arrival");
        Arrival::s_seen.clear();
        for (const char* name : {"Main", "Base"})
            m_stage.Write(std::string("Scenes/") + name, R"({ "objects": [
                { "name": "First", "with": [{ "is": "Arrival" }] }, { "name": "Second" }] })");
        m_loaded = m_stage.stage.Scenes().Loaded.Subscribe([this](const Scene& scene, LoadMode mode) {
            m_reports.push_back(scene.Name() + (mode == LoadMode::Add ? " added" : " replacing"));
        });
    }
    SceneList& Scenes() { return m_stage.stage.Scenes(); }

    TestStage m_stage;
    std::vector<std::string> m_reports;
    Subscription m_loaded;
};

TEST_F(SceneListTest, ReplacingWaitsForTheEndOfTheFrame) {
    const Ref<Object> before = Object::Create("before");
    const Ref<Object> lasting = Object::Create("lasting", before.Get());
    lasting->SurviveSceneLoads();
    Object* const gone = Object::Create("gone");
    gone->Destroy();
    gone->SurviveSceneLoads();
    EXPECT_EQ(gone->SiblingIndex(), -1);
    ASSERT_TRUE(Scenes().Load("Main"));
    EXPECT_EQ(Scenes().Find("Main"), nullptr);
    EXPECT_TRUE(before);

    m_stage.Step();
    EXPECT_FALSE(before);
    EXPECT_TRUE(lasting);
    EXPECT_EQ(lasting->OwnScene(), nullptr);
    EXPECT_EQ(Scenes().Count(), 1);
    EXPECT_EQ(Scenes().Active().Name(), "Main");
    EXPECT_EQ(Scenes().Active().Roots().at(1)->Name(), "Second");
    EXPECT_THAT(Arrival::s_seen, ElementsAre("Main loading"));
    EXPECT_THAT(m_reports, ElementsAre("Main replacing"));
    EXPECT_EQ(Object::Create("new")->OwnScene(), Scenes().Find("Main"));
}

TEST_F(SceneListTest, AddingIsCompleteOnReturnAndReportedLater) {
    Scene& first = Scenes().Active();
    ASSERT_TRUE(Scenes().Load("Base", LoadMode::Add));
    Scene* const base = Scenes().Find("Base");
    ASSERT_TRUE(base);
    EXPECT_TRUE(base->IsLoaded());
    EXPECT_EQ(&Scenes().Active(), &first);
    EXPECT_THAT(m_reports, IsEmpty());
    Scenes().SetActive(*base);
    m_stage.Step();
    EXPECT_THAT(m_reports, ElementsAre("Base added"));

    Scenes().Unload("Base");
    EXPECT_TRUE(Scenes().Find("Base"));
    m_stage.Step();
    EXPECT_EQ(Scenes().Find("Base"), nullptr);
    EXPECT_EQ(&Scenes().Active(), &first);
    EXPECT_THAT(Arrival::s_seen, ElementsAre("Base loading", "gone"));
}

TEST_F(SceneListTest, AListenerThatThrowsKeepsNoOtherSceneFromBeingReported) {
    const auto bad = Scenes().Loaded.Subscribe([](const Scene& scene, LoadMode) {
        if (scene.Name() == "Base") throw Failure("no base");
    });
    for (const char* name : {"Base", "Main"}) Scenes().Load(name, LoadMode::Add);
    m_stage.Step();
    EXPECT_THAT(m_reports, ElementsAre("Base added", "Main added"));
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("no base")));
}

TEST_F(SceneListTest, AMissingSceneChangesNothing) {
    const Ref<Object> object = Object::Create("A");
    EXPECT_FALSE(Scenes().Load("Nowhere"));
    m_stage.Step();
    EXPECT_TRUE(object);
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("Scenes/Nowhere.json")));
}

TEST_F(SceneListTest, ObjectsOfASceneReferToEachOther) {
    m_stage.Write("Scenes/Linked", R"({ "objects": [
        { "name": "A", "with": [{ "is": "ScrollArea", "content": "#B/Inner" }] },
        { "name": "B", "children": [{ "name": "Inner", "rect": {} }] }] })");
    Scenes().Load("Linked", LoadMode::Add);
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Platform
