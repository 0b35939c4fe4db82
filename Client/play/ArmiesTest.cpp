// Armies on their way, at work and in trouble.
#include "Client/play/Journey.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Utils/scenes/SceneSearch.h"

namespace Korrin::Client {
namespace {

// Whoever is called home brings what was dug until then.
TEST_F(Journey, AnArmyDigsUntilItIsCalled) {
    Start();
    const Rules::HexPos mine = Nearest(Rules::POI::POIType::MiningSpot);
    const std::int32_t before = Me().Inventory().SumOfAllItems();
    hand.Tap("Map");
    Tap(mine);
    See("Mine");
    hand.Tap("March");  // in the menu of the mine
    See("Army");
    hand.Tap("March");  // now it is that of the popup, which sends them
    Until([&] { return ArmiesOut() == 1; });
    See("OnTheWay");
    PassUntil([&] { return World().Map().POIs().Find(mine)->PlayerId() == Me().Id(); });
    Pass(60s);

    Tap(mine);
    See("OwnMine");
    hand.Tap("Call back");
    hand.Tap("Yes");
    PassUntil([&] { return ArmiesOut() == 0; });
    EXPECT_GT(Me().Inventory().SumOfAllItems(), before);
}

// A neighbour is looked at, attacked and beaten.
TEST_F(Journey, AnArmyBeatsANeighbour) {
    Start();
    Rules::Player& ben = World().AddPlayer("Ben", World().AddGuild());
    if (auto* const newcomers = ben.GetBaseArmy()) newcomers->Units().Clear();
    Rules::UnitList defenders;
    defenders.Emplace(World().Config().GetArmyUnit("u_test.1"), 3);
    World().JoinBaseArmy(ben, defenders);
    Until([&] { return Core::GameState().Players().Count() > 1; });
    const Rules::HexPos enemy = Nearest(Rules::POI::POIType::PlayerBase);
    hand.Tap("Map");
    Tap(enemy);
    See("Neighbour");
    hand.Tap("Scout");
    Until([&] { return ArmiesOut() == 1; });
    PassUntil([&] { return ArmiesOut() == 0; });
    See("Scouted");

    Tap(enemy);
    hand.Tap("March");
    hand.Tap("March");
    Until([&] { return ArmiesOut() == 1; });
    PassUntil([&] { return World().Map().POIs().Find(enemy)->CombatId().has_value(); });
    See("Combat");
    PassUntil([&] { return ArmiesOut() == 0; });
    See("Home");
    EXPECT_GT(Rules::ArmyExt::CountUnits(Me().GetBaseArmy()->Units()), 0);
}

class Neighbours : public Journey {
protected:
    Neighbours() : Journey({}) {}
};

// An hour of other people's armies, seen on the map.
TEST_F(Neighbours, AnHourOnTheMapLeavesNothingBehind) {
    Start();
    hand.Tap("Map");
    const auto countObjects = [] { return Brellow::Utils::FindAllInScenes<Component>().size(); };
    Pass(5min);
    const auto before = countObjects();
    Pass(55min);
    See("Map");
    EXPECT_LT(countObjects(), before * 1.1);
}

}  // namespace
}  // namespace Korrin::Client
