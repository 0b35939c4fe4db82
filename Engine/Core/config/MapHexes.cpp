/*
 * Works out the row starts once, so that the header's Count and PlaceOf need no walk over the map.
 */
#include "Engine/Core/config/MapHexes.h"

#include "Base/Text.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {

MapHexes::MapHexes(std::int32_t radius) : m_radius(radius) {
    if (radius < 0 || radius > Largest) throw CoreError("Invalid map radius: " + NumberToText(radius));
    std::size_t place = 0;
    for (std::int32_t y = -2 * radius; y <= 2 * radius; ++y) {
        m_rows.push_back(place);
        place += static_cast<std::size_t>(LastX(y) + 1);
    }
    // This closing entry is the total that Count returns: a radius of 0 gives the rows 0 and 1,
    // hence one hex.
    m_rows.push_back(place);
}

}  // namespace Korrin::Engine::Core
