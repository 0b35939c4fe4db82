// The parts of a map's record that are texts of their own: what stands where, what is reserved, and whose land a hex
// is.
//
// Land and reserved hexes are encoded: Base64 of a gzip stream with one byte for each hex, in the order of MapHexes.
//
// Everything here comes from files and downloads. What is malformed raises CoreError.
#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/OrderedMap.h"
#include "Base/records/Record.h"
#include "Engine/Core/config/MapHexes.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Engine::Core {

struct ConfigMap;

// A headquarters or a group mine.
struct ConfigMapPOI {
    Core::HexPos HexPos{};
    std::string i{};  // its configuration id
};
KORRIN_JSON_RECORD(ConfigMapPOI);

struct ConfigMapOutpost {
    Core::HexPos HexPos{};
    std::string i{};     // its configuration id
    std::int32_t tid{};  // the territory that it rules
};
KORRIN_JSON_RECORD(ConfigMapOutpost);

struct ConfigMapTerritory {
    std::int32_t id{};
    std::vector<HexPos> pois{};  // all its hexes
};

struct ConfigMapReserved {
    std::string EncodedHexes{};

    // Hexes that are not on the map are left out.
    static std::string Encode(std::span<const HexPos> reserved, std::int32_t radius);
    static std::vector<HexPos> Decode(std::string_view encoded, std::int32_t radius);
};
KORRIN_JSON_RECORD(ConfigMapReserved);

// Territories by their id, each with those next to it. One may name another that does not name it.
using ConfigMapNeighbours = OrderedMap<std::int32_t, std::vector<std::int32_t>>;

struct ConfigMapTerritoriesNeighbour {
    std::int32_t K{};               // a territory
    std::vector<std::int32_t> V{};  // those next to it
};
struct ConfigMapTerritoriesNeighbours {
    std::vector<ConfigMapTerritoriesNeighbour> Neighbours{};
};
struct ConfigMapTerritoriesTileName {
    std::int32_t K{};
    std::string V{};
};
struct ConfigMapTerritoriesTileNames {
    std::vector<ConfigMapTerritoriesTileName> TileNames{};
};
struct ConfigMapTerritories {
    std::string EncodedTerritories{};
    ConfigMapTerritoriesNeighbours Neighbours{};
    ConfigMapTerritoriesTileNames TileNames{};
    std::vector<ConfigMapOutpost> Outposts{};

    // Ids run from 0 to 254. Hexes that are not on the map are left out; one that is listed twice belongs to the later
    // territory.
    static std::string Encode(std::span<const ConfigMapTerritory> territories, std::int32_t radius);
    // In the order in which they first occur on the map.
    static std::vector<ConfigMapTerritory> Decode(std::string_view encoded, std::int32_t radius);

    static bool IsTerritoryAdjacentTo(const ConfigMapNeighbours& neighbours, std::int32_t id, std::int32_t toId);
    // Whether there is a way from the one to the other. Raises KeyNotFound for a territory on it that is not listed.
    static bool AreTerritoriesConnected(const ConfigMapNeighbours& neighbours, std::int32_t id0, std::int32_t id1);
};
KORRIN_JSON_RECORD(ConfigMapTerritories);

// The land of a map, read once: ConfigMap::Parts() keeps it.
class ConfigMapParts {
public:
    explicit ConfigMapParts(const ConfigMap& map);

    const std::vector<ConfigMapTerritory>& Territories() const { return m_territories; }
    const ConfigMapNeighbours& Neighbours() const { return m_neighbours; }
    const std::vector<ConfigMapOutpost>& Outposts() const { return m_outposts; }

    // Null, or none, when there is none.
    const ConfigMapTerritory* FindTerritory(std::int32_t id) const;
    std::optional<std::int32_t> GetTerritoryIdForHexPos(HexPos position) const;
    const ConfigMapTerritory* GetTerritoryForHexPos(HexPos position) const;
    const ConfigMapTerritory* GetTerritoryForOutpost(const ConfigMapOutpost& outpost) const;
    const ConfigMapOutpost* GetOutpostForTerritory(std::int32_t id) const;
    const ConfigMapOutpost* GetOutpostForHexPos(HexPos position) const;  // the one that rules the hex
    const ConfigMapOutpost* GetOutpostAtHexPos(HexPos position) const;   // the one that stands there
    std::optional<std::int32_t> GetTerritoryIdForOutpost(HexPos position) const;

    // ---- what only a new map needs; read anew by each call ----
    static std::vector<ConfigMapPOI> GetHQs(const ConfigMap& map);
    static std::vector<ConfigMapPOI> GetGroupMines(const ConfigMap& map);
    static std::vector<ConfigMapPOI> GetOtherPOIs(const ConfigMap& map);
    static std::vector<HexPos> GetReservedA(const ConfigMap& map);
    static std::vector<HexPos> GetReservedB(const ConfigMap& map);

private:
    MapHexes m_hexes;
    std::string m_land;  // for each hex 0, or the territory's id + 1; empty when there are no territories
    std::vector<ConfigMapTerritory> m_territories;
    ConfigMapNeighbours m_neighbours;
    std::vector<ConfigMapOutpost> m_outposts;
};

}  // namespace Korrin::Engine::Core
