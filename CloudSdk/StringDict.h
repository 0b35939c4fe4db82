#pragma once
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct StringDictEntries {
    NIMBO_MAP_ENTRIES(StringDict);
};
using StringDict = NativeMap<StringDictEntries, std::string, std::string>;
template <>
struct NativeFor<StringDict::Plain> {
    using Type = StringDict;
};

}  // namespace Nimbo
