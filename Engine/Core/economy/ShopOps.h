// Prices, and what a player can pay.
//
// Amounts and prices are item collections; mostly one entry of hard currency, "t_hc". Each resource and each price is
// rounded up on its own. Test operations ask CanBuy before a Purchase, which takes what it can get.
#pragma once
#include <cstdint>
#include <memory>
#include <string_view>

#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {

class Config;
class Player;
enum class ConfigShopType : std::int32_t;
struct ConfigShopItem;

namespace ShopOps {

// One entry, also for an amount of 0.
ImmutableItemCollection HardCurrency(std::int32_t amount);
// One entry of hard currency, also for 0 seconds.
ImmutableItemCollection TimeToHCCost(const Config& config, std::int64_t amountSeconds);
// What it costs to buy the resources among the items. Raises InvalidOperation when the shop does not sell one of them.
ImmutableItemCollection RSSToHCCost(const Config& config, const ItemCollectionBase& items);

// The first entry of the shop that sells exactly one unit of the item; for SpecificItem the entry with that id. Null
// when there is none.
std::shared_ptr<const ConfigShopItem> GetShopItem(const Config& config, std::string_view wantedItem,
                                                  ConfigShopType shopType);
// The conversion that is paid with one such token. Null when there is none.
std::shared_ptr<const ConfigShopItem> ConvertRssTokenToShopItem(const Config& config, std::string_view token);

// Empty when the shop does not sell it.
ImmutableItemCollection ItemCost(const Config& config, std::string_view item, ConfigShopType shopType);
ImmutableItemCollection ItemsCost(const Config& config, const ItemCollectionBase& items, ConfigShopType shopType);

// Whether the player has the price, which is nothing for what the shop does not sell. Several items are tested one by
// one.
bool CanAfford(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
               ConfigShopType shopType);
bool CanAfford(const Config& config, const Player& player, const ItemCollectionBase& items, ConfigShopType shopType);
// Whether a purchase may go through: the shop sells every item, and the player has the price. Nothing can always be
// bought.
bool CanBuy(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
            ConfigShopType shopType);
bool CanBuy(const Config& config, const Player& player, const ItemCollectionBase& items, ConfigShopType shopType);

// Takes the price, answers it, and puts the goods into the inventory unless they are used at once. The caller has asked
// CanBuy.
ImmutableItemCollection Purchase(const Config& config, Player& player, std::string_view item, std::int32_t amount,
                                 bool useImmediately, ConfigShopType shopType);
ImmutableItemCollection Purchase(const Config& config, Player& player, const ItemCollectionBase& items,
                                 bool useImmediately, ConfigShopType shopType);

}  // namespace ShopOps

}  // namespace Korrin::Engine::Core
