// A skill of a hero.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

namespace Korrin::Engine::Core {

class Config;
struct ConfigHeroSkill;

struct HeroSkill {
    std::shared_ptr<const ConfigHeroSkill> Config;  // null until it is resolved
    std::string ConfigId;
    std::int32_t Order;  // its place among the hero's skills, from 0

    HeroSkill(std::shared_ptr<const ConfigHeroSkill> config, std::int32_t order);
    HeroSkill(std::string configId, std::int32_t order);  // not resolved
    void ResolveConfig(const Core::Config& config);
};

}  // namespace Korrin::Engine::Core
