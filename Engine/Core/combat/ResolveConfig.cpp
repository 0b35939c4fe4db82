// Looking up the records of what combats are made of, and copying what holds them.
#include "Base/Errors.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Skill.h"

namespace Korrin::Engine::Core {
namespace {

// Serves both levels of the input: for a side it calls CombatArmy::ResolveConfig on each army,
// which comes back here for the army's own lists.
template <class T>
void ResolveAll(ObjectModel::EntityList<T>& items, const Config& config) {
    for (T& item : items) item.ResolveConfig(config);
}

// Turns a read-only part of a report into a separate one that may be changed. The null check must
// come first, since DeepClone is called through the pointer.
template <class T>
std::shared_ptr<T> Copy(const std::shared_ptr<const T>& part) {
    if (!part) throw ArgumentError("A report without an input or a result can't be replayed", "report");
    return part->DeepClone();
}

}  // namespace

// The constructor covers the values, the starting units and the heroes. The other lists are copied
// one by one, so a list added to the class must be added here too, or replays would run without
// it.
std::shared_ptr<CombatArmy> CombatArmy::DeepClone() const {
    auto copy = std::make_shared<CombatArmy>(m_values, m_startingArmyUnits, m_heroes);
    copy->m_skills.CopyFrom(m_skills);
    copy->m_boosts.CopyFrom(m_boosts);
    copy->m_additionalUnits.CopyFrom(m_additionalUnits);
    return copy;
}
void CombatArmy::ResolveConfig(const Config& config) {
    ResolveAll(m_startingArmyUnits, config);
    ResolveAll(m_skills, config);
    ResolveAll(m_boosts, config);
    // Additions hold their units one level deeper, so the loop reaches into each of them.
    // Reinforcements would otherwise be left without records.
    for (CombatAdditionalUnits& added : m_additionalUnits) ResolveAll(added.ArmyUnits(), config);
    ResolveAll(m_heroes, config);
}

std::shared_ptr<CombatInput> CombatInput::DeepClone() const {
    auto copy = std::make_shared<CombatInput>(m_id, m_values);
    copy->m_attackers.CopyFrom(m_attackers);
    copy->m_defenders.CopyFrom(m_defenders);
    return copy;
}
void CombatInput::ResolveConfig(const Config& config) {
    ResolveAll(m_attackers, config);
    ResolveAll(m_defenders, config);
}

void CombatResultArmy::ResolveConfig(const Config& config) {
    ResolveAll(m_armyUnits, config);
    ResolveAll(m_totalArmyUnits, config);
    ResolveAll(m_kills, config);
}
void CombatResult::ResolveConfig(const Config& config) {
    for (auto [id, army] : m_resultingAttackers) army.ResolveConfig(config);
    for (auto [id, army] : m_resultingDefenders) army.ResolveConfig(config);
}

// Both parts are cloned before the main constructor gets them, so whatever a replay does to its
// armies leaves the report as it was.
Combat::Combat(const CombatReport& report) : Combat(Copy(report.Input), Copy(report.Result)) {}

}  // namespace Korrin::Engine::Core
