#pragma once
#include "CloudSdk/OtherPlayer.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct OtherPlayerDictEntries {
    NIMBO_MAP_ENTRIES(OtherPlayerDict);
};
using OtherPlayerDict = NativeMap<OtherPlayerDictEntries, std::string, OtherPlayer>;
template <>
struct NativeFor<OtherPlayerDict::Plain> {
    using Type = OtherPlayerDict;
};

}  // namespace Nimbo
