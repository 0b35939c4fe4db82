// The records of the game's configuration: plain data that the rules read and nobody changes. They come from a Config.
//
// Things with levels (structures, skills, units, mines, heroes, hero skills) are stored as master records: one for all
// levels, or for units one for each. Their formulas stand in members that end in "Formula" and depend on the level,
// "$x". Config makes the record of one level from them: only there the members behind MasterID are filled.
//
// Texts that people read are keys of the language tables. Times are seconds, lists have commas between their ids
// (IdList.h), and amounts of items are written as in ItemCollection.h.
//
// The numbers of enumerations travel and are stored.
//
// A new field is a member here, a row in RecordTables.cpp and a line in ConfigSchema.proto. Where it depends on the
// level, it is two members, and LevelRecord.cpp pairs them.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/Enum.h"
#include "Base/records/Record.h"
#include "Engine/Core/config/ConfigUtils.h"
#include "Engine/Core/config/IdList.h"
#include "Engine/Core/config/Kept.h"

namespace Korrin::Engine::Core {

class Config;
class ImmutableItemCollection;

// ---- constants ----

struct ConfigConsts {
    std::string ConfigVersion{"0.1.0"};

    // the map
    std::int32_t MapTileWidth{16};   // in hexes
    std::int32_t MapTileHeight{16};  // in hexes
    std::int32_t MinNewMineDistance{3};
    std::string DefaultMap{"map_0"};
    std::string SpawnMapsTimestampThreshold{"0000-01-01T00:00:00Z"};

    // touch and camera; distances are fractions of the screen
    bool EnableOneFingerZoom{};
    float OneFingerZoomMultiplier{1.7f};
    float MaxTimeToTap{0.3f};
    float MaxTimeToDoubleTap{0.4f};
    float MaxDistanceForTap{0.03f};
    float MaxDistanceForTaps{0.03f};  // between the two of a double tap

    std::string TimeBeforeAutomaticKicking{"[{[$x-1] @ 26, 32, 50, 80, 240, 280, 336} * 3600]"};
    std::string ShowSurveyPopupWhenUpgrading{};  // the id of a structure at a level

    // combat
    std::int32_t CombatRoundDuration{5};
    float GeneralDamageRatio{0.5f};
    float CombatDamageModifierPow{0.5f};

    // economy
    std::int32_t MaxSimultaneousStructureUpgrades{99};
    float HospitalArmyPowerMultiplier{1};
    std::uint32_t ResourceCollectDelay{900};
    std::uint32_t ShieldRestartDuration{900};
};
KORRIN_RECORD(ConfigConsts);
KORRIN_JSON_RECORD(ConfigConsts);

// ---- what a new player gets ----

KORRIN_ENUM(PlayerSetupType, ArmyUnitSkill, ArmyUnits, Hero, Structure, Item, Skill, Setting, DefenceHero, Boost)

struct ConfigPlayerSetup {
    std::string ID{};
    PlayerSetupType Type{};
    std::string Key{};  // what is given: a configuration id, or the name of a PlayerSetting
    std::int32_t Amount{};
};
KORRIN_RECORD(ConfigPlayerSetup);
KORRIN_JSON_RECORD(ConfigPlayerSetup);

// ---- items and the shop ----

// clang-format off
KORRIN_ENUM(ItemType,
    None = 0,
    HardCurrency = 1,
    GuildCurrency = 2,
    Resource = 3,
    Boost = 4,
    SetName = 5,
    Shield = 20,
    Recall = 30,
    Retreat = 31,
    Teleport = 40,
    TimeSkip = 50,
    StructureUpgradeTimeSkip = 51,
    SkillUpgradeTimeSKip = 52,
    ArmyUnitSkillUpgradeTimeSkip = 53,
    BuildUnitsTimeSkip = 54,
    HealUnitsTimeSkip = 55,
    PromoteUnitsTimeSkip = 56,
    ResourceToken = 60,
    ArmySpeedup = 70)
// clang-format on
KORRIN_ENUM(TeleportType, Neutral, Friendly, Universal, Random, GuildHQ)

struct ConfigItem {
    std::string ID{};
    ItemType Type{};
    // Depends on the type: seconds to skip, seconds of an instant return, percents of an army's speed-up, a
    // TeleportType. That of "t_recall_retreat" has parts with ";" between them, the second is a number of turns.
    std::string Value{};
    std::string Background{};
    std::string Icon{};

