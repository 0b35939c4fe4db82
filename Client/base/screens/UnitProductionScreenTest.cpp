#include "Client/base/screens/UnitProductionScreen.h"

#include "Client/base/TestBase.h"
#include "Client/base/buildings/UnitStructure.h"
#include "Client/core/TestPicture.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/WritableState.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Utils/widgets/BLWSlider.h"

namespace Korrin::Client {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

struct UnitProductionScreenTest : TestBase {
    static UnitStructure& Barracks() { return dynamic_cast<UnitStructure&>(View(Slot::Barracks)); }
    UnitProductionScreen& Open() {
        Barracks().ActionClicked();
        stage.StepSeconds(0.3f);
        return *dynamic_cast<UnitProductionScreen*>(BLWScreenManager::TopmostScreen());
    }
    static BLWSlider& Slider(const UnitProductionScreen& screen) {
        return *screen.Owner().FindBelow<BLWSlider>(Platform::Among::All);
    }
    static void SomethingChanged() {
        GameStateNotification::Notify(NotificationType::PlayerInventory | NotificationType::PlayerArmy);
    }
};

TEST_F(UnitProductionScreenTest, TrainsAndEndsTheWorkForGold) {
    UnitProductionScreen& screen = Open();
    ShowPicture(stage, "UnitProduction");
    EXPECT_EQ(Slider(screen).Value(), 20);  // as many as the barracks can train at once
    hand.Tap("Train");
    EXPECT_TRUE(ServerCmds::IsBuildUnitsPending());
    screen.OnProduceButtonClicked();
    screen.OnGetNowButtonClicked();
    EXPECT_FALSE(ServerCmds::IsGetNowBuildUnitsPending());
    EXPECT_TRUE(Until([] { return Barracks().IsWorking(); }));

    Open();
    ShowPicture(stage, "UnitProductionAtWork");
    EXPECT_TRUE(hand.Sees("x20"));
    EXPECT_THAT(hand.Choices(), HasSubstr("Skip 1 minute, 4, Finish now, 4"));
    hand.Tap("Unit", "x20");
    EXPECT_TRUE(hand.Sees(LS::Get("ui.hud.not_implemented")));
    Give("t_hc", 0);
    hand.Tap("Skip 1 minute");  // a refusal by the server would reload the game
    EXPECT_FALSE(ServerCmds::IsSkipTimeUnitsPending());
    hand.Tap("OK");
    Give("t_hc", 100);
    hand.Tap("Finish now");
    screen.FinishClicked();
    EXPECT_TRUE(Until([] { return Barracks().CanCollectWork(); }));
    EXPECT_EQ(Gold(), 96);
}

TEST_F(UnitProductionScreenTest, TellsWhyItCannotTrainAndKeepsTheOrder) {
    const UnitProductionScreen& screen = Open();
    Slider(screen).SetValue(5);
    Give("t_rss_a", 0);
    SomethingChanged();
    hand.Tap("Train");
    EXPECT_TRUE(hand.Sees("You don't have enough to pay for these units."));
    hand.Tap("OK");
    stage.StepSeconds(0.3f);
    EXPECT_EQ(BLWScreenManager::TopmostScreen(), &screen);
    EXPECT_EQ(Slider(screen).Value(), 5);
}

TEST_F(UnitProductionScreenTest, GetsThemAtOnce) {
    UnitProductionScreen& screen = Open();
    hand.Tap("At once");
    screen.OnGetNowButtonClicked();
    EXPECT_TRUE(Until([] { return Gold() < 1000; }));
    EXPECT_EQ(Gold(), 992);
}

TEST_F(UnitProductionScreenTest, TheChoiceStaysWhileTheGameGoesOn) {
    Core::Writable::Player().ArmyUnitSkills().Emplace(Core::Config().GetArmyUnit("u_sniper.1"));
    UnitProductionScreen& screen = Open();
    EXPECT_TRUE(hand.Sees("Archers"));  // the last one that is unlocked
    screen.OnUnitClicked(0);
    Slider(screen).SetValue(5);
    SomethingChanged();
    EXPECT_TRUE(hand.Sees("Spearmen"));
    EXPECT_EQ(Slider(screen).Value(), 5);

    hand.Tap("Details");
    SomethingChanged();
    EXPECT_TRUE(hand.Sees("Back"));
    ShowPicture(stage, "UnitProductionInfo");
    hand.Tap("Back");
    EXPECT_TRUE(hand.Sees("Spearmen") && hand.Sees("Train"));

    screen.OnUnitClicked(1);  // locked
    EXPECT_FALSE(hand.Sees("Train") || hand.Sees("Details"));
    EXPECT_TRUE(hand.Sees("Needs Barracks at level 2"));
    ShowPicture(stage, "UnitProductionLocked");
    hand.Tap("Back");
    EXPECT_TRUE(hand.Sees("Archers") && hand.Sees("Train"));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(UnitProductionScreenTest, TheRangeIsWhatBaseAndBarracksHaveRoomFor) {
    UnitProductionScreen& screen = Open();
    Rules::ArmyUnits& atHome = Core::Writable::Player().GetBaseArmy()->Units()[0];
    const int before = atHome.Amount();
    const struct {
        int room, max;
        bool canMove;
    } cases[] = {{50, 20, true}, {2, 2, true}, {1, 1, false}, {0, 0, false}};
    for (const auto& [room, max, canMove] : cases) {
        atHome.SetAmount(before + 275 - room);
        SomethingChanged();
        EXPECT_EQ(Slider(screen).Max(), max);
        EXPECT_EQ(Slider(screen).Interactable(), canMove);
        EXPECT_EQ(hand.Sees("Train"), room > 0);
    }
    EXPECT_TRUE(hand.Sees(LS::Get("ui.unit_production.maximum_units")));
    ShowPicture(stage, "UnitProductionFull");

    Core::Writable::Player().ArmyUnitSkills().Clear();  // nothing is unlocked
    Open();
    EXPECT_TRUE(hand.Sees("Spearmen") && hand.Sees("Power"));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
