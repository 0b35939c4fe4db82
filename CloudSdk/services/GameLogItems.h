#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"
#include "CloudSdk/services/GameLogs.h"

namespace Nimbo {

NIMBO_LIST(GameLogItems, GameLogs::Item)

}  // namespace Nimbo
