#include "Utils/screens/BLWScreenManager.h"

#include "Platform/scene/Animations.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Utils/KitTest.h"

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum ScreenID;
namespace Screens = BLWScreenManager;

class BLWScreenManagerTest : public KitTest {
protected:
    BLWScreenManagerTest() {
        Upward::Current().screenView = [this](const std::string& stack) { reported.push_back(stack); };
        for (const ScreenID id : {BaseScreen, Settings, BuildingInfoScreen, GenericPopup, Loading})
            Write(R"("rect": { "anchors": [0, 0, 1, 1] }, "with": [{ "is": "BLWScreen", "m_fullScreen": )" +
                      std::string(id == Settings ? "true" : "false") + R"(, "m_allowGarbageCollect": )" +
                      (id == GenericPopup ? "true" : "false") + " }]",
                  "Screens/" + ToText(id));
        Screens::Init(*root->Rect(), "Screens//");
    }
    ~BLWScreenManagerTest() override { Screens::OnScreenChanged().RemoveTarget(this); }

    static bool IsSeen(ScreenID id) { return Screens::GetOpenScreen(id)->Owner().IsActiveInHierarchy(); }

    Object* root = stage.CreateCanvas();
    std::vector<std::string> reported;
};

TEST_F(BLWScreenManagerTest, ShowingAScreenClosesThoseAboveIt) {
    for (const ScreenID id : {BaseScreen, GenericPopup, BuildingInfoScreen, GenericPopup, BaseScreen})
        EXPECT_EQ(Screens::Show(id)->ScreenID(), id);
    EXPECT_THAT(reported, ElementsAre("BaseScreen", "BaseScreen/GenericPopup", "BaseScreen/BuildingInfoScreen",
                                      "BaseScreen/BuildingInfoScreen/GenericPopup", "BaseScreen"));
    EXPECT_EQ(Screens::TopmostID(), BaseScreen);
    Screens::HideAllScreens();
    EXPECT_EQ(Screens::TopmostID(), Invalid);

    Screens::Show(Loading);
    Screens::Show(GenericPopup);
    EXPECT_EQ(Screens::GetOpenScreen(Loading), nullptr);
}

TEST_F(BLWScreenManagerTest, SwitchesOffWhatLiesBelowAFullScreen) {
    Screens::Show(BaseScreen);
    Screens::Show(Settings);
    const BLWScreen* const popup = Screens::Show(GenericPopup);
    EXPECT_EQ(popup->Owner().Parent(), root);
    EXPECT_EQ(popup->Owner().SiblingIndex(), 2);
    EXPECT_FALSE(IsSeen(BaseScreen));
    EXPECT_TRUE(IsSeen(Settings));

    Screens::Hide(GenericPopup);
    EXPECT_TRUE(IsSeen(Settings));
    Screens::Show(GenericPopup);
    Screens::Hide(Settings);  // from the middle: what it covered waits for the next Show
    EXPECT_FALSE(IsSeen(BaseScreen));
    Screens::Show(GenericPopup);
    EXPECT_TRUE(IsSeen(BaseScreen));
}

TEST_F(BLWScreenManagerTest, TellsWhichScreenIsOnTop) {
    std::vector<std::string> tops;
    const auto subscription = Screens::OnScreenChanged().Subscribe(
        [&](const BLWScreen* screen) { tops.push_back(screen ? ToText(screen->ScreenID()) : "none"); });
    Screens::Show(BaseScreen);
    Screens::Show(Settings)->HideMe();
    Screens::Hide(BaseScreen);
    EXPECT_THAT(tops, ElementsAre("BaseScreen", "Settings", "BaseScreen", "none"));
}

