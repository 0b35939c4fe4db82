/*
 * Turns the JSON texts of a map's record into outposts, neighbours, territories and lists of
 * hexes, and packs hexes back into text. ReadPart parses a text, DecodeHexes unpacks it to one
 * byte per hex, and a walk over MapHexes pairs bytes with positions, so both directions need the
 * same radius. The constructor keeps the land bytes beside the territories made from them: a hex
 * is looked up by its byte, which gives an id, and the id is then searched for in the lists.
 */
#include "Engine/Core/config/ConfigMapParts.h"

#include <algorithm>

#include "Base/Crypto.h"
#include "Base/Gzip.h"
#include "Base/records/JsonTable.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {

// ---- JSON ----

static Json ToJson(HexPos position) { return ToText(position); }
static void FromJson(const Json& json, HexPos& position) { position = HexPosFromString(json.Text()); }

KORRIN_JSON_TABLE(ConfigMapPOI, FIELD_AS(0, "h", HexPos), NAMED(i))
KORRIN_JSON_TABLE(ConfigMapOutpost, FIELD_AS(0, "h", HexPos), NAMED(i), NAMED(tid))
KORRIN_JSON_TABLE(ConfigMapReserved, NAMED(EncodedHexes))
KORRIN_JSON_TABLE(ConfigMapTerritoriesNeighbour, NAMED(K), NAMED(V))
KORRIN_JSON_TABLE(ConfigMapTerritoriesNeighbours, NAMED(Neighbours))
KORRIN_JSON_TABLE(ConfigMapTerritoriesTileName, NAMED(K), NAMED(V))
KORRIN_JSON_TABLE(ConfigMapTerritoriesTileNames, NAMED(TileNames))
KORRIN_JSON_TABLE(ConfigMapTerritories, NAMED(EncodedTerritories), NAMED(Neighbours), NAMED(TileNames), NAMED(Outposts))

namespace {

// Reads one part of a map's record. An empty text is an empty part.
template <class Part>
Part ReadPart(const ConfigMap& map, std::string_view name, const std::string& json) {
    Part part;
    try {
        if (!json.empty()) Records::ReadJson(Json::Parse(json), part);
    } catch (const FormatError& error) {
        // The reader's message alone would not tell which map or part was wrong. Exceptions other
        // than FormatError pass through as they are.
        throw CoreError(FormatText("Invalid {0} of {1}: {2}", name, map.ID, error.what()));
    }
    return part;
}

// ---- encoded hexes ----

std::string EncodeHexes(const std::string& bytes) { return ToBase64(CompressGzip(bytes)); }

// One byte for each hex of the map. `kind` is for the error.
std::string DecodeHexes(std::string_view encoded, const MapHexes& hexes, const std::string& kind) {
    // Only builds the error; each place that calls it does the throwing.
    const auto fail = [&](const std::string& reason) { return CoreError("Invalid " + kind + " data: " + reason); };
    const auto compressed = FromBase64(encoded);
    if (!compressed) throw fail("not Base64");
    std::string bytes;
    try {
        // The limit is one byte above the size that fits, so a stream that is too long can't pass
        // for one of the right length.
        bytes = DecompressGzip(*compressed, hexes.Count() + 1);
    } catch (const FormatError& error) {
        throw fail(error.what());
    }
    // Callers step through the bytes once per hex without checking for the end, so the size must
    // match exactly.
    if (bytes.size() != hexes.Count()) throw fail(NumberToText(bytes.size()));
    return bytes;
}

// The byte that Encode writes for a reserved hex. Decode takes any other value as not reserved.
constexpr char Reserved = 1;

// Groups hexes by owner in one pass. Bytes 3, 0, 3, 1 give territory 2 with the first and third
// hex, then territory 0 with the fourth; the 0 belongs to nobody.
std::vector<ConfigMapTerritory> TerritoriesOf(const std::string& land, const MapHexes& hexes) {
    std::vector<ConfigMapTerritory> territories;
    // Indexed by the owner's byte; 0 means that the owner has not been met yet.
    std::array<int, 256> places{};  // in the list, counted from 1
    auto hexOwner = land.begin();
    hexes.ForEach([&](HexPos hex) {
        // Where char is signed, a byte above 127 would otherwise become a negative index.
        const auto owner = static_cast<std::uint8_t>(*hexOwner++);
        if (owner == 0) return;
        int& place = places[owner];
        if (place == 0) {
            territories.push_back({.id = owner - 1});
            place = static_cast<int>(territories.size());
        }
        territories[static_cast<std::size_t>(place - 1)].pois.push_back(hex);
    });
    return territories;
}

// An empty prefix accepts every id.
void CheckPrefix(const std::string& id, std::string_view prefix) {
    if (!id.starts_with(prefix)) throw CoreError("unexpected POI identifier: " + id);
}

}  // namespace

