/*
 * Converts structures, skills and unit type skills between the core and their contracts. What the
 * three have in common goes through LevelOf on the way out and TimesFrom on the way in, and each
 * namespace adds what is particular to its type. Coming back, config_id selects a record in the
 * config, and the object is made from that record and the times of its upgrade.
 */
#include "Engine/Transport/UpgradableExt.h"

#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigUtils.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Transport {
namespace {

// The members that all three contracts have.
template <class Contract>
Contract LevelOf(const Core::IUpgradable& upgradable) {
    // Only the shared members are set below. Others, such as a structure's slot, keep their
    // defaults until the caller fills them in.
    Contract contract;
    contract.config_id = upgradable.ConfigId();
    contract.upgrade_time = upgradable.UpgradeTime();
    contract.upgrade_effort = upgradable.UpgradeEffort();
    contract.upgrade_start = upgradable.UpgradeStart();
    contract.upgrade_finished_at = upgradable.UpgradeFinishedAt();
    return contract;
}

// Works for each contract that has these four members, with no common base needed. The config_id
// is left out, since the callers use it to look up the record.
template <class Contract>
Core::UpgradeTimes TimesFrom(const Contract& contract) {
    return {.UpgradeTime = contract.upgrade_time,
            .UpgradeEffort = contract.upgrade_effort,
            .UpgradeStart = contract.upgrade_start,
            .UpgradeFinishedAt = contract.upgrade_finished_at};
}

}  // namespace

namespace StructureExt {

Objects::Structure ToTransport(const Core::Structure& structure) {
    // Starts from the shared members and adds those that only a structure has.
    auto contract = LevelOf<Objects::Structure>(structure);
    contract.id = ToText(structure.Id());
    contract.slot_number = structure.StructureSlot();
    contract.produced = structure.Produced();
    contract.collected_at = structure.CollectedAt();
    return contract;
}

void FillFrom(std::vector<Objects::Structure>& contracts, const ObjectModel::EntityList<Core::Structure>& structures) {
    // Appends without clearing: a list that holds 2 contracts has 5 after 3 structures.
    for (const Core::Structure& structure : structures) contracts.push_back(ToTransport(structure));
}

std::shared_ptr<Core::Structure> FromTransport(const Objects::Structure& contract, const Core::Config& config) {
    // An absent config_id is looked up as an empty id, so GetStructure decides what comes of it.
    // The skills below do the same with their own lookups.
    const auto& record = config.GetStructure(contract.config_id.value_or(""));
    // A structure keeps the id it was sent with. Skills carry none and are known by their config
    // record alone.
    return std::make_shared<Core::Structure>(IdFrom(contract.id), record,
                                             Core::Structure::Values{.Times = TimesFrom(contract),
                                                                     .StructureSlot = contract.slot_number,
                                                                     .Produced = contract.produced,
                                                                     .CollectedAt = contract.collected_at});
}

}  // namespace StructureExt

namespace SkillExt {

// A skill has nothing beyond the shared members, so LevelOf is the whole conversion.
Objects::Skill ToTransport(const Core::Skill& skill) { return LevelOf<Objects::Skill>(skill); }

std::vector<Objects::Skill> SkillsToTransport(const Core::Player& player) {
    std::vector<Objects::Skill> contracts;
    // No skill is left out here, unlike the unit types below.
    for (const Core::Skill& skill : player.Skills()) contracts.push_back(ToTransport(skill));
    return contracts;
}

std::shared_ptr<Core::Skill> FromTransport(const Objects::Skill& contract, const Core::Config& config) {
    return std::make_shared<Core::Skill>(config.GetSkill(contract.config_id.value_or("")), TimesFrom(contract));
}

std::vector<std::shared_ptr<Core::Skill>> SkillsFromTransport(const std::vector<Objects::Skill>& contracts,
                                                              const Core::Config& config) {
    std::vector<std::shared_ptr<Core::Skill>> skills;
    // One skill is made for each contract, in the same order, so the final size is known
    // beforehand.
    skills.reserve(contracts.size());
    for (const Objects::Skill& contract : contracts) skills.push_back(FromTransport(contract, config));
    return skills;
}

}  // namespace SkillExt

namespace ArmyUnitSkillExt {

Objects::ArmyUnitSkill ToTransport(const Core::ArmyUnitSkill& skill) { return LevelOf<Objects::ArmyUnitSkill>(skill); }

std::vector<Objects::ArmyUnitSkill> ArmyUnitSkillsToTransport(const Core::Player& player) {
    std::vector<Objects::ArmyUnitSkill> contracts;
    // The level is read from the config id. A unit type at level 0 is skipped while idle, but sent
    // once its upgrade has begun, or the times of that upgrade would be lost. One at level 2 is
    // sent either way.
    for (const Core::ArmyUnitSkill& skill : player.ArmyUnitSkills())
        if (Core::ConfigUtils::GetLevel(skill.ConfigId()) != 0 || skill.IsUpgradeInProgress())
            contracts.push_back(ToTransport(skill));
    return contracts;
}

std::shared_ptr<Core::ArmyUnitSkill> FromTransport(const Objects::ArmyUnitSkill& contract, const Core::Config& config) {
    // The record is that of the unit type itself, so the lookup goes to GetArmyUnit and not to
    // GetSkill.
    return std::make_shared<Core::ArmyUnitSkill>(config.GetArmyUnit(contract.config_id.value_or("")),
                                                 TimesFrom(contract));
}

std::vector<std::shared_ptr<Core::ArmyUnitSkill>> ArmyUnitSkillsFromTransport(
    const std::vector<Objects::ArmyUnitSkill>& contracts, const Core::Config& config) {
    // Holds only what was sent: idle unit types at level 0, which the sender leaves out, are not
    // added again.
    std::vector<std::shared_ptr<Core::ArmyUnitSkill>> skills;
    skills.reserve(contracts.size());
    for (const Objects::ArmyUnitSkill& contract : contracts) skills.push_back(FromTransport(contract, config));
    return skills;
}

}  // namespace ArmyUnitSkillExt

}  // namespace Korrin::Transport
