// Units are trained, healed and dismissed.
#include "Client/play/Journey.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Client {
namespace {

class Units : public Journey {
protected:
    int AtHome() { return Rules::ArmyExt::CountUnits(Me().GetBaseArmy()->Units()); }
};

TEST_F(Units, AreTrained) {
    Start();
    ExpectError("Use time skip item cancel");
    const int before = AtHome();
    Tap("b_barracks_unit2");
    See("Barracks");
    hand.Tap("Train");
    See("Train");
    hand.Tap("Train");
    Until([] { return BLWScreenManager::TopmostID() == ScreenID::BaseScreen; });
    Pass(3s);
    Tap("b_barracks_unit2");
    See("AtWork");
    hand.Tap("Speed up");
    See("Hourglasses");
    hand.Back();
    Tap("b_barracks_unit2");
    hand.Tap("Train");
    See("Batch");
    hand.Tap("Finish now");
    Tap("b_barracks_unit2");  // perhaps a little early
    Pass(2s);
    See("Ready");
    EXPECT_FALSE(hand.Sees("Speed up"));
    Tap("b_barracks_unit2");
    Until([&] { return AtHome() > before; });
    See("Collected");
}

TEST_F(Units, AreBetterInAGrownBarracks) {
    Start();
    Tap("b_barracks_unit2");
    hand.Tap("Upgrade");
    hand.Tap("At once");
    Until([&] { return Core::Player().GetFirstStructureWithRootId("b_barracks_unit2")->Level() == 2; });
    Tap("b_barracks_unit2");
    hand.Tap("Train");
    EXPECT_TRUE(hand.Sees("Tier 2, Infantry"));
    See("SecondUnit");
    hand.Tap("Train");
    Until([&] {
        return Me().Armies().Find([](const Rules::PlayerArmy& army) {
            return army.Type() == Rules::PlayerArmyType::Built && army.Units()[0].ConfigId() == "u_test.2";
        });
    });
}

TEST_F(Units, AreHealed) {
    Start();
    Tap("b_hospital");
    See("Site");
    hand.Tap("Build");
    See("Build");
    hand.Tap("At once");
    Until([&] { return Me().GetFirstStructureWithRootId("b_hospital")->Level() == 1; });

    Me().Armies().Add(Rules::PlayerArmy::NewHospitalized(Me().Id()));
    Me().GetHospitalizedArmy()->Units().Emplace(World().Config().GetArmyUnit("u_test.1"), 30);
    Until([] { return Core::Player().GetHospitalizedArmy() != nullptr; });
    const int before = AtHome();
    Tap("b_hospital");
    See("Hospital");
    hand.Tap("Heal");
    hand.Tap("Slider");
    See("Wounded");
    hand.Tap("At once");  // half of them
    Until([&] { return AtHome() == before + 15; });

    Tap("b_hospital");
    hand.Tap("Heal");
    hand.Tap("Heal");
    Until([&] { return Core::Player().GetHealedArmy() != nullptr; });
    See("Healing");
    PassUntil([&] { return !hand.Sees("15 wounded"); });
    See("Healed");
    Tap("b_hospital");
    Until([&] { return AtHome() == before + 30; });
}

TEST_F(Units, AreDismissed) {
    Start();
    const int before = AtHome();
    hand.Tap("Units");
    See("Units");
    hand.Tap("Dismiss units");
    See("Choose");
    hand.Tap("Slider");
    See("Some");
    hand.Tap("Dismiss");
    See("Sure");
    hand.Tap("Dismiss");
    Until([&] { return AtHome() < before; });
}

}  // namespace
}  // namespace Korrin::Client
