/*
 * Map type, network to text, read by Player and OtherPlayer.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"
#include "CloudSdk/session/NetworkProvider.h"

namespace Nimbo {

NIMBO_MAP(NetworkProviderDict, NetworkProvider, std::string)

}  // namespace Nimbo
