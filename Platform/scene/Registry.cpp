#include "Platform/scene/Registry.h"

#include <unordered_map>

namespace Korrin::Platform::Registry {

namespace {
struct Types {
    std::vector<const ComponentType*> all;
    std::unordered_map<std::string_view, const ComponentType*> byName;  // the names are those of the types
};
Types& Known() {
    static Types types;
    return types;
}
}  // namespace

void Add(std::string_view name, const ComponentType& type) {
    if (Find(name)) return;
    type.SetName(name);
    Known().all.push_back(&type);
    Known().byName.emplace(type.Name(), &type);
}

const ComponentType* Find(std::string_view name) {
    const auto found = Known().byName.find(name);
    return found == Known().byName.end() ? nullptr : found->second;
}

const std::vector<const ComponentType*>& All() { return Known().all; }

}  // namespace Korrin::Platform::Registry
