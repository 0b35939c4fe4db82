// The game's configuration: everything that its designers decide, and the one place where the rules look it up.
//
//     const auto& townHall = config.GetStructure("b_town_hall.3");
//     townHall->UpgradeTime
//
// Every lookup gives a record or raises CoreError with the id in it. The record of a level is made when it is first
// asked for. What a lookup gives holds as long as the configuration; a copy of the pointer keeps the record for longer,
// so that what was resolved before a new configuration came goes on with its old record.
//
// One thread at a time: lookups fill caches.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "Base/OrderedMap.h"
#include "Base/Text.h"
#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Engine::Core {

struct ConfigMap;

// Records by their ids, in the order in which they were written.
template <class Record>
using ConfigTable = OrderedMap<std::string, std::shared_ptr<const Record>>;
using ConfigTexts = OrderedMap<std::string, std::string>;

// What a configuration consists of. There is no {} behind the tables: it would cost every source that includes this a
// third of a second.
struct ConfigTables {
    ConfigConsts Consts{};
    ConfigTable<ConfigPlayerSetup> PlayerSetup;
    ConfigTable<ConfigMap> Maps;
    ConfigTable<ConfigItem> Items;
    ConfigTable<ConfigStructure> Structures;
    ConfigTable<ConfigCapability> Capabilities;
    ConfigTable<ConfigBoost> Boosts;
    ConfigTable<ConfigSkill> Skills;
    ConfigTable<ConfigHQ> HQs;
    ConfigTable<ConfigMine> Mines;
    ConfigTable<ConfigArmyUnit> ArmyUnits;
    ConfigTable<ConfigHero> Heroes;
    ConfigTable<ConfigHeroSkill> HeroSkills;
    ConfigTable<ConfigShopItem> ShopItems;
    ConfigTable<ConfigBundle> Bundles;
    ConfigTable<ConfigOutpost> Outposts;
    ConfigTexts LangEnglish;  // the texts that a server sends: see GetString
    ConfigTexts LangItalian;
    ConfigTexts Language;  // the texts of a client, in its player's language
    std::string Hash{};    // names the content; empty when nobody computed it
};
KORRIN_JSON_RECORD(ConfigTables);

// Puts a record under its id, in place of one that was there:  PutRecord(config.HQs, {.ID = "hq_a"});
template <class Record>
void PutRecord(ConfigTable<Record>& table, std::type_identity_t<Record> record) {
    std::string id = record.ID;
    table.Set(std::move(id), std::make_shared<const Record>(std::move(record)));
}

// Tables may be changed until the first lookup, or with ClearCaches afterwards.
class Config : public ConfigTables {
public:
    static constexpr std::array<std::string_view, 7> SupportedLanguages{"en", "de", "it", "es", "pt", "ru", "fr"};

    Config();
    explicit Config(ConfigTables tables);
    Config(const Config&);
    Config(Config&&) noexcept;
    Config& operator=(const Config&);
    Config& operator=(Config&&) noexcept;
    ~Config();

    // Raises CoreError; the reader's error is nested in it.
    static Config FromJson(std::string_view json);
    // One configuration for each file "<environment>_*.json" of the folder, by name. Raises ArgumentError when there is
    // no such folder, and the error of the first file that can't be read.
    static std::vector<Config> FromDirectory(const std::string& path, std::string_view environment);
    // A small world with everything that the rules know, for tests and for playing without a server's files. Each call
    // makes a new one in a millisecond; copies cost next to nothing.
    static Config TestConfig();

    // ---- records with one id ----
    const std::shared_ptr<const ConfigItem>& GetItem(std::string_view id) const;
    const std::shared_ptr<const ConfigBoost>& GetBoost(std::string_view id) const;
    const std::shared_ptr<const ConfigCapability>& GetCapability(std::string_view id) const;
    const std::shared_ptr<const ConfigCapability>& GetCapability(CapabilityEffect effect) const;
    const std::shared_ptr<const ConfigHQ>& GetHQ(std::string_view id) const;
    const std::shared_ptr<const ConfigMap>& GetMap(std::string_view id) const;
    const std::shared_ptr<const ConfigShopItem>& GetShopItem(std::string_view id) const;
    const std::shared_ptr<const ConfigBundle>& GetBundle(std::string_view id) const;
    const std::shared_ptr<const ConfigOutpost>& GetOutpost(std::string_view id) const;

    // ---- records of a level: "b_town_hall.3" ----
    // Levels outside the master record's range raise CoreError, except those of army units.
    const std::shared_ptr<const ConfigStructure>& GetStructure(std::string_view id) const;
    const std::shared_ptr<const ConfigSkill>& GetSkill(std::string_view id) const;
    const std::shared_ptr<const ConfigArmyUnit>& GetArmyUnit(std::string_view id) const;
    const std::shared_ptr<const ConfigMine>& GetMine(std::string_view id) const;
    const std::shared_ptr<const ConfigHero>& GetHero(std::string_view id) const;
    const std::shared_ptr<const ConfigHeroSkill>& GetHeroSkill(std::string_view id) const;
    bool HasArmyUnit(std::string_view id) const;
    bool HasHero(std::string_view id) const;

    std::vector<std::string> GetItemsOfType(ItemType type) const;  // ids
    // The master record of the first structure of a family. Null when there is none.
    std::shared_ptr<const ConfigStructure> GetStructureWithRootID(std::string_view rootId) const;
    // For whoever changed a table. References to records of levels end here; copied pointers hold.
    void ClearCaches();

    // ---- texts by the name of a language, such as "English" ----
    const ConfigTexts& GetLanguage(std::string_view language) const;  // English for an unknown one
    bool HasLocalizationKey(std::string_view language, std::string_view key) const;
    std::string GetString(std::string_view language, std::string_view key) const;  // the key when there is no text
    // Fills "{0}" and so on. The key when there is no text, or one that does not fit.
    template <class... Args>
    std::string FormatString(std::string_view language, std::string_view key, const Args&... args) const {
        const std::string* text = FindText(language, key);
        if (!text) return std::string(key);
        if constexpr (sizeof...(args) == 0)
            return *text;
        else
            return TryFormatText(*text, args...).value_or(std::string(key));
    }

    // Computes the hash of the content and stores it. Clients keep the one that came with the configuration.
    void SetConfigHash();

private:
    struct Caches;

    Caches& GetCaches() const;
    // Null when there is none.
    const ConfigTexts* FindLanguage(std::string_view language) const;
    const std::string* FindText(std::string_view language, std::string_view key) const;

    Kept<Caches> m_caches;
};

namespace ConfigUtils {

// "0.1.0/en/" and the hash in the form that suits a URL.
std::string MakeConfigIdentifier(const Config& config, std::string_view language);

}  // namespace ConfigUtils

}  // namespace Korrin::Engine::Core
