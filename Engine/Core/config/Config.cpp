/*
 * Loads the game's config tables from JSON and answers lookups in them by id. Some kinds of record
 * are found only under their exact id; for others, such as units and heroes, the record of a level
 * is made from a master record when first asked for and kept in Caches. A getter that finds
 * nothing throws a CoreError, while the Has and Find methods report it in their return value. The
 * texts and the config's hash are handled here as well.
 */
#include "Engine/Core/config/Config.h"

#include <algorithm>
#include <exception>
#include <filesystem>
#include <system_error>

#include "Base/Crypto.h"
#include "Base/Files.h"
#include "Base/Json.h"
#include "Base/Log.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/Language.h"
#include "Engine/Core/config/LevelRecord.h"
#include "Engine/Core/config/LevelRecords.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

// This is 268,435,456 bytes, or 256 MiB. The shift is done in int, so a factor of 2048 or more
// would overflow before the conversion to size_t.
constexpr std::size_t LargestFile = 256 << 20;

// Being noreturn, it lets the lookups end with a call to it where they have no reference to
// return.
[[noreturn]] void FailWithoutRecord(std::string_view type, std::string_view id) {
    throw CoreError(FormatText("No config 'Korrin.Engine.Core.{0}' for: '{1}'", type, id));
}

// Returns a reference to the pointer inside the table, so it is good only as long as that entry
// stays. The type serves the error message alone.
template <class Record>
const std::shared_ptr<const Record>& Exact(const ConfigTable<Record>& table, std::string_view id,
                                           std::string_view type) {
    if (const auto* record = table.Find(id)) return *record;
    FailWithoutRecord(type, id);
}

// ---- master records ----

// Null when no id begins so.
template <class Record>
const Record* FirstThatBegins(const ConfigTable<Record>& table, const std::string& prefix) {
    // The first match in the table's order wins, so that order decides when several ids share the
    // prefix. The result is a bare pointer and lives as long as the table's record.
    for (const auto& [id, record] : table)
        if (id.starts_with(prefix)) return record.get();
    return nullptr;
}

// Looks for a master that stands for this one level, whose id goes on with a slash after the
// level. The slash ends the number: the prefix "u_a.1/" doesn't match an id that begins with
// "u_a.10/".
template <class Record>
const Record* MasterOfLevelAlone(const ConfigTable<Record>& table, std::string_view id) {
    return FirstThatBegins(table, ConfigUtils::GetSpecificLevel(id, ConfigUtils::GetLevel(id)) + "/");
}
// Ignores the level, so a caller that cares whether the id is valid must check that itself. The
// dot ends the name: "u_a." doesn't match "u_ab.1".
template <class Record>
const Record* MasterOfAnyLevel(const ConfigTable<Record>& table, std::string_view id) {
    return FirstThatBegins(table, std::string(ConfigUtils::GetBaseID(id)) + ".");
}

// Searches in the same order as Caches::Make, but makes no record and doesn't add to oddIds. A
// master found by base id alone counts only if the id is valid for it. Make is less strict, so
// GetArmyUnit may give a record for an id that HasArmyUnit denies.
template <class Record>
bool HasMaster(const ConfigTable<Record>& table, std::string_view id) {
    if (table.Contains(id) || MasterOfLevelAlone(table, id)) return true;
    const Record* const master = MasterOfAnyLevel(table, id);
    return master && ConfigUtils::IsValidConfigId(master->ID, id);
}

}  // namespace

// ---- caches ----

struct Config::Caches {
    explicit Caches(const ConfigTable<ConfigCapability>& all) {
        // Indexes the capabilities by effect, since their table is keyed by id. The records
        // themselves are shared with the table.
        for (const auto& [id, capability] : all) capabilities.Set(capability->Effect, capability);
    }

    OrderedMap<CapabilityEffect, std::shared_ptr<const ConfigCapability>> capabilities;
    LevelRecords<ConfigStructure> structures;
    LevelRecords<ConfigSkill> skills;
    LevelRecords<ConfigArmyUnit> armyUnits;
    LevelRecords<ConfigMine> mines;
    LevelRecords<ConfigHero> heroes;
    LevelRecords<ConfigHeroSkill> heroSkills;

