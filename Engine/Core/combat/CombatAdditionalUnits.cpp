/*
 * Holds a batch of late units with its time, and resolves the configuration of each stack in it.
 */
#include "Engine/Core/combat/CombatAdditionalUnits.h"

#include "Engine/Core/army/ArmyUnits.h"

namespace Korrin::Engine::Core {

CombatAdditionalUnits::CombatAdditionalUnits(std::int64_t timeAdded, const UnitList& units) : m_timeAdded(timeAdded) {
    m_armyUnits.CopyFrom(units);
}

std::shared_ptr<CombatAdditionalUnits> CombatAdditionalUnits::DeepClone() const {
    // The copy starts with AddedToCombat false, since the constructor does not take that flag.
    return std::make_shared<CombatAdditionalUnits>(m_timeAdded, m_armyUnits);
}

void CombatAdditionalUnits::ResolveConfig(const Config& config) {
    for (Core::ArmyUnits& units : m_armyUnits) units.ResolveConfig(config);
}

}  // namespace Korrin::Engine::Core
