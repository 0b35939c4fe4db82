// How an army came out of a combat.
#pragma once
#include <cstdint>
#include <memory>

#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {

class Config;

class CombatResultArmy final : public ObjectModel::EntityOf<CombatResultArmy> {
public:
    struct Values {
        std::int64_t PlayerId{};
        std::int64_t TimeAtPOI{};  // its arrival, once it has left or the combat has ended
        bool Withdrawn{};          // it has left
        std::int32_t TotalCasualties{};
        std::int32_t UnitsHospitalized{};  // the server decides what becomes of the casualties
        std::int32_t UnitsLost{};
        bool Alive = true;
    };

    // The containers start empty.
    CombatResultArmy(const Guid& id, const Values& values);
    std::shared_ptr<CombatResultArmy> DeepClone() const;
    void ResolveConfig(const Config& config);

    const Guid& Id() const { return m_id; }  // of the army
    std::int64_t PlayerId() const { return m_values.PlayerId; }
    std::int64_t TimeAtPOI() const { return m_values.TimeAtPOI; }
    void SetTimeAtPOI(std::int64_t time) { SetField(m_values.TimeAtPOI, time); }
    bool Withdrawn() const { return m_values.Withdrawn; }
    void SetWithdrawn(bool withdrawn) { SetField(m_values.Withdrawn, withdrawn); }
    std::int32_t TotalCasualties() const { return m_values.TotalCasualties; }
    void SetTotalCasualties(std::int32_t count) { SetField(m_values.TotalCasualties, count); }
    std::int32_t UnitsHospitalized() const { return m_values.UnitsHospitalized; }
    void SetUnitsHospitalized(std::int32_t count) { SetField(m_values.UnitsHospitalized, count); }
    std::int32_t UnitsLost() const { return m_values.UnitsLost; }
    void SetUnitsLost(std::int32_t count) { SetField(m_values.UnitsLost, count); }
    bool Alive() const { return m_values.Alive; }
    void SetAlive(bool alive) { SetField(m_values.Alive, alive); }

    UnitList& ArmyUnits() { return m_armyUnits; }  // the survivors, once the combat has ended
    const UnitList& ArmyUnits() const { return m_armyUnits; }
    UnitList& TotalArmyUnits() { return m_totalArmyUnits; }  // all that fought, reinforcements included
    const UnitList& TotalArmyUnits() const { return m_totalArmyUnits; }
    UnitList& Kills() { return m_kills; }  // the enemy's units that it killed
    const UnitList& Kills() const { return m_kills; }
    ItemCollection& Cargo() { return m_cargo; }  // loot
    const ItemCollection& Cargo() const { return m_cargo; }

private:
    const Guid m_id;
    Values m_values;
    UnitList m_armyUnits{this};
    UnitList m_totalArmyUnits{this};
    UnitList m_kills{this};
    ItemCollection m_cargo{this, ObjectModel::ChildKind::EmbeddedField};
};

}  // namespace Korrin::Engine::Core
