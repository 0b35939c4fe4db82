/*
 * Holds the state and outcome of a combat and makes a copy of it that can be changed on its own.
 * The constructor takes over the plain values, and DeepClone adds the rest.
 */
#include "Engine/Core/combat/CombatResult.h"

#include "Engine/Core/combat/CombatResultArmy.h"

namespace Korrin::Engine::Core {

CombatResult::CombatResult(const Guid& id, CombatStatus status, std::optional<TimePoint> endTime)
    : m_id(id), m_status(status), m_endTime(endTime) {}

std::shared_ptr<CombatResult> CombatResult::DeepClone() const {
    auto copy = std::make_shared<CombatResult>(m_id, m_status, m_endTime);
    copy->m_roundTimes = m_roundTimes;
    // The armies are cloned in the order they have here, because the copy must keep that order.
    for (const auto& [id, army] : m_resultingAttackers) copy->m_resultingAttackers.Add(id, army.DeepClone());
    for (const auto& [id, army] : m_resultingDefenders) copy->m_resultingDefenders.Add(id, army.DeepClone());
    return copy;
}

void CombatResult::ResolveConfig(const Config& config) {
    for (auto [id, army] : m_resultingAttackers) army.ResolveConfig(config);
    for (auto [id, army] : m_resultingDefenders) army.ResolveConfig(config);
}

// Unresolved and RoundsMismatch name no winner, so they give false just as NotStarted and Started
// do.
bool CombatResult::IsCombatFinished() const {
    return m_status == CombatStatus::AttackersWon || m_status == CombatStatus::DefendersWon;
}

}  // namespace Korrin::Engine::Core
