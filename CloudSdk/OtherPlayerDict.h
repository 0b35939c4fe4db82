/*
 * Defines the native map from texts to OtherPlayer.
 */
#pragma once
#include "CloudSdk/OtherPlayer.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_MAP(OtherPlayerDict, std::string, OtherPlayer)

}  // namespace Nimbo
