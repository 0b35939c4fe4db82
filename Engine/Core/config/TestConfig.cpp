// The built-in configuration: a small world in which every kind of record and every form of an id occurs.
//
// It is a game that can be played: what a new player gets suits the rules, times are short, and each upgrade is within
// reach. Names are keys of the language tables; icons are named after what they show.
#include <array>
#include <string>

#include "Base/Enum.h"
#include "Base/Json.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/PlayerSetting.h"

namespace Korrin::Engine::Core {
namespace {

// "town_hall" for "b_town_hall".
std::string NameOf(std::string_view id) { return std::string(id.substr(id.find('_') + 1)); }

// The id of a master record that serves a range of levels: ("b_town_hall", 0, 9) gives
// "b_town_hall.[$x=0-9]". In the formulas of such a record $x is the level.
std::string Levels(std::string_view baseId, int first, int last) {
    return FormatText("{0}.[$x={1}-{2}]", baseId, first, last);
}

// ---- what a new player gets ----

void AddPlayerSetup(Config& config) {
    // The key is what the player gets, and its meaning follows from the type: the id of a record
    // with its level, or the name of a setting. The id only has to be unique in this table.
    const auto give = [&](std::string id, PlayerSetupType type, std::string_view key, std::int32_t amount = 1) {
        PutRecord(config.PlayerSetup, {.ID = std::move(id), .Type = type, .Key = std::string(key), .Amount = amount});
    };
    // Numbers the keys from the first number on, so the place of a key in the list decides its id:
    // with "pss" and 1, the third key becomes "pss.3". Inserting a key shifts the ids of those
    // behind it.
    const auto giveAll = [&](std::string_view prefix, int first, PlayerSetupType type,
                             std::initializer_list<std::string_view> keys) {
        for (const std::string_view key : keys) give(FormatText("{0}.{1}", prefix, first++), type, key);
    };

    // Twelve entries, pss.1 to pss.12. The hospital stands twice because each entry is one
    // structure, and its record in AddStructures has two slots, 10 and 11.
    giveAll("pss", 1, PlayerSetupType::Structure,
            {"b_town_hall.1", "b_base_tech.1", "b_combat_tech.1", "b_embassy.1", "b_hero_tavern.1",
             "b_unit_logistics.1", "b_barracks_unit1.1", "b_barracks_unit2.1", "b_barracks_unit3.1",
             "b_barracks_unit4.1", "b_hospital.0", "b_hospital.0"});
    // Goes on at pss.17 and ends at pss.28, leaving 13 to 16 free. Four entries for a resource
    // match the four slots of its structure; the fourth resource gets no structure at the start.
    giveAll(
        "pss", 17, PlayerSetupType::Structure,
        {"b_resource_a.1", "b_resource_a.1", "b_resource_a.0", "b_resource_a.0", "b_resource_b.1", "b_resource_b.1",
         "b_resource_b.0", "b_resource_b.0", "b_resource_c.1", "b_resource_c.1", "b_resource_c.0", "b_resource_c.0"});

    // These take psi.1 to psi.8. The currency below is given by itself because it needs an amount,
    // and its id has to follow on: a ninth key here would collide with psi.9.
    giveAll("psi", 1, PlayerSetupType::Item,
            {Strings::ITEM_RECALL_TURNBACK, Strings::ITEM_RECALL_INSTANT, Strings::ITEM_RECALL_RETREAT,
             Strings::ITEM_RECALL_RETREAT_INSTANT, Strings::ITEM_TELEPORT_NEUTRAL, Strings::ITEM_TELEPORT_FRIENDLY,
             Strings::ITEM_TELEPORT_UNIVERSAL, "t_boost_mining_speed"});
    give("psi.9", PlayerSetupType::Item, Strings::ITEM_HARD_CURRENCY, 1000);

    // The same three ids come again below with another type: here the player gets the skill of the
    // unit at level 1, there a number of units of that level.
    giveAll("pau", 1, PlayerSetupType::ArmyUnitSkill, {"u_test.1", "u_rocket.1", "u_truck.1"});
    give("paus.1", PlayerSetupType::ArmyUnits, "u_test.1", 10);
    give("paus.2", PlayerSetupType::ArmyUnits, "u_rocket.1", 5);
    give("paus.3", PlayerSetupType::ArmyUnits, "u_truck.1", 10);

    // The first 1 belongs to the name of the skill and the second, after the dot, is its level.
    give("psk.1", PlayerSetupType::Skill, "sk_mining_speed_1.1");
    giveAll("psh", 1, PlayerSetupType::Hero, {"u_marshal.1", "u_rambo.1"});
    // One of the two heroes given above, so that the player owns the hero who defends.
    give("psdh.2", PlayerSetupType::DefenceHero, "u_marshal.1");

    // Each setting's id ends in one character out of the twelve in the text below: the setting at
    // index 10 becomes "s.a". The 12 and the length of that text belong together, since an index
    // of 12 would read the terminating zero. The enum must have at least twelve members.
    const auto settings = EnumMembers<PlayerSetting>().first(12);
    for (std::size_t i = 0; i != settings.size(); ++i)
        give(std::string("s.") + "0123456789ab"[i], PlayerSetupType::Setting, settings[i].name);
}

// ---- the map ----

void AddMap(Config& config) {
    // Goes into both calls of Encode and into the record, and must be the same in all of them:
    // places in the encoded data follow the rows of MapHexes, whose starts depend on the radius. A
    // radius of 30 makes 2791 hexes, with Y from -60 to 60.
    constexpr std::int32_t radius = 30;
    constexpr HexPos outpost(0, 6);
    // Only the centre is reserved, and only in ReservedA; ReservedB is written as an empty value
    // below.
    const std::array reserved{HexPos::Center};
    const std::array territories{ConfigMapTerritory{.id = 0, .pois = {outpost}}};
    // The outpost's hex and the territory's number 0 stand here twice, in the encoded territory
    // and in the list of outposts. Change them together, or the outpost lies in a territory that
    // does not hold it.
    const ConfigMapTerritories land{
        .EncodedTerritories = ConfigMapTerritories::Encode(territories, radius),
        .Neighbours = {{{.K = 0}}},
        .Outposts = {{.HexPos = outpost, .i = "outpost_a", .tid = 0}},
    };
    // The map record keeps its points as JSON text, so even a single one has to be wrapped into an
    // array. OtherPOIs shows the same form without a point: "[]".
    const auto point = [](HexPos position, std::string id) {
        return ToText(Json::Array().Add(ToJson(ConfigMapPOI{.HexPos = position, .i = std::move(id)})));
    };

    // The ids in this record refer to others: "hq_a" and "outpost_a" are put in right below, and
    // the mines of level 1 come from the loop at the end. Whoever renames one of them has to
    // change both places.
    PutRecord(config.Maps,
              {
                  .ID = "map_0",
                  .Radius = radius,
                  .Mines = "(m_rss_a.1=100,m_rss_b.1=80,m_rss_c.1=60,m_rss_d.1=40)",
                  .Tier = 1,
                  .MapPrefab = "map_0",
                  .HQs = point({0, 2}, "hq_a"),
                  .GroupMines = point({0, 4}, "gm_rss_a.1"),
                  .ReservedA = ToText(ToJson(ConfigMapReserved{ConfigMapReserved::Encode(reserved, radius)})),
                  .ReservedB = ToText(ToJson(ConfigMapReserved{})),
                  .OtherPOIs = "[]",
                  .Territories = ToText(ToJson(land)),
                  .MaxZoom = 60,
                  .Version = 1,
                  .Capacity = 1000,
              });
    PutRecord(config.HQs, {.ID = "hq_a", .Prefab = "HQ", .MiniMaterial = "hq"});
    // Mines mixes two forms of an id: one level of the first resource's mine, and a range that
    // covers levels 1 and 2 of the second's. Both lie within the levels 1 to 5 that the mines
    // below have.
    PutRecord(config.Outposts, {.ID = "outpost_a",
                                .Name = "cont.outpost.a",
                                .Prefab = "Outpost",
                                .MiniMaterial = "outpost",
                                .ShieldDuration = 600,
                                .ConquestDuration = 60,
                                .ReclaimDuration = 300,
                                .Mines = "m_rss_a.1,m_rss_b.[$x=1-2]"});

    // One master for each resource, with an id made from the item's: "t_rss_a" becomes "rss_a" and
    // then "m_rss_a.[$x=1-5]".
    for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES) {
        const std::string name = NameOf(resource);
        // Output is by the hour, as the 3600 in the formulas of c_mining_speed shows. A mine of
        // level 3 holds 3000 and yields 10800 an hour, so with a factor of 1 it lasts
        // 3000*3600/10800 = 1000 seconds. The level cancels out: larger mines give more in the
        // same time.
        PutRecord(config.Mines, {.ID = Levels("m_" + name, 1, 5),
                                 .Type = MineType::Single,
                                 .Resource = std::string(resource),
                                 .ReservesFormula = "[$x*1000]",
                                 .OutputFormula = "[$x*3600]",
                                 .ExpirationFormula = "[3600]",
                                 .PrefabFormula = "Mine",
                                 .MiniMaterial = "mine",
                                 .ResourceIcon = name});
    }
}

// ---- items, and where they are sold ----

void AddItems(Config& config) {
    // What the value means depends on the type: a number, a word or the id of a boost. It stays
    // empty for items that need none, such as currencies. The icon is the id without its prefix.
    const auto add = [&](std::string_view id, ItemType type, std::string value = "") {
        PutRecord(
            config.Items,
            {.ID = std::string(id), .Type = type, .Value = std::move(value), .Background = "item", .Icon = NameOf(id)});
    };
    add(Strings::ITEM_HARD_CURRENCY, ItemType::HardCurrency);
    for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES) add(resource, ItemType::Resource);
    add(Strings::ITEM_RSSA_TOKEN, ItemType::ResourceToken);

