// A stack of units of one type and level. Stacks are of the same unit when their ids are the same.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "Engine/Core/army/UnitList.h"

namespace Korrin::Engine::Core {

class Config;
struct ConfigArmyUnit;

class ArmyUnits final : public ObjectModel::EntityOf<ArmyUnits> {
public:
    ArmyUnits(std::shared_ptr<const ConfigArmyUnit> config, std::int32_t amount);
    ArmyUnits(std::string configId, std::int32_t amount);  // not resolved
    std::shared_ptr<ArmyUnits> DeepClone() const;

    const std::string& ConfigId() const { return m_configId; }
    // Null until it is resolved. Speed, load, power and combat need it.
    const std::shared_ptr<const ConfigArmyUnit>& Config() const { return m_config; }
    void ResolveConfig(const Core::Config& config);

    std::int32_t Amount() const { return m_amount; }
    void SetAmount(std::int32_t amount) { SetField(m_amount, amount); }
    // A negative amount is logged and counts all the same.
    ArmyUnits& Add(std::int32_t amount);
    ArmyUnits& Substract(std::int32_t amount);

    // Whether the first stack of the unit in `master` is as large.
    static bool Contains(const UnitList& master, const ArmyUnits& required);
    // The same for all of them together: what is required of one unit in several stacks adds up. False when an amount
    // is negative, so that commands can be tested with it.
    static bool Contains(const UnitList& master, const UnitList& required);

    static UnitList DeepClone(const UnitList& units);
    // Raises the stacks that are there and adds copies of the others.
    static void CombineInPlace(UnitList& units, const UnitList& newUnits);
    // Lowers the stacks that are there, and removes those that fall to 0 or below.
    static void SubtractInPlace(UnitList& units, const UnitList& removedUnits);

private:
    std::string m_configId;
    std::shared_ptr<const ConfigArmyUnit> m_config;
    std::int32_t m_amount;
};

}  // namespace Korrin::Engine::Core
