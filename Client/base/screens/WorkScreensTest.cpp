// What the screens that order a building's work have in common.
#include "Client/base/TestBase.h"
#include "Client/base/screens/HospitalScreen.h"
#include "Client/base/screens/UnitProductionScreen.h"
#include "Client/base/screens/UpgradePopup.h"
#include "Client/core/state/GameStateNotification.h"
#include "Engine/Core/army/PlayerArmy.h"

#include "Client/core/state/WritableState.h"
namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using testing::IsEmpty;

struct WorkScreensTest : TestBase {
    static bool IsAnythingPending() {
        using namespace ServerCmds;
        return IsUpgradePending() || IsGetNowPending() || IsBuildUnitsPending() || IsGetNowBuildUnitsPending() ||
               IsSkipTimeUnitsPending() || IsHealUnitsPending() || IsGetNowHealUnitsPending();
    }
};

TEST_F(WorkScreensTest, NothingIsOrderedForABuildingThatIsGone) {
    Core::Writable::Player().Armies().Add(Rules::PlayerArmy::NewHospitalized(Core::Player().Id()));
    Core::Writable::Player().GetHospitalizedArmy()->Units().Emplace(Core::Config().GetArmyUnit("u_test.1"), 3);
    const struct {
        int slot;
        void (BaseStructure::*open)();
        std::vector<std::function<void(BLWScreen&)>> orders;
    } cases[] = {
        {TownHall,
         &BaseStructure::UpgradeBuilding,
         {[](BLWScreen& screen) { dynamic_cast<UpgradePopup&>(screen).OnUpgradeClicked(); },
          [](BLWScreen& screen) { dynamic_cast<UpgradePopup&>(screen).OnGetNowClicked(); }}},
        {Barracks,
         &BaseStructure::ActionClicked,
         {[](BLWScreen& screen) { dynamic_cast<UnitProductionScreen&>(screen).OnProduceButtonClicked(); },
          [](BLWScreen& screen) { dynamic_cast<UnitProductionScreen&>(screen).OnGetNowButtonClicked(); },
          [](BLWScreen& screen) { dynamic_cast<UnitProductionScreen&>(screen).SpeedupClicked(); },
          [](BLWScreen& screen) { dynamic_cast<UnitProductionScreen&>(screen).FinishClicked(); }}},
        {Hospital,
         &BaseStructure::ActionClicked,
         {[](BLWScreen& screen) { dynamic_cast<HospitalScreen&>(screen).SpeedupClicked(); },
          [](BLWScreen& screen) { dynamic_cast<HospitalScreen&>(screen).FinishNowClicked(); }}},
    };
    for (const auto& [slot, open, orders] : cases) {
        (View(slot).*open)();
        BLWScreen& screen = *BLWScreenManager::TopmostScreen();
        const auto structure = View(slot).SharedStructure();
        Core::Writable::Player().Structures().Remove(*structure);
        GameStateNotification::Notify(NotificationType::All);
        for (const auto& order : orders) order(screen);
        EXPECT_FALSE(IsAnythingPending()) << slot;
    }
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(WorkScreensTest, ATimerCostsOnePictureASecond) {
    Train(20);
    for (const auto open : {&BaseStructure::ActionClicked, &BaseStructure::UpgradeBuilding}) {
        (View(Barracks).*open)();
        stage.StepSeconds(1);
        const Passed passed = Pass(5);
        EXPECT_EQ(passed.pictures, passed.seconds);
    }
}

TEST_F(WorkScreensTest, OpeningThemAHundredTimesLeavesNothingBehind) {
    Train(20);
    int after = 0;
    for (int i = 0; i < 100; ++i) {
        for (const int slot : {TownHall, Barracks, Hospital}) {
            View(slot).UpgradeBuilding();
            View(slot).ActionClicked();
            Step();
        }
        HospitalScreen::OpenToDismiss();
        BLWScreenManager::Show(ScreenID::ResourcesBreakdownScreen);
        BLWScreenManager::Show(ScreenID::BaseScreen);
        Step();
        if (i == 0) after = CountObjects();
        EXPECT_EQ(CountObjects(), after);
    }
}

}  // namespace
}  // namespace Korrin::Client