    add(Strings::ITEM_RECALL_TURNBACK, ItemType::Recall);
    add(Strings::ITEM_RECALL_INSTANT, ItemType::Recall, "5");
    add(Strings::ITEM_RECALL_RETREAT, ItemType::Retreat, "0;3");
    add(Strings::ITEM_RECALL_RETREAT_INSTANT, ItemType::Retreat);
    add(Strings::ITEM_RECALL_RETREAT_FREE, ItemType::Retreat);
    // The three teleports share one type, and only the value tells them apart.
    add(Strings::ITEM_TELEPORT_NEUTRAL, ItemType::Teleport, "Neutral");
    add(Strings::ITEM_TELEPORT_FRIENDLY, ItemType::Teleport, "Friendly");
    add(Strings::ITEM_TELEPORT_UNIVERSAL, ItemType::Teleport, "Universal");

    // The value is the id of a boost that AddSkills puts in; the boost in turn names the skill
    // that has the effect.
    add("t_boost_mining_speed", ItemType::Boost, "bu_mining_speed_3600");
    add("t_boost_army_speed", ItemType::Boost, "bu_army_speed_3600");
    add(Strings::ITEM_SET_NAME, ItemType::SetName);
    add(Strings::ITEM_TIME_SKIP, ItemType::TimeSkip, "300");
    add(Strings::ITEM_TIME_SKIP_STRUCTURE_UPGRADE, ItemType::StructureUpgradeTimeSkip, "600");
    add(Strings::ITEM_TIME_SKIP_BUILD_UNITS, ItemType::BuildUnitsTimeSkip, "600");
    // The percentage-like number in the id is only text. The value is a field of its own, so the
    // two have to be kept equal by hand.
    add("t_army_speedup_20", ItemType::ArmySpeedup, "20");
    add("t_army_speedup_50", ItemType::ArmySpeedup, "50");
}