std::string ConfigMapReserved::Encode(std::span<const HexPos> reserved, std::int32_t radius) {
    // No hexes make an empty text, which Decode turns back into an empty list.
    if (reserved.empty()) return {};
    const MapHexes hexes(radius);
    std::string bytes(hexes.Count(), '\0');
    for (const HexPos hex : reserved)
        if (const std::size_t place = hexes.PlaceOf(hex); place != MapHexes::None) bytes[place] = Reserved;
    return EncodeHexes(bytes);
}

// The hexes come in map order, each once, whatever order or repeats Encode was given.
std::vector<HexPos> ConfigMapReserved::Decode(std::string_view encoded, std::int32_t radius) {
    std::vector<HexPos> reserved;
    if (encoded.empty()) return reserved;
    const MapHexes hexes(radius);
    const std::string bytes = DecodeHexes(encoded, hexes, "reserved");
    auto byte = bytes.begin();
    hexes.ForEach([&](HexPos hex) {
        if (*byte++ == Reserved) reserved.push_back(hex);
    });
    return reserved;
}

std::string ConfigMapTerritories::Encode(std::span<const ConfigMapTerritory> territories, std::int32_t radius) {
    if (territories.empty()) return {};
    const MapHexes hexes(radius);
    std::string land(hexes.Count(), '\0');
    // Ids are stored one higher because 0 marks land without an owner: territory 0 becomes 1, and
    // 254 becomes 255, the most that a byte holds.
    for (const ConfigMapTerritory& territory : territories)
        for (const HexPos hex : territory.pois)
            if (const std::size_t place = hexes.PlaceOf(hex); place != MapHexes::None)
                land[place] = static_cast<char>(territory.id + 1);
    return EncodeHexes(land);
}

// A territory that had no hex on the map left no byte behind, so it does not come back.
std::vector<ConfigMapTerritory> ConfigMapTerritories::Decode(std::string_view encoded, std::int32_t radius) {
    if (encoded.empty()) return {};
    const MapHexes hexes(radius);
    return TerritoriesOf(DecodeHexes(encoded, hexes, "territory"), hexes);
}

// ---- neighbours ----

bool ConfigMapTerritories::IsTerritoryAdjacentTo(const ConfigMapNeighbours& neighbours, std::int32_t id,
                                                 std::int32_t toId) {
    // Looks only in the list of the first territory, so swapping the two ids can change the
    // answer. An id that is not listed gives false.
    const auto* const near = neighbours.Find(id);
    return near && std::ranges::find(*near, toId) != near->end();
}

bool ConfigMapTerritories::AreTerritoriesConnected(const ConfigMapNeighbours& neighbours, std::int32_t id0,
                                                   std::int32_t id1) {
    // Serves as both the queue and the set of visited territories. With 0 next to 1, 1 next to 2
    // and an empty list for 2, it grows from {0} to {0, 1, 2}: 0 reaches 2, but 2 does not reach
    // 0.
    std::vector<std::int32_t> reached{id0};
    // Goes by index because push_back may move the elements. It does not stop at id1, so an
    // unlisted territory raises even when id1 has already been reached.
    for (std::size_t next = 0; next != reached.size(); ++next)
        for (const std::int32_t id : neighbours.At(reached[next]))
            if (std::ranges::find(reached, id) == reached.end()) reached.push_back(id);
    return std::ranges::find(reached, id1) != reached.end();
}

// ---- the parts of a map ----

ConfigMapParts::ConfigMapParts(const ConfigMap& map) : m_hexes(map.Radius) {
    auto part = ReadPart<ConfigMapTerritories>(map, "Territories", map.Territories);
    for (const ConfigMapOutpost& outpost : part.Outposts) CheckPrefix(outpost.i, Strings::CONFIG_OUTPOST_PREFIX);
    m_outposts = std::move(part.Outposts);
    // When a territory is listed twice, the later list replaces the earlier one.
    for (auto& [id, near] : part.Neighbours.Neighbours) m_neighbours.Set(id, std::move(near));
    // Outposts and neighbours are already stored here, so a map without land still has them.
    if (part.EncodedTerritories.empty()) return;
    m_land = DecodeHexes(part.EncodedTerritories, m_hexes, "territory");
    m_territories = TerritoriesOf(m_land, m_hexes);
}

