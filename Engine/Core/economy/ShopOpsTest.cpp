#include "Engine/Core/economy/ShopOps.h"

#include "Engine/Core/economy/TestEconomy.h"

namespace Korrin::Engine::Core {
namespace {

using enum ConfigShopType;
using enum ConfigCostType;

class ShopOpsTest : public testing::Test {
protected:
    ShopOpsTest() {
        Sell("si_cn_time_skip", Conversion, HardCurrency, "0.5", "");
        Sell("si_cn_rss_a", Conversion, HardCurrency, "0.5", "(t_rss_a=1)");
        Sell("si_cn_rss_b", Conversion, HardCurrency, "0.5", "(t_rss_b=1)");
        Sell("si_cn_token", Conversion, Items, "(t_rss_token_a=1)", "(t_rss_a=1000)");
        Sell("si_x_pack", ItemShop, HardCurrency, "1", "(t_x=10)");
        Sell("si_x", ItemShop, HardCurrency, "4.2", "(t_x=1)");
        Sell("si_x_dear", ItemShop, HardCurrency, "9", "(t_x=1)");
        Sell("si_y", ItemShop, Items, "(t_x=2),(t_z=1)", "(t_y=1)");
        Sell("si_offer", SpecificItem, HardCurrency, "10", "(b_bundle=1),(t_y=1)");
        PutRecord(config.Bundles, {.ID = "b_bundle", .Items = "(t_x=3),(t_z=1)"});
    }
    void Sell(std::string id, ConfigShopType shop, ConfigCostType costType, std::string cost, std::string items) {
        PutRecord(config.ShopItems, {.ID = std::move(id),
                                     .ShopType = shop,
                                     .CostType = costType,
                                     .Cost = std::move(cost),
                                     .Items = std::move(items)});
    }
    static ImmutableItemCollection List(std::string_view text) { return ImmutableItemCollection(text); }

    Config config;
    Player player{7};
};

TEST_F(ShopOpsTest, PricesAreRoundedUpEachOnItsOwn) {
    for (const auto& [seconds, price] : {std::pair(0, 0), {1, 1}, {3, 2}, {4, 2}})
        EXPECT_EQ(ShopOps::TimeToHCCost(config, seconds), ShopOps::HardCurrency(price)) << seconds;
    EXPECT_EQ(ShopOps::TimeToHCCost(config, std::numeric_limits<std::int64_t>::max()),
              ShopOps::HardCurrency(std::numeric_limits<std::int32_t>::max()));

    EXPECT_EQ(ShopOps::RSSToHCCost(config, List("(t_rss_a=1),(t_rss_b=1),(t_x=5)")), List("(t_hc=2)"));
    EXPECT_EQ(ShopOps::RSSToHCCost(config, List("(t_x=5)")).Length(), 0);
    EXPECT_THROW(ShopOps::RSSToHCCost(config, List("(t_rss_c=1)")), InvalidOperation);
}

TEST_F(ShopOpsTest, FindsTheFirstEntryThatSellsExactlyOne) {
    const auto find = [&](std::string_view item, ConfigShopType shop) {
        const auto entry = ShopOps::GetShopItem(config, item, shop);
        return entry ? entry->ID : "";
    };
    EXPECT_EQ(find("t_x", ItemShop), "si_x");
    EXPECT_EQ(find("t_x", Conversion), "");
    EXPECT_EQ(find("t_hc", ItemShop), "");
    EXPECT_EQ(find("si_offer", SpecificItem), "si_offer");
    EXPECT_EQ(find("si_unknown", SpecificItem), "");
    EXPECT_EQ(ShopOps::ConvertRssTokenToShopItem(config, "t_rss_token_a")->ID, "si_cn_token");
    EXPECT_EQ(ShopOps::ConvertRssTokenToShopItem(config, "t_rss_token_b"), nullptr);

    EXPECT_EQ(ShopOps::ItemCost(config, "t_x", ItemShop), List("(t_hc=5)"));
    EXPECT_EQ(ShopOps::ItemsCost(config, List("(t_x=3),(t_y=2)"), ItemShop), List("(t_hc=15),(t_x=4),(t_z=2)"));
}

TEST_F(ShopOpsTest, OnlyWhatIsSoldCanBeBought) {
    player.Inventory().Add("t_hc", 15);
    struct {
        std::string item;
        std::int32_t amount;
        bool canAfford, canBuy;
    } const cases[] = {
        {"t_x", 3, true, true},
        {"t_x", 4, false, false},
        {"t_x", 1'000'000'000, false, false},  // more than 32 bits can price
        {"t_hc", 1'000'000, true, false},
        {"t_unknown", 1, true, false},
    };
    for (const auto& [item, amount, canAfford, canBuy] : cases) {
        EXPECT_EQ(ShopOps::CanAfford(config, player, item, amount, ItemShop), canAfford) << item << " " << amount;
        EXPECT_EQ(ShopOps::CanBuy(config, player, item, amount, ItemShop), canBuy) << item << " " << amount;
        const ImmutableItemCollection items = ItemCollection(std::array{ItemAmount(item, amount)});
        EXPECT_EQ(ShopOps::CanAfford(config, player, items, ItemShop), canAfford) << item << " " << amount;
        EXPECT_EQ(ShopOps::CanBuy(config, player, items, ItemShop), canBuy) << item << " " << amount;
    }
    EXPECT_TRUE(ShopOps::CanBuy(config, player, ImmutableItemCollection::Empty, ItemShop));
    EXPECT_FALSE(ShopOps::CanBuy(config, player, List("(t_x=1),(t_hc=1)"), ItemShop));
    EXPECT_FALSE(ShopOps::CanBuy(config, player, "si_unknown", 1, SpecificItem));
}

TEST_F(ShopOpsTest, APurchaseTakesThePriceAndBringsTheGoods) {
    player.Inventory().Add("t_hc", 62);
    EXPECT_EQ(ShopOps::Purchase(config, player, "t_x", 2, false, ItemShop), List("(t_hc=10)"));
    EXPECT_EQ(player.Inventory(), List("(t_hc=52),(t_x=2)"));
    EXPECT_EQ(ShopOps::Purchase(config, player, List("(t_x=2)"), true, ItemShop), List("(t_hc=10)"));
    EXPECT_EQ(player.Inventory(), List("(t_hc=42),(t_x=2)"));
    EXPECT_EQ(ShopOps::Purchase(config, player, "si_offer", 2, false, SpecificItem), List("(t_hc=20)"));
    EXPECT_EQ(player.Inventory(), List("(t_hc=22),(t_x=8),(t_z=2),(t_y=2)"));

    // Nothing changes when one of the goods is unknown.
    EXPECT_THROW(ShopOps::Purchase(config, player, List("(si_offer=1),(si_unknown=1)"), false, SpecificItem), Failure);
    EXPECT_EQ(player.Inventory(), List("(t_hc=22),(t_x=8),(t_z=2),(t_y=2)"));
    // Nobody asked whether the player can pay.
    ShopOps::Purchase(config, player, "t_x", 5, true, ItemShop);
    EXPECT_FALSE(player.Inventory().Contains("t_hc"));
}

}  // namespace
}  // namespace Korrin::Engine::Core
