// Units that a player sent to an army during its combat.
#pragma once
#include <cstdint>
#include <memory>

#include "Engine/Core/army/UnitList.h"

namespace Korrin::Engine::Core {

class Config;

class CombatAdditionalUnits final : public ObjectModel::EntityOf<CombatAdditionalUnits> {
public:
    CombatAdditionalUnits(std::int64_t timeAdded, const UnitList& units);  // takes copies
    std::shared_ptr<CombatAdditionalUnits> DeepClone() const;
    void ResolveConfig(const Config& config);

    std::int64_t TimeAdded() const { return m_timeAdded; }  // they fight from the first round at or after it
    void SetTimeAdded(std::int64_t time) { SetField(m_timeAdded, time); }
    UnitList& ArmyUnits() { return m_armyUnits; }
    const UnitList& ArmyUnits() const { return m_armyUnits; }

    // Whether a round has taken them in. Neither stored nor sent.
    bool AddedToCombat() const { return m_addedToCombat; }
    void SetAddedToCombat(bool added) { m_addedToCombat = added; }

private:
    std::int64_t m_timeAdded;
    UnitList m_armyUnits{this};
    bool m_addedToCombat = false;
};

}  // namespace Korrin::Engine::Core