    // Ids come from peers, who could write one and the same level in a thousand ways and ask for any level of a unit.
    // What no player has by playing is kept too, since callers hold references to it, but only so many of them.
    static constexpr int MostOddIds = 1000;
    // Counts the odd records made so far. It starts again from zero only with a new Caches.
    int oddIds = 0;

    // A known id costs one search in the cache. The odd ids that were accepted earlier are found
    // here too, so they go on working after the limit is reached.
    template <class Record>
    const std::shared_ptr<const Record>& Get(const ConfigTable<Record>& table, LevelRecords<Record>& made,
                                             std::string_view id, std::string_view type) {
        if (const auto* record = made.Find(id)) return *record;
        return Make(table, made, id, type);
    }

private:
    // Makes the record for an id that isn't cached yet. The closest master wins: the id's own
    // entry, then one for that level alone, then one of any level. It is kept out of line so that
    // the short path in Get stays small where it is inlined.
    template <class Record>
    [[gnu::noinline]] const std::shared_ptr<const Record>& Make(const ConfigTable<Record>& table,
                                                                LevelRecords<Record>& made, std::string_view id,
                                                                std::string_view type) {
        const auto* const own = table.Find(id);
        const Record* master = own ? own->get() : MasterOfLevelAlone(table, id);
        if (!master) master = MasterOfAnyLevel(table, id);
        if (!master) FailWithoutRecord(type, id);

        const bool isPlain = id == ConfigUtils::GetSpecificLevel(id, ConfigUtils::GetLevel(id));
        // An id with its own entry is never odd. Any other is odd if it isn't written in the plain
        // form or isn't valid for its master.
        const bool isOdd = !own && !(isPlain && ConfigUtils::IsValidConfigId(master->ID, id));
        // The limit is checked before anything is made, so with 1000 odd records in the cache the
        // next new one throws.
        if (isOdd && oddIds == MostOddIds) throw CoreError("Invalid config ID: " + std::string(id));
        const auto& record = made.Add(MakeLevelRecord(*master, id));
        // Counted only after the record has been added, so an id whose record couldn't be made
        // doesn't use up a place. True adds 1 and false 0.
        oddIds += isOdd;
        return record;
    }
};

// Caches is a complete type only from here on, so the members that create, copy and destroy a
// config, m_caches included, are defined below it.
Config::Config() = default;
Config::Config(ConfigTables tables) : ConfigTables(std::move(tables)) {}
Config::Config(const Config&) = default;
Config::Config(Config&&) noexcept = default;
Config& Config::operator=(const Config&) = default;
Config& Config::operator=(Config&&) noexcept = default;
Config::~Config() = default;

// The caches are built on first use, even from a const config, and index the capabilities as they
// are at that moment.
Config::Caches& Config::GetCaches() const {
    return m_caches.Get([this] { return Caches(Capabilities); });
}
// Needed after a change to the tables, or the getters would go on giving records made from the old
// ones. References obtained from the cached getters must not be used after this.
void Config::ClearCaches() { m_caches = {}; }

// ---- lookups ----

const std::shared_ptr<const ConfigItem>& Config::GetItem(std::string_view id) const {
    // This getter and those below it, down to GetOutpost, take the id exactly as written and never
    // derive a record from another level.
    return Exact(Items, id, "ConfigItem");
}
const std::shared_ptr<const ConfigBoost>& Config::GetBoost(std::string_view id) const {
    return Exact(Boosts, id, "ConfigBoost");
}
const std::shared_ptr<const ConfigCapability>& Config::GetCapability(std::string_view id) const {
    return Exact(Capabilities, id, "ConfigCapability");
}
const std::shared_ptr<const ConfigHQ>& Config::GetHQ(std::string_view id) const { return Exact(HQs, id, "ConfigHQ"); }
const std::shared_ptr<const ConfigMap>& Config::GetMap(std::string_view id) const {
    return Exact(Maps, id, "ConfigMap");
}
const std::shared_ptr<const ConfigShopItem>& Config::GetShopItem(std::string_view id) const {
    return Exact(ShopItems, id, "ConfigShopItem");
}
const std::shared_ptr<const ConfigBundle>& Config::GetBundle(std::string_view id) const {
    return Exact(Bundles, id, "ConfigBundle");
}
const std::shared_ptr<const ConfigOutpost>& Config::GetOutpost(std::string_view id) const {
    return Exact(Outposts, id, "ConfigOutpost");
}

