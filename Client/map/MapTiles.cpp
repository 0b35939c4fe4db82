#include "Client/map/MapTiles.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "Base/Errors.h"
#include "Client/core/Core.h"
#include "Client/map/HexGrid3D.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapGrid.h"
#include "Client/map/POI3D.h"
#include "Client/map/POIMini3D.h"
#include "Client/map/Pooled.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/values/Random.h"

namespace Korrin::Client {

using Rules::HexPos;

namespace {

constexpr double MAX_POI_UPDATE_TIME = 1 / 30.0;  // of a frame, in seconds

// None when there is nothing to see.
const Rules::POI* FindPOI(HexPos position) {
    const Rules::POI* const poi = Core::Map().TryGetPOI(position);
    return poi && poi->IsInteractable() ? poi : nullptr;
}

bool IsFree(HexPos position) {
    const Rules::POI* const poi = Core::Map().TryGetPOI(position);
    using enum Rules::POI::POIType;
    return (!poi || poi->Type() == Destroyed || poi->Type() == Empty) &&
           Rules::MapOps::IsHexPosInMap(Core::Map(), position);
}

template <class Use>
void ForEachHex(StateMapTileCoords tile, Use use) {
    const HexPos first = StateMap::MapTileCoordsToHexPos(tile);
    for (std::int32_t x = 0; x < StateMap::MapTileWidth(); ++x)
        for (std::int32_t y = (first.X + first.Y + x) & 1; y < StateMap::MapTileHeight(); y += 2)
            use(first + HexPos(x, y));
}

}  // namespace

void MapTiles::Describe(Description<MapTiles>& is) {
    is.Field("m_poisRoot", &MapTiles::m_poisRoot);
    is.Field("m_poisMiniRoot", &MapTiles::m_poisMiniRoot);
    is.Field("m_poiPrefab", &MapTiles::m_poiPrefab);
    is.Field("m_poiMiniPrefab", &MapTiles::m_poiMiniPrefab);
}

void MapTiles::OnWake() { m_grid = Owner().Find<MapGrid>(); }

// ---- what has changed ----

void MapTiles::PointChanged(HexPos position) {
    Tile* const tile = FindTile(position);
    if (!tile) return;  // the point is shown with the rest of its tile
    const bool isThere = FindPOI(position);
    if (!isThere || !tile->pois.contains(position)) tile->isGridStale = true;
    if (isThere)
        m_poiQueue.push_back(position);
    else
        Remove(*tile, position);
}

void MapTiles::OwnerChanged(std::optional<std::int64_t> playerId) {
    for (const auto& [coords, tile] : m_mapTiles)
        for (const auto& [position, poi] : tile.pois)
            if (!playerId || poi->POI()->PlayerId() == playerId) m_poiQueue.push_back(position);
}

// ---- tiles ----

void MapTiles::Update(HexPos southWest, HexPos northEast, bool inMinimapMode) {
    // Beyond the map there is nothing to make tiles for, however far one sees.
    const std::int32_t radius = Core::Map().Config()->Radius;
    const auto first =
        StateMap::HexPosToMapTileCoords({std::max(southWest.X, -radius), std::max(southWest.Y, -2 * radius)});
    const auto last =
        StateMap::HexPosToMapTileCoords({std::min(northEast.X, radius), std::min(northEast.Y, 2 * radius)});
    for (std::int32_t y = first.Y; y <= last.Y; ++y)
        for (std::int32_t x = first.X; x <= last.X; ++x)
            if (!m_mapTiles.contains({x, y})) AddTile({x, y});

    for (auto& [coords, tile] : m_mapTiles) {
        const bool isVisible = coords.X >= first.X && coords.X <= last.X && coords.Y >= first.Y && coords.Y <= last.Y;
        SetVisible(tile, isVisible, inMinimapMode);
    }
    WorkOffQueue(inMinimapMode, MAX_POI_UPDATE_TIME);
    for (auto& [coords, tile] : m_mapTiles)
        if (std::exchange(tile.isGridStale, false)) RebuildGrid(coords, tile);
}

void MapTiles::ShowAllThatWaits(bool inMinimapMode) {
    WorkOffQueue(inMinimapMode, std::numeric_limits<double>::infinity());
}

MapTiles::Tile* MapTiles::FindTile(HexPos position) {
    const auto found = m_mapTiles.find(StateMap::HexPosToMapTileCoords(position));
    return found == m_mapTiles.end() ? nullptr : &found->second;
}

void MapTiles::AddTile(StateMapTileCoords coords) {
    Tile& tile = m_mapTiles[coords];
    tile.grid = m_grid->Create();
    tile.poisRoot = Object::Create("POIs", m_poisRoot.Get());
    tile.markersRoot = Object::Create("POIs_Mini", m_poisMiniRoot.Get());
    ForEachHex(coords, [&](HexPos position) {
        if (FindPOI(position)) m_poiQueue.push_back(position);
    });
}

void MapTiles::SetVisible(Tile& tile, bool visible, bool inMinimapMode) {
    if (visible && !tile.isVisible) Queue(tile.updated);
    if (visible && !inMinimapMode) Queue(tile.deferred);
    tile.isVisible = visible;
    tile.poisRoot->SetActive(visible && !inMinimapMode);
    tile.markersRoot->SetActive(visible && inMinimapMode);
    if (tile.grid) tile.grid->Owner().SetActive(visible);
}

void MapTiles::RebuildGrid(StateMapTileCoords coords, Tile& tile) {
    std::vector<Vector3> positions;
    ForEachHex(coords, [&](HexPos position) {
        if (IsFree(position)) positions.push_back(Map3D::HexPosToWorldPos(position));
    });
    if (tile.grid) tile.grid->CreateMesh(positions);
}

void MapTiles::GarbageCollect(HexPos selected) {
    const auto kept = StateMap::HexPosToMapTileCoords(selected);
    for (auto entry = m_mapTiles.begin(); entry != m_mapTiles.end();) {
        Tile& tile = entry->second;
        if (tile.isVisible || (selected != HexPos::Bad && entry->first == kept)) {
            ++entry;
            continue;
        }
        while (!tile.pois.empty()) Remove(tile, tile.pois.begin()->first);
        if (tile.grid) tile.grid->Owner().Destroy();
        tile.poisRoot->Destroy();
        tile.markersRoot->Destroy();
        entry = m_mapTiles.erase(entry);
    }
}

// ---- points ----

void MapTiles::Queue(std::unordered_set<HexPos>& waiting) {
    m_poiQueue.insert(m_poiQueue.end(), waiting.begin(), waiting.end());
    waiting.clear();
}

// Those that don't fit into this frame wait for the next. Drawing lots spreads what is there already over the view.
void MapTiles::WorkOffQueue(bool inMinimapMode, double seconds) {
    const Platform::FrameTime& time = Platform::Stage::Current().Time();
    const double start = time.RealTime();
    while (!m_poiQueue.empty() && time.RealTime() - start < seconds) {
        const auto any = Platform::Random::Below(static_cast<std::int32_t>(m_poiQueue.size()));
        std::swap(m_poiQueue[static_cast<std::size_t>(any)], m_poiQueue.back());
        const HexPos position = m_poiQueue.back();
        m_poiQueue.pop_back();
        if (Guarded("The point at " + ToText(position), [&] { Show(position, inMinimapMode); })) continue;
        if (Tile* const tile = FindTile(position)) Remove(*tile, position);
    }
}

void MapTiles::Show(HexPos position, bool inMinimapMode) {
    Tile* const tile = FindTile(position);
    const Rules::POI* const poi = FindPOI(position);
    if (!tile || !poi) return;
    if (!tile->isVisible) {
        tile->updated.insert(position);
        return;
    }
    POI3D& shown = FindOrTake(*tile, *poi);
    if (inMinimapMode)
        tile->deferred.insert(position);
    else
        shown.UpdatePOI(ObjectModel::Share(*poi), m_lodLevel);
    shown.Marker()->UpdatePOI(*poi);
}

POI3D& MapTiles::FindOrTake(Tile& tile, const Rules::POI& poi) {
    Ref<POI3D>& shown = tile.pois[poi.HexPos()];
    if (shown) return *shown;
    shown = Pooled::Take<POI3D>(m_poiPrefab, *tile.poisRoot);
    const Ref<POIMini3D> marker = Pooled::Take<POIMini3D>(m_poiMiniPrefab, *tile.markersRoot);
    const Vector3 place = Map3D::HexPosToWorldPos(poi.HexPos());
    shown->Owner().SetPosition(place);
    marker->Owner().SetPosition(place);
    shown->Init(ObjectModel::Share(poi), *marker);
    return *shown;
}

void MapTiles::Remove(Tile& tile, HexPos position) {
    tile.updated.erase(position);
    tile.deferred.erase(position);
    const auto found = tile.pois.find(position);
    if (found == tile.pois.end()) return;
    if (POI3D* const shown = found->second.Get()) {
        POIMini3D* const marker = shown->Marker();
        Pooled::GiveBack(&shown->Owner());
        if (marker) Pooled::GiveBack(&marker->Owner());
    }
    tile.pois.erase(found);
}

POI3D* MapTiles::Find(HexPos position) const {
    const auto tile = m_mapTiles.find(StateMap::HexPosToMapTileCoords(position));
    if (tile == m_mapTiles.end()) return nullptr;
    const auto found = tile->second.pois.find(position);
    return found == tile->second.pois.end() ? nullptr : found->second.Get();
}

void MapTiles::ForceLOD(int level) {
    if (std::exchange(m_lodLevel, level) == level) return;
    for (const auto& [coords, tile] : m_mapTiles)
        for (const auto& [position, poi] : tile.pois) poi->ForceLOD(level);
}

}  // namespace Korrin::Client
