/*
 * Keeps two lists of listeners, those bound by templates and those added by code, and calls them
 * with one argument. ReadField fills the first list from a template's value. RaiseWith works on
 * copies of both, bound listeners first, and guards each call by itself.
 */
#include "Platform/scene/canvas/UiEvent.h"

#include "Base/Errors.h"

namespace Korrin::Platform {

std::vector<Component*> UiEventBase::Targets() const {
    std::vector<Component*> targets;
    for (const Bound& bound : m_bound)
        if (bound.target) targets.push_back(bound.target.Get());
    return targets;
}

void UiEventBase::RemoveAll() {
    m_bound.clear();
    m_added.clear();
}

void UiEventBase::RaiseWith(const EventArgument& argument) const {
    // A listener may change the list, or destroy what holds it.
    const auto bound = m_bound;
    const auto added = m_added;
    // Each target is looked up when its turn comes, so one that an earlier listener destroyed is
    // passed over.
    for (const Bound& listener : bound)
        if (Component* target = listener.target.Get())
            Guarded([&] { return target->Owner().Path() + " " + listener.operation->name; },
                    [&] { listener.operation->call(target->Type().SelfOf(*target), argument); });
    for (const auto& listener : added) Guarded("Listener of a UI event", [&] { listener(argument); });
}

// Appends in the template's order without looking for duplicates: an operation named twice is
// called twice.
void ReadField(const FieldValue& value, UiEventBase& event) {
    for (std::size_t i = 0; i < value.Count(); ++i) {
        const BoundOperation found = value[i].ReferredOperation();
        event.m_bound.push_back({found.component, found.operation});
    }
}

}  // namespace Korrin::Platform
