// What an object of a scene can do or show. A component is a class with a name, fields that a template fills, and steps
// that the frame calls:
//
//     class Blinker : public Component {
//     public:
//         static void Describe(Description<Blinker>& is) { is.Field("m_period", &Blinker::m_period); }
//         void OnFrame() override;
//     private:
//         float m_period = 1;
//     };
//     Registry::Add<Blinker>("Blinker");  // in the room's one function that registers its components
//
// Life of a component: constructed and its fields filled → OnWake, once, when its object is first active in the
// hierarchy → OnEnable, each time when it becomes both enabled and active in the hierarchy → OnStart, once, before its
// first frame step → frame steps → OnDisable → OnDestroy, at the end of the frame in which it was destroyed. One that
// never woke gets neither OnDisable nor OnDestroy. What a step throws is logged with the object's path, and the scene
// goes on.
//
// The constructor knows neither the object nor the fields' values: begin work in OnWake.
#pragma once
#include "Platform/scene/Description.h"
#include "Platform/scene/Ref.h"
#include "Platform/scene/Routine.h"

namespace Korrin::Platform {

class CanvasWalk;
class ComponentType;
class Object;

class Component : public Living {
public:
    // Within one kind of step, components of a lower number come first; those of the same number in the order in which
    // they were enabled. Hide it in your class: `static constexpr int Order = -100;`
    static constexpr int Order = 0;

    template <class T>
    static void Describe(Description<T>&) {}  // a type without fields of its own need not say so

    Object& Owner() const { return *m_owner; }
    const ComponentType& Type() const { return *m_type; }

    bool IsEnabled() const { return m_enabled; }  // its own flag
    void SetEnabled(bool enabled);
    bool IsRunning() const { return m_running; }  // enabled, and its object is active in the hierarchy

    // Gone for every Ref at once, taken apart at the end of the frame.
    void Destroy();

    // Runs its first step at once. It ends when the component is disabled or destroyed.
    RoutineId StartRoutine(Routine routine);
    void StopRoutine(RoutineId id);
    void StopAllRoutines();

    virtual void OnWake() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnFixedStep() {}  // in equal steps of time, any number a frame
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after all OnFrame, routines and value animations; before layout and drawing
    virtual void OnOverlay() {}    // after drawing: labels of the moment, see Renderer.h
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    // What it adds to the canvas it lies on: see Canvas.h.
    virtual void OnCanvas(CanvasWalk&) {}

protected:
    Component() = default;

private:
    friend class Object;
    friend class Lifecycle;
    friend class StepList;
    friend class TemplateLoading;
    Object* m_owner = nullptr;
    const ComponentType* m_type = nullptr;
    bool m_enabled = true;
    bool m_awake = false;
    bool m_running = false;
    bool m_started = false;
    bool m_hasRoutines = false;
    std::uint64_t m_turn = 0;  // when it was enabled, among all
};

}  // namespace Korrin::Platform
