// A player of the world with all that belongs to the base: stock, buildings, skills, boosts and the armies at home.
//
// The client keeps the players that the server sends and merges newer copies into them with the Update operations, so
// that whoever holds a player, a structure or an army goes on holding the right one.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "Base/DateTime.h"
#include "Base/Guid.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/player/NameReservation.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Core/player/PlayerSetting.h"
#include "Engine/Core/player/PlayerState.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/ItemCollection.h"
#include "ObjectModel/ChildValues.h"
#include "ObjectModel/EmbeddedValues.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {

class ArmyUnitSkill;
class Boost;
class PlayerArmy;
class Reward;
class Skill;
class Structure;
enum class PlayerArmyType : std::int32_t;

class Player final : public ObjectModel::EntityOf<Player> {
public:
    // What the server shows of a player.
    struct Values {
        Core::PlayerName PlayerName{};
        Core::HexPos BaseHexPos = Core::HexPos::Bad;
        std::optional<std::int64_t> GuildId{};
        std::string DefenceHero{};  // id of the hero that defends the base; empty: none
        PlayerState State{};
        std::int32_t Tier = 1;  // of the map on which the player began
        std::optional<DateTime> LastSessionStart{};
        std::string CustomData{};  // kept for the player; no rule reads it
        std::string LanguageCode = "en";
        bool HasSetName{};            // chose a name
        std::int64_t CreationTime{};  // seconds since 1970
    };

    explicit Player(std::int64_t id);
    // The containers start empty and are filled through their accessors.
    Player(std::int64_t id, Values values);
    ~Player() override;

    std::int64_t Id() const { return m_id; }

    // ---- what belongs to the player ----
    Core::Inventory& Inventory() { return m_inventory; }
    const Core::Inventory& Inventory() const { return m_inventory; }
    ObjectModel::ChildEntityList<Structure>& Structures() { return m_structures; }
    const ObjectModel::ChildEntityList<Structure>& Structures() const { return m_structures; }
    ObjectModel::ChildEntityList<Skill>& Skills() { return m_skills; }
    const ObjectModel::ChildEntityList<Skill>& Skills() const { return m_skills; }
    ObjectModel::ChildEntityList<ArmyUnitSkill>& ArmyUnitSkills() { return m_armyUnitSkills; }
    const ObjectModel::ChildEntityList<ArmyUnitSkill>& ArmyUnitSkills() const { return m_armyUnitSkills; }
    ObjectModel::ChildEntityList<Boost>& Boosts() { return m_boosts; }
    const ObjectModel::ChildEntityList<Boost>& Boosts() const { return m_boosts; }
    // The armies at home: the base army, the units in hospital and those that are built, healed or promoted.
    ObjectModel::ChildEntityList<PlayerArmy>& Armies() { return m_armies; }
    const ObjectModel::ChildEntityList<PlayerArmy>& Armies() const { return m_armies; }
    ObjectModel::ChildValueList<ScoutReportInfo>& ScoutReportInfos() { return m_scoutReportInfos; }
    const ObjectModel::ChildValueList<ScoutReportInfo>& ScoutReportInfos() const { return m_scoutReportInfos; }
    ObjectModel::EmbeddedValueDictionary<PlayerSetting, std::int32_t>& Settings() { return m_settings; }
    const ObjectModel::EmbeddedValueDictionary<PlayerSetting, std::int32_t>& Settings() const { return m_settings; }
    ObjectModel::ChildEntityList<Reward>& Rewards() { return m_rewards; }
    const ObjectModel::ChildEntityList<Reward>& Rewards() const { return m_rewards; }

    // ---- what is known of the player ----
    const Core::PlayerName& PlayerName() const { return m_values.PlayerName; }
    void SetPlayerName(Core::PlayerName name) { SetField(m_values.PlayerName, std::move(name)); }
    Core::HexPos BaseHexPos() const { return m_values.BaseHexPos; }
    void SetBaseHexPos(Core::HexPos position) { SetField(m_values.BaseHexPos, position); }
    std::optional<std::int64_t> GuildId() const { return m_values.GuildId; }
    void SetGuildId(std::optional<std::int64_t> id) { SetField(m_values.GuildId, id); }
    const std::string& DefenceHero() const { return m_values.DefenceHero; }
    void SetDefenceHero(std::string configId) { SetField(m_values.DefenceHero, std::move(configId)); }
    // Of the account. That of the entity is Entity::State().
    PlayerState State() const { return m_values.State; }
    void SetState(PlayerState state) { SetField(m_values.State, state); }
    std::int32_t Tier() const { return m_values.Tier; }
    void SetTier(std::int32_t tier) { SetField(m_values.Tier, tier); }
    std::optional<DateTime> LastSessionStart() const { return m_values.LastSessionStart; }
    void SetLastSessionStart(DateTime time) { SetField(m_values.LastSessionStart, time); }
    const std::string& CustomData() const { return m_values.CustomData; }
    void SetCustomData(std::string data) { SetField(m_values.CustomData, std::move(data)); }
    const std::string& LanguageCode() const { return m_values.LanguageCode; }
    void SetLanguageCode(std::string code) { SetField(m_values.LanguageCode, std::move(code)); }
    std::string Language() const;  // its English name
    bool HasSetName() const { return m_values.HasSetName; }
    void SetHasSetName(bool hasSet) { SetField(m_values.HasSetName, hasSet); }
    std::int64_t CreationTime() const { return m_values.CreationTime; }
    void SetCreationTime(std::int64_t time) { SetField(m_values.CreationTime, time); }
    const std::string& OstrelId() const { return m_ostrelId; }  // at the analytics service
    void SetOstrelId(std::string id) { SetField(m_ostrelId, std::move(id)); }

