/*
 * Keeps the points of a map under their hexes and the guild that controls each territory, and
 * merges a newer copy of the map into this one. Which territory a hex belongs to is read from the
 * configuration record, which has to be set by then; who controls it is the map's own state.
 * Update takes over the record, the points, the tier and the controllers, and leaves active
 * combats and cached reports alone.
 */
#include "Engine/Core/world/Map.h"

#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

// What the texts of these assumptions name.
constexpr std::string_view Source = "Engine/Core/Map";

}  // namespace

Map::Map(std::int64_t id, DateTime created, std::int32_t tier, std::shared_ptr<const ConfigMap> config)
    : m_id(id), m_created(created), m_config(std::move(config)), m_tier(tier) {}
Map::~Map() = default;

// ---- points of interest ----

POI* Map::TryGetPOI(HexPos position) { return m_pois.Find(position); }
const POI* Map::TryGetPOI(HexPos position) const { return m_pois.Find(position); }

POI& Map::AssertGetPOI(HexPos position, std::string_view whyThisCannotFail, int line, std::string_view file) {
    POI* const poi = TryGetPOI(position);
    KUtil::Assert(poi != nullptr, whyThisCannotFail, line, file);
    return *poi;
}

POI& Map::PutPOI(std::shared_ptr<POI> poi) {
    // Read before the call below, because the order in which arguments are evaluated is not fixed
    // and the move could empty `poi` first.
    const HexPos position = poi->HexPos();
    return m_pois.Set(position, std::move(poi));
}

// ---- territories ----

std::optional<std::int32_t> Map::GetTerritoryIdForHexPos(HexPos position) const {
    return m_config->Parts().GetTerritoryIdForHexPos(position);
}

// A hex outside any territory and a territory that nobody controls both give no guild.
std::optional<std::int64_t> Map::GetTerritoryController(std::optional<std::int32_t> territoryId) const {
    const std::int64_t* const guildId = territoryId ? m_territoryControllers.Find(*territoryId) : nullptr;
    return guildId ? std::optional(*guildId) : std::nullopt;
}

std::optional<std::int64_t> Map::GetTerritoryControllerForHexPos(HexPos position) const {
    return GetTerritoryController(GetTerritoryIdForHexPos(position));
}

void Map::SetTerritoryController(std::int32_t territoryId, std::optional<std::int64_t> guildId) {
    // Having no controller is kept as a missing entry, not as a special id.
    if (guildId)
        m_territoryControllers.Set(territoryId, *guildId);
    else
        m_territoryControllers.Remove(territoryId);
}

const ConfigMapOutpost* Map::GetOutpostForHexPos(HexPos position) const {
    return m_config->Parts().GetOutpostForHexPos(position);
}

void Map::UpdateTerritoryController(const POI& outpost) {
    KUtil::Assert(outpost.Type() == POI::POIType::Outpost, "not an outpost", 175, Source);
    const auto territoryId = GetTerritoryIdForHexPos(outpost.HexPos());
    KUtil::Assert(territoryId.has_value(), "outpost must have an associated territory", 177, Source);
    // An outpost without an owner clears the control of its territory.
    SetTerritoryController(*territoryId, outpost.GuildId());
}

// ---- combats ----

std::shared_ptr<const CombatReport> Map::TryGetCombatReport(const Guid& combatId) const {
    const auto* const report = m_cachedCombatReports.Find(combatId);
    return report ? *report : nullptr;
}

// ---- merging newer copies ----

void Map::Update(Map& newer) {
    if (this == &newer) return;
    KUtil::DebugCheck(newer.m_id == m_id, "Map Id mismatch.");
    // A copy without a record does not take ours away, and a record with the same ID is not
    // exchanged.
    if (newer.m_config && (!m_config || newer.m_config->ID != m_config->ID)) m_config = newer.m_config;
    UpdatePOIs(newer.m_pois);
    SetTier(newer.m_tier);
    m_territoryControllers = newer.m_territoryControllers;
}

void Map::UpdatePOIs(ObjectModel::ChildEntityDictionary<HexPos, POI>& newer) {
    // Without this, Empty points would be removed from the very dictionary that the loop walks.
    if (&newer == &m_pois) return;
    for (auto [key, poi] : newer) {
        const HexPos position = key;  // the key goes with the point
        POI* const held = TryGetPOI(position);
        // Tested before `held`, or an Empty copy would be merged into the point here instead of
        // removing it.
        if (poi.Type() == POI::POIType::Empty)
            m_pois.Remove(position);
        else if (held)
            held->Update(poi);
        else
            m_pois.Add(position, newer.Release(position));
    }
}

}  // namespace Korrin::Engine::Core
