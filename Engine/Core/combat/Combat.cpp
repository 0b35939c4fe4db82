/*
 * Holds the parts of a combat together and answers questions about them. Both counts go through
 * CountSide, which picks one picture of a side: the last round, the starting armies or the result.
 * Whether a side is alive or has won rests on these counts. Each constructor ends in the one that
 * takes both parts, where they are checked and attached.
 */
#include "Engine/Core/combat/Combat.h"

#include "Base/Errors.h"
#include "Base/Numbers.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"

namespace Korrin::Engine::Core {
namespace {

// The units of one side: those of the last round, else those that will begin, else those that are left.
std::int32_t CountSide(const Combat& combat, const std::vector<CombatRoundArmy> CombatRound::*inRound,
                       const ObjectModel::ChildEntityList<CombatArmy>& atStart,
                       const ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& inResult) {
    // Summed in 64 bits and clamped at the end, so that many large stacks can't wrap round to a
    // negative count.
    std::int64_t count = 0;
    // A stored round takes precedence even when the combat is finished.
    if (const auto& round = combat.Data().LastRound) {
        for (const CombatRoundArmy& army : (*round).*inRound)
            for (const CombatArmyUnits& units : army.CombatUnits) count += units.Amount;
    } else if (!combat.Result().IsCombatFinished()) {
        for (const CombatArmy& army : atStart) count += ArmyExt::CountUnits(army.StartingArmyUnits());
    } else {
        for (const auto& [id, army] : inResult) count += ArmyExt::CountUnits(army.ArmyUnits());
    }
    return ClampToInt32(count);
}

template <class T>
std::shared_ptr<T> Copy(const std::shared_ptr<const T>& part) {
    if (!part) throw ArgumentError("A report without an input or a result can't be replayed", "report");
    // A clone, so that a replay leaves the report's own input and result as they were.
    return part->DeepClone();
}

}  // namespace

Combat::Combat(const Guid& id, CombatInput::Values values)
    : Combat(std::make_shared<CombatInput>(id, std::move(values)), std::make_shared<CombatResult>(id)) {}

Combat::Combat(std::shared_ptr<CombatInput> input, std::shared_ptr<CombatResult> result) {
    // Checked before anything is attached; with both missing the error names the input.
    if (!input || !result) throw ArgumentError("A combat needs an input and a result", input ? "result" : "input");
    m_input.Set(std::move(input));
    m_result.Set(std::move(result));
}

Combat::Combat(const CombatReport& report) : Combat(Copy(report.Input), Copy(report.Result)) {}

std::int32_t Combat::AttackersCount() const {
    return CountSide(*this, &CombatRound::Attackers, Input().Attackers(), Result().ResultingAttackers());
}
std::int32_t Combat::DefendersCount() const {
    return CountSide(*this, &CombatRound::Defenders, Input().Defenders(), Result().ResultingDefenders());
}
// Attackers are alive during the fight too, hence the first test. Defenders aren't looked at: 5
// attackers and 3 defenders left at the end still count as won.
bool Combat::AttackersWon() const { return Result().IsCombatFinished() && AttackersAlive(); }

bool Combat::IsPlayerInCombat(std::int64_t playerId) const {
    const auto isOfPlayer = [playerId](const CombatArmy& army) { return army.PlayerId() == playerId; };
    return Input().Attackers().Find(isOfPlayer) || Input().Defenders().Find(isOfPlayer);
}

std::span<const CombatHero> Combat::GetHeroes(const Guid& armyId) const {
    // The span looks into m_data without copying, so it must not outlive the entry or a change to
    // it.
    const auto* const heroes = m_data.CombatHeroes.Find(armyId);
    return heroes ? std::span<const CombatHero>(*heroes) : std::span<const CombatHero>();
}

void Combat::ReinforceArmy(const Guid& armyId, std::int64_t timestamp, const UnitList& reinforcements) {
    const auto isThisArmy = [&](const CombatArmy& army) { return army.ArmyId() == armyId; };
    CombatArmy* army = Input().Attackers().Find(isThisArmy);
    // Defenders are searched when no attacker has the id; an army on neither side leaves this
    // null.
    if (!army) army = Input().Defenders().Find(isThisArmy);
    if (army) army->AdditionalUnits().Emplace(timestamp, reinforcements);
}

}  // namespace Korrin::Engine::Core