std::optional<std::int32_t> ConfigMapParts::GetTerritoryIdForHexPos(HexPos position) const {
    // Without land there are no bytes to index, even for a hex that is on the map.
    const std::size_t place = m_land.empty() ? MapHexes::None : m_hexes.PlaceOf(position);
    if (place == MapHexes::None || m_land[place] == 0) return std::nullopt;
    return static_cast<std::uint8_t>(m_land[place]) - 1;
}

// The pointer leads into this object's own list and holds no longer than the object.
const ConfigMapTerritory* ConfigMapParts::FindTerritory(std::int32_t id) const {
    const auto found = std::ranges::find(m_territories, id, &ConfigMapTerritory::id);
    return found == m_territories.end() ? nullptr : &*found;
}
const ConfigMapTerritory* ConfigMapParts::GetTerritoryForHexPos(HexPos position) const {
    const auto id = GetTerritoryIdForHexPos(position);
    return id ? FindTerritory(*id) : nullptr;
}
// Null when the outpost names a territory that has no hex on the map.
const ConfigMapTerritory* ConfigMapParts::GetTerritoryForOutpost(const ConfigMapOutpost& outpost) const {
    return FindTerritory(outpost.tid);
}

// The first in the list wins when several outposts name the same territory.
const ConfigMapOutpost* ConfigMapParts::GetOutpostForTerritory(std::int32_t id) const {
    const auto found = std::ranges::find(m_outposts, id, &ConfigMapOutpost::tid);
    return found == m_outposts.end() ? nullptr : &*found;
}
// Goes from the hex to its territory and on to the outpost, so it is null for land without an
// owner and for a territory without an outpost.
const ConfigMapOutpost* ConfigMapParts::GetOutpostForHexPos(HexPos position) const {
    const auto id = GetTerritoryIdForHexPos(position);
    return id ? GetOutpostForTerritory(*id) : nullptr;
}
// Compares positions only, so it works without land too.
const ConfigMapOutpost* ConfigMapParts::GetOutpostAtHexPos(HexPos position) const {
    const auto found = std::ranges::find(m_outposts, position, &ConfigMapOutpost::HexPos);
    return found == m_outposts.end() ? nullptr : &*found;
}
// The answer is the territory that the outpost names, not the owner of the hex beneath it.
std::optional<std::int32_t> ConfigMapParts::GetTerritoryIdForOutpost(HexPos position) const {
    const ConfigMapOutpost* const outpost = GetOutpostAtHexPos(position);
    return outpost ? std::optional(outpost->tid) : std::nullopt;
}

// ---- what only a new map needs ----

namespace {

// One id with the wrong prefix rejects the whole part.
std::vector<ConfigMapPOI> ReadPOIs(const ConfigMap& map, std::string_view name, const std::string& json,
                                   std::string_view prefix) {
    auto pois = ReadPart<std::vector<ConfigMapPOI>>(map, name, json);
    for (const ConfigMapPOI& poi : pois) CheckPrefix(poi.i, prefix);
    return pois;
}

}  // namespace

std::vector<ConfigMapPOI> ConfigMapParts::GetHQs(const ConfigMap& map) {
    return ReadPOIs(map, "HQs", map.HQs, Strings::CONFIG_HQ_PREFIX);
}
std::vector<ConfigMapPOI> ConfigMapParts::GetGroupMines(const ConfigMap& map) {
    return ReadPOIs(map, "GroupMines", map.GroupMines, Strings::CONFIG_GROUPMINE_PREFIX);
}
// These may be of any kind, hence the empty prefix.
std::vector<ConfigMapPOI> ConfigMapParts::GetOtherPOIs(const ConfigMap& map) {
    return ReadPOIs(map, "OtherPOIs", map.OtherPOIs, "");
}
std::vector<HexPos> ConfigMapParts::GetReservedA(const ConfigMap& map) {
    // An empty text leaves EncodedHexes empty, and Decode then gives no hexes.
    const auto part = ReadPart<ConfigMapReserved>(map, "ReservedA", map.ReservedA);
    return ConfigMapReserved::Decode(part.EncodedHexes, map.Radius);
}
std::vector<HexPos> ConfigMapParts::GetReservedB(const ConfigMap& map) {
    const auto part = ReadPart<ConfigMapReserved>(map, "ReservedB", map.ReservedB);
    return ConfigMapReserved::Decode(part.EncodedHexes, map.Radius);
}

}  // namespace Korrin::Engine::Core
