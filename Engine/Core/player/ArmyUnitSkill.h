// The level up to which a player has unlocked one kind of unit.
#pragma once
#include <memory>
#include <string>

#include "Engine/Core/player/IUpgradable.h"

namespace Korrin::Engine::Core {

class ArmyUnitSkill final : public ObjectModel::EntityOf<ArmyUnitSkill, IUpgradable> {
public:
    explicit ArmyUnitSkill(std::shared_ptr<const ConfigArmyUnit> config, const UpgradeTimes& times = {});
    explicit ArmyUnitSkill(std::string configId, const UpgradeTimes& times = {});  // not resolved
    std::shared_ptr<ArmyUnitSkill> DeepClone() const;

    const std::shared_ptr<const ConfigArmyUnit>& Config() const { return RecordAs<ConfigArmyUnit>(); }

    // Takes over a newer copy of the same unit skill.
    void Update(const ArmyUnitSkill& newer) { UpdateUpgradable(newer); }
};

}  // namespace Korrin::Engine::Core
