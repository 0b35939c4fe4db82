/*
 * Gives the combat rules one view of either side, made of references into the combat's input,
 * result and data. Of builds the two views, Join adds a late army to a side, and Enter sets up its
 * records. The views own nothing, so the combat must outlive them.
 */
#include "Engine/Core/combat/CombatSide.h"

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatResultArmy.h"

namespace Korrin::Engine::Core {

std::array<CombatSide, 2> CombatSide::Of(Combat& combat) {
    CombatInput& input = combat.Input();
    CombatResult& result = combat.Result();
    CombatData& data = combat.Data();
    // The fields are filled by position. The two unit totals have the same type, so swapping them
    // would still compile.
    return {{
        {data, input.Attackers(), result.ResultingAttackers(), data.ReinforcingAttackers, data.SimReinforcingAttackers,
         data.TotalAttackerUnits, data.TotalAttackerUnitsAlive, &CombatRound::Attackers,
         &CombatRound::AttackersUnitCount},
        {data, input.Defenders(), result.ResultingDefenders(), data.ReinforcingDefenders, data.SimReinforcingDefenders,
         data.TotalDefenderUnits, data.TotalDefenderUnitsAlive, &CombatRound::Defenders,
         &CombatRound::DefendersUnitCount},
    }};
}

void CombatSide::Enter(CombatArmy& army) const {
    const Guid& id = army.ArmyId();
    // This must come before Results.Set below, after which the id is always present and nothing
    // would be counted.
    if (!Results.Contains(id)) TotalUnits += static_cast<std::uint32_t>(ArmyExt::CountUnits(army.StartingArmyUnits()));

    auto result = std::make_shared<CombatResultArmy>(id, CombatResultArmy::Values{.PlayerId = army.PlayerId()});
    result->TotalArmyUnits().CopyFrom(army.StartingArmyUnits());
    Results.Set(id, std::move(result));

    std::vector<CombatHero> heroes;
    for (Hero& hero : army.Heroes()) heroes.push_back({.Hero = Share(hero)});
    Data.CombatHeroes.Set(id, std::move(heroes));
    Data.DamageDealt.Set(id, {});
}

void CombatSide::Join(std::shared_ptr<CombatArmy> army) const {
    // The list takes over the army, and Reinforcing keeps a bare pointer to it, valid only while
    // the list holds that army.
    CombatArmy& joined = Armies.Add(std::move(army));
    Enter(joined);
    if (Data.LastRound) Reinforcing.push_back(&joined);
}

}  // namespace Korrin::Engine::Core
