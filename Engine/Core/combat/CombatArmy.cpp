/*
 * Builds a combat's own copy of an army, clones it, and passes the configuration on to everything
 * that it holds.
 */
#include "Engine/Core/combat/CombatArmy.h"

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Skill.h"

namespace Korrin::Engine::Core {

CombatArmy::CombatArmy(const Values& values) : m_values(values) {}

CombatArmy::CombatArmy(const Values& values, const UnitList& units, const HeroList& heroes,
                       std::optional<std::string_view> defenceHeroId)
    : CombatArmy(values) {
    m_startingArmyUnits.CopyFrom(units);
    if (!defenceHeroId)
        m_heroes.CopyFrom(heroes);
    else if (const Hero* const hero = ArmyExt::GetHero(heroes, *defenceHeroId))
        m_heroes.Add(hero->DeepClone());
}

std::shared_ptr<CombatArmy> CombatArmy::DeepClone() const {
    // No defence hero id is passed: m_heroes was already narrowed down when this army was built,
    // so all of it is copied.
    auto copy = std::make_shared<CombatArmy>(m_values, m_startingArmyUnits, m_heroes);
    // The constructor knows nothing of these three lists, so each is copied by hand, as any
    // further list would have to be.
    copy->m_skills.CopyFrom(m_skills);
    copy->m_boosts.CopyFrom(m_boosts);
    copy->m_additionalUnits.CopyFrom(m_additionalUnits);
    return copy;
}

void CombatArmy::ResolveConfig(const Config& config) {
    for (ArmyUnits& units : m_startingArmyUnits) units.ResolveConfig(config);
    for (Skill& skill : m_skills) skill.ResolveConfig(config);
    for (Boost& boost : m_boosts) boost.ResolveConfig(config);
    for (CombatAdditionalUnits& added : m_additionalUnits) added.ResolveConfig(config);
    for (Hero& hero : m_heroes) hero.ResolveConfig(config);
}

}  // namespace Korrin::Engine::Core
