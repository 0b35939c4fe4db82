#include "Utils/screens/BLWScreenManager.h"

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
