/*
 * Builds, copies and resolves heroes, each with its own list of skills. Either constructor may
 * start a hero, and a copy is resolved just when its source is.
 */
#include "Engine/Core/army/Hero.h"

#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {

// m_configId is declared first, so the id is read before the config is moved away.
Hero::Hero(std::shared_ptr<const ConfigHero> config, std::vector<HeroSkill> skills)
    : m_configId(config ? config->ID : std::string()), m_config(std::move(config)) {
    m_skills.Assign(std::move(skills));
}
Hero::Hero(std::string configId, std::vector<HeroSkill> skills) : m_configId(std::move(configId)) {
    m_skills.Assign(std::move(skills));
}

std::shared_ptr<Hero> Hero::DeepClone() const {
    return m_config ? std::make_shared<Hero>(m_config, m_skills.Values())
                    : std::make_shared<Hero>(m_configId, m_skills.Values());
}
HeroList Hero::DeepClone(const HeroList& heroes) {
    HeroList copies;
    copies.CopyFrom(heroes);
    return copies;
}

void Hero::ResolveConfig(const Core::Config& config) {
    m_config = config.GetHero(m_configId);
    // The skills are resolved in a copy and then assigned back as a whole.
    std::vector<HeroSkill> skills = m_skills.Values();
    for (HeroSkill& skill : skills) skill.ResolveConfig(config);
    m_skills.Assign(std::move(skills));
}

}  // namespace Korrin::Engine::Core
