#include "Engine/Core/combat/CombatArmy.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"

namespace Korrin::Engine::Core {

CombatArmy::CombatArmy(const Values& values) : m_values(values) {}

CombatArmy::CombatArmy(const Values& values, const UnitList& units, const HeroList& heroes,
                       std::string_view defenceHeroId)
    : CombatArmy(values) {
    m_startingArmyUnits.CopyFrom(units);
    if (defenceHeroId.empty())
        m_heroes.CopyFrom(heroes);
    else if (const Hero* hero = heroes.Find([&](const Hero& h) { return h.ConfigId() == defenceHeroId; }))
        m_heroes.Add(hero->DeepClone());
}

}  // namespace Korrin::Engine::Core
