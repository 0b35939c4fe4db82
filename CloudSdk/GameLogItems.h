/*
 * Defines the native list whose elements are GameLogs::Item.
 */
#pragma once
#include "CloudSdk/GameLogs.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_LIST(GameLogItems, GameLogs::Item)

}  // namespace Nimbo
