/*
 * Clones a combat's input with both its sides, and resolves the configuration of every army in it.
 */
#include "Engine/Core/combat/CombatInput.h"

#include "Engine/Core/combat/CombatArmy.h"

namespace Korrin::Engine::Core {

CombatInput::CombatInput(const Guid& id, Values values) : m_id(id), m_values(std::move(values)) {}

std::shared_ptr<CombatInput> CombatInput::DeepClone() const {
    // The copy keeps the id, from which CalculateKills seeds its draw, so claims are drawn alike
    // for a clone.
    auto copy = std::make_shared<CombatInput>(m_id, m_values);
    copy->m_attackers.CopyFrom(m_attackers);
    copy->m_defenders.CopyFrom(m_defenders);
    return copy;
}

void CombatInput::ResolveConfig(const Config& config) {
    for (CombatArmy& army : m_attackers) army.ResolveConfig(config);
    for (CombatArmy& army : m_defenders) army.ResolveConfig(config);
}

}  // namespace Korrin::Engine::Core
