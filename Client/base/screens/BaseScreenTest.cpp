#include "Client/base/screens/BaseScreen.h"

#include "Client/base/BaseCameraControl.h"
#include "Client/base/TestBase.h"
#include "Client/base/screens/StructureButtons.h"
#include "Client/base/screens/StructureUI.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/TestPicture.h"
#include "Client/screens/HUD.h"
#include "Platform/input/PointerEvents.h"
#include "Platform/scene/canvas/Graphic.h"
#include "Platform/scene/world/Collider.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWLayoutPiece.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

struct BaseScreenTest : TestBase {
    static BaseCameraControl& Camera() { return Base3D::Instance()->CameraManager(); }
    static Vector2 OnScreen(const Vector3& world) { return Camera().TargetCamera().WorldToScreen(world).XY(); }

    void Tap(int slot) {
        const Vector3 place = View(slot).Owner().Position();
        Camera().GoTo(place.x, place.y);
        stage.StepSeconds(0.4f);  // else it belongs to the tap before
        stage.Tap(OnScreen(place));
    }
    // The one to press first.
    std::string GoldenButton() const {
        for (const auto* piece : Screen().Owner().FindAllBelow<Brellow::Utils::BLWLayoutPiece>())
            if (piece->Owner().Name() == "Gold") return piece->Owner().FindAbove<BLWButton>()->Owner().Name();
        return "";
    }
    // What the buttons of the selected building say.
    std::vector<std::string> Buttons() const {
        std::vector<std::string> texts;
        for (const char* text :
             {"Build", "Upgrade", "Train", "Defend", "Collect", "Heal", "Research", "Speed up", "Details"})
            if (hand.Sees(text)) texts.emplace_back(text);
        return texts;
    }
};

TEST_F(BaseScreenTest, AFingerAnywhereOnABuildingFindsIt) {
    for (const auto& [id, view] : Base3D::BaseStructures()) {
        const Vector3 place = view->Owner().Position();
        Camera().GoTo(place.x, place.y);
        Step();
        const auto& model = *view->Owner().FindBelow<Platform::MeshRenderer>();
        const auto& extent = model.Mesh()->Extent();
        for (const float height : {extent.min.y, extent.max.y * 0.9f}) {
            const Vector2 finger = OnScreen(model.Owner().ToWorld({0, height, 0}));
            const auto* const hit = Platform::Collider::FirstAlong(Camera().TargetCamera().ScreenPointToRay(finger));
            EXPECT_EQ(hit ? &hit->Owner() : nullptr, view->Owner().Parent()) << view->ConfigStructure().ID;
        }
    }
}

TEST_F(BaseScreenTest, TheFirstViewHasTheWholeBaseOnScreensOfEveryShape) {
    for (const Vector2 screen : {Vector2{1440, 1080}, Vector2{1920, 1080}, Vector2{2400, 1080}}) {
        stage.renderer.SetScreenSize(screen);
        Base3D::Instance()->SetDefaults();
        Step();
        Step();
        const auto expectFree = [&](const Vector3& place, std::string_view what) {
            const auto* const met = Platform::PointerEvents::GraphicAt(OnScreen(place));
            EXPECT_TRUE(met && !met->Owner().FindAbove<HUD>()) << what << " at " << screen.x / screen.y;
        };
        for (const auto& [id, view] : Base3D::BaseStructures()) {
            const auto& model = *view->Owner().FindBelow<Platform::MeshRenderer>();
            expectFree(view->Owner().Position(), view->ConfigStructure().ID);
            expectFree(model.Owner().ToWorld({0, model.Mesh()->Extent().max.y * 0.9f, 0}), view->ConfigStructure().ID);
        }
        for (const float end : {-97.0f, 97.0f}) expectFree({end, -86, 0}, "The wall's end");
    }
}