const std::shared_ptr<const ConfigCapability>& Config::GetCapability(CapabilityEffect effect) const {
    if (const auto* capability = GetCaches().capabilities.Find(effect)) return *capability;
    throw CoreError("No ConfigCapability for effect: " + ToText(effect));
}

// The getters from here to GetHeroSkill go through the caches: the first request for an id makes
// its record and later ones return the same. Each must pass the table and the cache of the same
// kind.
const std::shared_ptr<const ConfigStructure>& Config::GetStructure(std::string_view id) const {
    Caches& caches = GetCaches();
    return caches.Get(Structures, caches.structures, id, "ConfigStructure");
}
const std::shared_ptr<const ConfigSkill>& Config::GetSkill(std::string_view id) const {
    Caches& caches = GetCaches();
    return caches.Get(Skills, caches.skills, id, "ConfigSkill");
}
const std::shared_ptr<const ConfigArmyUnit>& Config::GetArmyUnit(std::string_view id) const {
    Caches& caches = GetCaches();
    return caches.Get(ArmyUnits, caches.armyUnits, id, "ConfigArmyUnit");
}
const std::shared_ptr<const ConfigMine>& Config::GetMine(std::string_view id) const {
    Caches& caches = GetCaches();
    return caches.Get(Mines, caches.mines, id, "ConfigMine");
}
const std::shared_ptr<const ConfigHero>& Config::GetHero(std::string_view id) const {
    Caches& caches = GetCaches();
    return caches.Get(Heroes, caches.heroes, id, "ConfigHero");
}
const std::shared_ptr<const ConfigHeroSkill>& Config::GetHeroSkill(std::string_view id) const {
    Caches& caches = GetCaches();
    return caches.Get(HeroSkills, caches.heroSkills, id, "ConfigHeroSkill");
}
bool Config::HasArmyUnit(std::string_view id) const { return HasMaster(ArmyUnits, id); }
bool Config::HasHero(std::string_view id) const { return HasMaster(Heroes, id); }

// The ids come in the table's order, and the list is empty if no item has the type.
std::vector<std::string> Config::GetItemsOfType(ItemType type) const {
    std::vector<std::string> ids;
    for (const auto& [id, item] : Items)
        if (item->Type == type) ids.push_back(item->ID);
    return ids;
}

// Several levels may share a root id; the first in the table's order is returned. Unlike
// GetStructure it gives null when there is none, so callers must check.
std::shared_ptr<const ConfigStructure> Config::GetStructureWithRootID(std::string_view rootId) const {
    for (const auto& [id, structure] : Structures)
        if (structure->RootID == rootId) return structure;
    return nullptr;
}

// ---- texts ----

const ConfigTexts* Config::FindLanguage(std::string_view language) const {
    // The names must match exactly, including case, so "italian" finds nothing.
    if (language == Language::DEFAULT_NAME) return &LangEnglish;
    return language == "Italian" ? &LangItalian : nullptr;
}
// Null means either an unknown language or a missing key. A key missing in Italian is not looked
// up in English.
const std::string* Config::FindText(std::string_view language, std::string_view key) const {
    const ConfigTexts* const texts = FindLanguage(language);
    return texts ? texts->Find(key) : nullptr;
}

// An unknown language gets the English texts here, whereas FindText gives null for it.
const ConfigTexts& Config::GetLanguage(std::string_view language) const {
    const ConfigTexts* const texts = FindLanguage(language);
    return texts ? *texts : LangEnglish;
}
bool Config::HasLocalizationKey(std::string_view language, std::string_view key) const {
    return FindText(language, key) != nullptr;
}
std::string Config::GetString(std::string_view language, std::string_view key) const {
    return FormatString(language, key);
}

