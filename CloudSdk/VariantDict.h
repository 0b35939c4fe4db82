#pragma once
#include "CloudSdk/SwigTypeExtensions.h"
#include "CloudSdk/Variant.h"

namespace Nimbo {

struct VariantDictEntries {
    NIMBO_MAP_ENTRIES(VariantDict);
};
using VariantDict = NativeMap<VariantDictEntries, std::string, Variant>;
template <>
struct NativeFor<VariantDict::Plain> {
    using Type = VariantDict;
};

}  // namespace Nimbo
