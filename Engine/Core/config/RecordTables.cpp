// The field tables of the configuration's records: their numbers in messages and their names in files.
#include "Base/records/JsonTable.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Engine::Core {

// In every table here FIELD gives a member its number and keeps its own name for files. FIELD_AS
// sets another name: a master's PowerFormula is "_Power" in a file, which leaves the plain name to
// the member Power that holds the computed value. DERIVED members have neither number nor file
// name, as they can be made again from the fields. Encoded data knows a field by its number, so an
// existing one has to keep it, and a new field takes one that its table does not use yet. The
// numbers need not ascend: ConfigOutpost lists 6 after 8.
KORRIN_TABLE(ConfigConsts, FIELD(1, ConfigVersion), FIELD(1000, MapTileWidth), FIELD(1001, MapTileHeight),
             FIELD(1002, MinNewMineDistance), FIELD(1003, DefaultMap), FIELD(1004, SpawnMapsTimestampThreshold),
             FIELD(2000, EnableOneFingerZoom), FIELD(2001, OneFingerZoomMultiplier), FIELD(2002, MaxTimeToTap),
             FIELD(2003, MaxTimeToDoubleTap), FIELD(2004, MaxDistanceForTap), FIELD(2005, MaxDistanceForTaps),
             FIELD(3000, TimeBeforeAutomaticKicking), FIELD(3100, ShowSurveyPopupWhenUpgrading),
             FIELD(2006, CombatRoundDuration), FIELD(2007, GeneralDamageRatio), FIELD(2008, CombatDamageModifierPow),
             FIELD(4000, MaxSimultaneousStructureUpgrades), FIELD(4001, HospitalArmyPowerMultiplier),
             FIELD(4002, ResourceCollectDelay), FIELD(4003, ShieldRestartDuration))
KORRIN_JSON_FORM(ConfigConsts)

KORRIN_TABLE(ConfigPlayerSetup, FIELD(1, ID), FIELD(2, Type), FIELD(3, Key), FIELD(4, Amount))
KORRIN_JSON_FORM(ConfigPlayerSetup)

KORRIN_TABLE(ConfigItem, FIELD(1, ID), FIELD(2, Type), FIELD(3, Value), FIELD(4, Background), FIELD(5, Icon))
KORRIN_JSON_FORM(ConfigItem)

KORRIN_TABLE(ConfigShopItem, FIELD(1, ID), FIELD(2, ShopType), FIELD(3, CostType), FIELD(4, Cost), FIELD(5, Items),
             FIELD(6, Visible), DERIVED(m_cost), DERIVED(m_items))
KORRIN_JSON_FORM(ConfigShopItem)

KORRIN_TABLE(ConfigBundle, FIELD(1, ID), FIELD(2, Type), FIELD(3, Items), DERIVED(m_items))
KORRIN_JSON_FORM(ConfigBundle)

KORRIN_TABLE(ConfigCapability, FIELD(1, ID), FIELD(2, Effect), FIELD(3, StructureBaseID), FIELD(4, StructureValue),
             FIELD(5, Value), FIELD(6, Aux0), FIELD(7, Aux1))
KORRIN_JSON_FORM(ConfigCapability)

KORRIN_TABLE(ConfigSkill, FIELD(1, ID), FIELD(2, Name), FIELD_AS(3, "_Power", PowerFormula), FIELD(4, Effect),
             FIELD(5, EffectDetail), FIELD_AS(6, "_Value", ValueFormula),
             FIELD_AS(7, "_UpgradeTime", UpgradeTimeFormula), FIELD_AS(8, "_UpgradeCost", UpgradeCostFormula),
             FIELD_AS(9, "_Prereqs", PrereqsFormula), FIELD(10, Type), DERIVED(MasterID), DERIVED(Power),
             DERIVED(Value), DERIVED(UpgradeTime), DERIVED(UpgradeCost), DERIVED(Prereqs))
KORRIN_JSON_FORM(ConfigSkill)

KORRIN_TABLE(ConfigBoost, FIELD(1, ID), FIELD(2, Skills), FIELD(3, Duration), FIELD(4, Stackable),
             FIELD(5, EndNotificationTime), FIELD(6, EndNotificationMsg))
KORRIN_JSON_FORM(ConfigBoost)

KORRIN_TABLE(ConfigStructure, FIELD(1, ID), FIELD(2, Name), FIELD_AS(3, "_Power", PowerFormula), FIELD(4, Slots),
             FIELD(5, BaseStructure), FIELD_AS(6, "_Prefab", PrefabFormula),
             FIELD_AS(7, "_UpgradeTime", UpgradeTimeFormula), FIELD_AS(8, "_UpgradeCost", UpgradeCostFormula),
             FIELD_AS(9, "_Prereqs", PrereqsFormula), FIELD(10, ProducedType), FIELD(11, Description),
             FIELD_AS(12, "_StructureIcon", StructureIconFormula), FIELD(13, WorkIcon), FIELD(14, RootID),
             DERIVED(MasterID), DERIVED(Prefab), DERIVED(Power), DERIVED(UpgradeTime), DERIVED(UpgradeCost),
             DERIVED(Prereqs), DERIVED(StructureIcon))