    TeleportType GetTeleportType() const;   // raises ArgumentError when Value names none
    std::string GetNameKey() const;         // "cont.item.hc"
    std::string GetDescriptionKey() const;  // "cont.item_desc.hc"

    // The token that stands for a resource. Any other id is its own.
    static std::string_view ResourceToToken(std::string_view id);
};
KORRIN_RECORD(ConfigItem);
KORRIN_JSON_RECORD(ConfigItem);

KORRIN_ENUM(ConfigShopType, Conversion, ItemShop, SpecificItem)
KORRIN_ENUM(ConfigCostType, HardCurrency, Items)

struct ConfigShopItem {
    std::string ID{};
    ConfigShopType ShopType{};
    ConfigCostType CostType{};
    std::string Cost{};   // a price in hard currency with a decimal point, or a list of items
    std::string Items{};  // a SpecificItem may also name bundles
    bool Visible{};
    Kept<const ImmutableItemCollection> m_cost{};
    Kept<const ImmutableItemCollection> m_items{};

    float CostAsFloat() const;                           // 0 unless it is a price in hard currency
    const ImmutableItemCollection& CostAsItems() const;  // empty unless it is a list of items
    // What a buyer gets, with the items of a bundle in its place. The record belongs to this configuration.
    const ImmutableItemCollection& GetItems(const Config& config) const;
};
KORRIN_RECORD(ConfigShopItem);
KORRIN_JSON_RECORD(ConfigShopItem);

KORRIN_ENUM(BundleType, IAP, EventReward, Other)

struct ConfigBundle {
    std::string ID{};
    BundleType Type{};
    std::string Items{};
    Kept<const ImmutableItemCollection> m_items{};

    const ImmutableItemCollection& GetItems() const;
};
KORRIN_RECORD(ConfigBundle);
KORRIN_JSON_RECORD(ConfigBundle);

// ---- capabilities, and the skills and boosts that raise them ----

// clang-format off
KORRIN_ENUM(CapabilityEffect,
    None = 0,
    MiningSpeed = 1,
    MaxArmiesOut = 2,
    ArmySpeed = 3,
    ScoutSpeed = 4,
    MaxArmySize = 5,
    ArmyLoad = 6,
    MaxArmySpeedup = 7,
    MaxSimultaneousStructureUpgrades = 20,
    MaxSimultaneousSkillUpgrades = 21,
    MaxSimultaneousArmyUnitSkillUpgrades = 22,
    FreeStructureTimeSkip = 23,
    StructureUpgradeSpeed = 24,
    SkillUpgradeSpeed = 25,
    ArmyUnitSkillUpgradeSpeed = 26,
    VaultLimitA = 30,
    VaultLimitB = 31,
    VaultLimitC = 32,
    VaultLimitD = 33,
    ProductionSpeed = 34,
    ProductionLimit = 35,
    MaxUnits = 40,
    HospitalLimit = 41,
    UnitBuildSpeed = 42,
    UnitBuildCost = 43,
    UnitHealSpeed = 44,
    UnitHealCost = 45,
    UnitPromoteSpeed = 46,
    UnitPromoteCost = 47,
    UnitBuildLimit = 48,
    UnitPromoteLimit = 49,
    UnitAttackBonus = 60,
    UnitHealthBonus = 61,
    HospitalRatio = 70,
    Shield = 80)
// clang-format on

// How a capability is computed. The formulas stand here as texts; see CapabilityOps for their parameters.
struct ConfigCapability {
    std::string ID{};
    CapabilityEffect Effect{};
    std::string StructureBaseID{};  // the structure that contributes, or "-"
    std::string StructureValue{};   // what it contributes
    std::string Value{};
    std::string Aux0{};
    std::string Aux1{};
};
KORRIN_RECORD(ConfigCapability);
KORRIN_JSON_RECORD(ConfigCapability);

KORRIN_ENUM(SkillType, Player, Hero, Boost, ArmyUnit)  // whose skill it is

struct ConfigSkill {
    std::string ID{};
    std::string Name{};
    std::string PowerFormula{};
    CapabilityEffect Effect{};
    std::string EffectDetail{};  // what the effect is limited to, such as resources, or "*"
    std::string ValueFormula{};
    std::string UpgradeTimeFormula{};
    std::string UpgradeCostFormula{};
    std::string PrereqsFormula{};
    SkillType Type{};
    // at one level
    std::string MasterID{};
    std::int32_t Power{};
    float Value{};
    std::int32_t UpgradeTime{};
    std::string UpgradeCost{};
    std::string Prereqs{};

