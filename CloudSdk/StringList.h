/*
 * Defines the native list of texts, which can also be searched.
 */
#pragma once
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct StringListEntries {
    NIMBO_LIST_ENTRIES(StringList);
    NIMBO_SEARCH_ENTRIES(StringList);
};
using StringList = NativeList<StringListEntries, std::string>;
// Leads from the plain list to this one.
template <>
struct NativeFor<StringList::Plain> {
    using Type = StringList;
};

}  // namespace Nimbo
