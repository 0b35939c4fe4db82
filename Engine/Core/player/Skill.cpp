/*
 * Creates skills with or without their configuration record, copies them and looks the record up
 * by id.
 */
#include "Engine/Core/player/Skill.h"

#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {

Skill::Skill(std::shared_ptr<const ConfigSkill> config, const UpgradeTimes& times)
    : EntityOf(config->ID, config, times) {}
Skill::Skill(std::string configId, const UpgradeTimes& times)
    : EntityOf(std::move(configId), std::shared_ptr<const ConfigSkill>(), times) {}

// Goes through the id constructor, since the other one reads config->ID and a skill that is not
// resolved has no record to read.
std::shared_ptr<Skill> Skill::DeepClone() const {
    auto copy = std::make_shared<Skill>(ConfigId(), Times());
    copy->SetRecord(Record());
    return copy;
}

void Skill::ResolveConfig(const Core::Config& config) { SetRecord(config.GetSkill(ConfigId())); }

}  // namespace Korrin::Engine::Core
