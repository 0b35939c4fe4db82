// The hexes of a map in the order in which its encoded data has one byte for each: row by row, with Y and then X
// growing.
#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <vector>

#include "Engine/Core/values/HexPos.h"

namespace Korrin::Engine::Core {

class MapHexes {
public:
    static constexpr std::size_t None = ~std::size_t{0};

    // A configuration comes from outside, and each hex takes room.
    static constexpr std::int32_t Largest = 1000;

    // A radius of 0 is one hex. Raises CoreError below 0 and above the largest.
    explicit MapHexes(std::int32_t radius);

    std::size_t Count() const { return m_rows.back(); }

    // The hex's place in the order. None when it does not lie on the map.
    std::size_t PlaceOf(HexPos hex) const {
        if (!hex.Valid() || hex.Y < -2 * m_radius || hex.Y > 2 * m_radius) return None;
        const std::int32_t end = LastX(hex.Y);
        if (hex.X < -end || hex.X > end) return None;
        return m_rows.begin()[hex.Y + 2 * m_radius] + static_cast<std::size_t>((hex.X + end) / 2);
    }

    template <class Visit>
    void ForEach(Visit visit) const {
        for (std::int32_t y = -2 * m_radius; y <= 2 * m_radius; ++y)
            for (std::int32_t end = LastX(y), x = -end; x <= end; x += 2) visit(HexPos(x, y));
    }

private:
    std::int32_t LastX(std::int32_t y) const;

    std::int32_t m_radius;
    std::vector<std::size_t> m_rows;  // the place of each row's first hex, and the end of the last one
};

inline std::int32_t MapHexes::LastX(std::int32_t y) const {
    const std::int32_t last = std::min(m_radius, 2 * m_radius - std::abs(y));
    return last - ((last ^ y) & 1);
}

}  // namespace Korrin::Engine::Core