    // ---- a change of name ----
    // The last one, also when it is finished.
    const std::optional<Core::NameReservation>& NameReservation() const { return m_nameReservation; }
    // Raises InvalidOperation for a second one: set none first.
    void SetNameReservation(std::optional<Core::NameReservation> reservation);
    // Both answer false when no reservation is waiting.
    bool TryApplyNameReservation();
    bool TryCancelNameReservation();

    // ---- merging newer copies ----
    // Takes over the values, boosts, scout reports and settings. Stock, structures, skills and armies come on their
    // own.
    Player& Update(const Player& newer);
    // These remove what is missing from the newer list, update what is there and add the others themselves.
    void UpdateStructures(std::span<const std::shared_ptr<Structure>> newer);
    void UpdateSkills(std::span<const std::shared_ptr<Skill>> newer);
    void UpdateArmyUnitSkills(std::span<const std::shared_ptr<ArmyUnitSkill>> newer);
    // Moves units and heroes into the army with the same id, or adds the newer army itself.
    void UpdateArmy(const std::shared_ptr<PlayerArmy>& newer);

    // ---- looking things up: the first that fits, or null ----
    Structure* GetStructureWithGuid(const Guid& id);
    const Structure* GetStructureWithGuid(const Guid& id) const;
    const Structure* GetStructureWithId(std::string_view id) const;  // null also for a text that is no id
    const Structure* GetFirstStructureWithRootId(std::string_view rootId) const;
    const Structure* GetHighestLevelStructureWithConfigBaseId(std::string_view baseId) const;
    const Structure* GetHighestLevelStructureWithRootId(std::string_view rootId) const;

    Skill* GetSkillWithConfigId(std::string_view configId);
    const Skill* GetSkillWithConfigId(std::string_view configId) const;
    const Skill* GetSkillWithConfigBaseId(std::string_view baseId) const;
    const Skill* GetHighestLevelSkillWithConfigBaseId(std::string_view baseId) const;

    ArmyUnitSkill* GetArmyUnitSkillWithConfigId(std::string_view configId);
    const ArmyUnitSkill* GetArmyUnitSkillWithConfigId(std::string_view configId) const;
    const ArmyUnitSkill* GetArmyUnitSkillWithConfigBaseId(std::string_view baseId) const;
    const ArmyUnitSkill* GetHighestlevelArmyUnitSkillWithConfigBaseId(std::string_view baseId) const;

    PlayerArmy* GetArmyOfType(PlayerArmyType type);
    const PlayerArmy* GetArmyOfType(PlayerArmyType type) const;
    PlayerArmy* GetArmyWithId(const Guid& id);
    const PlayerArmy* GetArmyWithId(const Guid& id) const;
    // Every player has one.
    PlayerArmy* GetBaseArmy();
    const PlayerArmy* GetBaseArmy() const;
    PlayerArmy* GetHospitalizedArmy();
    const PlayerArmy* GetHospitalizedArmy() const;
    PlayerArmy* GetHealedArmy();
    const PlayerArmy* GetHealedArmy() const;
    // The army that one of the player's structures works on. Every hospital works on the healed army.
    PlayerArmy* GetArmyOperatedByStructure(const Guid& structureId);
    const PlayerArmy* GetArmyOperatedByStructure(const Guid& structureId) const;

    // Answers the first boost of that record, which is then no longer the player's. Null when there is none.
    std::shared_ptr<Boost> RemoveBoost(std::string_view configId);

    // "Korrin.Engine.Core.Player[7:4,-2:12]": id, base and guild.
    std::string ToString() const override;

private:
    const std::int64_t m_id;
    Core::Inventory m_inventory{this};
    ObjectModel::ChildEntityList<Structure> m_structures{this};
    ObjectModel::ChildEntityList<Skill> m_skills{this};
    ObjectModel::ChildEntityList<ArmyUnitSkill> m_armyUnitSkills{this};
    ObjectModel::ChildEntityList<Boost> m_boosts{this};
    ObjectModel::ChildEntityList<PlayerArmy> m_armies{this};
    ObjectModel::ChildValueList<ScoutReportInfo> m_scoutReportInfos{this};
    ObjectModel::EmbeddedValueDictionary<PlayerSetting, std::int32_t> m_settings{this};
    ObjectModel::ChildEntityList<Reward> m_rewards{this};
    Values m_values;
    std::optional<Core::NameReservation> m_nameReservation;
    std::string m_ostrelId;
};

}  // namespace Korrin::Engine::Core
