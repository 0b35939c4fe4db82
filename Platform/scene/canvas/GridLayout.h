// Cells of one size in rows from the upper left corner.
#pragma once
#include "Platform/scene/canvas/LayoutGroup.h"

namespace Korrin::Platform {

class GridLayout : public LayoutGroup {
public:
    static void Describe(Description<GridLayout>& is);

    float ContentSize(Axis axis) const override;
    bool FitsContent(Axis axis) const override { return axis == Axis::Vertical && m_fits; }

protected:
    void Arrange(Axis axis) override;

private:
    int Columns() const;
    float WidthInLastRow(int cells, int columns) const;

    Padding m_padding;
    Vector2 m_cell{100, 100};
    Vector2 m_spacing;
    int m_columns = 0;  // 0 = as many as fit
    bool m_fits = false;
    bool m_fillsLastRow = false;  // its cells share the width of a whole row
};

}  // namespace Korrin::Platform
