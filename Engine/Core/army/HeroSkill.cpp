#include "Engine/Core/army/HeroSkill.h"

#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Engine::Core {

HeroSkill::HeroSkill(std::shared_ptr<const ConfigHeroSkill> config, std::int32_t order)
    : Config(std::move(config)), ConfigId(Config ? Config->ID : std::string()), Order(order) {}
HeroSkill::HeroSkill(std::string configId, std::int32_t order) : ConfigId(std::move(configId)), Order(order) {}

}  // namespace Korrin::Engine::Core
