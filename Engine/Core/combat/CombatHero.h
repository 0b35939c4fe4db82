// A hero in a combat.
#pragma once
#include <memory>
#include <vector>

#include "Engine/Core/army/HeroSkill.h"

namespace Korrin::Engine::Core {

class Config;
class Hero;

struct CombatHero {
    std::shared_ptr<Core::Hero> Hero{};     // the one that the CombatArmy holds
    std::vector<HeroSkill> ActiveSkills{};  // in this round

    void ResolveConfig(const Config& config);
};

}  // namespace Korrin::Engine::Core
