#include <memory>
#include <random>
#include <unordered_map>

#include "Base/Json.h"
#include "Benchmarks/Bench.h"
#include "Benchmarks/ConfigTables.pb.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/config/TableBytes.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Engine::Core;

const Bench lookup("configuration: 1,000 lookups by level id", "unordered_map", [] {
    const auto config = std::make_shared<Config>(Config::TestConfig());
    std::unordered_map<std::string, std::shared_ptr<const ConfigStructure>> known;
    std::vector<std::string> ids;
    for (const auto& [masterId, master] : config->Structures)
        for (int level = 0; level != 10; ++level) {
            ids.push_back(ConfigUtils::GetSpecificLevel(masterId, level));
            known[ids.back()] = config->GetStructure(ids.back());
        }
    std::vector<std::string> asked;
    std::mt19937 random(1);
    for (int i = 0; i != 1000; ++i) asked.push_back(ids[random() % ids.size()]);

    const auto sum = [asked](auto find) {
        std::int64_t seconds = 0;
        for (const std::string& id : asked) seconds += find(id)->UpgradeTime;
        return seconds;
    };
    return Sides([=] { return sum([&](const std::string& id) { return config->GetStructure(id).get(); }); },
                 [=] { return sum([&](const std::string& id) { return known.find(id)->second.get(); }); });
});

// ---- a downloaded configuration ----

template <class OfficialTable, class Table>
struct Section {
    std::string bytes;

    explicit Section(const Table& table) : bytes(TableToBytes(table)) {}
    std::size_t Ours() const {
        Table table;
        TableFromBytes(bytes, table);
        return table.Size();
    }
    std::size_t Theirs() const {
        OfficialTable table;
        table.ParseFromString(bytes);
        return static_cast<std::size_t>(table.entries_size());
    }
};

const Bench reading("configuration: reading three tables", "official classes", [] {
    const Config config = Config::TestConfig();
    const Section<Official::Structures, ConfigTable<ConfigStructure>> structures(config.Structures);
    const Section<Official::Skills, ConfigTable<ConfigSkill>> skills(config.Skills);
    const Section<Official::ArmyUnits, ConfigTable<ConfigArmyUnit>> units(config.ArmyUnits);
    return Sides([=] { return structures.Ours() + skills.Ours() + units.Ours(); },
                 [=] { return structures.Theirs() + skills.Theirs() + units.Theirs(); });
});

// ---- the land of a map ----

// 30,301 hexes in 100 territories.
ConfigMap MakeMap() {
    ConfigMap map{.ID = "map_0", .Radius = 100};
    std::vector<ConfigMapTerritory> land(100);
    for (std::int32_t id = 0; id != 100; ++id) land[static_cast<std::size_t>(id)].id = id;
    MapHexes(map.Radius).ForEach([&](HexPos hex) {
        land[static_cast<std::size_t>((hex.X + 100) / 21 * 10 + (hex.Y + 200) / 41)].pois.push_back(hex);
    });
    map.Territories =
        ToText(ToJson(ConfigMapTerritories{.EncodedTerritories = ConfigMapTerritories::Encode(land, 100)}));
    return map;
}

const Bench land("map: whose land is each of 30,000 hexes", "unordered_map", [] {
    const auto map = std::make_shared<ConfigMap>(MakeMap());
    const auto encoded = std::make_shared<std::string>(Json::Parse(map->Territories).At("EncodedTerritories").Text());
    const auto hexes = std::make_shared<std::vector<HexPos>>();
    MapHexes(map->Radius).ForEach([&](HexPos hex) { hexes->push_back(hex); });
    return Sides(
        [=] {
            const ConfigMapParts parts(*map);
            std::int64_t sum = 0;
            for (const HexPos hex : *hexes) sum += *parts.GetTerritoryIdForHexPos(hex);
            return sum;
        },
        [=] {
            std::unordered_map<HexPos, std::int32_t> owners;
            for (const auto& territory : ConfigMapTerritories::Decode(*encoded, map->Radius))
                for (const HexPos hex : territory.pois) owners[hex] = territory.id;
            std::int64_t sum = 0;
            for (const HexPos hex : *hexes) sum += owners.at(hex);
            return sum;
        });
});

const Bench sample("configuration: the built-in one", "",
                   [] { return Sides([] { return Config::TestConfig().Hash; }); });

}  // namespace
}  // namespace Korrin::Benchmarks