TEST_F(BLWScreenManagerTest, KeepsClosedScreensUnlessMemoryIsLow) {
    const BLWScreen* const base = Screens::Show(BaseScreen);
    const Ref<BLWScreen> popup = Screens::Show(GenericPopup);
    Screens::HideAllScreens();
    EXPECT_EQ(Screens::Show(GenericPopup), popup.Get());
    Screens::Hide(GenericPopup);
    Screens::GarbageCollect();
    EXPECT_FALSE(popup);
    EXPECT_EQ(Screens::GetClosedScreen(GenericPopup), nullptr);
    EXPECT_EQ(Screens::Show(BaseScreen), base);

    base->Owner().Destroy();  // as with its scene
    EXPECT_EQ(Screens::TopmostScreen(), nullptr);
    EXPECT_NE(Screens::Show(BaseScreen), base);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

struct Leaving : Component {
    void OnDisable() override { disabled(); }
    std::function<void()> disabled;
};

TEST_F(BLWScreenManagerTest, AScreenMayBeOpenedByOneThatCloses) {
    const BLWScreen* const popup = Screens::Show(GenericPopup);
    popup->Owner().Add<Leaving>()->disabled = [] { Screens::Show(BaseScreen); };
    const BLWScreen* const info = Screens::Show(BuildingInfoScreen);  // closes the popup
    EXPECT_EQ(Screens::TopmostID(), BaseScreen);
    EXPECT_FALSE(info->Owner().IsActive());
    EXPECT_EQ(Screens::GetClosedScreen(BuildingInfoScreen), info);
    Screens::GarbageCollect();
    EXPECT_EQ(Screens::GetClosedScreen(GenericPopup), nullptr);
    EXPECT_EQ(reported.back(), "BaseScreen");

    const auto subscription = Screens::OnScreenChanged().Subscribe([](const BLWScreen* screen) {
        if (screen && screen->ScreenID() == Settings) Screens::Show(BaseScreen);
    });
    const BLWScreen* const settings = Screens::Show(Settings);
    EXPECT_EQ(Screens::TopmostID(), BaseScreen);
    EXPECT_FALSE(settings->Owner().IsActive());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

// A screen that does something to the stack from one of its callbacks, once.
struct Acting : BLWScreen {
    enum When { Never, Enabling, Disabling, Showing };
    static void Describe(Description<Acting>& is) { is.Inherits<BLWScreen>(); }
    void OnEnable() override { Act(Enabling); }
    void OnDisable() override { Act(Disabling); }
    void Show() override { Act(Showing); }
    void Act(When now) const {
        if (who == ScreenID() && std::exchange(when, when == now ? Never : when) == now) act();
    }
    static inline Utils::ScreenID who = Invalid;
    static inline When when = Never;
    static inline std::function<void()> act;
};

TEST_F(BLWScreenManagerTest, WhateverAScreenDoesInItsCallbacksTheTopmostOneIsSeenAndNoClosedOne) {
    constexpr ScreenID all[] = {BaseScreen, Settings, BuildingInfoScreen, GenericPopup};
    Korrin::Platform::Registry::Add<Acting>("TestActing");
    for (const ScreenID id : all)
        Write(R"("rect": {}, "with": [{ "is": "TestActing", "m_fullScreen": )" +
                  std::string(id == Settings ? "true" : "false") + " }]",
              "Nested/" + ToText(id));
    const auto expectOrder = [&](const std::string& after) {
        for (const ScreenID id : all) {
            const BLWScreen* const closed = Screens::GetClosedScreen(id);
            EXPECT_FALSE(closed && closed->Owner().IsActive()) << ToText(id) << " is closed and seen after " << after;
        }
        const BLWScreen* const top = Screens::TopmostScreen();
        EXPECT_TRUE(!top || top->Owner().IsActiveInHierarchy()) << "nothing is seen after " << after;
    };
    const auto play = [&](const std::string& nested) {
        Screens::Init(*root->Rect(), "Nested");
        for (const ScreenID id : all)
            if (BLWScreen* left = Screens::GetScreen(id)) left->Owner().Destroy();
        for (const ScreenID id : {BaseScreen, BuildingInfoScreen, GenericPopup, Settings, GenericPopup, BaseScreen}) {
            Screens::Show(id);
            expectOrder("showing " + ToText(id) + nested);
        }
        for (const ScreenID id : {Settings, GenericPopup}) Screens::Show(id);
        for (const ScreenID id : {GenericPopup, Settings}) {
            Screens::Hide(id);
            expectOrder("hiding " + ToText(id) + nested);
        }
    };
    const std::pair<std::string, void (*)(ScreenID)> acts[] = {{"shows ", [](ScreenID id) { Screens::Show(id); }},
                                                               {"hides ", Screens::Hide}};
    for (const ScreenID who : all)
        for (const auto when : {Acting::Enabling, Acting::Disabling, Acting::Showing})
            for (const auto& [name, act] : acts)
                for (const ScreenID whom : all) {
                    Acting::who = who;
                    Acting::when = when;
                    Acting::act = [act = act, whom] { act(whom); };
                    play(", where " + ToText(who) + " " + name + ToText(whom) + " in callback " + std::to_string(when));
                }
    Acting::when = Acting::Never;
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

struct Measured : Component {
    void OnWake() override { width = Owner().Rect()->Width(); }
    static inline float width = 0;
};

TEST_F(BLWScreenManagerTest, ANewScreenWakesInItsPlaceAndByItsName) {
    Korrin::Platform::Registry::Add<Measured>("TestMeasured");
    Write(R"("rect": { "anchors": [0, 0, 1, 1] }, "with": [{ "is": "BLWScreen" }, { "is": "TestMeasured" }])",
          "Screens/SurveyPopup");
    Screens::Show(SurveyPopup);
    EXPECT_EQ(Measured::width, 1280);

    // It closes itself, and not the base screen, whose number is 0.
    Screens::Show(BaseScreen);
    Korrin::Platform::Registry::Add<Acting>("TestActing");
    Write(R"("rect": {}, "with": [{ "is": "TestActing" }])", "Screens/DiscordPopup");
    Acting::who = DiscordPopup;
    Acting::when = Acting::Enabling;
    Acting::act = [] { Screens::TopmostScreen()->HideMe(); };
    const BLWScreen* const popup = Screens::Show(DiscordPopup);
    EXPECT_EQ(Screens::TopmostID(), BaseScreen);
    EXPECT_FALSE(popup->Owner().IsActive());
}

TEST_F(BLWScreenManagerTest, APageIsThereAtOnceAndLeavesWhateverEndsItsAnimations) {
    stage.Write("look", R"({ "measures": { "motion.in": 0.2, "motion.out": 0.2 } })");
    Korrin::Platform::Resources::SetFolder(stage.folder.Path());
    const std::string motion = R"({ "is": "CanvasGroup" }, { "is": "ScreenMotion" }])";
    Write(R"("rect": {}, "with": [{ "is": "BLWScreen", "m_fullScreen": true }, )" + motion, "Screens/LegalScreen");
    Write(R"("rect": {}, "with": [{ "is": "BLWScreen" }, )" + motion, "Screens/SurveyPopup");
    const auto alpha = [](ScreenID id) {
        return Screens::GetScreen(id)->Owner().Find<Korrin::Platform::CanvasGroup>()->Alpha();
    };
    const Object& page = Screens::Show(LegalScreen)->Owner();
    Screens::Show(SurveyPopup);
    EXPECT_EQ(alpha(LegalScreen), 1);
    EXPECT_EQ(alpha(SurveyPopup), 0);
    stage.StepSeconds(0.3f);
    EXPECT_EQ(alpha(SurveyPopup), 1);

    Screens::Hide(SurveyPopup);
    Screens::Hide(LegalScreen);
    stage.StepSeconds(0.1f);
    EXPECT_NEAR(alpha(LegalScreen), 0.5f, 0.01f);
    stage.stage.Tweens().CancelAll(page);
    stage.StepSeconds(0.2f);
    EXPECT_FALSE(page.IsActive());
}

TEST_F(BLWScreenManagerTest, OneOnItsWayOutDoesNotComeBackWithItsRoot) {
    stage.Write("look", R"({ "measures": { "motion.in": 0.2, "motion.out": 0.2 } })");
    Korrin::Platform::Resources::SetFolder(stage.folder.Path());
    Write(R"("rect": {}, "with": [{ "is": "BLWScreen" }, { "is": "CanvasGroup" }, { "is": "ScreenMotion" }])",
          "Screens/SurveyPopup");
    const Object& popup = Screens::Show(SurveyPopup)->Owner();
    stage.StepSeconds(1);
    Screens::Hide(SurveyPopup);
    stage.Step();
    EXPECT_TRUE(popup.IsActiveInHierarchy());
    root->SetActive(false);
    root->SetActive(true);
    EXPECT_FALSE(popup.IsActiveInHierarchy());
}

TEST_F(BLWScreenManagerTest, ChangesNothingWithoutATemplate) {
    Screens::Show(Settings);
    EXPECT_EQ(Screens::Show(LegalScreen), nullptr);
    EXPECT_EQ(Screens::TopmostID(), Settings);
}

}  // namespace
}  // namespace Brellow::Utils
