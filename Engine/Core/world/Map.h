// The hex map of a world: its kind, what stands on it, who controls its territories and the combats that run on it.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Base/DateTime.h"
#include "Base/Guid.h"
#include "Base/OrderedMap.h"
#include "Engine/Core/values/HexPos.h"
#include "ObjectModel/ChildEntityDictionary.h"
#include "ObjectModel/EmbeddedValues.h"

namespace Korrin::Engine::Core {

class Combat;
class POI;
struct CombatReport;
struct ConfigMap;
struct ConfigMapOutpost;

class Map final : public ObjectModel::EntityOf<Map> {
public:
    explicit Map(std::int64_t id, DateTime created = {}, std::int32_t tier = 1,
                 std::shared_ptr<const ConfigMap> config = nullptr);
    ~Map() override;

    std::int64_t Id() const { return m_id; }
    DateTime Created() const { return m_created; }
    std::string CreatedStr() const { return ToText(m_created); }  // "2024-05-06T07:08:09.0000000Z"
    // Null until it is set. Most operations on territories, and most rules, need it.
    const std::shared_ptr<const ConfigMap>& Config() const { return m_config; }
    void SetConfig(std::shared_ptr<const ConfigMap> config) { m_config = std::move(config); }
    std::int32_t Tier() const { return m_tier; }
    void SetTier(std::int32_t tier) { SetField(m_tier, tier); }

    // ---- points of interest, each under its own hex ----
    ObjectModel::ChildEntityDictionary<HexPos, POI>& POIs() { return m_pois; }
    const ObjectModel::ChildEntityDictionary<HexPos, POI>& POIs() const { return m_pois; }
    // Null when nothing stands there.
    POI* TryGetPOI(HexPos position);
    const POI* TryGetPOI(HexPos position) const;
    bool ContainsPOI(HexPos position) const { return m_pois.Contains(position); }
    // Ends the process when nothing stands there. `line` and `file` are what the text then names.
    POI& AssertGetPOI(HexPos position, std::string_view whyThisCannotFail, int line, std::string_view file);
    // Takes the place of what stands on its hex.
    POI& PutPOI(std::shared_ptr<POI> poi);

    // ---- territories ----
    // The guild that controls a territory, by the territory's id.
    ObjectModel::EmbeddedValueDictionary<std::int32_t, std::int64_t>& TerritoryControllers() {
        return m_territoryControllers;
    }
    const ObjectModel::EmbeddedValueDictionary<std::int32_t, std::int64_t>& TerritoryControllers() const {
        return m_territoryControllers;
    }
    std::optional<std::int32_t> GetTerritoryIdForHexPos(HexPos position) const;
    std::optional<std::int64_t> GetTerritoryController(std::optional<std::int32_t> territoryId) const;
    std::optional<std::int64_t> GetTerritoryControllerForHexPos(HexPos position) const;
    void SetTerritoryController(std::int32_t territoryId, std::optional<std::int64_t> guildId);
    // The outpost of the territory that holds the hex. Null when there is none.
    const ConfigMapOutpost* GetOutpostForHexPos(HexPos position) const;
    // Makes the owner of the outpost the controller of its territory. Ends the process for any other point.
    void UpdateTerritoryController(const POI& outpost);

    // ---- combats ----
    ObjectModel::ChildEntityDictionary<Guid, Combat>& ActiveCombats() { return m_activeCombats; }
    const ObjectModel::ChildEntityDictionary<Guid, Combat>& ActiveCombats() const { return m_activeCombats; }
    // The reports of finished combats. They are not stored, and whoever adds them removes the old ones.
    OrderedMap<Guid, std::shared_ptr<const CombatReport>>& CachedCombatReports() { return m_cachedCombatReports; }
    const OrderedMap<Guid, std::shared_ptr<const CombatReport>>& CachedCombatReports() const {
        return m_cachedCombatReports;
    }
    std::shared_ptr<const CombatReport> TryGetCombatReport(const Guid& combatId) const;  // null when absent

    // ---- merging newer copies ----
    // Takes over record, tier, territories and points. The newer copy's points are moved here; see UpdatePOIs.
    void Update(Map& newer);
    // Points that are here take the newer values, and an Empty one removes the point on its hex. Others leave `newer`
    // and come here themselves.
    void UpdatePOIs(ObjectModel::ChildEntityDictionary<HexPos, POI>& newer);

private:
    const std::int64_t m_id;
    const DateTime m_created;
    std::shared_ptr<const ConfigMap> m_config;
    std::int32_t m_tier;
    ObjectModel::ChildEntityDictionary<HexPos, POI> m_pois{this};
    ObjectModel::EmbeddedValueDictionary<std::int32_t, std::int64_t> m_territoryControllers{this};
    ObjectModel::ChildEntityDictionary<Guid, Combat> m_activeCombats{this};
    OrderedMap<Guid, std::shared_ptr<const CombatReport>> m_cachedCombatReports;
};

}  // namespace Korrin::Engine::Core
