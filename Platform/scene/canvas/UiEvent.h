// An event of a component to which templates and code may listen: "OnClick": ["#.GenericPopup.CloseClicked"].
//
// A listener of a template names an operation that the component's Describe lists; one that takes no argument suits
// every event. Listeners are called in order, each guarded by itself, until their component is destroyed.
#pragma once
#include <functional>
#include <variant>
#include <vector>

#include "Platform/scene/Component.h"
#include "Platform/scene/Object.h"

namespace Korrin::Platform {

class UiEventBase {
public:
    // Those that templates have bound and that are still there, in order.
    std::vector<Component*> Targets() const;
    bool Empty() const { return m_bound.empty() && m_added.empty(); }
    void RemoveAll();

protected:
    struct Bound {
        Ref<Component> target;
        const OperationInfo* operation;
    };
    void RaiseWith(const EventArgument& argument) const;

    std::vector<Bound> m_bound;
    std::vector<std::function<void(const EventArgument&)>> m_added;

    friend void ReadField(const FieldValue& value, UiEventBase& event);
};

// T is the type of the event's argument: void, bool, float or std::string.
template <class T = void>
class UiEvent : public UiEventBase {
public:
    void Add(std::function<void(T)> listener) {
        m_added.push_back(
            [listener = std::move(listener)](const EventArgument& value) { listener(std::get<T>(value)); });
    }
    void Raise(T value) const { RaiseWith(value); }
};
template <>
class UiEvent<void> : public UiEventBase {
public:
    void Add(std::function<void()> listener) {
        m_added.push_back([listener = std::move(listener)](const EventArgument&) { listener(); });
    }
    void Raise() const { RaiseWith({}); }
};

}  // namespace Korrin::Platform