void AddShop(Config& config) {
    // The cost is a text because its form depends on the cost type: a number such as "0.01" for
    // hard currency, a list such as "(t_rss_token_a=1)" for items. What is sold is written as such
    // a list too. Conversions are marked as not visible, all other entries as visible.
    const auto add = [&](std::string_view id, ConfigShopType type, ConfigCostType costType, std::string cost,
                         std::string_view item, int amount = 1) {
        PutRecord(config.ShopItems, {.ID = std::string(id),
                                     .ShopType = type,
                                     .CostType = costType,
                                     .Cost = std::move(cost),
                                     .Items = FormatText("({0}={1})", item, amount),
                                     .Visible = type != ConfigShopType::Conversion});
    };
    // Leaves the amount at 1, so the price is that of a single unit and may be a fraction.
    const auto convert = [&](std::string_view id, std::string price, std::string_view item) {
        add(id, ConfigShopType::Conversion, ConfigCostType::HardCurrency, std::move(price), item);
    };
    // The price of a second, at which nothing is sold.
    PutRecord(config.ShopItems, {.ID = std::string(Strings::SHOPITEM_TIME_SKIP),
                                 .ShopType = ConfigShopType::Conversion,
                                 .CostType = ConfigCostType::HardCurrency,
                                 .Cost = "0.1"});
    // The price doubles from one resource to the next: 1000 units come to 10, 20, 40 and 80 before
    // any rounding.
    convert(Strings::SHOPITEM_TIME_RSSA, "0.01", Strings::ITEM_RSSA);
    convert(Strings::SHOPITEM_TIME_RSSB, "0.02", Strings::ITEM_RSSB);
    convert(Strings::SHOPITEM_TIME_RSSC, "0.04", Strings::ITEM_RSSC);
    convert(Strings::SHOPITEM_TIME_RSSD, "0.08", Strings::ITEM_RSSD);
    // Paid with an item instead of hard currency, and the only conversion here that gives more
    // than one unit for its cost.
    add("si_rss_token_a", ConfigShopType::Conversion, ConfigCostType::Items, "(t_rss_token_a=1)", Strings::ITEM_RSSA,
        1000);

    // The entry's id follows from the item's: "t_set_name" is sold as "si_set_name". One piece is
    // sold at a time.
    const auto sell = [&](std::string_view item, std::string price) {
        add("si_" + NameOf(item), ConfigShopType::ItemShop, ConfigCostType::HardCurrency, std::move(price), item);
    };
    sell(Strings::ITEM_SET_NAME, "100");
    sell(Strings::ITEM_TELEPORT_NEUTRAL, "50");
    sell(Strings::ITEM_RECALL_INSTANT, "25");
    // Becomes "si_time_skip", which is not the "si_cn_time_skip" above: this one sells an item,
    // that one holds the price of a second.
    sell(Strings::ITEM_TIME_SKIP, "30");
    sell("t_boost_mining_speed", "40");
    sell("t_army_speedup_50", "20");

    // What is sold here is a bundle, named by its id in the place of an item. It does not go
    // through sell, which would derive the entry's id from the bundle's.
    add("si_halloween_2020", ConfigShopType::SpecificItem, ConfigCostType::HardCurrency, "600",
        "b_iap_halloween_2020_basic");
    // The contents have the same written form as the items of a shop entry, with an amount for
    // each.
    PutRecord(
        config.Bundles,
        {.ID = "b_iap_halloween_2020_basic", .Type = BundleType::IAP, .Items = "(t_teleport_neutral=1,t_hc=500)"});
}

