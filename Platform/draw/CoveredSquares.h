// The parts of the screen in which something is drawn, in squares: whatever is done to all of that can leave out the
// rest.
#pragma once
#include <cstddef>
#include <vector>

#include "Platform/scene/values/Rect.h"

namespace Korrin::Platform {

class CoveredSquares {
public:
    void Clear(Vector2 screen);    // in pixels
    void Add(const Rect& pixels);  // also beyond the screen, and of what is no number: then all of it
    // Without overlap, in parts of the screen: from 0 to 1.
    std::vector<Rect> Areas() const;

private:
    static constexpr float Side = 16;  // in pixels
    std::size_t PlaceOf(int row, int column) const {
        return static_cast<std::size_t>(row) * static_cast<std::size_t>(m_columns) + static_cast<std::size_t>(column);
    }

    int m_columns = 0, m_rows = 0;
    Vector2 m_screen{1, 1};
    std::vector<bool> m_covered;  // row by row
};

}  // namespace Korrin::Platform
