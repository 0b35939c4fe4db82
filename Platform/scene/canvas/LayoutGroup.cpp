/*
 * Gives layout groups their means of sizing and placing children, and runs all groups when the
 * picture has changed. Layout::Arrange goes through them twice from the top of the tree down,
 * first for widths and then for heights, because a wrapped text or a grid needs its width before
 * its height is known. The scroll areas get their turn last.
 */
#include "Platform/scene/canvas/LayoutGroup.h"

#include <algorithm>

#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Graphic.h"
#include "Platform/scene/canvas/LayoutItem.h"
#include "Platform/scene/canvas/ScrollArea.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

namespace {
float Part(Vector2 v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }
// The other coordinate is kept, so that a pass along one axis leaves the result of the other
// alone.
Vector2 WithPart(Vector2 v, Axis axis, float part) {
    return axis == Axis::Horizontal ? Vector2{part, v.y} : Vector2{v.x, part};
}

int Depth(const Object& object) { return object.Parent() ? Depth(*object.Parent()) + 1 : 0; }
}  // namespace

void ReadField(const FieldValue& value, Padding& padding) {
    if (value.IsNumber()) {
        const auto all = static_cast<float>(value.Number());
        padding = {all, all, all, all};
    } else {
        const auto sides = value.Numbers(4);
        padding = {sides[0], sides[1], sides[2], sides[3]};
    }
}

std::vector<Object*> LayoutGroup::Arranged() const {
    std::vector<Object*> arranged;
    for (const auto& child : Owner().Children()) {
        if (!child->IsActive() || !child->Rect()) continue;
        const auto* const item = child->Find<LayoutItem>();
        if (!item || !item->IsIgnored()) arranged.push_back(child.get());
    }
    return arranged;
}

// The first with an answer decides: the item's size unless negative, a group that fits its
// content, a scroll area's fitted height, the graphic's preferred size, and at last the child's
// own rectangle. Each axis is asked by itself, so an item may fix the width and leave the height
// to a label. The child must have a rectangle, which Arranged() sees to.
float LayoutGroup::SizeOf(const Object& child, Axis axis) {
    if (const auto* item = child.Find<LayoutItem>(); item && Part(item->Size(), axis) >= 0)
        return Part(item->Size(), axis);
    if (const auto* group = child.Find<LayoutGroup>(); group && group->FitsContent(axis))
        return group->ContentSize(axis);
    if (const auto* area = child.Find<ScrollArea>(); area && axis == Axis::Vertical && area->FittedContent())
        return area->FittedHeight(SizeOf(area->FittedContent()->Owner(), axis));
    const float size = Part(child.Rect()->Own().Size(), axis);
    if (const auto* graphic = child.Find<Graphic>()) {
        // Widths are settled before heights, so a height may depend on the width.
        const float liked = Part(graphic->PreferredSize(axis == Axis::Vertical ? child.Rect()->Width() : 0), axis);
        if (liked >= 0) return liked;
    }
    return size;
}

void LayoutGroup::Put(const Object& child, Axis axis, float from, float size) {
    UiRect& rect = *child.Rect();
    const float edge = axis == Axis::Horizontal ? 0 : 1;  // the group's left or upper edge
    const float pivot = Part(rect.Pivot(), axis);
    // This is where the pivot goes, with y rising upwards: for pivot 0.5, from 10 and size 40 it
    // is 30 horizontally and -30 vertically, which puts the upper edge at -10.
    const float place = axis == Axis::Horizontal ? from + pivot * size : -from - (1 - pivot) * size;
    rect.SetAnchorMin(WithPart(rect.AnchorMin(), axis, edge));
    rect.SetAnchorMax(WithPart(rect.AnchorMax(), axis, edge));
    rect.SetSizeDelta(WithPart(rect.SizeDelta(), axis, size));
    rect.SetAnchoredPosition(WithPart(rect.AnchoredPosition(), axis, place));
}

void LayoutGroup::FitContent(Axis axis) {
    if (!FitsContent(axis) || !Owner().Rect()) return;
    if (axis == Axis::Horizontal)
        Owner().Rect()->SetWidth(ContentSize(axis));
    else
        Owner().Rect()->SetHeight(ContentSize(axis));
}

void Layout::Arrange(Stage& stage) {
    if (m_arranged == stage.PictureRevision()) return;
    std::vector<std::pair<int, LayoutGroup*>> groups;
    for (LayoutGroup* group : stage.Running<LayoutGroup>())
        if (group->IsAlive()) groups.emplace_back(Depth(group->Owner()), group);
    // Sorted by depth alone, so a group above sizes its children before they arrange their own;
    // groups of equal depth keep the stage's order.
    std::ranges::stable_sort(groups, {}, &std::pair<int, LayoutGroup*>::first);
    for (const auto& [depth, group] : groups) group->ArrangeHorizontally();
    for (const auto& [depth, group] : groups) group->ArrangeVertically();
    for (ScrollArea* area : stage.Running<ScrollArea>())
        if (area->IsAlive()) area->Hold();
    // Read anew, since moving rectangles can raise the revision itself; with the value from
    // before, the next call would arrange everything again.
    m_arranged = stage.PictureRevision();
}

}  // namespace Korrin::Platform
