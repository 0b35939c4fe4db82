// The forms of whole tables: as bytes, and as the JSON file of a configuration.
#include "Base/records/Codec.h"
#include "Base/records/JsonTable.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/TableBytes.h"

namespace Korrin::Engine::Core {

// ---- the record behind a pointer ----

template <class Record>
void WriteRecord(Records::Writer& writer, const std::shared_ptr<const Record>& record) {
    WriteRecord(writer, *record);
}
template <class Record>
void ReadRecord(Records::Reader& reader, std::shared_ptr<const Record>& record) {
    const auto read = record ? std::make_shared<Record>(*record) : std::make_shared<Record>();
    ReadRecord(reader, *read);
    record = read;
}

template <class Record>
Json ToJson(const std::shared_ptr<const Record>& record) {
    return ToJson(*record);
}
template <class Record>
void FromJson(const Json& json, std::shared_ptr<const Record>& record) {
    const auto read = std::make_shared<Record>();
    FromJson(json, *read);
    record = read;
}

// ---- bytes ----

template <class Value>
std::string TableToBytes(const OrderedMap<std::string, Value>& table) {
    Records::Dictionary<Value> dictionary;
    dictionary.entries.reserve(table.Size());
    for (const auto& [key, value] : table) dictionary.entries.push_back({key, value});
    return Records::ToBytes(dictionary);
}

template <class Value>
void TableFromBytes(ByteView bytes, OrderedMap<std::string, Value>& table) {
    auto dictionary = Records::FromBytes<Records::Dictionary<Value>>(bytes);
    OrderedMap<std::string, Value> read;
    read.Reserve(dictionary.entries.size());
    for (auto& [key, value] : dictionary.entries) {
        // An entry without a value stands for a record of which nothing was written.
        if constexpr (!std::is_same_v<Value, std::string>)
            if (!value) value = std::make_shared<typename Value::element_type>();
        read.Set(std::move(key), std::move(value));
    }
    table = std::move(read);
}

#define FORMS_OF_TABLE(Table)                              \
    template std::string TableToBytes(const Table& table); \
    template void TableFromBytes(ByteView bytes, Table& table);

FORMS_OF_TABLE(ConfigTable<ConfigMap>)
FORMS_OF_TABLE(ConfigTable<ConfigItem>)
FORMS_OF_TABLE(ConfigTable<ConfigStructure>)
FORMS_OF_TABLE(ConfigTable<ConfigCapability>)
FORMS_OF_TABLE(ConfigTable<ConfigBoost>)
FORMS_OF_TABLE(ConfigTable<ConfigSkill>)
FORMS_OF_TABLE(ConfigTable<ConfigHQ>)
FORMS_OF_TABLE(ConfigTable<ConfigMine>)
FORMS_OF_TABLE(ConfigTable<ConfigArmyUnit>)
FORMS_OF_TABLE(ConfigTable<ConfigHero>)
FORMS_OF_TABLE(ConfigTable<ConfigHeroSkill>)
FORMS_OF_TABLE(ConfigTable<ConfigShopItem>)
FORMS_OF_TABLE(ConfigTable<ConfigBundle>)
FORMS_OF_TABLE(ConfigTable<ConfigOutpost>)
FORMS_OF_TABLE(ConfigTexts)

// ---- JSON ----

KORRIN_FIELDS(ConfigTables, NAMED(Consts), NAMED(PlayerSetup), NAMED(Maps), NAMED(Items), NAMED(Structures),
              NAMED(Capabilities), NAMED(Boosts), NAMED(Skills), NAMED(HQs), NAMED(Mines), NAMED(ArmyUnits),
              NAMED(Heroes), NAMED(HeroSkills), NAMED(ShopItems), NAMED(Bundles), NAMED(Outposts), NAMED(LangEnglish),
              NAMED(LangItalian), NAMED(Language), NAMED(Hash))

Json ToJson(const ConfigTables& tables) { return Records::RecordToJson(tables); }

void FromJson(const Json& json, ConfigTables& tables) {
    const auto read = [&]<class Row>(const Row& row) {
        const Json* const member = json.Find(row.name);
        const bool isAbsent = !member || member->IsNull();
        if (isAbsent && std::is_same_v<typename Row::Type, ConfigTexts>) return;  // not every file has every language
        Records::ReadJsonMember(json, row.name, row.In(tables));
    };
    std::apply([&](const auto&... rows) { (read(rows), ...); }, Records::tableOf<ConfigTables>);
}

}  // namespace Korrin::Engine::Core