// ---- structures ----

void AddStructures(Config& config) {
    // By default a level above 1 needs the town hall at the same level: level 4 asks for
    // b_town_hall.4, while levels 0 and 1 ask for nothing. Without that condition a new player
    // could not build the first level before the town hall.
    const auto add = [&](std::string_view id, std::string slots, std::string_view produced = Strings::CONFIG_EMPTY,
                         std::string prereqs = "{[$x > 1] ? b_town_hall.[$x] : []}") {
        const std::string name = NameOf(id);
        // One master covers the levels 0 to 9. At level 3 it gives a power of 30, an upgrade time
        // of 80 and a cost of 300 t_rss_a and 150 t_rss_b. RootID is the id without levels, by
        // which the rules know the family.
        PutRecord(config.Structures, {.ID = Levels(id, 0, 9),
                                      .Name = "cont.structure." + name,
                                      .PowerFormula = "[$x*10]",
                                      .Slots = std::move(slots),
                                      .BaseStructure = "BaseStructure",
                                      .PrefabFormula = "Building",
                                      .UpgradeTimeFormula = "[$x*10+50]",
                                      .UpgradeCostFormula = "(t_rss_a=[$x*100],t_rss_b=[$x*50])",
                                      .PrereqsFormula = std::move(prereqs),
                                      .ProducedType = std::string(produced),
                                      .Description = "cont.structure_desc." + name,
                                      .StructureIconFormula = name,
                                      .WorkIcon = name,
                                      .RootID = std::string(id)});
    };
    // The town hall and the base tech grow in turn; all others follow the town hall.
    add(Strings::STRUCTURE_TOWN_HALL_ROOT_ID, "0", Strings::CONFIG_EMPTY, "{[$x > 2] ? b_base_tech.[$x-1] : []}");
    // Takes the default, which makes no circle with the town hall: town hall 3 needs base tech 2,
    // that needs town hall 2, and town hall 2 needs nothing. With the same level on both sides
    // neither could ever grow.
    add(Strings::STRUCTURE_BASE_TECH_ROOT_ID, "1");
    add(Strings::STRUCTURE_COMBAT_TECH_ROOT_ID, "2");
    // The slots run from 0 to 27 over all these calls, and each number occurs once. A new
    // structure takes the next free one.
    add("b_embassy", "3");
    add(Strings::STRUCTURE_HERO_TAVERN_ROOT_ID, "4");
    add("b_unit_logistics", "5");
    // For barracks the produced type is the name of a unit class; for the resource structures
    // below it is the id of an item. All others keep the mark for nothing.
    add(Strings::STRUCTURE_BARRACKS_ANTI_ARMOR_ROOT_ID, "6", "AntiArmor");
    add(Strings::STRUCTURE_BARRACKS_ASSAULT_ROOT_ID, "7", "Assault");
    add(Strings::STRUCTURE_BARRACKS_MECHANIZED_ROOT_ID, "8", "Mechanized");
    add(Strings::STRUCTURE_BARRACKS_CARGO_ROOT_ID, "9", "Cargo");
    // Two slots in one text mean that two of them can stand, and the setup of a new player fills
    // both.
    add(Strings::STRUCTURE_HOSPITAL_ROOT_ID, "10,11");
    add(Strings::STRUCTURE_RSSA_ROOT_ID, "12,13,14,15", Strings::ITEM_RSSA);
    add(Strings::STRUCTURE_RSSB_ROOT_ID, "16,17,18,19", Strings::ITEM_RSSB);
    add(Strings::STRUCTURE_RSSC_ROOT_ID, "20,21,22,23", Strings::ITEM_RSSC);
    add(Strings::STRUCTURE_RSSD_ROOT_ID, "24,25,26,27", Strings::ITEM_RSSD);
}

// ---- capabilities, skills and boosts ----

