// A row or a column.
#pragma once
#include "Base/Enum.h"
#include "Platform/scene/canvas/LayoutGroup.h"

namespace Korrin::Platform {

KORRIN_ENUM(ListDirection, Right, Down)
KORRIN_ENUM(ListAlignment, Start, Center, End, Fill)

class ListLayout : public LayoutGroup {
public:
    static void Describe(Description<ListLayout>& is);

    float ContentSize(Axis axis) const override;
    // The two axes fit separately, so a column can take its height from its children and keep the
    // width it was given.
    bool FitsContent(Axis axis) const override { return axis == Main() ? m_fits : m_fitsAcross; }

protected:
    void Arrange(Axis axis) override;

private:
    Axis Main() const { return m_direction == ListDirection::Right ? Axis::Horizontal : Axis::Vertical; }
    // Length before the free room is shared out. ContentSize and ArrangeAlong both build on it, so
    // what is measured and what is placed agree.
    float LengthOf(const Object& child) const;
    void ArrangeAlong();
    void ArrangeAcross(Axis axis);

    ListDirection m_direction = ListDirection::Down;
    Padding m_padding;
    float m_spacing = 0;
    ListAlignment m_alignment =
        ListAlignment::Start;  // along the list; Fill is Start here, for LayoutItems share the room
    // By default children of a column become as wide as the room between its paddings.
    ListAlignment m_across = ListAlignment::Fill;
    bool m_fits = false;
    bool m_fitsAcross = false;
};

}  // namespace Korrin::Platform
