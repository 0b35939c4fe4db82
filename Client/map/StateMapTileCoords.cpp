#include "Client/map/StateMapTileCoords.h"

#include <algorithm>

#include "Base/Numbers.h"
#include "Client/core/Core.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Client {

namespace {
constexpr std::int32_t LargestTile = 1000;  // a larger one would take for ever to be looked through
}

std::int32_t StateMap::MapTileWidth() { return std::clamp(Core::Config().Consts.MapTileWidth, 1, LargestTile); }
std::int32_t StateMap::MapTileHeight() { return std::clamp(Core::Config().Consts.MapTileHeight, 1, LargestTile); }

StateMapTileCoords StateMap::HexPosToMapTileCoords(Rules::HexPos position) {
    return {static_cast<std::int32_t>(FloorDivide(position.X, MapTileWidth())),
            static_cast<std::int32_t>(FloorDivide(position.Y, MapTileHeight()))};
}

Rules::HexPos StateMap::MapTileCoordsToHexPos(StateMapTileCoords tile) {
    return {ClampToInt32(std::int64_t{tile.X} * MapTileWidth()), ClampToInt32(std::int64_t{tile.Y} * MapTileHeight())};
}

}  // namespace Korrin::Client
