// The rectangle of a UI object, placed against that of its parent: two anchors, given as parts of the parent's
// rectangle, and offsets in the canvas's units. The pivot is the object's origin: its position, and what it turns
// about.
#pragma once
#include <array>

#include "Platform/scene/Component.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Platform {

class UiRect final : public Component {
public:
    Vector2 AnchorMin() const { return m_anchorMin; }
    Vector2 AnchorMax() const { return m_anchorMax; }
    Vector2 Pivot() const { return m_pivot; }
    Vector2 AnchoredPosition() const { return m_anchoredPosition; }  // of the pivot, from its place between the anchors
    Vector2 SizeDelta() const { return m_sizeDelta; }                // what the size has beyond the anchors' distance
    Vector2 OffsetMin() const;                                       // lower left corner, from the lower left anchor
    Vector2 OffsetMax() const;                                       // upper right corner, from the upper right anchor

    // These leave the other properties as they are: so the rectangle moves or changes its size.
    void SetAnchorMin(Vector2 anchor);
    void SetAnchorMax(Vector2 anchor);
    void SetPivot(Vector2 pivot);
    void SetAnchoredPosition(Vector2 position);
    void SetSizeDelta(Vector2 delta);
    void SetOffsetMin(Vector2 offset);
    void SetOffsetMax(Vector2 offset);
    // Size with the current anchors.
    void SetWidth(float width);
    void SetHeight(float height);
    void SetSize(Vector2 size);
    // Covers the whole parent.
    void Stretch();

    // Relative to the pivot, so x and y are zero or negative in most cases.
    const Platform::Rect& Own() const;
    float Width() const { return Own().width; }
    float Height() const { return Own().height; }
    // From the lower left, clockwise. For what lies on a canvas over the screen, world units are the screen's pixels.
    std::array<Vector3, 4> WorldCorners() const;
    Platform::Rect ScreenBounds() const;  // the upright rectangle around its corners, in pixels
    bool ContainsScreenPoint(Vector2 screen) const;
    Vector2 ScreenToLocal(Vector2 screen) const;  // relative to the pivot; zero when it is edge-on

private:
    friend class Object;
    void Set(Vector2& property, Vector2 value);
    void MoveBy(Vector2 distance) { m_anchoredPosition += distance; }
    void WorkOut() const;  // m_own and the object's place, from the rectangle above
    Platform::Rect ParentRect() const;

    Vector2 m_anchorMin{0.5f, 0.5f}, m_anchorMax{0.5f, 0.5f};
    Vector2 m_pivot{0.5f, 0.5f};
    Vector2 m_anchoredPosition;
    Vector2 m_sizeDelta{100, 100};
    mutable Platform::Rect m_own;
};

}  // namespace Korrin::Platform
