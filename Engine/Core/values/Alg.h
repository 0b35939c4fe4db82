// Small algorithms over lists and maps, ours and the standard library's alike.
#pragma once
#include <algorithm>
#include <utility>
#include <vector>

namespace Korrin::Engine::Core::Alg {

// min for what is below it, else at most max. Unlike std::clamp, min may be above max.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
    if (value < min) return min;
    return value <= max ? value : max;
}

// Appends convert(element) for each element, in order. The target has an Add, as the lists of entities and values, or a
// push_back.
template <class Target, class Source, class Convert>
void AppendMapFrom(Target& target, const Source& source, Convert convert) {
    for (const auto& element : source) {
        if constexpr (requires { target.Add(convert(element)); })
            target.Add(convert(element));
        else
            target.push_back(convert(element));
    }
}

// Appends the elements that the list does not hold yet, each once.
template <class T, class Source>
std::vector<T>& InplaceMerge(std::vector<T>& list, const Source& source) {
    for (const auto& element : source)
        if (std::ranges::find(list, element) == list.end()) list.push_back(element);
    return list;
}

// For each element: resolve(held value, value(element)) when the map has key(element), else the value is added.
template <class Map, class Source, class Key, class Value, class Resolve>
Map& InplaceMerge(Map& map, const Source& source, Key key, Value value, Resolve resolve) {
    for (const auto& element : source) {
        if (auto* held = map.Find(key(element)))
            *held = resolve(*held, value(element));
        else
            map.Set(key(element), value(element));
    }
    return map;
}

}  // namespace Korrin::Engine::Core::Alg
