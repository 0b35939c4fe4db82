// Turns the fingers of a frame into events of the components they touch.
#pragma once
#include <map>
#include <vector>

#include "Platform/input/PointerHandlers.h"
#include "Platform/scene/Ref.h"

namespace Korrin::Platform {

class Component;
class Input;
class Object;
struct PointerEvent;
struct Touch;

class PointerEvents {
public:
    explicit PointerEvents(const Input& input) : m_input(input) {}

    void Deliver();  // once a frame

    // The foremost graphic at a point of the screen that takes touches; none where the world behind the UI is met.
    static Graphic* GraphicAt(Vector2 screen);

private:
    using Handlers = std::vector<Ref<Component>>;
    struct Pointer {
        Ref<Graphic> touched;
        Ref<Object> pressed, clicked, dragged;      // who gets the events of each kind; the last once it is known
        Handlers pressedHandlers, draggedHandlers;  // who was told of a beginning, and has to hear of its end
        bool dragging = false;
    };
    void Begin(const Touch& touch);
    static void Drag(const Touch& touch, Pointer& pointer);
    static void End(const Touch& touch, Pointer& pointer);
    static void EndPress(Pointer& pointer, const PointerEvent& event);

    const Input& m_input;
    std::map<int, Pointer> m_pointers;  // by finger
};

}  // namespace Korrin::Platform