    std::string_view BaseID() const { return ConfigUtils::GetBaseID(ID); }
    std::int32_t Level() const { return ConfigUtils::GetLevel(ID); }
    std::pair<std::int32_t, std::int32_t> IndexRange() const { return ConfigUtils::GetMasterRange(MasterID, ID); }
    bool HasEffectDetail(std::string_view detail) const;  // nothing is a detail only where everything is
};
KORRIN_RECORD(ConfigSkill);
KORRIN_JSON_RECORD(ConfigSkill);

struct ConfigBoost {
    std::string ID{};
    std::string Skills{};
    std::int64_t Duration{};
    bool Stackable{};
    std::uint64_t EndNotificationTime{};
    std::string EndNotificationMsg{};

    IdList GetSkills() const { return IdList(Skills); }
};
KORRIN_RECORD(ConfigBoost);
KORRIN_JSON_RECORD(ConfigBoost);

// ---- structures of a base ----

struct ConfigStructure {
    std::string ID{};
    std::string Name{};
    std::string PowerFormula{};
    std::string Slots{};
    std::string BaseStructure{};
    std::string PrefabFormula{};
    std::string UpgradeTimeFormula{};
    std::string UpgradeCostFormula{};
    std::string PrereqsFormula{};
    std::string ProducedType{};  // the item that it produces, or the class of units, or "-"
    std::string Description{};
    std::string StructureIconFormula{};
    std::string WorkIcon{};
    std::string RootID{};  // its family
    // at one level
    std::string MasterID{};
    std::string Prefab{};
    std::int32_t Power{};
    std::int32_t UpgradeTime{};
    std::string UpgradeCost{};
    std::string Prereqs{};
    std::string StructureIcon{};

    std::string_view BaseID() const { return ConfigUtils::GetBaseID(ID); }
    std::int32_t Level() const { return ConfigUtils::GetLevel(ID); }
    std::pair<std::int32_t, std::int32_t> IndexRange() const { return ConfigUtils::GetMasterRange(MasterID, ID); }
    std::vector<std::int32_t> GetAllowedSlots() const;  // raises FormatError when one is no number
};
KORRIN_RECORD(ConfigStructure);
KORRIN_JSON_RECORD(ConfigStructure);

// ---- armies ----

KORRIN_ENUM(UnitClass, Assault, AntiArmor, Mechanized, Cargo)

struct ConfigArmyUnit {
    std::string ID{};
    UnitClass Class{};
    std::string Name{};
    std::int32_t Power{};
    std::int32_t Load{};
    float Speed{};
    std::string Icon{};
    std::string MapPrefab{};
    std::int32_t Tier{};
    std::int32_t Health{};
    std::int32_t BaseDamage{};
    Records::Text Skills{};
    std::string UpgradeTimeFormula{};  // the upgrade is that of the skill to build this unit
    std::string UpgradeCostFormula{};
    std::string PrereqsFormula{};
    std::string BuildTimeFormula{};  // this and what follows is for one unit
    std::string BuildCostFormula{};
    std::string HealTimeFormula{};
    std::string HealCostFormula{};
    std::string PromotionTimeFormula{};
    std::string PromotionCostFormula{};
    std::string RefundFormula{};
    std::string LargeIcon{};
    std::string Description{};
    // at one level
    std::string MasterID{};
    std::int32_t UpgradeTime{};
    std::string UpgradeCost{};
    std::string Prereqs{};
    std::int32_t BuildTime{};
    std::string BuildCost{};
    std::int32_t HealTime{};
    std::string HealCost{};
    std::int32_t PromotionTime{};
    std::string PromotionCost{};
    std::string Refund{};

