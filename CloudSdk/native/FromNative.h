// What the bindings make of a value that the library gave them.
#pragma once
#include <concepts>
#include <type_traits>

#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

// Absent texts become empty, objects become views, and numbers enumerations.
template <class To, class Native>
To FromNative(const Native& value) {
    if constexpr (std::is_same_v<Native, Abi::Text>)
        return value ? value : "";
    else if constexpr (std::is_same_v<Native, OptionalText>)
        return value.value_or("");
    else if constexpr (std::derived_from<To, Proxy>)
        return To(value);
    else
        return static_cast<To>(value);
}

// The native container whose elements are those of the plain one. NIMBO_MAP and NIMBO_LIST define it for each.
template <class Plain>
struct NativeFor;
template <class Plain>
concept HasNative = requires {
    typename NativeFor<Plain>::Type;
};

}  // namespace Nimbo
