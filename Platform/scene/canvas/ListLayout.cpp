/*
 * Places the children of a list one after another along its main axis and aligns or stretches them
 * across it. Arrange works on one axis at a time: it first lets the group fit its content, then
 * hands over to ArrangeAlong or ArrangeAcross, which set each child's place through Put.
 * ContentSize adds up lengths along the list but takes the largest size across it. LengthOf and
 * ShareOf turn a child's LayoutItem into a starting length and a claim on the free room.
 */
#include "Platform/scene/canvas/ListLayout.h"

#include <algorithm>

#include "Platform/scene/Object.h"
#include "Platform/scene/canvas/LayoutItem.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

namespace {
float ShareOf(const Object& child) {
    const auto* const item = child.Find<LayoutItem>();
    return item ? std::max(item->Share(), 0.0f) : 0;
}
// The part of the free room that lies before what is aligned.
float Before(ListAlignment alignment) {
    // Fill ends up at 0 like Start, because a child that fills leaves nothing free before it.
    return alignment == ListAlignment::Center ? 0.5f : alignment == ListAlignment::End ? 1 : 0;
}
}  // namespace

void ListLayout::Describe(Description<ListLayout>& is) {
    is.Field("direction", &ListLayout::m_direction);
    is.Field("padding", &ListLayout::m_padding);
    is.Field("spacing", &ListLayout::m_spacing);
    is.Field("alignment", &ListLayout::m_alignment);
    is.Field("across", &ListLayout::m_across);
    is.Field("fits", &ListLayout::m_fits);
    is.Field("fitsAcross", &ListLayout::m_fitsAcross);
}

// Who shares the free room begins with nothing, unless a LayoutItem says more.
float ListLayout::LengthOf(const Object& child) const {
    const auto* const item = child.Find<LayoutItem>();
    // A size of -1 with share 1 begins at 0, while a size of 40 with share 2 begins at 40 and
    // grows from there.
    const bool begins = item && item->Share() > 0 && (Main() == Axis::Horizontal ? item->Size().x : item->Size().y) < 0;
    return begins ? 0 : SizeOf(child, Main());
}

float ListLayout::ContentSize(Axis axis) const {
    const auto children = Arranged();
    float size = 0;
    for (const Object* child : children)
        size = axis == Main() ? size + LengthOf(*child) : std::max(size, SizeOf(*child, axis));
    // Three children have two gaps. An empty list must be left out, since size() is unsigned and 0
    // - 1 would wrap to a huge count.
    if (axis == Main() && !children.empty()) size += m_spacing * static_cast<float>(children.size() - 1);
    return size + m_padding.Along(axis);
}

void ListLayout::Arrange(Axis axis) {
    // Comes before the placing, because both ways below read the group's own size to find their
    // room.
    FitContent(axis);
    if (!Owner().Rect()) return;
    if (axis == Main())
        ArrangeAlong();
    else
        ArrangeAcross(axis);
}

void ListLayout::ArrangeAlong() {
    const Axis axis = Main();
    const Vector2 room = Owner().Rect()->Own().Size();
    // Below zero when the content is longer than the list. Shares then count it as nothing, but
    // Center and End still use it: at -20, Center starts 10 before the padding's edge.
    const float free = (axis == Axis::Horizontal ? room.x : room.y) - ContentSize(axis);
    const auto children = Arranged();
    float shares = 0;
    for (const Object* child : children) shares += ShareOf(*child);
    const float perShare = shares > 0 ? std::max(free, 0.0f) / shares : 0;
    // Shares use up the free room, so alignment has none left to place. With a room of 300 and
    // lengths of 60, 0 and 40, the free 200 go to shares 0, 1 and 2 as 0, 66.7 and 133.3.
    float place = m_padding.Before(axis) + (perShare > 0 ? 0 : free * Before(m_alignment));
    for (const Object* child : children) {
        const float size = LengthOf(*child) + ShareOf(*child) * perShare;
        Put(*child, axis, place, size);
        place += size + m_spacing;
    }
}

void ListLayout::ArrangeAcross(Axis axis) {
    const Vector2 own = Owner().Rect()->Own().Size();
    const float room = (axis == Axis::Horizontal ? own.x : own.y) - m_padding.Along(axis);
    for (const Object* child : Arranged()) {
        const float size = m_across == ListAlignment::Fill ? room : SizeOf(*child, axis);
        // A child of 20 in a room of 50 gets 15 before it when centred. With Fill the size equals
        // the room and the shift is zero.
        Put(*child, axis, m_padding.Before(axis) + (room - size) * Before(m_across), size);
    }
}

}  // namespace Korrin::Platform
