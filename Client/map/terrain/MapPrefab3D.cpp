#include "Client/map/terrain/MapPrefab3D.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "Base/Numbers.h"
#include "Base/Text.h"
#include "Client/core/Core.h"
#include "Client/map/Map3D.h"
#include "Client/map/terrain/MapDynamicProp.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Client {

using Platform::Among;
using Platform::GroundArea;
using Platform::LodGroup;
using Rules::HexPos;

namespace {

// Trees this near to a point make room for it.
GroundArea AreaOf(HexPos position) {
    constexpr float reach = Map3D::VISUAL_HEX_SIZE;
    const Vector3 place = Map3D::HexPosToWorldPos(position);
    return {place.x - reach, place.z - reach, place.x + reach, place.z + reach};
}

bool Meet(const GroundArea& a, const GroundArea& b) {
    return a.minX <= b.maxX && b.minX <= a.maxX && a.minZ <= b.maxZ && b.minZ <= a.maxZ;
}

// Whether something stands so near that the prop has to make room.
bool IsCovered(const MapDynamicProp& prop) {
    const GroundArea area = prop.Area();
    constexpr float reach = Map3D::VISUAL_HEX_SIZE;
    const auto hexAt = [](double x, double z) {
        return Map3D::WorldPosToHexPos({static_cast<float>(x), 0, static_cast<float>(z)});
    };
    const HexPos first = hexAt(area.minX - reach, area.minZ - reach),
                 last = hexAt(area.maxX + reach, area.maxZ + reach);
    const Rules::Map& map = Core::Map();
    for (std::int32_t x = first.X; x <= last.X; ++x)
        for (std::int32_t y = first.Y + ((x + first.Y) & 1); y <= last.Y; y += 2) {
            const Rules::POI* const poi = map.TryGetPOI({x, y});
            if (poi && poi->IsInteractable() && Meet(AreaOf({x, y}), area)) return true;
        }
    return false;
}

void MakeRoom(const Ref<MapDynamicProp>& prop) {
    if (prop) prop->Owner().SetActive(!IsCovered(*prop));
}

std::int32_t Nearest(float place, float count) {
    return std::clamp(ToInt32(std::floor(place)), 0, std::max(ToInt32(count) - 1, 0));
}

}  // namespace

void MapPrefab3D::Describe(Description<MapPrefab3D>& is) {
    is.Field("m_numTiles", &MapPrefab3D::m_numTiles);
    is.Field("m_tileSize", &MapPrefab3D::m_tileSize);
}

void MapPrefab3D::Init(const std::string& mapPrefab) {
    m_mapPrefab = mapPrefab;
    m_paths = Platform::Resources::List("Maps/" + mapPrefab + "_tiles");
}

// ---- tiles ----

// The grid lies around the middle of the world.
std::int32_t MapPrefab3D::ColumnAt(float x) const {
    return Nearest(x / m_tileSize.x + std::floor(m_numTiles.x / 2), m_numTiles.x);
}

std::int32_t MapPrefab3D::RowAt(float z) const {
    return std::max(ToInt32(m_numTiles.y) - 1, 0) -
           Nearest(z / m_tileSize.y + std::floor(m_numTiles.y / 2), m_numTiles.y);
}

std::string MapPrefab3D::PathOf(TilePos position) const {
    std::string index = NumberToText(position.first * ToInt32(m_numTiles.y) + position.second);
    if (index.size() < 4) index.insert(0, 4 - index.size(), '0');
    return "Maps/" + m_mapPrefab + "_tiles/" + index;
}

void MapPrefab3D::UpdateVisibility(const Platform::Rect& ground) {
    const Vector2 least = ground.Min() - m_tileSize / 2, most = ground.Max() + m_tileSize / 2;
    const TilePos first{ColumnAt(least.x), RowAt(most.y)}, last{ColumnAt(most.x), RowAt(least.y)};
    for (const auto& [position, tile] : m_tiles) {
        const auto& [column, row] = position;
        if (column < first.first || column > last.first || row < first.second || row > last.second)
            tile.object->SetActive(false);
    }
    for (std::int32_t row = first.second; row <= last.second; ++row)
        for (std::int32_t column = first.first; column <= last.first; ++column) ShowTile({column, row});
}

void MapPrefab3D::ShowTile(TilePos position) {
    if (const auto known = m_tiles.find(position); known != m_tiles.end()) {
        if (known->second.object->IsActive()) return;
        known->second.object->SetActive(true);
        return known->second.UpdateLOD(m_lodLevel);
    }
    const std::string path = PathOf(position);
    if (!std::ranges::binary_search(m_paths, path)) return;  // a map may have gaps
    Object* const made = Object::Create(Platform::Resources::LoadTemplate(path));
    if (!made) return;
    made->SetParent(&Owner());  // it stays where its template puts it in the world
    Tile& tile = m_tiles[position];
    tile.object = made;
    std::ranges::copy(made->FindAllBelow<LodGroup>(), std::back_inserter(tile.lodGroups));
    tile.UpdateLOD(m_lodLevel);
    AddPropsToTree(*made);
    for (MapDynamicProp* const prop : made->FindAllBelow<MapDynamicProp>()) MakeRoom(prop);
}

void MapPrefab3D::DropInvisibleTiles() {
    std::erase_if(m_tiles, [](const auto& entry) {
        Object& tile = *entry.second.object;
        if (tile.IsActive()) return false;
        tile.Destroy();
        return true;
    });
    RebuildDynamicPropTree();
}

// ---- levels of detail ----

void MapPrefab3D::Tile::UpdateLOD(int level) const {
    for (const Ref<LodGroup>& group : lodGroups)
        if (group) group->ForceLevel(level);
}

void MapPrefab3D::UpdateLODs(int level) {
    if (std::exchange(m_lodLevel, level) == level) return;
    for (const auto& [position, tile] : m_tiles)
        if (tile.object->IsActive()) tile.UpdateLOD(level);
}

// ---- what makes room ----

void MapPrefab3D::AddPropsToTree(const Object& below) {
    std::vector<std::pair<GroundArea, Ref<MapDynamicProp>>> props;
    for (MapDynamicProp* const prop : below.FindAllBelow<MapDynamicProp>(Among::All))
        props.emplace_back(prop->Area(), prop);
    m_propTree.Add(props);
}

void MapPrefab3D::UpdateDynamicProps(std::span<const HexPos> changed) {
    for (const HexPos position : changed)
        for (const Ref<MapDynamicProp>& prop : m_propTree.Search(AreaOf(position))) MakeRoom(prop);
}

// ---- for looking at all of it ----

void MapPrefab3D::ShowAllTiles() {
    for (std::int32_t row = 0; row < ToInt32(m_numTiles.y); ++row)
        for (std::int32_t column = 0; column < ToInt32(m_numTiles.x); ++column) ShowTile({column, row});
}

void MapPrefab3D::ShowAllDynamicProps() {
    for (MapDynamicProp* const prop : Owner().FindAllBelow<MapDynamicProp>(Among::All)) prop->Owner().SetActive(true);
}

void MapPrefab3D::RebuildDynamicPropTree() {
    m_propTree.Clear();
    AddPropsToTree(Owner());
}

}  // namespace Korrin::Client
