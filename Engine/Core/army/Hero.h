// A hero, who leads an army. An army has at most one hero of each id.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Engine/Core/army/HeroSkill.h"
#include "Engine/Core/army/UnitList.h"
#include "ObjectModel/EmbeddedValues.h"

namespace Korrin::Engine::Core {

struct ConfigHero;

class Hero final : public ObjectModel::EntityOf<Hero> {
public:
    explicit Hero(std::shared_ptr<const ConfigHero> config, std::vector<HeroSkill> skills = {});
    explicit Hero(std::string configId, std::vector<HeroSkill> skills = {});  // not resolved
    std::shared_ptr<Hero> DeepClone() const;
    static HeroList DeepClone(const HeroList& heroes);

    const std::string& ConfigId() const { return m_configId; }  // a level id
    // Null until it is resolved.
    const std::shared_ptr<const ConfigHero>& Config() const { return m_config; }
    void ResolveConfig(const Core::Config& config);  // the skills too

    ObjectModel::EmbeddedValueList<HeroSkill>& Skills() { return m_skills; }
    const ObjectModel::EmbeddedValueList<HeroSkill>& Skills() const { return m_skills; }

private:
    std::string m_configId;
    std::shared_ptr<const ConfigHero> m_config;
    ObjectModel::EmbeddedValueList<HeroSkill> m_skills{this};
};

}  // namespace Korrin::Engine::Core
