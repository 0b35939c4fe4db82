#pragma once
#include "CloudSdk/GameLogs.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct GameLogItemsEntries {
    NIMBO_LIST_ENTRIES(GameLogItems);
};
using GameLogItems = NativeList<GameLogItemsEntries, GameLogs::Item>;
template <>
struct NativeFor<GameLogItems::Plain> {
    using Type = GameLogItems;
};

}  // namespace Nimbo
