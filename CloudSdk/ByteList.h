/*
 * Defines the native list of bytes, which can also be searched.
 */
#pragma once
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct ByteListEntries {
    NIMBO_LIST_ENTRIES(ByteList);
    NIMBO_SEARCH_ENTRIES(ByteList);
};
using ByteList = NativeList<ByteListEntries, std::uint8_t>;
// Leads from the plain list to this one.
template <>
struct NativeFor<ByteList::Plain> {
    using Type = ByteList;
};

}  // namespace Nimbo