TEST_F(BaseScreenTest, WhatIsTappedIsSelectedOrTold) {
    Tap(Barracks);
    EXPECT_TRUE(hand.Sees("Barracks"));
    EXPECT_TRUE(hand.Sees("Train"));
    stage.Tap(OnScreen({0, -40, 0}));  // the road
    EXPECT_FALSE(Screen().StructureButtonsActive());

    Tap(Locked);  // it can't be built yet
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BuildingInfoScreen);
    EXPECT_FALSE(Screen().StructureButtonsActive());
    hand.Tap("Close");

    // What waits is collected, by its bubble too; while buttons are shown, that only closes them.
    Tap(TownHall);
    hand.Tap("Resource");
    EXPECT_FALSE(Screen().StructureButtonsActive());
    EXPECT_FALSE(ServerCmds::IsCollectProductionPending());
    hand.Tap("Resource");
    EXPECT_TRUE(ServerCmds::IsCollectProductionPending());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BaseScreenTest, TheCameraMovesToASelectedBuildingAndBackAfterwards) {
    const float before = Camera().Y();
    Screen().ClickedStructure(OnScreen(View(Wall).Owner().Position()));
    stage.StepSeconds(1);
    EXPECT_LT(Camera().Y(), before - 20);
    stage.Tap(OnScreen({0, -40, 0}));
    stage.StepSeconds(1);
    EXPECT_NEAR(Camera().Y(), before, 0.1f);
}

TEST_F(BaseScreenTest, WhatOthersSayCoversNoButton) {
    for (const char* const line : {"Hello!", "Who is new here?", "I am!"})
        ServerCmds::OnChatMessage.Raise({.text = line});
    const auto& talk = *HUD::Instance()->Owner().Child("Safe")->Child("Content")->Child("Bottom")->Child("Talk");
    ASSERT_TRUE(talk.IsActive());
    for (const Vector2 screen : {Vector2{1440, 1080}, Vector2{1920, 1080}, Vector2{2340, 1080}}) {
        stage.renderer.SetScreenSize(screen);
        for (const int slot : {Site, Wall}) {  // in the lowest rows
            Base3D::Instance()->SetDefaults();
            stage.StepSeconds(1);
            Screen().ClickedStructure(OnScreen(View(slot).Owner().Position()));
            stage.StepSeconds(1);
            const auto& shown = Screen().Owner().FindBelow<StructureButtons>()->Owner();
            for (const auto* button : shown.FindAllBelow<BLWButton>())
                EXPECT_GT(button->Owner().Rect()->ScreenBounds().Min().y, talk.Rect()->ScreenBounds().Max().y)
                    << button->Owner().Name() << " of " << slot << " at " << screen.x / screen.y;
        }
    }
}

TEST_F(BaseScreenTest, WhatTheHighestBuildingTellsIsNotUnderTheHud) {
    Train(20);
    const Object& told = Screen().StructureUIs().At(View(Barracks).Structure().Id())->Owner();
    const Object& hud = *HUD::Instance()->Owner().Child("Safe")->Child("Content");
    for (const bool isWarned : {false, true}) {
        hud.Child("Alert")->SetActive(isWarned);
        for (const float x : {0.0f, -40.0f}) {  // beside the stock, and below it
            Camera().GoTo(x, Camera().Y());
            Step();
            for (const char* const part : {"Plate", "Progress"})
                for (const char* const bar : {"Resources", isWarned ? "Alert" : "Gold"})
                    EXPECT_FALSE(
                        told.Child(part)->Rect()->ScreenBounds().Intersects(hud.Child(bar)->Rect()->ScreenBounds()))
                        << part << " under " << bar;
        }
    }
}

// Else a level lies over the sign that the building below it is done.
TEST_F(BaseScreenTest, WhatStandsInFrontIsToldInFront) {
    std::map<int, float> places;  // by the order in which the overlays are drawn
    for (const auto& [id, ui] : Screen().StructureUIs())
        places[ui->Owner().SiblingIndex()] = Base3D::Find(id)->Owner().Position().y;
    EXPECT_TRUE(std::ranges::is_sorted(places | std::views::values, std::greater()));
}

TEST_F(BaseScreenTest, ADragThatBeginsOnWhatWaitsMovesTheBaseAndCollectsNothing) {
    const auto& waiting = Screen().StructureUIs().At(View(Foundry).Structure().Id())->Owner();
    const Vector2 finger = waiting.Child("Resource")->Rect()->ScreenBounds().Center();
    const float before = Camera().X();
    hand.Drag(finger, finger + Vector2{-200, 0});
    EXPECT_GT(Camera().X(), before + 10);
    EXPECT_FALSE(ServerCmds::IsCollectProductionPending());
    EXPECT_FALSE(Screen().StructureButtonsActive());
}

