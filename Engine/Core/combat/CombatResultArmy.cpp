/*
 * Holds what one army brought out of a combat and clones it along with its unit lists and cargo.
 */
#include "Engine/Core/combat/CombatResultArmy.h"

#include "Engine/Core/army/ArmyUnits.h"

namespace Korrin::Engine::Core {

CombatResultArmy::CombatResultArmy(const Guid& id, const Values& values) : m_id(id), m_values(values) {}

std::shared_ptr<CombatResultArmy> CombatResultArmy::DeepClone() const {
    auto copy = std::make_shared<CombatResultArmy>(m_id, m_values);
    // The constructor takes only the id and the values, so a container left out here would be
    // empty in the clone.
    copy->m_armyUnits.CopyFrom(m_armyUnits);
    copy->m_totalArmyUnits.CopyFrom(m_totalArmyUnits);
    copy->m_kills.CopyFrom(m_kills);
    copy->m_cargo = m_cargo;
    return copy;
}

void CombatResultArmy::ResolveConfig(const Config& config) {
    for (UnitList* const list : {&m_armyUnits, &m_totalArmyUnits, &m_kills})
        for (Core::ArmyUnits& units : *list) units.ResolveConfig(config);
}

}  // namespace Korrin::Engine::Core
