/*
 * Pins down the order in which components are told of their life, mostly by the log that Witness
 * writes and Seen() takes. Actor adds callbacks that change the hierarchy in the midst of a step.
 * Objects are made from templates or by hand, the stage is stepped, and the log is compared as a
 * whole, so a call too many fails as surely as a missing one.
 */
#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::vector<std::string> s_seen;

// Writes down each step with the name of its object.
class Witness : public Component {
public:
    void OnWake() override { See("wake"); }
    void OnEnable() override { See("enable"); }
    void OnStart() override { See("start"); }
    void OnFrame() override { See("frame"); }
    void OnDisable() override { See("disable"); }
    void OnDestroy() override { See("destroy"); }

protected:
    void See(const std::string& step) { s_seen.push_back(Owner().Name() + " " + step); }
};
class EarlyWitness : public Witness {
public:
    static constexpr int Order = -5;
};

class LifecycleTest : public testing::Test {
protected:
    LifecycleTest() {
        // The log is static and would otherwise carry over from the test before.
        s_seen.clear();
        Registry::Add<Witness>("Witness");
    }
    // Empties the log as well, so each expectation covers just what came since the last one.
    static std::vector<std::string> Seen() { return std::exchange(s_seen, {}); }
    TestStage m_stage;
};

TEST_F(LifecycleTest, StepsComeInTheirOrder) {
    m_stage.Write("Pair", R"({ "name": "A", "with": [{ "is": "Witness" }],
                               "children": [{ "name": "B", "with": [{ "is": "Witness" }] }] })");
    Object* const a = m_stage.Create("Pair");
    // Nobody is enabled before everybody is awake. OnStart waits for the next frame.
    EXPECT_THAT(Seen(), ElementsAre("A wake", "B wake", "A enable", "B enable"));
    m_stage.Step(2);
    EXPECT_THAT(Seen(), ElementsAre("A start", "B start", "A frame", "B frame", "A frame", "B frame"));
    a->Destroy();
    // Destroy() calls nobody by itself; the callbacks come when the stage finishes destroying.
    EXPECT_THAT(Seen(), IsEmpty());
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A disable", "B disable", "A destroy", "B destroy"));
}

TEST_F(LifecycleTest, InactiveObjectsSleepUntilTheyAreFirstActive) {
    m_stage.Write("Sleeper", R"({ "name": "A", "active": false, "with": [{ "is": "Witness" }] })");
    Object* const a = m_stage.Create("Sleeper");
    m_stage.Step();
    EXPECT_THAT(Seen(), IsEmpty());
    a->SetActive(true);
    a->SetActive(false);
    a->SetActive(true);
    // Activated twice but woken once, since m_awake is never reset.
    EXPECT_THAT(Seen(), ElementsAre("A wake", "A enable", "A disable", "A enable"));
    a->Find<Witness>()->SetEnabled(false);
    m_stage.Step();
    // Disabled before its first frame, so its queued entry is dropped: neither a start nor a
    // frame.
    EXPECT_THAT(Seen(), ElementsAre("A disable"));

    m_stage.Create("Sleeper")->Destroy();  // never woke: nobody is told of its end
    m_stage.Step();
    EXPECT_THAT(Seen(), IsEmpty());

    // It was disabled above, so the first true does enable it. The two enablings queue two entries
    // with different turns, and only the later one is still valid.
    for (const bool enabled : {true, false, true}) a->Find<Witness>()->SetEnabled(enabled);
    m_stage.Step();  // enabled twice since the last frame, and started once
    EXPECT_THAT(Seen(), ElementsAre("A enable", "A disable", "A enable", "A start", "A frame"));
}

TEST_F(LifecycleTest, LowerOrderNumbersStepFirst) {
    // Made first and thus given the lower turn, so only the order number can put "early" in front.
    Object::Create("late")->Add<Witness>();
    Object::Create("early")->Add<EarlyWitness>();
    m_stage.Step();
    // Drops what led up to the second frame: waking, enabling, starting and the first frame.
    Seen();
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("early frame", "late frame"));
}

TEST_F(LifecycleTest, DestroyedObjectsCountAsNoneAtOnce) {
    Object* const parent = Object::Create("parent");
    Object* const child = Object::Create("child", parent);
    const Ref<Witness> component = child->Add<Witness>();
    const Ref<Object> object = child;
    const LifeId id = object.Id();
    child->Destroy();
    // Refs turn to none as soon as the life ends, though the memory remains until the step below.
    EXPECT_FALSE(object);
    EXPECT_FALSE(component);
    EXPECT_TRUE(component == nullptr);
    EXPECT_THROW(component->OnFrame(), InvalidOperation);
    EXPECT_THAT(parent->Children(), IsEmpty());
    EXPECT_EQ(child->Name(), "child");  // a plain pointer is good until the frame's end
    m_stage.Step();
    EXPECT_NE(Object::Create("next")->Id(), id);  // ids are never used again

    // Destroying a component leaves its object alive; Find() passes over it at once.
    parent->Add<Witness>()->Destroy();
    EXPECT_EQ(parent->Find<Witness>(), nullptr);
    Seen();
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("parent disable", "parent destroy"));
}

