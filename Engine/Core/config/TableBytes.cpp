#include "Engine/Core/config/TableBytes.h"

#include "Base/records/Codec.h"
#include "Base/records/RecordTable.h"
#include "Engine/Core/config/ConfigMap.h"

namespace Korrin::Engine::Core {

// A table holds its records by pointers.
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

}  // namespace Korrin::Engine::Core
