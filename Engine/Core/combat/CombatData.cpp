/*
 * Turns armies into stacks that can fight and keeps their numbers from round to round.
 * Reinforcements are merged into the stacks, and the reset between rounds moves the deaths to the
 * totals and counts the units again.
 */
#include "Engine/Core/combat/CombatData.h"

#include <algorithm>

#include "Base/Numbers.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {

CombatArmyUnits::CombatArmyUnits(const Core::Config& config, const ArmyUnits& units)
    : Config(units.Config() ? units.Config() : config.GetArmyUnit(units.ConfigId())), Amount(units.Amount()) {
    for (const std::string_view id : Config->GetSkills())
        if (!id.empty()) Skills.push_back(config.GetSkill(id));
}

// Ten units of 100 health with 250 damage taken have 750 left.
FixedPoint CombatArmyUnits::HealthLeft() const { return FixedPoint(Amount * Config->Health) - DamageTaken; }

CombatRoundArmy::CombatRoundArmy(const Config& config, Core::CombatArmy& army) : CombatArmy(&army) {
    for (const ArmyUnits& units : army.StartingArmyUnits())
        if (units.Amount() > 0) CombatUnits.emplace_back(config, units);
}

void CombatRoundArmy::Reinforce(const Config& config, const UnitList& units) {
    Alive = true;
    for (const ArmyUnits& added : units) {
        // Keeps the weight right for units that come after the reset of the round; a later reset
        // counts them again from the stacks.
        ArmyWeightDd = SaturatingAdd(ArmyWeightDd, added.Amount());
        const auto held = std::ranges::find_if(
            CombatUnits, [&](const CombatArmyUnits& stack) { return stack.Config->ID == added.ConfigId(); });
        if (held == CombatUnits.end())
            CombatUnits.emplace_back(config, added);
        else
            held->Amount = SaturatingAdd(held->Amount, added.Amount());
    }
}

void CombatRoundArmy::ResetForNextRound() {
    // Must come before the clearing, or the deaths of this round would be missing from the totals.
    for (const auto& [unitId, deaths] : Casualties) TotalCasualties[unitId] += deaths;
    Casualties.Clear();
    ArmyWeightGd = 1;
    ArmyWeightDd = 0;
    for (const CombatArmyUnits& stack : CombatUnits) ArmyWeightDd = SaturatingAdd(ArmyWeightDd, stack.Amount);
}

bool CombatRoundArmy::IsAlive() const {
    FixedPoint health;
    for (const CombatArmyUnits& stack : CombatUnits) health += stack.HealthLeft();
    return health > FixedPoint();
}
// Can be true while IsAlive is false: ten units of 100 health with 1000 damage still count until
// Amount is lowered.
bool CombatRoundArmy::HasUnits() const {
    return std::ranges::any_of(CombatUnits, [](const CombatArmyUnits& stack) { return stack.Amount > 0; });
}

}  // namespace Korrin::Engine::Core
