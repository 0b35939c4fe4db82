/*
 * Map type, text to OtherPlayer, for the answer of Session::FindPlayers().
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"
#include "CloudSdk/session/OtherPlayer.h"

namespace Nimbo {

NIMBO_MAP(OtherPlayerDict, std::string, OtherPlayer)

}  // namespace Nimbo
