// What all armies have in common: an owner, stacks of units, and heroes.
//
// PlayerArmy is at home, OutArmy on the map, and DestroyedArmy says that an army is no more. What can be done with any
// of them stands in ArmyExt.h, the rules in ArmyOps.h.
#pragma once
#include <cstdint>
#include <string>

#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"

namespace Korrin::Engine::Core {

class Config;

class ArmyBase : public ObjectModel::EntityOf<ArmyBase> {
public:
    const Guid& Id() const { return m_id; }
    std::int64_t PlayerId() const { return m_playerId; }
    void SetPlayerId(std::int64_t id) { SetField(m_playerId, id); }

    UnitList& Units() { return m_units; }
    const UnitList& Units() const { return m_units; }
    HeroList& Heroes() { return m_heroes; }
    const HeroList& Heroes() const { return m_heroes; }

    // Of all units and heroes. For armies that were made from ids alone.
    void ResolveConfig(const Config& config);

    std::string ToString() const override;  // ArmyExt::ToString

protected:
    ArmyBase(const Guid& id, std::int64_t playerId);

private:
    const Guid m_id;
    std::int64_t m_playerId;
    UnitList m_units{this};
    HeroList m_heroes{this};
};

}  // namespace Korrin::Engine::Core