KORRIN_JSON_FORM(ConfigStructure)

KORRIN_TABLE(ConfigArmyUnit, FIELD(1, ID), FIELD(2, Class), FIELD(3, Name), FIELD(4, Power), FIELD(5, Load),
             FIELD(6, Speed), FIELD(7, Icon), FIELD(8, MapPrefab), FIELD(9, Tier), FIELD(10, Health),
             FIELD(11, BaseDamage), FIELD(12, Skills), FIELD_AS(13, "_UpgradeTime", UpgradeTimeFormula),
             FIELD_AS(14, "_UpgradeCost", UpgradeCostFormula), FIELD_AS(15, "_Prereqs", PrereqsFormula),
             FIELD_AS(16, "_BuildTime", BuildTimeFormula), FIELD_AS(17, "_BuildCost", BuildCostFormula),
             FIELD_AS(18, "_HealTime", HealTimeFormula), FIELD_AS(19, "_HealCost", HealCostFormula),
             FIELD_AS(20, "_PromotionTime", PromotionTimeFormula), FIELD_AS(21, "_PromotionCost", PromotionCostFormula),
             FIELD_AS(22, "_Refund", RefundFormula), FIELD(23, LargeIcon), FIELD(24, Description), DERIVED(MasterID),
             DERIVED(UpgradeTime), DERIVED(UpgradeCost), DERIVED(Prereqs), DERIVED(BuildTime), DERIVED(BuildCost),
             DERIVED(HealTime), DERIVED(HealCost), DERIVED(PromotionTime), DERIVED(PromotionCost), DERIVED(Refund))
KORRIN_JSON_FORM(ConfigArmyUnit)

KORRIN_TABLE(ConfigHero, FIELD(1, ID), FIELD(2, Name), FIELD(3, Icon), FIELD(4, MapPrefab), FIELD(5, InitialSkills),
             FIELD_AS(6, "_Power", PowerFormula), FIELD(7, Speed), FIELD(8, Image), DERIVED(MasterID), DERIVED(Power))
KORRIN_JSON_FORM(ConfigHero)

KORRIN_TABLE(ConfigHeroSkill, FIELD(1, ID), FIELD(2, Name), FIELD(3, Icon), FIELD_AS(4, "_Skills", SkillsFormula),
             DERIVED(MasterID), DERIVED(Skills))
KORRIN_JSON_FORM(ConfigHeroSkill)

KORRIN_TABLE(ConfigMine, FIELD(1, ID), FIELD(2, Type), FIELD(3, Resource), FIELD_AS(4, "_Reserves", ReservesFormula),
             FIELD_AS(5, "_Output", OutputFormula), FIELD_AS(6, "_Expiration", ExpirationFormula),
             FIELD_AS(7, "_BonusItem", BonusItemFormula), FIELD_AS(8, "_Prefab", PrefabFormula), FIELD(9, MiniMaterial),
             FIELD(10, ResourceIcon), DERIVED(MasterID), DERIVED(Reserves), DERIVED(Output), DERIVED(Expiration),
             DERIVED(BonusItem), DERIVED(Prefab))
KORRIN_JSON_FORM(ConfigMine)

KORRIN_TABLE(ConfigHQ, FIELD(1, ID), FIELD(2, Prefab), FIELD(3, MiniMaterial))
KORRIN_JSON_FORM(ConfigHQ)

KORRIN_TABLE(ConfigOutpost, FIELD(1, ID), FIELD(2, Name), FIELD(3, Prefab), FIELD(4, MiniMaterial),
             FIELD(5, ShieldDuration), FIELD(7, ConquestDuration), FIELD(8, ReclaimDuration), FIELD(6, Mines))
KORRIN_JSON_FORM(ConfigOutpost)

KORRIN_TABLE(ConfigMap, FIELD(1, ID), FIELD(2, Radius), FIELD(3, Mines), FIELD(4, Tier), FIELD(5, MapPrefab),
             FIELD(6, HQs), FIELD(7, GroupMines), FIELD(8, ReservedA), FIELD(9, ReservedB), FIELD(10, OtherPOIs),
             FIELD(11, Territories), FIELD(12, MaxZoom), FIELD(13, GuildColors), FIELD(14, Version),
             FIELD(15, Capacity), DERIVED(m_mines), DERIVED(m_parts))
KORRIN_JSON_FORM(ConfigMap)

}  // namespace Korrin::Engine::Core
