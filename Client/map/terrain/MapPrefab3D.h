// The land of a map, on the template Maps/NAME. It is cut into tiles, Maps/NAME_tiles/0000 and so on: column by column,
// each from the north to the south. Those near the view are made when they are first needed, and then switched on and
// off.
//
// Where something stands on the map, its trees and rocks make room.
#pragma once
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"
#include "Platform/scene/values/Rect.h"
#include "Platform/scene/world/LodGroup.h"
#include "Platform/scene/world/SpatialIndex.h"

namespace Korrin::Client {

class MapDynamicProp;

class MapPrefab3D : public Component {
public:
    static void Describe(Description<MapPrefab3D>& is);

    void Init(const std::string& mapPrefab);  // whose tiles to take

    // Shows the tiles that this part of the ground (x and z) touches, and those half a tile around it.
    void UpdateVisibility(const Platform::Rect& ground);
    void UpdateLODs(int level);  // 0: in all detail
    // Something has come to these hexes, or gone from them.
    void UpdateDynamicProps(std::span<const Rules::HexPos> changed);
    void DropInvisibleTiles();

    // ---- for looking at all of it ----
    void ShowAllTiles();
    void ShowAllDynamicProps();  // also where something stands
    void RebuildDynamicPropTree();

private:
    using TilePos = std::pair<std::int32_t, std::int32_t>;  // column and row, from the north-west
    struct Tile {
        Ref<Object> object;
        std::vector<Ref<Platform::LodGroup>> lodGroups;
        void UpdateLOD(int level) const;
    };

    std::int32_t ColumnAt(float x) const;  // the nearest one
    std::int32_t RowAt(float z) const;
    void ShowTile(TilePos position);
    std::string PathOf(TilePos position) const;
    void AddPropsToTree(const Object& below);

    Vector2 m_numTiles;        // columns and rows
    Vector2 m_tileSize{1, 1};  // to the east and to the north
    std::string m_mapPrefab;
    std::vector<std::string> m_paths;  // of the tiles that there are, sorted
    std::map<TilePos, Tile> m_tiles;
    Platform::SpatialIndex<Ref<MapDynamicProp>> m_propTree;
    int m_lodLevel = 0;
};

}  // namespace Korrin::Client
