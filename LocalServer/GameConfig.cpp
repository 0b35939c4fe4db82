#include "LocalServer/GameConfig.h"

#include <algorithm>
#include <string_view>

#include "Base/Files.h"
#include "Base/Json.h"
#include "Base/Log.h"
#include "Engine/Core/config/Strings.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;

namespace {

void Grant(Config& config, std::string id, PlayerSetupType type, std::string_view key, std::int32_t amount) {
    PutRecord(config.PlayerSetup, {.ID = std::move(id), .Type = type, .Key = std::string(key), .Amount = amount});
}

// Its slot is the one behind those of all other structures.
void AddWall(Config& config) {
    PutRecord(config.Structures, {.ID = "b_wall.[$x=0-9]",
                                  .Name = "cont.structure.wall",
                                  .PowerFormula = "[$x*10]",
                                  .Slots = "28",
                                  .BaseStructure = "BaseStructure",
                                  .PrefabFormula = "Building",
                                  .UpgradeTimeFormula = "[$x*10+50]",
                                  .UpgradeCostFormula = "(t_rss_a=[$x*100],t_rss_b=[$x*50])",
                                  .PrereqsFormula = "{[$x > 1] ? b_town_hall.[$x] : []}",
                                  .ProducedType = std::string(Strings::CONFIG_EMPTY),
                                  .Description = "cont.structure_desc.wall",
                                  .StructureIconFormula = "wall",
                                  .WorkIcon = "wall",
                                  .RootID = std::string(Strings::STRUCTURE_WALL_ROOT_ID)});
    Grant(config, "pss.wall", PlayerSetupType::Structure, "b_wall.1", 1);
}

// So that a newcomer can begin at once.
void AddSupplies(Config& config) {
    PutRecord(config.Items, {.ID = std::string(Strings::ITEM_TIME_SKIP_HEAL_UNITS),
                             .Type = ItemType::HealUnitsTimeSkip,
                             .Value = "600",
                             .Background = "item",
                             .Icon = "time_skip_heal_units"});
    for (const std::string_view resource : {Strings::ITEM_RSSA, Strings::ITEM_RSSB, Strings::ITEM_RSSC})
        Grant(config, "start." + std::string(resource), PlayerSetupType::Item, resource, 5000);
    for (const std::string_view skip : {Strings::ITEM_TIME_SKIP, Strings::ITEM_TIME_SKIP_STRUCTURE_UPGRADE,
                                        Strings::ITEM_TIME_SKIP_BUILD_UNITS, Strings::ITEM_TIME_SKIP_HEAL_UNITS})
        Grant(config, "start." + std::string(skip), PlayerSetupType::Item, skip, 3);
}

// ---- texts ----

void ReadTexts(Config& config, const std::string& path) {
    constexpr std::size_t limit = 16 << 20;
    const auto content = ReadFile(path, limit);
    if (!content) return Log(LogLevel::Warning, "There is no file {0}: players read the keys of the texts", path);
    const Json texts = Json::Parse(*content);
    for (const Json& text : texts.Members()) config.LangEnglish.Set(text.Name(), text.Text());
}

// "Base tech" for "cont.structure.base_tech".
void NameAfterKey(Config& config, const std::string& key) {
    if (config.LangEnglish.Contains(key)) return;
    std::string name = key.substr(key.rfind('.') + 1);
    std::ranges::replace(name, '_', ' ');
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] = static_cast<char>(name[0] - 'a' + 'A');
    config.LangEnglish.Set(key, std::move(name));
}

void NameThings(Config& config) {
    const auto name = [&](const auto& table, const auto&... key) {
        for (const auto& [id, record] : table) (NameAfterKey(config, std::invoke(key, *record)), ...);
    };
    name(config.Structures, &ConfigStructure::Name, &ConfigStructure::Description);
    name(config.Items, &ConfigItem::GetNameKey, &ConfigItem::GetDescriptionKey);
    name(config.ArmyUnits, &ConfigArmyUnit::Name, &ConfigArmyUnit::Description, &ConfigArmyUnit::GetClassKey);
    name(config.Skills, &ConfigSkill::Name);
    name(config.Heroes, &ConfigHero::Name);
    name(config.HeroSkills, &ConfigHeroSkill::Name);
    name(config.Outposts, &ConfigOutpost::Name);
}

}  // namespace

Config GameConfig(const std::string& texts) {
    Config config = Config::TestConfig();
    AddWall(config);
    AddSupplies(config);
    ReadTexts(config, texts);
    NameThings(config);
    config.LangItalian = config.LangEnglish;  // until somebody translates them
    config.SetConfigHash();
    return config;
}

}  // namespace Korrin::LocalServer