    std::string_view BaseID() const { return ConfigUtils::GetBaseID(ID); }
    std::int32_t Level() const { return ConfigUtils::GetLevel(ID); }
    std::pair<std::int32_t, std::int32_t> IndexRange() const { return ConfigUtils::GetMasterRange(MasterID, ID); }
    std::string GetClassKey() const;  // "cont.unit_class.antiarmor"
    IdList GetSkills() const { return IdList(Skills ? *Skills : std::string_view()); }
};
KORRIN_RECORD(ConfigArmyUnit);
KORRIN_JSON_RECORD(ConfigArmyUnit);

struct ConfigHero {
    std::string ID{};
    std::string Name{};
    std::string Icon{};
    std::string MapPrefab{};
    std::string InitialSkills{};  // of a new hero, in order
    std::string PowerFormula{};
    float Speed{};
    std::string Image{};
    // at one level
    std::string MasterID{};
    std::int32_t Power{};

    std::string_view BaseID() const { return ConfigUtils::GetBaseID(ID); }
    std::int32_t Level() const { return ConfigUtils::GetLevel(ID); }
    std::pair<std::int32_t, std::int32_t> IndexRange() const { return ConfigUtils::GetMasterRange(MasterID, ID); }
};
KORRIN_RECORD(ConfigHero);
KORRIN_JSON_RECORD(ConfigHero);

struct ConfigHeroSkill {
    std::string ID{};
    std::string Name{};
    std::string Icon{};
    std::string SkillsFormula{};
    // at one level
    std::string MasterID{};
    std::string Skills{};

    std::string_view BaseID() const { return ConfigUtils::GetBaseID(ID); }
    std::int32_t Level() const { return ConfigUtils::GetLevel(ID); }
    std::pair<std::int32_t, std::int32_t> IndexRange() const { return ConfigUtils::GetMasterRange(MasterID, ID); }
};
KORRIN_RECORD(ConfigHeroSkill);
KORRIN_JSON_RECORD(ConfigHeroSkill);

// ---- what stands on a map; the map itself is ConfigMap.h ----

KORRIN_ENUM(MineType, Single, Group)

struct ConfigMine {
    std::string ID{};
    MineType Type{};
    std::string Resource{};
    std::string ReservesFormula{};  // what a new mine holds
    std::string OutputFormula{};    // in an hour, without skills and boosts
    std::string ExpirationFormula{};
    std::string BonusItemFormula{};
    std::string PrefabFormula{};
    std::string MiniMaterial{};
    std::string ResourceIcon{};
    // at one level
    std::string MasterID{};
    std::int32_t Reserves{};
    std::int32_t Output{};
    std::int64_t Expiration{};
    std::string BonusItem{};
    std::string Prefab{};

    std::string_view BaseID() const { return ConfigUtils::GetBaseID(ID); }
    std::int32_t Level() const { return ConfigUtils::GetLevel(ID); }
    std::pair<std::int32_t, std::int32_t> IndexRange() const { return ConfigUtils::GetMasterRange(MasterID, ID); }
};
KORRIN_RECORD(ConfigMine);
KORRIN_JSON_RECORD(ConfigMine);

struct ConfigHQ {
    std::string ID{};
    std::string Prefab{};
    std::string MiniMaterial{};
};
KORRIN_RECORD(ConfigHQ);
KORRIN_JSON_RECORD(ConfigHQ);

struct ConfigOutpost {
    std::string ID{};
    std::string Name{};
    std::string Prefab{};
    std::string MiniMaterial{};
    std::uint64_t ShieldDuration{};
    std::uint64_t ConquestDuration{};
    std::uint64_t ReclaimDuration{};
    std::string Mines{};  // the ids that may stand around it, each for one level or for a range of levels

    bool AllowsMine(std::string_view mineID) const;  // raises CoreError for a malformed range
};
KORRIN_RECORD(ConfigOutpost);
KORRIN_JSON_RECORD(ConfigOutpost);

}  // namespace Korrin::Engine::Core
