// Shortening timed work: what upgrades and the work on units have in common about it.
//
//     UpgradeOps::TestSkipTime(structure, config, player, {.TimeSkipItem = "t_time_skip", .Amount = 2}, now)
#pragma once
#include <cstdint>
#include <string>

#include "Base/Enum.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/values/Status.h"

namespace Korrin::Engine::Core {

class Config;
class Player;
enum class ItemType : std::int32_t;

KORRIN_ENUM(TimeSkipType, Item, HardCurrency)  // how it is paid

// As a player asks for it. Its numbers come from outside: Test them first. An unknown item raises CoreError.
struct TimeSkip {
    TimeSkipType Type{};
    std::string TimeSkipItem{};  // empty for hard currency
    std::uint64_t Amount{};      // of items, or of seconds for hard currency
    bool Complete{};             // all the time that is left, for hard currency only
    bool Purchase{};             // the items are bought in the item shop

    // INVALID_ARGUMENT or CANT_AFFORD_SKIPTIME. `ownType` is the type of the items that skip this kind of work only.
    Status Test(const Config& config, const Player& player, ItemType ownType, std::int64_t secondsLeft) const;
    // Empty when no time is left, else at least one "t_hc" or item.
    ImmutableItemCollection Cost(const Config& config, std::int64_t secondsLeft) const;
    // How much time it removes, which may be more than is left.
    std::uint64_t Seconds(const Config& config, std::int64_t secondsLeft) const;
};

}  // namespace Korrin::Engine::Core
