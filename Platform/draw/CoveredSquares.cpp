#include "Platform/draw/CoveredSquares.h"

#include <algorithm>
#include <cmath>

namespace Korrin::Platform {

void CoveredSquares::Clear(Vector2 screen) {
    m_screen = screen;
    m_columns = static_cast<int>(std::ceil(screen.x / Side));
    m_rows = static_cast<int>(std::ceil(screen.y / Side));
    m_covered.assign(PlaceOf(m_rows, 0), false);
}

void CoveredSquares::Add(const Rect& pixels) {
    const auto squareOf = [](float pixel, int count, int otherwise) {
        return std::isfinite(pixel) ? static_cast<int>(std::clamp(pixel / Side, 0.0f, static_cast<float>(count)))
                                    : otherwise;
    };
    const int left = squareOf(pixels.Min().x, m_columns, 0), low = squareOf(pixels.Min().y, m_rows, 0);
    const int right = std::min(squareOf(pixels.Max().x, m_columns, m_columns) + 1, m_columns);
    const int high = std::min(squareOf(pixels.Max().y, m_rows, m_rows) + 1, m_rows);
    for (int row = low; row < high; ++row)
        for (int column = left; column < right; ++column) m_covered[PlaceOf(row, column)] = true;
}

std::vector<Rect> CoveredSquares::Areas() const {
    std::vector<Rect> areas;
    const Vector2 side{Side / m_screen.x, Side / m_screen.y};
    for (int row = 0; row < m_rows; ++row)
        for (int column = 0; column < m_columns; ++column) {
            const int first = column;
            while (column < m_columns && m_covered[PlaceOf(row, column)]) ++column;
            if (column > first)
                areas.push_back(Rect{static_cast<float>(first) * side.x, static_cast<float>(row) * side.y,
                                     static_cast<float>(column - first) * side.x, side.y});
        }
    return areas;
}

}  // namespace Korrin::Platform