void AddCapabilities(Config& config) {
    // A row of the list below. The members with a default come last, so a capability that depends
    // on no structure and converts nothing needs only its id, effect and value.
    struct Capability {
        std::string_view id;
        CapabilityEffect effect;
        std::string_view value;
        std::string_view structure = Strings::CONFIG_EMPTY;
        std::string_view structureValue = "0";
        // Hands the value through unchanged, so that the auxiliary formulas have a result also
        // where a capability has no use for them.
        std::string_view aux0 = "[$VALUE]";
        std::string_view aux1 = "[$VALUE]";
    };
    // How much faster, larger or stronger than without skills.
    constexpr std::string_view factor = "[1+$SKILLS+$BOOSTS+$HEROSKILLS]";
    // $STRUCTURE is the result of the row's structure formula. With a tenth for each level and a
    // base tech of level 3 the factor is 1.3 before skills and boosts.
    constexpr std::string_view factorWithStructure = "[1+$SKILLS+$BOOSTS+$HEROSKILLS+$STRUCTURE]";
    // Sums the bonuses before they multiply anything: two of 0.5 make a factor of 2, not 2.25.
    constexpr std::string_view attackFactor = "[1+$SKILLS+$COMPLEMENTARYSKILLS+$BOOSTS+$HEROSKILLS]";
    // It is taken off the attacker's factor: armies without skills have to hurt each other.
    constexpr std::string_view protection = "[$SKILLS+$COMPLEMENTARYSKILLS+$BOOSTS+$HEROSKILLS]";
    // Bonuses lower the price, and the maximum keeps it from reaching zero or going below: bonuses
    // of 0.95 would leave 0.05, but the result is 0.1.
    constexpr std::string_view price = "[max((1-$SKILLS-$BOOSTS-$STRUCTURE),0.1)]";
    // Work into the time that it takes, and time into the work that is done.
    constexpr std::string_view timeForWork = "[ceil($SECONDS/$VALUE)]";
    // Rounds down where the formula above rounds up, so that the two fit together: work of 100 at
    // a factor of 1.3 takes ceil(76.9) = 77 seconds, and 77 seconds do floor(100.1) = 100. If the
    // time were rounded down to 76, only 98 would be done.
    constexpr std::string_view workInTime = "[floor($SECONDS*$VALUE)]";
    // Rounding up keeps a small cost from vanishing: 5 at the lowest factor of 0.1 still costs 1.
    constexpr std::string_view cost = "[ceil($COST*$VALUE)]";
    constexpr std::string_view vault = "[5000+$SKILLS+$STRUCTURE]";
    // $LEVEL is the level of the structure that the row names. These three differ in size because
    // the result is added to a sum in some values and to a factor around 1 in others.
    constexpr std::string_view hundredPerLevel = "[$LEVEL*100]";
    constexpr std::string_view thousandPerLevel = "[$LEVEL*1000]";
    constexpr std::string_view tenthPerLevel = "[$LEVEL*0.1]";

    using enum CapabilityEffect;
    // A structure is named by its root or by what several roots begin with: "b_barracks" stands
    // for all four barracks and "b_resource" for the four producers. Its formula feeds $STRUCTURE:
    // combat tech of level 7 gives floor(7/3) = 2, so four armies can be out. For mining the first
    // auxiliary formula turns seconds into an amount and the second gives the seconds until the
    // reserves are used up. March times have a minimum of 1, so that even a distance of 0 takes
    // time.
    const Capability capabilities[]{
        {"c_mining_speed", MiningSpeed, factor, "-", "0", "[floor($SECONDS*$OUTPUT*$VALUE/3600)]",
         "[$RESERVES*3600/$OUTPUT/$VALUE]"},
        {"c_max_armies_out", MaxArmiesOut, "[2+$SKILLS+$STRUCTURE]", "b_combat_tech", "[floor($LEVEL/3)]"},
        {"c_army_speed", ArmySpeed, factor, "-", "0", "[max(1,$DISTANCE*20/$SPEED/$VALUE)]"},
        {"c_scout_speed", ScoutSpeed, factor, "-", "0", "[max(1,$DISTANCE*2/$VALUE)]"},
        {"c_max_army_size", MaxArmySize, "[50+$SKILLS+$STRUCTURE]", "b_town_hall", "[$LEVEL*10]"},
        {"c_army_load", ArmyLoad, factor, "-", "0", "[floor($TOTALLOAD*$VALUE)]"},
        {"c_army_speed_cap", MaxArmySpeedup, "[3+$SKILLS]"},
        {"c_max_structure_upgrades", MaxSimultaneousStructureUpgrades, "[2+$SKILLS]"},
        {"c_max_skill_upgrades", MaxSimultaneousSkillUpgrades, "[1+$SKILLS]"},
        {"c_max_army_unit_skill_upgrades", MaxSimultaneousArmyUnitSkillUpgrades, "[1+$SKILLS]"},
        {"c_free_structure_time_skip", FreeStructureTimeSkip, "[10+$SKILLS]"},
        {"c_structure_upgrade_speed", StructureUpgradeSpeed, factor, "-", "0", timeForWork, workInTime},
        {"c_skill_upgrade_speed", SkillUpgradeSpeed, factorWithStructure, "b_base_tech", tenthPerLevel, timeForWork,
         workInTime},
        {"c_army_unit_skill_upgrade_speed", ArmyUnitSkillUpgradeSpeed, factorWithStructure, "b_combat_tech",
         tenthPerLevel, timeForWork, workInTime},
        {"c_vault_limit_a", VaultLimitA, vault, "b_town_hall", thousandPerLevel},
        {"c_vault_limit_b", VaultLimitB, vault, "b_town_hall", thousandPerLevel},
        {"c_vault_limit_c", VaultLimitC, vault, "b_town_hall", thousandPerLevel},
        {"c_vault_limit_d", VaultLimitD, vault, "b_town_hall", thousandPerLevel},
        {"c_production_speed", ProductionSpeed, "[$STRUCTURE*(1+$SKILLS+$BOOSTS)]", "b_resource",
         "[$LEVEL*{$RSS@1200,900,600,300}]"},
        {"c_production_limit", ProductionLimit, "[$STRUCTURE+$SKILLS]", "b_resource", thousandPerLevel},
        {"c_max_units", MaxUnits, "[200+$SKILLS+$STRUCTURE]", "b_unit_logistics", hundredPerLevel},
        {"c_hospital_limit", HospitalLimit, "[$SKILLS+$STRUCTURE]", "b_hospital", hundredPerLevel},
        {"c_unit_build_speed", UnitBuildSpeed, factorWithStructure, "b_barracks", tenthPerLevel, timeForWork,
         workInTime},
        {"c_unit_build_cost", UnitBuildCost, price, "-", "0", cost},
        {"c_unit_heal_speed", UnitHealSpeed, factorWithStructure, "b_hospital", tenthPerLevel, timeForWork, workInTime},
        {"c_unit_heal_cost", UnitHealCost, price, "-", "0", cost},
        {"c_unit_promote_speed", UnitPromoteSpeed, factorWithStructure, "b_barracks", tenthPerLevel, timeForWork,
         workInTime},
        {"c_unit_promote_cost", UnitPromoteCost, price, "-", "0", cost},
        {"c_unit_build_limit", UnitBuildLimit, "[$SKILLS+$STRUCTURE]", "b_barracks", "[$LEVEL*20]"},
        {"c_unit_promote_limit", UnitPromoteLimit, "[$SKILLS+$STRUCTURE]", "b_barracks", "[$LEVEL*20]"},
        {"c_unit_attack_bonus", UnitAttackBonus, attackFactor},
        {"c_unit_health_bonus", UnitHealthBonus, protection},
        {"c_hospital_ratio", HospitalRatio, "[0.5]"},
    };
    // The rows hold views of literals, while a record owns its texts, hence the conversions. The
    // fields are named because the record has the structure before the value and a row has it
    // after.
    for (const Capability& c : capabilities)
        PutRecord(config.Capabilities, {.ID = std::string(c.id),
                                        .Effect = c.effect,
                                        .StructureBaseID = std::string(c.structure),
                                        .StructureValue = std::string(c.structureValue),
                                        .Value = std::string(c.value),
                                        .Aux0 = std::string(c.aux0),
                                        .Aux1 = std::string(c.aux1)});
}

