#include "LocalServer/world/Neighbours.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer::Neighbours {

using namespace Engine::Core;

namespace {

UnitList Units(const World& world, std::string_view id, std::int32_t amount) {
    UnitList units;
    units.Emplace(world.Config().GetArmyUnit(id), amount);
    return units;
}

// At home, and in peace: else new units would wait there for nobody, or join the defence.
bool IsReady(World& world, const Player& player, const std::string& leader) {
    return ArmyExt::HasHero(player.GetBaseArmy()->Heroes(), leader) &&
           !world.Map().TryGetPOI(player.BaseHexPos())->CombatId();
}

bool Send(World& world, Player& player, HexPos target, std::string_view unit, std::int32_t amount,
          const std::string& leader) {
    if (!IsReady(world, player, leader)) return false;
    const std::int32_t missing = amount - ArmyExt::CountUnits(player.GetBaseArmy()->Units(), unit);
    if (missing > 0) world.JoinBaseArmy(player, Units(world, unit, missing));
    const UnitList units = Units(world, unit, amount);
    const std::span heroes(&leader, 1);
    if (ArmyOps::TestSendArmy(world.State(), world.Config(), player, target, units, heroes) != Status::OK) return false;
    Marches::Send(world, player, target, units, heroes);
    return true;
}

}  // namespace

std::vector<Player*> Near(World& world, HexPos place) {
    std::vector<Player*> neighbours = world.Neighbours();
    std::ranges::stable_sort(neighbours, {},
                             [place](const Player* player) { return MapOps::Distance(place, player->BaseHexPos()); });
    return neighbours;
}

bool SendFighters(World& world, Player& player, HexPos target, std::int32_t amount) {
    return Send(world, player, target, "u_test.1", amount, "u_rambo.1");
}
bool SendCarts(World& world, Player& player, HexPos mine) {
    return Send(world, player, mine, "u_truck.1", 5, "u_trader.1");
}
bool SendScout(World& world, Player& player, HexPos target) {
    if (ArmyOps::TestSendScout(world.State(), world.Config(), player, target) != Status::OK) return false;
    Marches::SendScout(world, player, target);
    return true;
}

}  // namespace Korrin::LocalServer::Neighbours
