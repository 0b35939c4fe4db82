#include "Client/map/StateMapTileCoords.h"

#include <algorithm>

#include "Base/Numbers.h"
#include "Client/core/Core.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Client {

std::int32_t StateMap::MapTileWidth() { return std::max(Core::Config().Consts.MapTileWidth, 1); }
std::int32_t StateMap::MapTileHeight() { return std::max(Core::Config().Consts.MapTileHeight, 1); }

StateMapTileCoords StateMap::HexPosToMapTileCoords(Rules::HexPos position) {
    return {static_cast<std::int32_t>(FloorDivide(position.X, MapTileWidth())),
            static_cast<std::int32_t>(FloorDivide(position.Y, MapTileHeight()))};
}

Rules::HexPos StateMap::MapTileCoordsToHexPos(StateMapTileCoords tile) {
    return {ClampToInt32(std::int64_t{tile.X} * MapTileWidth()), ClampToInt32(std::int64_t{tile.Y} * MapTileHeight())};
}

}  // namespace Korrin::Client