// ---- files ----

Config Config::FromJson(std::string_view json) {
    try {
        ConfigTables tables;
        Core::FromJson(Json::Parse(json), tables);
        return Config(std::move(tables));
    } catch (const FormatError&) {
        // Only format errors are wrapped. The original stays nested in the CoreError, where
        // CauseOf finds it for the log.
        std::throw_with_nested(CoreError("Config deserialization failed."));
    }
}

namespace {

// Why a file was refused.
std::string CauseOf(const std::exception& error) {
    // If nothing is nested, rethrow_if_nested simply returns and the error's own text is used.
    // Only one level is unwrapped, which is as deep as FromJson nests.
    try {
        std::rethrow_if_nested(error);
    } catch (const std::exception& cause) {
        return cause.what();
    }
    return error.what();
}

}  // namespace

// Reads each file named environment, underscore, anything, ".json". It is all or nothing: one bad
// file throws, and the configs read before it are dropped. A folder without a match gives an empty
// list.
std::vector<Config> Config::FromDirectory(const std::string& path, std::string_view environment) {
    const std::filesystem::path folder = std::filesystem::absolute(path);
    std::error_code failure;
    std::vector<std::string> files;
    // With an error code the iterator doesn't throw when the folder can't be opened; the loop is
    // skipped and the check after it reports the failure.
    for (const auto& file : std::filesystem::directory_iterator(folder, failure)) {
        const std::string name = file.path().filename().string();
        if (name.starts_with(std::string(environment) + "_") && name.ends_with(".json")) files.push_back(file.path());
    }
    if (failure) throw ArgumentError("'" + folder.string() + "' is not a directory", "path");
    // Directory order is unspecified, so sorting makes the result repeatable. It goes by
    // characters: "dev_10.json" comes before "dev_2.json".
    std::ranges::sort(files);

    std::vector<Config> configs;
    for (const std::string& file : files) {
        const auto json = ReadFile(file, LargestFile);
        // The file was listed a moment ago, but it can be gone by the time it is read.
        if (!json) throw IoError(file + ": no such file");
        try {
            configs.push_back(FromJson(*json));
        } catch (const CoreError& error) {
            Log(LogLevel::Error, "{file}: {error}", file, CauseOf(error));
            // Rethrows the same exception, so the caller still gets the nested cause.
            throw;
        }
    }
    return configs;
}

// ---- the hash ----

void Config::SetConfigHash() {
    // One byte for each character, "?" for all that are not ASCII.
    std::string bytes;
    // In UTF-8 a character beyond ASCII starts with a byte from 0xC0 up and goes on with bytes
    // from 0x80 to 0xBF. The first becomes "?" and the others are dropped, so the two bytes C3 A9
    // give a single "?".
    for (const char c : ToText(ToJson(*this))) {
        const auto byte = static_cast<unsigned char>(c);
        if (byte < 0x80)
            bytes += c;
        else if (byte >= 0xC0)
            bytes += '?';
    }
    // A SHA-1 has 20 bytes, which makes 28 Base64 characters, the last of them "=".
    Hash = ToBase64(Sha1(bytes));
}

// Joins version, lower-case language and hash with slashes. The hash is put into the URL-safe form
// of Base64, so it brings in no slash of its own: version "1.2", "English" and hash "ab+/c=" give
// "1.2/english/ab-_c". It works on a copy, and config.Hash must have been set before.
std::string ConfigUtils::MakeConfigIdentifier(const Config& config, std::string_view language) {
    std::string hash = config.Hash;
    // For an empty hash the search gives npos, and adding 1 wraps it to 0, so the erase is still
    // valid and leaves it empty.
    hash.erase(hash.find_last_not_of('=') + 1);
    std::ranges::replace(hash, '+', '-');
    std::ranges::replace(hash, '/', '_');
    return config.Consts.ConfigVersion + "/" + ToLower(language) + "/" + hash;
}

}  // namespace Korrin::Engine::Core
