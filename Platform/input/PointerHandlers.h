// What a component implements to be touched. A finger meets the foremost graphic under it that takes touches; its
// events go to the nearest object at or above that graphic which has a handler of the kind, and there to all of them.
#pragma once
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Graphic;

struct PointerEvent {
    int finger = 0;
    Vector2 position;  // in pixels from the lower left
    Vector2 movement;  // since the last event of a drag
    Vector2 beganAt;
    Graphic* touched = nullptr;  // what the finger met when it went down
};

// The finger went down and up on the same object, without having dragged anything.
class PointerClickHandler {
public:
    virtual void OnPointerClick(const PointerEvent& pointer) = 0;

protected:
    ~PointerClickHandler() = default;
};

// Each press has its release, also when the handler has been switched off since: when the finger goes up, wherever it
// is by then, or as soon as it drags another object.
class PointerPressHandler {
public:
    virtual void OnPointerDown(const PointerEvent& pointer) = 0;
    virtual void OnPointerUp(const PointerEvent& pointer) = 0;

protected:
    ~PointerPressHandler() = default;
};

// The finger has moved by more than a tap would: from then on, in each frame in which it moves. Each beginning has its
// end, too. Unlike the others, a handler may leave a drag to the next one above: a slider in a list lets the list move.
class DragHandler {
public:
    virtual void OnDragMayBegin(const PointerEvent&) {}  // the finger went down, on it or on what lies below it
    virtual bool TakesDrag([[maybe_unused]] Vector2 way) const { return true; }  // so far
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent& pointer) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}

protected:
    ~DragHandler() = default;
};

}  // namespace Korrin::Platform
