/*
 * Checks, prices and measures a request to shorten timed work. Test refuses malformed requests
 * first, then takes the price from Cost and asks the inventory or the item shop whether it can be
 * paid. Cost and Seconds do not check the request again but cap oversized numbers, so they give an
 * answer for any amount.
 */
#include "Engine/Core/economy/TimeSkip.h"

#include <algorithm>
#include <array>
#include <limits>

#include "Base/Text.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {

// Item amounts are signed 32-bit numbers, so a larger request would wrap when Cost narrows it.
static constexpr std::uint64_t MostItems = std::numeric_limits<std::int32_t>::max();

static bool IsValid(const TimeSkip& skip, const Config& config, ItemType ownType) {
    if (!skip.Complete && skip.Amount == 0) return false;
    switch (skip.Type) {
        case TimeSkipType::HardCurrency:
            return skip.TimeSkipItem.empty() && !skip.Purchase;
        case TimeSkipType::Item: {
            if (skip.Complete || skip.Amount > MostItems) return false;
            const ItemType type = config.GetItem(skip.TimeSkipItem)->Type;
            return type == ItemType::TimeSkip || type == ownType;
        }
    }
    // A number cast to the enum from outside may match neither case and ends here.
    return false;
}

Status TimeSkip::Test(const Config& config, const Player& player, ItemType ownType, std::int64_t secondsLeft) const {
    if (!IsValid(*this, config, ownType)) return Status::INVALID_ARGUMENT;
    const ImmutableItemCollection cost = Cost(config, secondsLeft);
    const bool canPay =
        Purchase ? ShopOps::CanBuy(config, player, cost, ConfigShopType::ItemShop) : player.Inventory().Has(cost);
    return canPay ? Status::OK : Status::CANT_AFFORD_SKIPTIME;
}

ImmutableItemCollection TimeSkip::Cost(const Config& config, std::int64_t secondsLeft) const {
    if (secondsLeft < 1) return ImmutableItemCollection::Empty;
    if (Type == TimeSkipType::Item)
        return ImmutableItemCollection(
            std::array{ItemAmount(TimeSkipItem, static_cast<std::int32_t>(std::min(Amount, MostItems)))});
    if (Type != TimeSkipType::HardCurrency) return ImmutableItemCollection::Empty;

    const auto left = static_cast<std::uint64_t>(secondsLeft);
    // Nobody pays for more than is left: 30 of 100 seconds are priced as 30, 500 as 100.
    const std::uint64_t seconds = Complete ? left : std::min(Amount, left);
    const ImmutableItemCollection price = ShopOps::TimeToHCCost(config, static_cast<std::int64_t>(seconds));
    // A price rounded down to nothing would make short skips free, so they cost 1.
    return seconds != 0 && price.IsEmpty() ? ShopOps::HardCurrency(1) : price;
}

std::uint64_t TimeSkip::Seconds(const Config& config, std::int64_t secondsLeft) const {
    if (Complete) return static_cast<std::uint64_t>(secondsLeft);
    if (Type != TimeSkipType::Item) return Amount;
    const auto secondsOfOne = ParseLooseNumber<std::uint64_t>(config.GetItem(TimeSkipItem)->Value);
    if (!secondsOfOne) throw CoreError("Invalid time skip amount");
    std::uint64_t seconds = 0;
    const bool tooMuch = __builtin_mul_overflow(Amount, *secondsOfOne, &seconds);
    // A wrapped product could be tiny; the largest number still means more than enough.
    return tooMuch ? std::numeric_limits<std::uint64_t>::max() : seconds;
}

}  // namespace Korrin::Engine::Core
