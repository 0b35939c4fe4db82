// What a player orders in the base.
#include "Client/play/Journey.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Structure.h"
#include "LocalServer/world/World.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, BuildsTrainsAndHeals) {
    Start();
    Tap("b_hospital");
    hand.Tap("Build");
    See("Site");
    hand.Tap("At once");
    Until([&] { return Me().GetFirstStructureWithRootId("b_hospital")->Level() == 1; });

    const auto atHome = [&] { return Rules::ArmyExt::CountUnits(Me().GetBaseArmy()->Units()); };
    const int before = atHome();
    Tap("b_barracks_unit2");
    hand.Tap("Train");
    See("Recruits");
    hand.Tap("Train");
    Until([&] { return Me().GetArmyOfType(Rules::PlayerArmyType::Built) != nullptr; });
    Pass(1min);
    Tap("b_barracks_unit2");
    Until([&] { return atHome() == before + 20; });

    // A fight has left some of them wounded.
    Me().Armies().Add(Rules::PlayerArmy::NewHospitalized(Me().Id()));
    Me().GetHospitalizedArmy()->Units().Emplace(World().Config().GetArmyUnit("u_test.1"), 12);
    Until([] { return Core::Player().GetHospitalizedArmy() != nullptr; });
    Tap("b_hospital");
    hand.Tap("Heal");
    See("Wounded");
    hand.Tap("Heal");
    Until([&] { return Me().GetHealedArmy() != nullptr; });
    Tap("b_hospital");
    hand.Tap("Heal");
    See("Healing");
    hand.Tap("Finish now");
    Until([] { return Core::Player().Inventory().Num("t_hc") < 996; });
    Pass(2s);
    Tap("b_hospital");
    Until([&] { return atHome() == before + 32; });
    See("Healthy");
}

}  // namespace
}  // namespace Korrin::Client
