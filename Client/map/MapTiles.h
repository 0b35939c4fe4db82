// What stands on the map, shown in tiles of a few hexes. A tile is made when it first comes into view, and then only
// switched on and off: what changes in it meanwhile waits until it is seen again. From far above only the markers are
// kept right, and the things themselves wait.
//
// Everything that waits is a position. Whoever takes one out reads the game's map there, so nothing old is ever shown.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "Client/core/Names.h"
#include "Client/map/StateMapTileCoords.h"

namespace Korrin::Client {

class HexGrid3D;
class MapGrid;
class POI3D;

class MapTiles : public Component {
public:
    static void Describe(Description<MapTiles>& is);

    // The point there has come, changed or gone.
    void PointChanged(Rules::HexPos position);
    // Likewise all that are shown of this player; without one, all of them.
    void OwnerChanged(std::optional<std::int64_t> playerId);
    // Shows the tiles between these hexes, and as much of what waits as there is time for. Once a frame.
    void Update(Rules::HexPos southWest, Rules::HexPos northEast, bool inMinimapMode);
    void ShowAllThatWaits(bool inMinimapMode);  // however long it takes: for the first picture

    POI3D* Find(Rules::HexPos position) const;  // none when nothing stands there, or nobody has seen it yet
    void ForceLOD(int level);                   // on all that is shown, and on what comes
    // Drops the tiles that are out of view, but for that of the point whose menu is open.
    void GarbageCollect(Rules::HexPos selected);

    void OnWake() override;

private:
    struct Tile {
        bool isVisible = false;
        std::unordered_map<Rules::HexPos, Ref<POI3D>> pois;
        std::unordered_set<Rules::HexPos> updated;   // while it was out of view
        std::unordered_set<Rules::HexPos> deferred;  // the marker is right already
        Ref<HexGrid3D> grid;
        bool isGridStale = true;
        Ref<Object> poisRoot, markersRoot;
    };

    Tile* FindTile(Rules::HexPos position);
    void AddTile(StateMapTileCoords coords);
    void SetVisible(Tile& tile, bool visible, bool inMinimapMode);
    void Queue(std::unordered_set<Rules::HexPos>& waiting);
    void WorkOffQueue(bool inMinimapMode, double seconds);
    void Show(Rules::HexPos position, bool inMinimapMode);
    POI3D& FindOrTake(Tile& tile, const Rules::POI& poi);
    void Remove(Tile& tile, Rules::HexPos position);
    static void RebuildGrid(StateMapTileCoords coords, Tile& tile);

    Ref<Object> m_poisRoot, m_poisMiniRoot;
    std::shared_ptr<const Template> m_poiPrefab, m_poiMiniPrefab;

    Ref<MapGrid> m_grid;
    std::map<StateMapTileCoords, Tile> m_mapTiles;
    std::vector<Rules::HexPos> m_poiQueue;  // in no order; one may be in it twice
    int m_lodLevel = 0;
};

}  // namespace Korrin::Client
