// Between the native containers and plain ones. A native container that was lent by the library is copied at once, so
// that nobody keeps it for longer.
#pragma once
#include <cstdint>
#include <utility>
#include <vector>

#include "Base/OrderedMap.h"
#include "CloudSdk/native/NativeList.h"
#include "CloudSdk/native/NativeMap.h"

namespace Nimbo {

template <class Key, class Value>
auto ToSwigDict(const Korrin::OrderedMap<Key, Value>& source) {
    typename NativeFor<Korrin::OrderedMap<Key, Value>>::Type native;
    for (const auto& [key, value] : source) native.Add(key, value);
    return native;
}

template <class Element>
auto ToSwigList(const std::vector<Element>& source) {
    typename NativeFor<std::vector<Element>>::Type native;
    for (const Element& element : source) native.Add(element);
    return native;
}

template <class Entries, class Key, class Value>
Korrin::OrderedMap<Key, Value> ToDictionary(const NativeMap<Entries, Key, Value>& source) {
    Korrin::OrderedMap<Key, Value> plain;
    for (Key& key : source.Keys()) {
        const Value value = source.Item(key);
        plain.Add(std::move(key), Value(value));  // the copy of a view owns its record
    }
    return plain;
}

template <class Entries, class Element>
std::vector<Element> ToList(const NativeList<Entries, Element>& source) {
    std::vector<Element> plain;
    const std::int32_t count = source.Count();
    for (std::int32_t i = 0; i < count; ++i) plain.push_back(source.getitemcopy(i));
    return plain;
}

// Whichever the container is.
template <class Entries, class Key, class Value>
auto ToPlain(const NativeMap<Entries, Key, Value>& source) {
    return ToDictionary(source);
}
template <class Entries, class Element>
auto ToPlain(const NativeList<Entries, Element>& source) {
    return ToList(source);
}

}  // namespace Nimbo
