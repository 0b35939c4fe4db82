// One side of a combat, as the rules see it: what happens to the attackers happens to the defenders too.
//
//     for (CombatSide& side : CombatSide::Of(combat)) ...
//
// The attackers come first, and that is a rule of the game.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "Engine/Core/combat/CombatData.h"
#include "ObjectModel/ChildEntityDictionary.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {

class Combat;
class CombatResultArmy;

struct CombatSide {
    CombatData& Data;
    ObjectModel::ChildEntityList<CombatArmy>& Armies;
    ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& Results;
    std::vector<CombatArmy*>& Reinforcing;
    std::vector<std::shared_ptr<CombatArmy>>& SimReinforcing;
    std::uint32_t& TotalUnits;
    std::uint32_t& TotalUnitsAlive;
    std::vector<CombatRoundArmy> CombatRound::*InRound;
    std::int32_t CombatRound::*UnitCount;

    static std::array<CombatSide, 2> Of(Combat& combat);

    // There has been a round.
    std::vector<CombatRoundArmy>& RoundArmies() const { return *Data.LastRound.*InRound; }

    // Gives an army its place in the result and among the heroes and the damage. One that had a place keeps it, and its
    // units are not counted again.
    void Enter(CombatArmy& army) const;
    // A further army comes. Once there has been a round, it fights from the next one on.
    void Join(std::shared_ptr<CombatArmy> army) const;
};

}  // namespace Korrin::Engine::Core
