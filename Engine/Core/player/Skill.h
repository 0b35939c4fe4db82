// A skill that a player has researched, at its level.
#pragma once
#include <memory>
#include <string>

#include "Engine/Core/player/IUpgradable.h"

namespace Korrin::Engine::Core {

class Config;

class Skill final : public ObjectModel::EntityOf<Skill, IUpgradable> {
public:
    explicit Skill(std::shared_ptr<const ConfigSkill> config, const UpgradeTimes& times = {});
    explicit Skill(std::string configId, const UpgradeTimes& times = {});  // not resolved
    std::shared_ptr<Skill> DeepClone() const;

    const std::shared_ptr<const ConfigSkill>& Config() const { return RecordAs<ConfigSkill>(); }
    void ResolveConfig(const Core::Config& config);

    // Takes over a newer copy of the same skill.
    void Update(const Skill& newer) { UpdateUpgradable(newer); }
};

}  // namespace Korrin::Engine::Core
