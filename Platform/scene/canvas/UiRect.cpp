/*
 * Works out a rectangle from its parent's rectangle, its anchors, pivot, position and size delta.
 * The setters change these properties and report a changed place to the object. Own has the object
 * bring its place up to date first, and WorkOut then supplies both m_own and the local position.
 * The functions for the screen build on Own and the object's world matrix, in one direction for
 * corners and in the other for touches.
 */
#include "Platform/scene/canvas/UiRect.h"

#include <algorithm>

#include "Platform/scene/Object.h"

namespace Korrin::Platform {

void UiRect::Set(Vector2& property, Vector2 value) {
    // Setting an equal value costs nothing further, so layouts may set the same places again and
    // again.
    if (property == value) return;
    property = value;
    Owner().PlaceChanged();
}

void UiRect::SetAnchorMin(Vector2 anchor) { Set(m_anchorMin, anchor); }
void UiRect::SetAnchorMax(Vector2 anchor) { Set(m_anchorMax, anchor); }
void UiRect::SetPivot(Vector2 pivot) { Set(m_pivot, pivot); }
void UiRect::SetAnchoredPosition(Vector2 position) { Set(m_anchoredPosition, position); }
void UiRect::SetSizeDelta(Vector2 delta) { Set(m_sizeDelta, delta); }

Vector2 UiRect::OffsetMin() const { return m_anchoredPosition - m_sizeDelta * m_pivot; }
Vector2 UiRect::OffsetMax() const { return OffsetMin() + m_sizeDelta; }

void UiRect::SetOffsetMin(Vector2 offset) {
    const Vector2 grown = OffsetMin() - offset;
    SetSizeDelta(m_sizeDelta + grown);
    // Uses the size delta just changed, so the order matters. For a stretched rectangle with a
    // centred pivot, a lower left offset of 10 makes the delta -10 and the position 10 - 5 = 5;
    // the upper right offset stays 0.
    SetAnchoredPosition(offset + m_sizeDelta * m_pivot);
}

void UiRect::SetOffsetMax(Vector2 offset) {
    // Read before the size changes, since OffsetMin depends on the size delta.
    const Vector2 min = OffsetMin();
    SetSizeDelta(offset - min);
    SetAnchoredPosition(min + m_sizeDelta * m_pivot);
}

void UiRect::SetWidth(float width) {
    // The anchors' distance already supplies part of the width: in a parent of 400 with anchors at
    // 0 and 1, a width of 100 needs a delta of -300.
    SetSizeDelta({width - ParentRect().width * (m_anchorMax.x - m_anchorMin.x), m_sizeDelta.y});
}

void UiRect::SetHeight(float height) {
    SetSizeDelta({m_sizeDelta.x, height - ParentRect().height * (m_anchorMax.y - m_anchorMin.y)});
}

void UiRect::SetSize(Vector2 size) {
    SetWidth(size.x);
    SetHeight(size.y);
}

void UiRect::Stretch() {
    SetAnchorMin({0, 0});
    SetAnchorMax({1, 1});
    SetAnchoredPosition({});
    SetSizeDelta({});
}

Rect UiRect::ParentRect() const {
    const Object* const parent = Owner().Parent();
    return parent && parent->Rect() ? parent->Rect()->Own() : Platform::Rect();
}

void UiRect::WorkOut() const {
    const Platform::Rect parent = ParentRect();
    const Vector2 anchorMin = parent.Min() + m_anchorMin * parent.Size();
    const Vector2 anchorMax = parent.Min() + m_anchorMax * parent.Size();
    const Vector2 size = anchorMax - anchorMin + m_sizeDelta;
    // In a parent from -500 to 500, anchors at 0 and 1, a delta of -20 and a centred pivot give a
    // width of 980, a left edge of -490 and the position 0.
    m_own = {-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
    const Vector2 position = anchorMin + (anchorMax - anchorMin) * m_pivot + m_anchoredPosition;
    // Depth is no part of the layout and is kept.
    Owner().m_localPosition = Vector3(position, Owner().m_localPosition.z);
}

const Rect& UiRect::Own() const {
    // m_own may be out of date until this call, so other code should read the rectangle through
    // Own.
    Owner().WorkOutPlace();
    return m_own;
}

std::array<Vector3, 4> UiRect::WorldCorners() const {
    const Vector2 min = Own().Min(), max = Own().Max();
    const Object& object = Owner();
    return {object.ToWorld(Vector3(min)), object.ToWorld({min.x, max.y}), object.ToWorld(Vector3(max)),
            object.ToWorld({max.x, min.y})};
}

Rect UiRect::ScreenBounds() const {
    const auto corners = WorldCorners();
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vector3::x);
    const auto [low, high] = std::ranges::minmax(corners, {}, &Vector3::y);
    return Platform::Rect::Between({left.x, low.y}, {right.x, high.y});
}

// Undoes the plane part of the placement; what is turned out of the plane is judged by its shadow on it.
Vector2 UiRect::ScreenToLocal(Vector2 screen) const {
    const Matrix4& place = Owner().LocalToWorld();
    const float a = place.m[0][0], b = place.m[1][0], c = place.m[0][1], d = place.m[1][1];
    const float area = a * d - b * c;
    // Without an area the plane part has no inverse, and the division below would be by zero.
    if (area == 0) return {};
    const Vector2 p = screen - place.Position().XY();
    // Inverse of the 2x2 part. Scaled by 2 and turned by 90 degrees, a, b, c, d are 0, -2, 2, 0
    // and the area is 4; a point 40 above the pivot becomes (80 / 4, 0) = (20, 0).
    return {(p.x * d - p.y * b) / area, (p.y * a - p.x * c) / area};
}

bool UiRect::ContainsScreenPoint(Vector2 screen) const {
    const Matrix4& place = Owner().LocalToWorld();
    // ScreenToLocal answers zero here, which is the pivot and often lies inside the rectangle, so
    // this has to be ruled out first.
    if (place.m[0][0] * place.m[1][1] == place.m[1][0] * place.m[0][1]) return false;  // edge-on, or scaled to nothing
    return Own().Contains(ScreenToLocal(screen));
}

}  // namespace Korrin::Platform
