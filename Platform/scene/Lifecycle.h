// Wakes, enables, steps and takes apart the components of a stage. For Platform/scene only: components are driven by it
// and never call it.
#pragma once
#include <memory>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "Platform/scene/Object.h"

namespace Korrin::Platform {

// The running components that have one kind of step, in the order of the steps. It may change while it runs: who is
// added is called the next time, who is removed is not called any more.
class StepList {
public:
    void Add(Component& component);
    void Remove(const Component& component);
    template <class Step>
    void Run(Step step) {
        TakeAdded();
        for (std::size_t i = 0; i < m_components.size(); ++i)
            if (Component* component = m_components[i].component; component && component->IsAlive()) step(*component);
    }

private:
    struct Place {
        int order;
        std::uint64_t turn;
        Component* component;  // null where one was removed
        bool operator<(const Place& other) const { return std::tie(order, turn) < std::tie(other.order, other.turn); }
    };
    static Place PlaceOf(const Component& component);
    void TakeAdded();

    std::vector<Place> m_components;  // sorted
    std::vector<Place> m_added;
    bool m_hasGaps = false;
};

class Lifecycle {
public:
    static Lifecycle& Current();

    // After anything that decides whether the object is active in the hierarchy: wakes and enables, or disables, what
    // is concerned at and below it.
    void ActivityChanged(Object& object);
    // After the component came to its object, or its own flag changed.
    void EnabledChanged(Component& component);

    void Destroy(Object& object);
    void Destroy(Component& component);
    void FinishDestroying();

    // OnStart of the new ones, which take part in the steps from then on.
    void StartNew();
    void Step(Phase phase);

    const std::vector<Component*>& RunningOf(const ComponentType& type) const;

private:
    using Callback = void (Component::*)();
    static void Call(Component& component, Callback callback, std::string_view name) noexcept;
    static void SetActivity(Object& object, bool active, std::vector<Component*>& concerned);
    void Wake(Component& component);
    void Enable(Component& component);
    void Start(Component& component);
    void Disable(Component& component);
    static void Retire(Object& object, std::vector<Component*>& components);
    void RemoveGone(Object& object);
    void TakeApart(const std::vector<Component*>& components);

    // Who was enabled, and has not started since. What becomes of it meanwhile changes nothing here: a map makes and
    // hides thousands at once.
    struct New {
        int order;
        std::uint64_t turn;
        Ref<Component> component;
    };

    StepList m_steps[PhaseCount];
    std::vector<New> m_new;
    std::unordered_map<const ComponentType*, std::vector<Component*>> m_running;  // by their turns
    std::uint64_t m_turns = 0;

    std::vector<std::unique_ptr<Object>> m_goneObjects;
    std::vector<Ref<Object>> m_withGoneComponents;
};

}  // namespace Korrin::Platform
