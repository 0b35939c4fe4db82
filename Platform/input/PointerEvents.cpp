#include "Platform/input/PointerEvents.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "Base/Errors.h"
#include "Platform/input/Input.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/Graphic.h"

namespace Korrin::Platform {

namespace {

// A finger that rests is never quite still: a fortieth of the screen's height is 5 mm on a phone in landscape.
float DragThreshold() { return Stage::Current().ScreenSize().y / 40; }

template <class Handler>
Object* FindHandler(const Ref<Graphic>& touched) {
    for (Object* object = touched ? &touched->Owner() : nullptr; object; object = object->Parent())
        if (object->Find<Handler>()) return object;
    return nullptr;
}

template <class Handler>
std::vector<Ref<Component>> HandlersOn(const Ref<Object>& object) {
    std::vector<Ref<Component>> handlers;
    if (object)
        for (const auto& component : object->Components())
            if (component->IsRunning() && dynamic_cast<Handler*>(component.get()))
                handlers.emplace_back(component.get());
    return handlers;
}

// The nearest one that takes a drag this way.
Object* FindDragged(const Ref<Graphic>& touched, Vector2 way) {
    for (Object* object = touched ? &touched->Owner() : nullptr; object; object = object->Parent())
        for (const Ref<Component>& handler : HandlersOn<DragHandler>(object))
            if (dynamic_cast<const DragHandler&>(*handler).TakesDrag(way)) return object;
    return nullptr;
}

template <class Handler>
void Send(const std::vector<Ref<Component>>& handlers, void (Handler::*event)(const PointerEvent&),
          const PointerEvent& pointer) {
    for (const Ref<Component>& handler : handlers)
        if (Component* const target = handler.Get())
            Guarded([&] { return target->Owner().Path() + " pointer event"; },
                    [&] { (dynamic_cast<Handler&>(*target).*event)(pointer); });
}

PointerEvent EventOf(const Touch& touch, const Ref<Graphic>& touched) {
    return {touch.finger, touch.position, touch.movement, touch.beganAt, touched.Get()};
}

}  // namespace

Graphic* PointerEvents::GraphicAt(Vector2 screen) {
    std::vector<Canvas*> canvases;
    for (Canvas* canvas : Stage::Current().Running<Canvas>())
        if (canvas->IsAlive() && canvas->IsTop()) canvases.push_back(canvas);
    std::ranges::stable_sort(canvases, {}, &Canvas::Layer);
    for (Canvas* canvas : canvases | std::views::reverse)
        for (const CanvasItem& item : canvas->Items() | std::views::reverse)
            if (item.graphic->TakesTouches() && !item.isDeaf && item.clip.Contains(screen) &&
                item.graphic->IsTouchedAt(screen))
                return item.graphic;
    return nullptr;
}

void PointerEvents::Deliver() {
    for (const Touch& touch : m_input.Touches()) {
        if (touch.began) Begin(touch);
        const auto known = m_pointers.find(touch.finger);
        if (known == m_pointers.end()) continue;
        Drag(touch, known->second);
        if (!touch.ended) continue;
        End(touch, known->second);
        m_pointers.erase(known);
    }
}

void PointerEvents::Begin(const Touch& touch) {
    Pointer& pointer = m_pointers[touch.finger] = {};
    pointer.touched = GraphicAt(touch.beganAt);
    pointer.pressed = FindHandler<PointerPressHandler>(pointer.touched);
    pointer.clicked = FindHandler<PointerClickHandler>(pointer.touched);
    PointerEvent event = EventOf(touch, pointer.touched);
    event.position = touch.beganAt;
    for (Object* object = FindHandler<DragHandler>(pointer.touched); object; object = object->Parent())
        Send(HandlersOn<DragHandler>(object), &DragHandler::OnDragMayBegin, event);
    pointer.pressedHandlers = HandlersOn<PointerPressHandler>(pointer.pressed);
    Send(pointer.pressedHandlers, &PointerPressHandler::OnPointerDown, event);
}

void PointerEvents::EndPress(Pointer& pointer, const PointerEvent& event) {
    Send(std::exchange(pointer.pressedHandlers, {}), &PointerPressHandler::OnPointerUp, event);
}

void PointerEvents::Drag(const Touch& touch, Pointer& pointer) {
    if (touch.movement == Vector2()) return;
    const PointerEvent event = EventOf(touch, pointer.touched);
    if (!pointer.dragging) {
        const Vector2 way = touch.position - touch.beganAt;
        if (way.Length() < DragThreshold()) return;
        pointer.dragged = FindDragged(pointer.touched, way);
        if (!pointer.dragged) return;
        pointer.dragging = true;
        if (pointer.pressed != pointer.dragged) EndPress(pointer, event);
        pointer.draggedHandlers = HandlersOn<DragHandler>(pointer.dragged);
        Send(pointer.draggedHandlers, &DragHandler::OnBeginDrag, event);
    }
    Send(HandlersOn<DragHandler>(pointer.dragged), &DragHandler::OnDrag, event);
}

void PointerEvents::End(const Touch& touch, Pointer& pointer) {
    const PointerEvent event = EventOf(touch, pointer.touched);
    EndPress(pointer, event);
    Send(pointer.draggedHandlers, &DragHandler::OnEndDrag, event);
    if (pointer.dragging || touch.cancelled) return;
    if (pointer.clicked && FindHandler<PointerClickHandler>(GraphicAt(touch.position)) == pointer.clicked.Get())
        Send(HandlersOn<PointerClickHandler>(pointer.clicked), &PointerClickHandler::OnPointerClick, event);
}

}  // namespace Korrin::Platform
