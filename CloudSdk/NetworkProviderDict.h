#pragma once
#include "CloudSdk/NetworkProvider.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct NetworkProviderDictEntries {
    NIMBO_MAP_ENTRIES(NetworkProviderDict);
};
using NetworkProviderDict = NativeMap<NetworkProviderDictEntries, NetworkProvider, std::string>;
template <>
struct NativeFor<NetworkProviderDict::Plain> {
    using Type = NetworkProviderDict;
};

}  // namespace Nimbo
