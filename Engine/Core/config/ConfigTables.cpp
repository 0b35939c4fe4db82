// A whole configuration as a JSON file.
#include "Base/records/JsonTable.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"

namespace Korrin::Engine::Core {

// A table holds its records by pointers.
template <class Record>
Json ToJson(const std::shared_ptr<const Record>& record) {
    return ToJson(*record);
}
template <class Record>
void FromJson(const Json& json, std::shared_ptr<const Record>& record) {
    // It is filled before it is handed over, since the table sees its records as const. If a
    // member cannot be read, the old pointer stays.
    const auto read = std::make_shared<Record>();
    FromJson(json, *read);
    record = read;
}

KORRIN_FIELDS(ConfigTables, NAMED(Consts), NAMED(PlayerSetup), NAMED(Maps), NAMED(Items), NAMED(Structures),
              NAMED(Capabilities), NAMED(Boosts), NAMED(Skills), NAMED(HQs), NAMED(Mines), NAMED(ArmyUnits),
              NAMED(Heroes), NAMED(HeroSkills), NAMED(ShopItems), NAMED(Bundles), NAMED(Outposts), NAMED(LangEnglish),
              NAMED(LangItalian), NAMED(Language), NAMED(Hash))

Json ToJson(const ConfigTables& tables) { return Records::RecordToJson(tables); }

// Reads into the tables in place. A text table that is absent or null keeps what `tables` held
// before, while any other absent member goes on to ReadJsonMember, which raises the error that
// names it.
void FromJson(const Json& json, ConfigTables& tables) {
    const auto read = [&]<class Row>(const Row& row) {
        const Json* const member = json.Find(row.name);
        const bool isAbsent = !member || member->IsNull();
        if (isAbsent && std::is_same_v<typename Row::Type, ConfigTexts>) return;  // not every file has every language
        Records::ReadJsonMember(json, row.name, row.In(tables));
    };
    // The fold reads in the order of the field list, so the first member that fails ends the
    // reading, with the earlier ones already changed.
    std::apply([&](const auto&... rows) { (read(rows), ...); }, Records::tableOf<ConfigTables>);
}

}  // namespace Korrin::Engine::Core