// Skills come in four types with one shape: those of players, boosts, units and heroes. Their
// values are what the capabilities' formulas sum up as skills and boosts, so a value has to suit
// the formula of its effect: a fraction for a factor, a whole amount for a limit. The boosts at
// the end only bundle such skills with a duration.
void AddSkills(Config& config) {
    using enum CapabilityEffect;
    const auto add = [&](std::string id, SkillType type, CapabilityEffect effect, std::string value,
                         std::string_view detail = Strings::CONFIG_ALL) {
        // Has to be taken before the record is made, since the id is moved into it there and would
        // be read afterwards as a moved-from string.
        const std::string name = NameOf(ConfigUtils::GetBaseID(id));
        PutRecord(config.Skills, {.ID = std::move(id),
                                  .Name = "cont.skill." + name,
                                  .PowerFormula = "[$x*5]",
                                  .Effect = effect,
                                  .EffectDetail = std::string(detail),
                                  .ValueFormula = std::move(value),
                                  .UpgradeTimeFormula = "[$x*30]",
                                  .UpgradeCostFormula = "(t_rss_c=[$x*100])",
                                  .PrereqsFormula = "{[$x > 1] ? b_base_tech.[$x] : []}",
                                  .Type = type});
    };
    // Level 3 adds 0.3, which makes a factor of 1.3. Level 0 adds nothing, so a skill can be there
    // without an effect.
    const std::string tenth = "[$x*0.1]";

    add(Levels("sk_mining_speed_1", 0, 5), SkillType::Player, MiningSpeed, tenth);
    add(Levels("sk_army_speed_1", 0, 5), SkillType::Player, ArmySpeed, tenth);
    add(Levels("sk_army_load_1", 0, 5), SkillType::Player, ArmyLoad, tenth);
    add(Levels("sk_structure_upgrade_speed_1", 0, 5), SkillType::Player, StructureUpgradeSpeed, tenth);
    // The only player skill here with a detail: it counts for the first two resources and not for
    // the others.
    add(Levels("sk_production_speed_1", 0, 5), SkillType::Player, ProductionSpeed, tenth, "t_rss_a,t_rss_b");

    // Boost skills have the single level 1 and a fixed value, so there is no $x in it. Their
    // strength is changed here, their duration in addBoost.
    add("sk_mining_speed_boost.1", SkillType::Boost, MiningSpeed, "[0.5]");
    add("sk_army_speed_boost.1", SkillType::Boost, ArmySpeed, "[0.5]");
    // Doubles the production by itself: the formula multiplies the structure's output by 1 + 1.
    add("sk_production_speed_boost.1", SkillType::Boost, ProductionSpeed, "[1]");

    // What each class of units is good against.
    add("sk_damage_assault.1", SkillType::ArmyUnit, UnitAttackBonus, "[0.5]", "Assault");
    // The detail is the class of the target, not of the unit that has the skill. Each of these
    // raises the attack factor from 1 to 1.5 against it.
    add("sk_damage_anti_armor.1", SkillType::ArmyUnit, UnitAttackBonus, "[0.5]", "AntiArmor");
    add("sk_damage_mechanized.1", SkillType::ArmyUnit, UnitAttackBonus, "[0.5]", "Mechanized");
    add("sk_damage_cargo.1", SkillType::ArmyUnit, UnitAttackBonus, "[0.5]", "Cargo");

    // The levels start at 0 because a hero skill can be at level 0 and passes its level on to
    // these.
    add(Levels("sk_hero_attack", 0, 5), SkillType::Hero, UnitAttackBonus, tenth);
    add(Levels("sk_hero_health", 0, 5), SkillType::Hero, UnitHealthBonus, tenth);
    add(Levels("sk_hero_speed", 0, 5), SkillType::Hero, ArmySpeed, tenth);
    add(Levels("sk_hero_load", 0, 5), SkillType::Hero, ArmyLoad, tenth);

    // For trying things out.
    add("sk_hack_supermining.1", SkillType::Player, MiningSpeed, "[100]");
    add("sk_hack_superload.1", SkillType::Player, ArmyLoad, "[100]");
    add("sk_hack_superspeed.1", SkillType::Player, ArmySpeed, "[100]");
    // Army size, units and hospital are sums and not factors, so these three skills add a large
    // amount, where the ones for speed and load add 100 to a factor of 1.
    add("sk_hack_super_army_size.1", SkillType::Player, MaxArmySize, "[100000]");
    add("sk_hack_super_max_units.1", SkillType::Player, MaxUnits, "[100000]");
    add("sk_hack_super_hospital_size.1", SkillType::Player, HospitalLimit, "[100000]");
    add("sk_hack_super_production_speed.1", SkillType::Player, ProductionSpeed, "[100]");

    // The duration is the same for every boost and stands in the ids as well. A boost with another
    // duration needs a parameter here, not just another id.
    const auto addBoost = [&](std::string id, std::string skill) {
        PutRecord(config.Boosts, {.ID = std::move(id), .Skills = std::move(skill), .Duration = 3600});
    };
    addBoost("bu_mining_speed_3600", "sk_mining_speed_boost.1");
    addBoost("bu_army_speed_3600", "sk_army_speed_boost.1");
    addBoost("bu_production_speed_3600", "sk_production_speed_boost.1");
}

