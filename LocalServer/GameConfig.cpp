#include "LocalServer/GameConfig.h"

#include <algorithm>
#include <string_view>

#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/Strings.h"
#include "LocalServer/GameLand.h"
#include "LocalServer/GameTexts.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;

namespace {

// ---- buildings ----

// Its slot is the one behind those of all other structures.
void AddWall(Config& config) {
    ConfigStructure wall = *config.Structures.At("b_embassy.[$x=0-9]");
    wall.ID = "b_wall.[$x=0-9]";
    wall.RootID = Strings::STRUCTURE_WALL_ROOT_ID;
    wall.Name = "cont.structure.wall";
    wall.Description = "cont.structure_desc.wall";
    wall.StructureIconFormula = "wall";
    wall.Slots = "28";
    PutRecord(config.Structures, std::move(wall));
}

// The first levels ask for copper and grain, and for little. Later on a third resource is needed, and whoever has more
// producers, mines or loot grows faster.
std::string UpgradeCost(std::string_view third) {
    return FormatText("(t_rss_a=[$x*($x+1)*50],t_rss_b=[$x*$x*50],{0}=[max(($x*$x-1),0)*{1}])", third,
                      third == Strings::ITEM_RSSD ? 40 : 60);
}

void SetBuildings(Config& config) {
    struct Building {
        std::string_view id;
        std::string_view view;                        // in Assets/BaseStructures/
        std::string_view workIcon;                    // of the button for its work
        std::string_view third = Strings::ITEM_RSSC;  // resource that it costs
    };
    constexpr Building buildings[]{
        {"b_town_hall", "TownHall", "", Strings::ITEM_RSSD},
        {"b_wall", "Wall", "defend"},
        {"b_embassy", "Building", "", Strings::ITEM_RSSD},
        {"b_unit_logistics", "Building", "", Strings::ITEM_RSSD},
        {"b_hero_tavern", "HeroTavern", "heroes", Strings::ITEM_RSSD},
        {"b_base_tech", "BaseTech", "research", Strings::ITEM_RSSD},
        {"b_combat_tech", "CombatTech", "research"},
        {"b_barracks_unit1", "Barracks", "train"},
        {"b_barracks_unit2", "Barracks", "train"},
        {"b_barracks_unit3", "Barracks", "train"},
        {"b_barracks_unit4", "Barracks", "train"},
        {"b_hospital", "Hospital", "heal"},
        {"b_resource_a", "Resource", "collect"},
        {"b_resource_b", "Resource", "collect"},
        {"b_resource_c", "Resource", "collect"},
        {"b_resource_d", "Resource", "collect"},
    };
    for (const Building& building : buildings) {
        ConfigStructure structure = *config.Structures.At(std::string(building.id) + ".[$x=0-9]");
        structure.BaseStructure = building.view;
        structure.PrefabFormula = "{[$x < 1] ? Site : Building}";  // in Assets/Base/<id>/
        structure.WorkIcon = building.workIcon;
        structure.UpgradeCostFormula = UpgradeCost(building.third);
        if (building.id == Strings::STRUCTURE_RSSD_ROOT_ID)  // the only one that is locked at first
            structure.PrereqsFormula = "{[$x < 2] ? b_town_hall.2 : b_town_hall.[$x]}";
        PutRecord(config.Structures, std::move(structure));
    }
}

// In percent: it is shown as a whole number.
void SetTrainingSpeed(Config& config) {
    ConfigCapability speed = *config.Capabilities.At("c_unit_build_speed");
    speed.StructureValue = "[$LEVEL*10]";
    speed.Value = "[100*(1+$SKILLS+$BOOSTS+$HEROSKILLS)+$STRUCTURE]";
    speed.Aux0 = "[ceil($SECONDS*100/$VALUE)]";
    speed.Aux1 = "[floor($SECONDS*$VALUE/100)]";
    PutRecord(config.Capabilities, std::move(speed));
}

// ---- the map ----

// The markers are materials in Assets/Map/POIs_Mini/.
void AddMines(Config& config) {
    for (const std::string_view kind : {"rss_a", "rss_b", "rss_c", "rss_d"}) {
        ConfigMine mine = *config.Mines.At(FormatText("m_{0}.[$x=1-5]", kind));
        mine.MiniMaterial = FormatText("Mine_{0}", kind);
        PutRecord(config.Mines, mine);
        mine.ID = FormatText("gm_{0}.[$x=1-5]", kind);
        mine.Type = MineType::Group;
        PutRecord(config.Mines, std::move(mine));
    }
}

void SetMarkers(Config& config) {
    ConfigHQ hq = *config.HQs.At("hq_a");
    hq.MiniMaterial = "POI_HQ";
    PutRecord(config.HQs, std::move(hq));
    ConfigOutpost outpost = *config.Outposts.At("outpost_a");
    outpost.MiniMaterial = "POI_Outpost_Guild";
    PutRecord(config.Outposts, std::move(outpost));
}

// None of them means anything else: friends are blue on the map, foes red, and what is the player's own is golden. The
// first ones are the clearest from afar. The second colour of each is the same at 40 % of its brightness.
void SetGuildColors(Config& config) {
    ConfigMap map = *config.Maps.At(config.Consts.DefaultMap);
    map.GuildColors = R"({"colors":["A45CFF","17D0C0","F06ABF","B6F03C","D6B4FF","A8F0D4",)"
                      R"("9C2F6B","9A6238","6A4FE0","F2B59C","1E7F5C","3A3350"],)"
                      R"("secondary":["422566","09534D","602A4C","496018","564866","436055",)"
                      R"("3E132B","3E2716","2A205A","61483E","0C3325","171420"]})";
    PutRecord(config.Maps, std::move(map));
}

// ---- units ----

void SetUnits(Config& config) {
    // The level of a barracks that unlocks a unit, by the unit's own level. Each barracks begins with one, and has
    // another one at level 2.
    constexpr std::pair<std::string_view, std::string_view> unlocks[]{
        {"u_rocket", "b_barracks_unit1.[$x]"},     {"u_test", "b_barracks_unit2.[$x]"},
        {"u_tank", "b_barracks_unit3.[$x]"},       {"u_truck", "b_barracks_unit4.[$x]"},
        {"u_sniper", "b_barracks_unit2.[2*$x+2]"}, {"u_buggy", "b_barracks_unit3.[2*$x+2]"},
    };
    config.ArmyUnits.Remove("u_new_unit.0/2");  // nobody would train it
    const ConfigTable<ConfigArmyUnit> units = config.ArmyUnits;
    for (const auto& [id, known] : units) {
        ConfigArmyUnit unit = *known;
        // Players read it beside the level, and take both for the same.
        unit.Tier = std::max(unit.Tier - 1, 1);
        unit.BuildTimeFormula = "[$x+1]";  // a whole batch of the better ones takes some minutes, too
        for (const auto& [kind, level] : unlocks)
            if (unit.BaseID() == kind) unit.PrereqsFormula = level;
        PutRecord(config.ArmyUnits, std::move(unit));
    }
}

// ---- what a newcomer gets beside that of the built-in game ----

// The work of a newcomer takes about a minute, and whoever shortens it shouldn't waste most of the help.
void AddHelpers(Config& config) {
    PutRecord(config.Items, {.ID = std::string(Strings::ITEM_TIME_SKIP_HEAL_UNITS),
                             .Type = ItemType::HealUnitsTimeSkip,
                             .Background = "item",
                             .Icon = "time_skip_heal_units"});
    for (const std::string_view id : {Strings::ITEM_TIME_SKIP_STRUCTURE_UPGRADE, Strings::ITEM_TIME_SKIP_BUILD_UNITS,
                                      Strings::ITEM_TIME_SKIP_HEAL_UNITS}) {
        ConfigItem item = *config.Items.At(std::string(id));
        item.Value = "20";  // seconds
        PutRecord(config.Items, std::move(item));
    }
}

void AddGifts(Config& config) {
    struct Gift {
        PlayerSetupType type;
        std::string_view key;
        std::int32_t amount = 1;
    };
    using enum PlayerSetupType;
    constexpr Gift gifts[]{
        {Structure, "b_wall.1"},
        {Structure, "b_resource_d.0"},
        {Structure, "b_resource_d.0"},
        {Structure, "b_resource_d.0"},
        {Structure, "b_resource_d.0"},
        // A second army can leave while the first one digs, and every barracks has something to train.
        {Hero, "u_pilot.1"},
        {Hero, "u_trader.1"},
        {ArmyUnitSkill, "u_tank.1"},
        {Item, Strings::ITEM_RSSA, 5000},
        {Item, Strings::ITEM_RSSB, 5000},
        {Item, Strings::ITEM_RSSC, 5000},
        {Item, Strings::ITEM_TIME_SKIP, 3},
        {Item, Strings::ITEM_TIME_SKIP_STRUCTURE_UPGRADE, 5},
        {Item, Strings::ITEM_TIME_SKIP_BUILD_UNITS, 5},
        {Item, Strings::ITEM_TIME_SKIP_HEAL_UNITS, 5},
        // On the map nothing else says that the base waits.
        {Setting, "PNStructureUpgradeReady"},
        {Setting, "PNBuiltUnitsReady"},
        {Setting, "PNHospitalFull"},
        {Setting, "PNOutpostContest"},
    };
    int count = 0;
    for (const Gift& gift : gifts)
        PutRecord(config.PlayerSetup, {.ID = FormatText("start.{0}", ++count),
                                       .Type = gift.type,
                                       .Key = std::string(gift.key),
                                       .Amount = gift.amount});
}

}  // namespace

Config GameConfig(const std::string& texts) {
    Config config = Config::TestConfig();
    config.Consts.ResourceCollectDelay = 120;  // real seconds between two harvests
    config.Consts.ShowSurveyPopupWhenUpgrading = "b_embassy.1";
    AddWall(config);
    SetBuildings(config);
    SetTrainingSpeed(config);
    AddMines(config);
    SetMarkers(config);
    SetGuildColors(config);
    SetUnits(config);
    AddLand(config);
    AddHelpers(config);
    AddGifts(config);
    AddTexts(config, texts);
    config.SetConfigHash();
    return config;
}

}  // namespace Korrin::LocalServer
