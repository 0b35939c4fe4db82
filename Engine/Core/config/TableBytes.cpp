/*
 * Turns a table of the configuration into bytes and back by way of a dictionary whose values are
 * texts. A record is encoded by itself first, and its bytes become the text of its entry; a plain
 * text goes in as it is. The overloads of BytesOf and Read make this choice from the type of the
 * value, so both directions need only one template each.
 */
#include "Engine/Core/config/TableBytes.h"

#include "Base/records/Codec.h"
#include "Base/records/RecordTable.h"
#include "Engine/Core/config/ConfigMap.h"

namespace Korrin::Engine::Core {

namespace {

// An entry is a key and a value, and a value that is a record looks like a text that holds its bytes.
using Entries = Records::Dictionary<std::string>;

std::string BytesOf(const std::string& text) { return text; }
template <class Record>
std::string BytesOf(const std::shared_ptr<const Record>& record) {
    return Records::ToBytes(*record);
}

// Takes the bytes by a reference that is not const, so that a text is moved out of the decoded
// entries instead of copied.
void Read(std::string& bytes, std::string& text) { text = std::move(bytes); }
template <class Record>
void Read(const std::string& bytes, std::shared_ptr<const Record>& record) {
    record = std::make_shared<const Record>(Records::FromBytes<Record>(bytes));
}

}  // namespace

template <class Value>
std::string TableToBytes(const OrderedMap<std::string, Value>& table) {
    Entries entries;
    entries.entries.reserve(table.Size());
    for (const auto& [key, value] : table) entries.entries.push_back({key, BytesOf(value)});
    return Records::ToBytes(entries);
}

template <class Value>
void TableFromBytes(ByteView bytes, OrderedMap<std::string, Value>& table) {
    auto entries = Records::FromBytes<Entries>(bytes);
    // The table is replaced only after every entry has been decoded: a malformed record in the
    // middle throws before the move. If a key occurs twice, its last value stays.
    OrderedMap<std::string, Value> read;
    read.Reserve(entries.entries.size());
    for (auto& [key, value] : entries.entries) Read(value, read[key]);
    table = std::move(read);
}

#define FORMS_OF_TABLE(Table)                              \
    template std::string TableToBytes(const Table& table); \
    template void TableFromBytes(ByteView bytes, Table& table);

// The templates have their bodies in this file, so a table of a new type needs a line here, or its
// callers do not link.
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