// ---- armies ----

void AddArmyUnits(Config& config) {
    // What differs from unit to unit. The rest is computed from the level or is the same for all.
    struct Unit {
        std::string_view id;
        UnitClass unitClass;
        std::string_view skills;
        float speed;
        std::int32_t load;
    };
    // Makes one record for each level, unlike the other kinds, because power, load, health and the
    // like are plain numbers here and cannot hold a formula of the level.
    const auto add = [&](const Unit& unit, std::int32_t level) {
        const std::string name = NameOf(unit.id);
        // The sizes grow with 1 + level, so that a unit of level 0 still has health and damage. A
        // u_tank of level 2 has a power of 5, a load of 20*3 = 60, tier 3, a health of 150 and a
        // damage of 15.
        PutRecord(config.ArmyUnits, {.ID = FormatText("{0}.{1}/2", unit.id, level),
                                     .Class = unit.unitClass,
                                     .Name = "cont.unit." + name,
                                     .Power = 1 + 2 * level,
                                     .Load = unit.load * (1 + level),
                                     .Speed = unit.speed,
                                     .Icon = name,
                                     .MapPrefab = name,
                                     .Tier = 1 + level,
                                     .Health = 50 * (1 + level),
                                     .BaseDamage = 5 * (1 + level),
                                     .Skills = std::string(unit.skills),
                                     .UpgradeTimeFormula = "[$x*60]",
                                     .UpgradeCostFormula = "(t_rss_b=[$x*200])",
                                     .PrereqsFormula = "{[$x > 1] ? b_combat_tech.[$x] : []}",
                                     .BuildTimeFormula = "[$x*2]",
                                     .BuildCostFormula = "(t_rss_a=[$x*10],t_rss_b=[$x*5])",
                                     .HealTimeFormula = "[$x]",
                                     .HealCostFormula = "(t_rss_a=[$x*5])",
                                     .PromotionTimeFormula = "[$x*3]",
                                     .PromotionCostFormula = "(t_rss_b=[$x*10])",
                                     .RefundFormula = "(t_rss_a=[$x*2])",
                                     .LargeIcon = name,
                                     .Description = "cont.unit_desc." + name});
    };
    // The skills form a ring, so that no class wins against all: assault is good against
    // anti-armor, anti-armor against mechanized, and mechanized against assault. Cargo has no
    // skill but carries the most; the sniper and the buggy are good against it besides their usual
    // target.
    constexpr Unit units[]{
        {"u_test", UnitClass::Assault, "sk_damage_anti_armor.1", 5, 10},
        {"u_sniper", UnitClass::Assault, "sk_damage_anti_armor.1,sk_damage_cargo.1", 4, 5},
        {"u_rocket", UnitClass::AntiArmor, "sk_damage_mechanized.1", 4, 10},
        {"u_tank", UnitClass::Mechanized, "sk_damage_assault.1", 3, 20},
        {"u_buggy", UnitClass::Mechanized, "sk_damage_assault.1,sk_damage_cargo.1", 8, 15},
        {"u_truck", UnitClass::Cargo, "", 6, 100},
    };
    // Two records for each of the six units, twelve in all.
    for (const Unit& unit : units)
        for (const std::int32_t level : {1, 2}) add(unit, level);
    // The only unit with a record at level 0, and it has no other level. Its power is 1 and its
    // tier 1.
    add({"u_new_unit", UnitClass::Assault, "", 5, 10}, 0);
}

