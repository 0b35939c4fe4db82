/*
 * Builds a skill either from its record or from an id that is looked up later.
 */
#include "Engine/Core/army/HeroSkill.h"

#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {

// Config is declared before ConfigId, so it already holds the record when the id is read; a null
// record gives an empty id.
HeroSkill::HeroSkill(std::shared_ptr<const ConfigHeroSkill> config, std::int32_t order)
    : Config(std::move(config)), ConfigId(Config ? Config->ID : std::string()), Order(order) {}
HeroSkill::HeroSkill(std::string configId, std::int32_t order) : ConfigId(std::move(configId)), Order(order) {}

void HeroSkill::ResolveConfig(const Core::Config& config) { Config = config.GetHeroSkill(ConfigId); }

}  // namespace Korrin::Engine::Core