TEST_F(BaseScreenTest, ASelectedBuildingShowsWhatItCanDo) {
    Tap(TownHall);
    EXPECT_THAT(Buttons(), ElementsAre("Upgrade", "Details"));
    Tap(Embassy);
    EXPECT_THAT(Buttons(), ElementsAre("Upgrade", "Details"));
    Tap(Academy);
    EXPECT_THAT(Buttons(), ElementsAre("Upgrade", "Research", "Details"));
    EXPECT_EQ(GoldenButton(), "Upgrade");  // research is still to come
    ShowPicture(stage, "ButtonsOfAcademy");
    Tap(Barracks);
    EXPECT_EQ(GoldenButton(), "Action");
    Tap(Hospital);
    EXPECT_THAT(Buttons(), ElementsAre("Build", "Details"));

    hand.Tap("Build");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BuildingUpgrade);
    EXPECT_FALSE(Screen().StructureButtonsActive());
    BLWScreenManager::Hide(ScreenID::BuildingUpgrade);
    StartUpgrade(Hospital);
    Tap(Hospital);
    EXPECT_THAT(Buttons(), ElementsAre("Speed up", "Details"));
    clock.Step(1h);
    Step();
    EXPECT_FALSE(Screen().StructureButtonsActive());  // now it waits to be collected
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BaseScreenTest, ItsButtonsFollowAnAnswerThatComesLate) {
    ServerCmds::GetNow(View(TownHall).Structure(), 1000);
    Screen().ShowStructureButtons(View(TownHall));
    EXPECT_TRUE(Until([] { return View(TownHall).Structure().Level() == 2; }));
    EXPECT_TRUE(hand.Sees("Level 2"));
    Screen().ShowStructureButtons(View(Academy));
    StartUpgrade(Academy);
    EXPECT_THAT(Buttons(), ElementsAre("Speed up", "Details"));
}

TEST_F(BaseScreenTest, TimeIsSkippedForWorkAndUpgrades) {
    Train(20);
    StartUpgrade(TownHall);

    const auto skip = [&](int slot) {
        Tap(slot);
        hand.Tap("Speed up");
        EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::ItemsPointOfUse);
        hand.Tap("Use");
        if (BLWScreenManager::TopmostID() == ScreenID::GenericPopup) hand.Tap("Yes");  // more than is needed
    };
    skip(Barracks);
    EXPECT_TRUE(Until([] { return View(Barracks).CanCollectWork(); }));
    skip(TownHall);
    EXPECT_TRUE(Until([] { return View(TownHall).IsUpgradeFinished(); }));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BaseScreenTest, GoesToTheBuildingThatIsMissingAndCollectsIt) {
    const Rules::Structure& site = View(Site).Structure();
    StartUpgrade(Site);
    clock.Step(1h);
    Step();
    Screen().FocusOnStructure(site, true);
    Step();
    EXPECT_NEAR(OnScreen(View(Site).Owner().Position()).y, 540, 1);
    EXPECT_TRUE(Until([&] { return site.Level() == 1; }));
}

TEST_F(BaseScreenTest, SelectingAndLookingUpAHundredTimesLeavesNothingBehind) {
    int after = 0;
    for (int i = 0; i < 100; ++i) {
        Screen().ShowStructureButtons(View(i % 29));
        View(i % 29).InfoClicked();
        Step();
        BLWScreenManager::Show(ScreenID::BaseScreen);
        Step();
        if (i < 29) after = CountObjects();  // each of them once
        EXPECT_EQ(CountObjects(), after);
    }
}

TEST_F(BaseScreenTest, TheSurveyComesUnlessSomethingElseIsOpen) {
    const auto openSurvey = [&] {
        Screen().OpenSurveyPopup();
        stage.StepSeconds(3);
        return BLWScreenManager::TopmostID();
    };
    GenericPopup::Ask("Leave?", "", [] {});
    EXPECT_EQ(openSurvey(), ScreenID::GenericPopup);
    hand.Tap("No");
    EXPECT_EQ(openSurvey(), ScreenID::SurveyPopup);
}

}  // namespace
}  // namespace Korrin::Client
