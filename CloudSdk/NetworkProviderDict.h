/*
 * Defines the native map from a NetworkProvider to a text.
 */
#pragma once
#include "CloudSdk/NetworkProvider.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_MAP(NetworkProviderDict, NetworkProvider, std::string)

}  // namespace Nimbo
