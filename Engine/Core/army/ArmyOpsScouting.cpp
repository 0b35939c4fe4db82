/*
 * Tests whether a player may send a scout and builds one. The two are separate: CreateScout checks
 * nothing, so a caller has to ask TestSendScout first.
 */
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::ArmyOps {

// Scouts may leave while the player's base is in a combat.
Status TestSendScout(const GameState& gameState, const Config& config, const Player& player, HexPos targetHexPos) {
    const POI* const target = FindArmyTarget(gameState, targetHexPos);
    if (!target || target->IsBaseOf(player.Id())) return Status::INVALID_POI;
    // Armies on their way back and other scouts take up a place too, since TotalArmiesOut counts
    // all that are out.
    if (TotalArmiesOut(gameState, player.Id()) >= PlayerOps::MaxArmiesOut(config, player))
        return Status::MAX_ARMIES_OUT;
    return Status::OK;
}

std::shared_ptr<OutArmy> CreateScout(const Config& config, const Player& player, TimePoint travelStarted,
                                     std::optional<TimePoint> arrived, HexPos originHexPos, HexPos targetHexPos) {
    // A scout has no units or heroes, so its travel time comes from the empty lists and the Scout
    // type.
    auto scout = OutArmy::NewScout(
        player.Id(), travelStarted,
        CalculateTravelTime(config, player, originHexPos, targetHexPos, UnitList(), HeroList(), OutArmyType::Scout));
    scout->SetOriginHexPos(originHexPos);
    scout->SetTargetHexPos(targetHexPos);
    scout->SetArrived(arrived);
    return scout;
}

}  // namespace Korrin::Engine::Core::ArmyOps
