// The map is shown in tiles of a few hexes each. The configuration says how many.
#pragma once
#include <compare>
#include <cstdint>

#include "Engine/Core/values/HexPos.h"

namespace Korrin::Client {

struct StateMapTileCoords {
    std::int32_t X = 0, Y = 0;

    auto operator<=>(const StateMapTileCoords&) const = default;
};

namespace StateMap {

// How many columns and rows a tile has: at least one of each, and never without end.
std::int32_t MapTileWidth();
std::int32_t MapTileHeight();

StateMapTileCoords HexPosToMapTileCoords(Engine::Core::HexPos position);
Engine::Core::HexPos MapTileCoordsToHexPos(StateMapTileCoords tile);  // its south-western corner, which may be no hex

}  // namespace StateMap
}  // namespace Korrin::Client
