/*
 * Builds unit skills from a resolved record or from a bare level id, and copies them in either
 * state.
 */
#include "Engine/Core/player/ArmyUnitSkill.h"

#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Engine::Core {

ArmyUnitSkill::ArmyUnitSkill(std::shared_ptr<const ConfigArmyUnit> config, const UpgradeTimes& times)
    : EntityOf(config->ID, config, times) {}
ArmyUnitSkill::ArmyUnitSkill(std::string configId, const UpgradeTimes& times)
    : EntityOf(std::move(configId), std::shared_ptr<const ConfigArmyUnit>(), times) {}

std::shared_ptr<ArmyUnitSkill> ArmyUnitSkill::DeepClone() const {
    auto copy = std::make_shared<ArmyUnitSkill>(ConfigId(), Times());
    // The constructor used above leaves the record null, so it is carried over separately.
    copy->SetRecord(Record());
    return copy;
}

}  // namespace Korrin::Engine::Core