void AddHeroes(Config& config) {
    // Heroes start at level 1, not at 0 like structures and most levelled skills, so an id such as
    // "u_rambo.0" is outside the range. At level 10 the power is 200. Speed is a plain number and
    // does not grow.
    const auto add = [&](std::string_view id, std::string skills, float speed) {
        const std::string name = NameOf(id);
        PutRecord(config.Heroes, {.ID = Levels(id, 1, 50),
                                  .Name = "cont.hero." + name,
                                  .Icon = name,
                                  .MapPrefab = name,
                                  .InitialSkills = std::move(skills),
                                  .PowerFormula = "[$x*20]",
                                  .Speed = speed,
                                  .Image = name});
    };
    // Every hero has one skill at level 1, which works at once, and one at level 0, whose value is
    // 0 until it is raised.
    add("u_rambo", "hs_ra.1,hs_rb.0", 5);
    add("u_marshal", "hs_rb.1,hs_re.0", 4);
    add("u_pilot", "hs_rc.1,hs_rf.0", 8);
    add("u_trader", "hs_rd.1,hs_rf.0", 6);
    add("u_general", "hs_re.1,hs_rg.0", 5);

    // A hero skill has no value of its own: it names skills of the type Hero and hands its level
    // to them. hs_ra.3 becomes sk_hero_attack.3, which adds 0.3. Both ranges end at 5, and
    // extending only this one would lead to levels that the inner skills lack.
    const auto addSkill = [&](std::string_view id, std::string skills) {
        PutRecord(config.HeroSkills, {.ID = Levels(id, 0, 5),
                                      .Name = "cont.hero_skill." + NameOf(id),
                                      .Icon = NameOf(id),
                                      .SkillsFormula = std::move(skills)});
    };
    addSkill("hs_ra", "sk_hero_attack.[$x]");
    addSkill("hs_rb", "sk_hero_health.[$x]");
    addSkill("hs_rc", "sk_hero_speed.[$x]");
    addSkill("hs_rd", "sk_hero_load.[$x]");
    // Two skills in one text, both at the same level: hs_re.2 adds 0.2 to the attack and 0.2 to
    // the protection.
    addSkill("hs_re", "sk_hero_attack.[$x],sk_hero_health.[$x]");
    addSkill("hs_rf", "sk_hero_speed.[$x],sk_hero_load.[$x]");
    addSkill("hs_rg", "sk_hero_attack.[$x],sk_hero_speed.[$x]");
}

}  // namespace

// Builds the configuration anew on each call and returns it by value. The parts refer to each
// other only by the text of their ids, such as a new player's structures to records that are put
// in later.
Config Config::TestConfig() {
    Config config;
    AddPlayerSetup(config);
    AddMap(config);
    AddItems(config);
    AddShop(config);
    AddStructures(config);
    AddCapabilities(config);
    AddSkills(config);
    AddArmyUnits(config);
    AddHeroes(config);
    // Has two places to fill in, which lets a text with arguments be tried out.
    config.LangEnglish.Set("test.string", "Test {0} = {1}");
    // Comes last so that the hash is made from the finished contents. Whatever is put in after it
    // is not covered.
    config.SetConfigHash();
    return config;
}

}  // namespace Korrin::Engine::Core
