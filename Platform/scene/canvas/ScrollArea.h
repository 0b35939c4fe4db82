// A window onto a larger rectangle below it, which a finger moves.
#pragma once
#include <algorithm>
#include <optional>

#include "Platform/input/PointerHandlers.h"
#include "Platform/scene/Component.h"
#include "Platform/scene/Object.h"

namespace Korrin::Platform {

class UiRect;

class ScrollArea : public Component, public DragHandler {
public:
    using Listed = ScrollArea;
    static void Describe(Description<ScrollArea>& is);

    // Where the content stands: 1 = its top or right end is seen, 0 = its bottom or left end. Whatever fits entirely
    // stands at its top left, and answers 1 and 0.
    float VerticalPosition() const;
    float HorizontalPosition() const;
    void SetVerticalPosition(float position);
    void SetHorizontalPosition(float position);
    void Hold();  // within its ends: the content has another size

    // In a layout group it is as high as its content, between these two. Without them it keeps the size it has.
    const UiRect* FittedContent() const { return m_mostHeight > 0 ? m_content.Get() : nullptr; }
    float FittedHeight(float contentHeight) const { return std::clamp(contentHeight, m_leastHeight, m_mostHeight); }

    void OnLateFrame() override;
    void OnDisable() override { m_speed = {}; }
    void OnDragMayBegin(const PointerEvent&) override { m_speed = {}; }
    bool TakesDrag(Vector2 way) const override;
    void OnBeginDrag(const PointerEvent& pointer) override;
    void OnDrag(const PointerEvent& pointer) override;
    void OnEndDrag(const PointerEvent& pointer) override;

private:
    Vector2 Room() const;    // by how much the content is larger, or zero
    Vector2 Offset() const;  // of the content's upper left corner from the window's: left and up
    void SetOffset(Vector2 offset);
    void ShowWhereMoreIs() const;

    Ref<UiRect> m_content;
    float m_leastHeight = 0, m_mostHeight = 0;
    bool m_horizontal = false;
    bool m_vertical = true;
    Ref<Object> m_moreAbove, m_moreBelow;  // are shown while the content goes on there

    std::optional<int> m_finger;  // that drags it; others don't, meanwhile
    Vector2 m_moved;              // by it, in this frame
    Vector2 m_speed;              // in the canvas's units a second
};

}  // namespace Korrin::Platform
