// An army's part in a combat, as it came: copies of what it brought, when it came and when it leaves.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"

namespace Korrin::Engine::Core {

class Boost;
class CombatAdditionalUnits;
class Config;
class Skill;

class CombatArmy final : public ObjectModel::EntityOf<CombatArmy> {
public:
    // Times are seconds since 1970.
    struct Values {
        std::int64_t PlayerId{};
        Guid ArmyId{};                               // of an army on the map or of one at home
        std::int64_t TimeAtPOI{};                    // its arrival; 0 for an army at home
        bool Originator{};                           // was there when the combat began
        std::optional<std::int64_t> JoinTime{};      // its first round; until then 0 for an originator, else none
        std::optional<std::int64_t> WithdrawTime{};  // it leaves at the first round at or after it
    };

    explicit CombatArmy(const Values& values);
    // With copies of the units and of the heroes. At home only the defence hero fights: an id that none of the heroes
    // has, such as the empty one, stands for nobody. Without an id all heroes fight.
    CombatArmy(const Values& values, const UnitList& units, const HeroList& heroes,
               std::optional<std::string_view> defenceHeroId = {});
    std::shared_ptr<CombatArmy> DeepClone() const;
    void ResolveConfig(const Config& config);

    std::int64_t PlayerId() const { return m_values.PlayerId; }
    const Guid& ArmyId() const { return m_values.ArmyId; }
    std::int64_t TimeAtPOI() const { return m_values.TimeAtPOI; }
    void SetTimeAtPOI(std::int64_t time) { SetField(m_values.TimeAtPOI, time); }
    bool Originator() const { return m_values.Originator; }
    std::optional<std::int64_t> JoinTime() const { return m_values.JoinTime; }
    void SetJoinTime(std::optional<std::int64_t> time) { SetField(m_values.JoinTime, time); }
    std::optional<std::int64_t> WithdrawTime() const { return m_values.WithdrawTime; }
    void SetWithdrawTime(std::optional<std::int64_t> time) { SetField(m_values.WithdrawTime, time); }

    UnitList& StartingArmyUnits() { return m_startingArmyUnits; }
    const UnitList& StartingArmyUnits() const { return m_startingArmyUnits; }
    // Those of the player, for the record. Damage is reckoned with the player's own.
    ObjectModel::EmbeddedEntityList<Skill>& Skills() { return m_skills; }
    const ObjectModel::EmbeddedEntityList<Skill>& Skills() const { return m_skills; }
    ObjectModel::EmbeddedEntityList<Boost>& Boosts() { return m_boosts; }
    const ObjectModel::EmbeddedEntityList<Boost>& Boosts() const { return m_boosts; }
    ObjectModel::EmbeddedEntityList<CombatAdditionalUnits>& AdditionalUnits() { return m_additionalUnits; }
    const ObjectModel::EmbeddedEntityList<CombatAdditionalUnits>& AdditionalUnits() const { return m_additionalUnits; }
    HeroList& Heroes() { return m_heroes; }
    const HeroList& Heroes() const { return m_heroes; }

private:
    Values m_values;
    UnitList m_startingArmyUnits{this};
    ObjectModel::EmbeddedEntityList<Skill> m_skills{this};
    ObjectModel::EmbeddedEntityList<Boost> m_boosts{this};
    ObjectModel::EmbeddedEntityList<CombatAdditionalUnits> m_additionalUnits{this};
    HeroList m_heroes{this};
};

}  // namespace Korrin::Engine::Core
