/*
 * Resolves the configuration of a hero and of its active skills; Hero must be set by then.
 */
#include "Engine/Core/combat/CombatHero.h"

#include "Engine/Core/army/Hero.h"

namespace Korrin::Engine::Core {

void CombatHero::ResolveConfig(const Config& config) {
    Hero->ResolveConfig(config);
    for (HeroSkill& skill : ActiveSkills) skill.ResolveConfig(config);
}

}  // namespace Korrin::Engine::Core
