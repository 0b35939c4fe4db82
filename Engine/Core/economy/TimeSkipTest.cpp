/*
 * Pins down which time skips are refused, what they cost and how much time they remove. The
 * fixture sets prices and an inventory that put the limits at round numbers, and both tests run
 * tables of requests against it. The first goes through Test, the second calls Cost and Seconds
 * directly, so amounts that Test would refuse reach them too.
 */
#include "Engine/Core/economy/TimeSkip.h"

#include "Engine/Core/economy/TestEconomy.h"

namespace Korrin::Engine::Core {
namespace {

using enum TimeSkipType;

class TimeSkipTest : public testing::Test {
protected:
    TimeSkipTest() {
        // One second costs 0.1 hard currency, so the 10 in the inventory pay for exactly 100
        // seconds.
        PutRecord(config.ShopItems, {.ID = "si_cn_time_skip", .ShopType = ConfigShopType::Conversion, .Cost = "0.1"});
        // At 4 each, the 10 hard currency buy two skips for 8 but not three for 12.
        PutRecord(config.ShopItems,
                  {.ID = "si_skip", .ShopType = ConfigShopType::ItemShop, .Cost = "4", .Items = "(t_skip=1)"});
        PutRecord(config.Items, {.ID = "t_skip", .Type = ItemType::TimeSkip, .Value = "60"});
        PutRecord(config.Items, {.ID = "t_skip_heal", .Type = ItemType::HealUnitsTimeSkip, .Value = "60"});
        PutRecord(config.Items, {.ID = "t_skip_build", .Type = ItemType::BuildUnitsTimeSkip, .Value = "60"});
        player.Inventory().Add(ItemCollection("(t_hc=10),(t_skip=2),(t_skip_heal=2),(t_skip_build=2)"));
    }

    // The framework builds a new fixture for each test, so records overwritten in one test do not
    // reach the other.
    Config config;
    Player player{7};
};

TEST_F(TimeSkipTest, RefusesWhatMakesNoSenseOrCantBePaid) {
    // Half of this is 2147483648, one more than the largest amount of items allowed.
    constexpr std::uint64_t twoTo32 = std::uint64_t{1} << 32;
    constexpr auto OK = Status::OK, Invalid = Status::INVALID_ARGUMENT, TooDear = Status::CANT_AFFORD_SKIPTIME;
    const std::pair<TimeSkip, Status> cases[] = {
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 2}, OK},
        {{.Type = Item, .TimeSkipItem = "t_skip_heal", .Amount = 2}, OK},
        {{.Type = Item, .TimeSkipItem = "t_skip_build", .Amount = 2}, Invalid},  // for other work
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 3}, TooDear},
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 2, .Purchase = true}, OK},
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 3, .Purchase = true}, TooDear},
        {{.Type = Item, .TimeSkipItem = "t_skip_heal", .Amount = 1, .Purchase = true}, TooDear},  // not sold
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 0}, Invalid},
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 1, .Complete = true}, Invalid},
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = twoTo32}, Invalid},  // 0 in 32 bits
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = twoTo32 / 2}, Invalid},
        {{.Type = HardCurrency, .Amount = 100}, OK},
        {{.Type = HardCurrency, .Amount = 101}, TooDear},
        {{.Type = HardCurrency, .Complete = true}, TooDear},
        {{.Type = HardCurrency}, Invalid},
        {{.Type = HardCurrency, .TimeSkipItem = "t_skip", .Amount = 1}, Invalid},
        {{.Type = HardCurrency, .Amount = 1, .Purchase = true}, Invalid},
        {{.Type = TimeSkipType(2), .Amount = 1}, Invalid},
        {{.Type = TimeSkipType(-1), .Complete = true}, Invalid},
    };
    // With 110 seconds left and healing as the work, completing it costs 11, one more than the
    // player has. The 110 also leave room for 101 seconds to be priced in full rather than capped.
    for (const auto& [skip, status] : cases)
        EXPECT_EQ(skip.Test(config, player, ItemType::HealUnitsTimeSkip, 110), status)
            << ToText(skip.Type) << " " << skip.TimeSkipItem << " " << skip.Amount << " " << skip.Complete
            << skip.Purchase;
}

TEST_F(TimeSkipTest, WhatItCostsAndHowFarItGoes) {
    constexpr std::uint64_t Huge = std::numeric_limits<std::uint64_t>::max();
    struct {
        TimeSkip skip;
        std::int64_t left;
        std::string cost;
        std::uint64_t seconds;
    } const cases[] = {
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 3}, 100, "(t_skip=3)", 180},
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = 3}, 0, "", 180},
        {{.Type = Item, .TimeSkipItem = "t_skip", .Amount = Huge / 2}, 100, "(t_skip=2147483647)", Huge},
        {{.Type = HardCurrency, .Amount = 30}, 100, "(t_hc=3)", 30},
        {{.Type = HardCurrency, .Amount = Huge}, 100, "(t_hc=10)", Huge},
        {{.Type = HardCurrency, .Complete = true}, 100, "(t_hc=10)", 100},
        {{.Type = HardCurrency, .Complete = true}, 0, "", 0},
    };
    // With three skips of 60 seconds, 180 are removed although 100 are left: the time is not
    // capped, while a price in hard currency is.
    for (const auto& [skip, left, cost, seconds] : cases) {
        EXPECT_EQ(skip.Cost(config, left).ToString(), cost) << skip.Amount;
        EXPECT_EQ(skip.Seconds(config, left), seconds) << skip.Amount;
    }

    // Now that time costs nothing, the lowest price of 1 has to come from Cost itself.
    PutRecord(config.ShopItems, {.ID = "si_cn_time_skip", .Cost = "0"});
    EXPECT_EQ((TimeSkip{.Type = HardCurrency, .Amount = 1}.Cost(config, 100).ToString()), "(t_hc=1)");
    PutRecord(config.Items, {.ID = "t_odd", .Type = ItemType::TimeSkip, .Value = "soon"});
    EXPECT_THROW((TimeSkip{.Type = Item, .TimeSkipItem = "t_odd", .Amount = 1}.Seconds(config, 100)), Failure);
}

}  // namespace
}  // namespace Korrin::Engine::Core
