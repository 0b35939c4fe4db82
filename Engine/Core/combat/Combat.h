// A combat between two sides of armies at a point of interest, fought in rounds. The rules stand in CombatOps.h.
#pragma once
#include <cstdint>
#include <memory>
#include <span>

#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/combat/CombatData.h"
#include "Engine/Core/combat/CombatInput.h"
#include "Engine/Core/combat/CombatResult.h"
#include "ObjectModel/ChildEntity.h"

namespace Korrin::Engine::Core {

struct CombatReport;

class Combat final : public ObjectModel::EntityOf<Combat> {
public:
    // A new one, without armies.
    Combat(const Guid& id, CombatInput::Values values);
    // Raises ArgumentError for none, and InvalidOperation for one that belongs to another combat.
    Combat(std::shared_ptr<CombatInput> input, std::shared_ptr<CombatResult> result);
    // With copies, for a replay. Raises ArgumentError when the report lacks one of them.
    explicit Combat(const CombatReport& report);

    CombatInput& Input() { return *m_input.Value(); }
    const CombatInput& Input() const { return *m_input.Value(); }
    CombatResult& Result() { return *m_result.Value(); }
    const CombatResult& Result() const { return *m_result.Value(); }
    CombatData& Data() { return m_data; }
    const CombatData& Data() const { return m_data; }

    // Units alive on each side.
    std::int32_t AttackersCount() const;
    std::int32_t DefendersCount() const;
    bool AttackersAlive() const { return AttackersCount() > 0; }
    bool DefendersAlive() const { return DefendersCount() > 0; }
    bool AttackersWon() const;  // false while the combat is not finished
    bool IsPlayerInCombat(std::int64_t playerId) const;
    std::span<const CombatHero> GetHeroes(const Guid& armyId) const;  // empty for an unknown army

    // The army gets copies of the units, which fight from the first round at or after `timestamp`. Nothing happens for
    // an unknown army. Only defenders are reinforced by the rounds.
    void ReinforceArmy(const Guid& armyId, std::int64_t timestamp, const UnitList& reinforcements);

private:
    ObjectModel::ChildEntity<CombatInput> m_input{this};
    ObjectModel::ChildEntity<CombatResult> m_result{this};
    CombatData m_data;
};

}  // namespace Korrin::Engine::Core
