/*
 * Places children in cells, row by row from the upper left, one axis at a time. The number of
 * columns is fixed or follows from the width of the rectangle, so that width has to be settled
 * before the vertical pass, which may then set the height to fit the rows.
 */
#include "Platform/scene/canvas/GridLayout.h"

#include <algorithm>

#include "Base/Numbers.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

void GridLayout::Describe(Description<GridLayout>& is) {
    is.Field("padding", &GridLayout::m_padding);
    is.Field("cell", &GridLayout::m_cell);
    is.Field("spacing", &GridLayout::m_spacing);
    is.Field("columns", &GridLayout::m_columns);
    is.Field("fits", &GridLayout::m_fits);
    is.Field("fillsLastRow", &GridLayout::m_fillsLastRow);
}

int GridLayout::Columns() const {
    if (m_columns > 0) return m_columns;
    const float room = Owner().Rect()->Width() - m_padding.Along(Axis::Horizontal);
    // A row has one gap fewer than cells, so a gap is added to the room: 320 with cells of 100 and
    // gaps of 10 gives 330 / 110 = 3. At least 1, because the callers divide by it.
    return std::max(ToInt32((room + m_spacing.x) / (m_cell.x + m_spacing.x)), 1);
}

float GridLayout::ContentSize(Axis axis) const {
    const int cells = static_cast<int>(Arranged().size()), columns = Columns();
    const bool across = axis == Axis::Horizontal;
    // Rows are rounded up: 7 cells in 3 columns take (7 + 2) / 3 = 3.
    const int count = across ? std::min(cells, columns) : (cells + columns - 1) / columns;
    const float cell = across ? m_cell.x : m_cell.y, gap = across ? m_spacing.x : m_spacing.y;
    return m_padding.Along(axis) + static_cast<float>(count) * cell + static_cast<float>(std::max(count - 1, 0)) * gap;
}

float GridLayout::WidthInLastRow(int cells, int columns) const {
    const int left = cells % columns;
    if (!m_fillsLastRow || left == 0) return m_cell.x;
    const float row = static_cast<float>(columns) * (m_cell.x + m_spacing.x);
    // With 3 columns, cells of 100, gaps of 10 and 2 cells left, this is 330 / 2 - 10 = 155; 155 +
    // 10 + 155 is the 320 of a full row.
    return row / static_cast<float>(left) - m_spacing.x;
}

void GridLayout::Arrange(Axis axis) {
    if (!Owner().Rect()) return;
    FitContent(axis);
    const int columns = Columns();
    const bool across = axis == Axis::Horizontal;
    const float cell = across ? m_cell.x : m_cell.y, gap = across ? m_spacing.x : m_spacing.y;
    const auto children = Arranged();
    // The row that is only partly filled. When the cells come out even, no index reaches it.
    const int cells = static_cast<int>(children.size()), lastRow = cells / columns;
    for (int index = 0; index < cells; ++index) {
        const int place = across ? index % columns : index / columns;
        const float size = across && index / columns == lastRow ? WidthInLastRow(cells, columns) : cell;
        Put(*children[static_cast<std::size_t>(index)], axis,
            m_padding.Before(axis) + static_cast<float>(place) * (size + gap), size);
    }
}

}  // namespace Korrin::Platform
