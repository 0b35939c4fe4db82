#pragma once
#include "CloudSdk/Assets.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct AssetsInfoDictEntries {
    NIMBO_MAP_ENTRIES(AssetsInfoDict);
};
using AssetsInfoDict = NativeMap<AssetsInfoDictEntries, std::string, Assets::Info>;
template <>
struct NativeFor<AssetsInfoDict::Plain> {
    using Type = AssetsInfoDict;
};

}  // namespace Nimbo