// Does something to its object in a step of its own.
class Actor : public Component {
public:
    static inline std::function<void(Actor&)> s_onWake, s_onEnable, s_onStart, s_onDestroy;
    void OnWake() override { Do(s_onWake); }
    void OnEnable() override { Do(s_onEnable); }
    void OnStart() override { Do(s_onStart); }
    void OnDestroy() override { Do(s_onDestroy); }

private:
    void Do(std::function<void(Actor&)>& action) {
        // Clears the action before running it, so it happens once, even if it leads to another
        // Actor's step.
        if (auto once = std::exchange(action, nullptr)) once(*this);
    }
};

TEST_F(LifecycleTest, ComponentsMayChangeTheHierarchyInEachStep) {
    const auto make = [] {
        Object* const object = Object::Create("A");
        // Inactive while it is filled, so that both components wake in one pass when it is
        // switched on, the Actor first.
        object->SetActive(false);
        object->Add<Actor>();
        object->Add<Witness>();
        object->SetActive(true);
        return Ref<Object>(object);
    };
    // The Actor ends the object before the Witness has its turn to wake. What never woke gets no
    // OnDestroy, so the log stays empty.
    Actor::s_onWake = [](Actor& actor) { actor.Owner().Destroy(); };
    EXPECT_FALSE(make());
    m_stage.Step();
    EXPECT_THAT(Seen(), IsEmpty());

    // Both are awake by now. The Actor's OnEnable switches the object off, and Enable() then finds
    // the Witness no longer due.
    Actor::s_onEnable = [](Actor& actor) { actor.Owner().SetActive(false); };
    make();
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("A wake"));  // and was never enabled

    // Switching off and on gives the Actor a new turn and a second entry in m_new. B is woken and
    // enabled within this very start, hence ahead of "A start", and starts in the next round of
    // StartNew(), still before the frame's steps.
    Actor::s_onStart = [](Actor& actor) {
        actor.SetEnabled(false);
        actor.SetEnabled(true);
        Object::Create("B")->Add<Witness>();
    };
    make();
    Seen();
    m_stage.Step();
    EXPECT_THAT(Seen(), ElementsAre("B wake", "B enable", "A start", "B start", "A frame", "B frame"));

    Actor::s_onDestroy = [](Actor&) { Object::Create("C")->Add<Witness>(); };
    make()->Destroy();
    // C is made while A is taken apart, and must get a frame within these two steps.
    m_stage.Step(2);
    EXPECT_THAT(Seen(), testing::Contains("C frame"));
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST_F(LifecycleTest, WhoeverSwitchesItselfOffAtItsStartGetsNoFrame) {
    struct Shy : Witness {
        void OnStart() override {
            See("start");
            SetEnabled(false);
        }
    };
    Shy& shy = *Object::Create("A")->Add<Shy>();
    m_stage.Step(2);
    // Start() sees that it no longer runs and leaves it out of the step lists, so there is no "A
    // frame".
    EXPECT_THAT(Seen(), ElementsAre("A wake", "A enable", "A start", "A disable"));
    shy.SetEnabled(true);
    m_stage.Step();
    // No second "A start": m_started outlasts the disabling.
    EXPECT_THAT(Seen(), ElementsAre("A enable", "A frame"));
}

TEST_F(LifecycleTest, WhatAStepThrowsIsLoggedAndTheOthersGoOn) {
    Actor::s_onStart = [](Actor&) { throw Failure("out of luck"); };
    Object::Create("Bad")->Add<Actor>();
    Object::Create("Good")->Add<Witness>();
    // Drops the waking and enabling of "Good".
    Seen();
    m_stage.Step();
    // The exception of "Bad" is caught in Lifecycle::Call(), so the others still start and step.
    EXPECT_THAT(Seen(), ElementsAre("Good start", "Good frame"));
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(testing::AllOf(HasSubstr("/Bad"), HasSubstr("out of luck"))));
}

TEST_F(LifecycleTest, FixedStepsCatchUpWithTime) {
    struct Counter : Component {
        int steps = 0;
        void OnFixedStep() override { ++steps; }
    };
    Counter& counter = *Object::Create("A")->Add<Counter>();
    m_stage.Step();
    // The first step may have brought fixed steps of its own.
    counter.steps = 0;
    m_stage.stage.Frame(1);
    // One second in steps of 0.02 s makes 50.
    EXPECT_EQ(counter.steps, 50);
    // At scale 0 Now() stands still, so no fixed step comes due.
    m_stage.stage.Time().SetScale(0);
    m_stage.stage.Frame(1);
    EXPECT_EQ(counter.steps, 50);
}

}  // namespace
}  // namespace Korrin::Platform
