// The component types by the names that templates use. Each room has one function that adds its own; the program and
// the tests call it at their start. Nothing registers itself: such code vanishes from static libraries.
#pragma once
#include <string_view>
#include <vector>

#include "Platform/scene/ComponentType.h"

namespace Korrin::Platform::Registry {

void Add(std::string_view name, const ComponentType& type);  // a second time under the same name changes nothing
template <class T>
void Add(std::string_view name) {
    Add(name, ComponentType::Of<T>());
}

const ComponentType* Find(std::string_view name);
const std::vector<const ComponentType*>& All();  // in the order in which they were added

// All that are of type T or implement it.
template <class T>
std::vector<const ComponentType*> AllOf() {
    std::vector<const ComponentType*> types;
    for (const ComponentType* type : All())
        if (type->Is<T>()) types.push_back(type);
    return types;
}

// The components of Platform itself: those of scene/, input/ and sound/.
void AddSceneComponents();

}  // namespace Korrin::Platform::Registry
