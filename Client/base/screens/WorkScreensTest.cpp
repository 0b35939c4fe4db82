#include "Client/base/TestBase.h"
#include "Client/base/screens/RequirementRow.h"
#include "Client/core/GameStateNotification.h"
#include "Client/core/TestPicture.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using testing::IsEmpty;

struct WorkScreensTest : TestBase {
    WorkScreensTest() { ShowSprites(); }
};

TEST_F(WorkScreensTest, Pictures) {
    const auto show = [&](const std::string& name) {
        stage.StepSeconds(0.3f);
        ShowPicture(stage, name);
    };
    View("b_barracks_unit2").UpgradeBuilding();
    show("UpgradeBarracks");
    View("b_resource_a").UpgradeBuilding();
    show("UpgradeResource");
    View("b_town_hall").UpgradeBuilding();
    show("UpgradeTownHall");
    View("b_town_hall").InfoClicked();
    show("InfoTownHall");
    View("b_resource_a").InfoClicked();
    show("InfoResource");
    View(24).InfoClicked();
    show("InfoLocked");
    View("b_barracks_unit2").ActionClicked();
    show("UnitProduction");
    hand.Tap("Details");
    show("UnitProductionInfo");
    hand.Tap("Back");
    hand.Tap("Train");
    EXPECT_TRUE(Until([&] { return View("b_barracks_unit2").IsWorking(); }));
    View("b_barracks_unit2").ActionClicked();
    show("UnitProductionAtWork");
    View("b_hospital").ActionClicked();
    show("HospitalEmpty");
    Core::Player().Armies().Add(Rules::PlayerArmy::NewHospitalized(Core::Player().Id()));
    Core::Player().GetHospitalizedArmy()->Units().Emplace(Core::Config().GetArmyUnit("u_test.1"), 30);
    Core::Player().GetHospitalizedArmy()->Units().Emplace(Core::Config().GetArmyUnit("u_rocket.1"), 3);
    View("b_hospital").ActionClicked();
    show("Hospital");
    BLWScreenManager::Show(ScreenID::ArmyInfoScreen);
    hand.Tap("Dismiss units");
    show("Dismiss");
    BLWScreenManager::Show(ScreenID::ResourcesBreakdownScreen);
    show("Resources");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
