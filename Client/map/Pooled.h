// What the map shows comes from the pools and goes back there. What comes from them may have been used before: whoever
// takes it sets its place, its colours, and whatever else it changes.
#pragma once
#include <memory>

#include "Client/core/Names.h"
#include "Platform/scene/Object.h"

namespace Korrin::Client::Pooled {

// At the parent's origin. None without a template.
Object* Take(const std::shared_ptr<const Template>& from, Object& parent);
// As the component on its root. None, and nothing is taken, when it has no such component, which is told.
template <class T>
T* Take(const std::shared_ptr<const Template>& from, Object& parent);
void GiveBack(Object* taken);  // nothing for none

void ReportMissingComponent(const Object& taken);

template <class T>
T* Take(const std::shared_ptr<const Template>& from, Object& parent) {
    Object* const taken = Take(from, parent);
    T* const component = taken ? taken->Find<T>() : nullptr;
    if (taken && !component) {
        ReportMissingComponent(*taken);
        GiveBack(taken);
    }
    return component;
}

}  // namespace Korrin::Client::Pooled
