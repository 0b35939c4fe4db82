/*
 * Finds the shop's entry for an item, turns it into a price, compares that with the player's
 * inventory and carries out the purchase. Prices start at GetShopItem and go through ItemCost,
 * which CanAfford and ItemsCost multiply by the amounts. Only Purchase changes the player, and it
 * does not ask whether the price can be paid, so CanBuy has to come first.
 */
#include "Engine/Core/economy/ShopOps.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Base/Numbers.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"

namespace Korrin::Engine::Core::ShopOps {
namespace {

// In single precision: client and server must get the same price.
std::int32_t RoundedUp(float price, float amount = 1) { return ToInt32(std::ceil(price * amount)); }

// Matches a single piece of a single item. An entry for a bundle or for two pieces is passed over,
// as its cost would not be the price of one.
bool IsOneOf(const ImmutableItemCollection& items, std::string_view item) {
    return items.Length() == 1 && items.Num(item) == 1;
}

}  // namespace

ImmutableItemCollection HardCurrency(std::int32_t amount) {
    return ImmutableItemCollection(std::array{ItemAmount(Strings::ITEM_HARD_CURRENCY, amount)});
}

ImmutableItemCollection TimeToHCCost(const Config& config, std::int64_t amountSeconds) {
    return HardCurrency(
        RoundedUp(config.GetShopItem(Strings::SHOPITEM_TIME_SKIP)->CostAsFloat(), static_cast<float>(amountSeconds)));
}

// Each resource is rounded up by itself: at 0.25 each, 5 of one and 5 of another cost 2 + 2 = 4,
// though the plain sum is 2.5. Items that are no resources are left out of the price.
ImmutableItemCollection RSSToHCCost(const Config& config, const ItemCollectionBase& items) {
    ItemCollection cost;
    for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES) {
        // Skipped before the lookup, so a resource without a conversion raises an error only when
        // some of it is asked for.
        if (!items.HasItem(resource)) continue;
        const auto conversion = GetShopItem(config, resource, ConfigShopType::Conversion);
        if (!conversion) throw InvalidOperation("The shop does not sell " + std::string(resource));
        cost.Add(Strings::ITEM_HARD_CURRENCY,
                 RoundedUp(conversion->CostAsFloat(), static_cast<float>(items.Num(resource))));
    }
    return cost;
}

std::shared_ptr<const ConfigShopItem> GetShopItem(const Config& config, std::string_view wantedItem,
                                                  ConfigShopType shopType) {
    // Here `wantedItem` is the id of the entry itself. In the other shops it is the item that the
    // entry sells, and the entries are searched for it.
    if (shopType == ConfigShopType::SpecificItem) {
        const auto* const entry = config.ShopItems.Find(wantedItem);
        return entry ? *entry : nullptr;
    }
    for (const auto& [id, entry] : config.ShopItems)
        if (entry->ShopType == shopType && IsOneOf(entry->GetItems(config), wantedItem)) return entry;
    return nullptr;
}

// Looks the other way round from GetShopItem: the token is what the entry costs, not what it
// gives.
std::shared_ptr<const ConfigShopItem> ConvertRssTokenToShopItem(const Config& config, std::string_view token) {
    for (const auto& [id, entry] : config.ShopItems)
        if (entry->ShopType == ConfigShopType::Conversion && IsOneOf(entry->CostAsItems(), token)) return entry;
    return nullptr;
}

ImmutableItemCollection ItemCost(const Config& config, std::string_view item, ConfigShopType shopType) {
    const auto entry = GetShopItem(config, item, shopType);
    // An item that is not sold has an empty price, which reads like a free one. Callers that need
    // to know the difference have to ask GetShopItem.
    if (!entry) return ImmutableItemCollection::Empty;
    // Rounded per piece, before any amount is applied: at 1.5 each, three pieces cost 6 and not 5.
    return entry->CostType == ConfigCostType::Items ? entry->CostAsItems()
                                                    : HardCurrency(RoundedUp(entry->CostAsFloat()));
}

ImmutableItemCollection ItemsCost(const Config& config, const ItemCollectionBase& items, ConfigShopType shopType) {
    ItemCollection cost;
    for (const auto& [item, count] : items) cost.Add(ItemCost(config, item, shopType) * count);
    return cost;
}

bool CanAfford(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
               ConfigShopType shopType) {
    return player.Inventory().Has(ItemCost(config, item, shopType) * amount);
}
bool CanAfford(const Config& config, const Player& player, const ItemCollectionBase& items, ConfigShopType shopType) {
    return std::ranges::all_of(
        items, [&](const auto& item) { return CanAfford(config, player, item.first, item.second, shopType); });
}

bool CanBuy(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
            ConfigShopType shopType) {
    // The entry is checked first, because the empty price of an item that is not sold could always
    // be paid.
    return GetShopItem(config, item, shopType) && CanAfford(config, player, item, amount, shopType);
}
bool CanBuy(const Config& config, const Player& player, const ItemCollectionBase& items, ConfigShopType shopType) {
    return std::ranges::all_of(
        items, [&](const auto& item) { return CanBuy(config, player, item.first, item.second, shopType); });
}

ImmutableItemCollection Purchase(const Config& config, Player& player, std::string_view item, std::int32_t amount,
                                 bool useImmediately, ConfigShopType shopType) {
    return Purchase(config, player, ImmutableItemCollection(std::array{ItemAmount(item, amount)}), useImmediately,
                    shopType);
}

ImmutableItemCollection Purchase(const Config& config, Player& player, const ItemCollectionBase& items,
                                 bool useImmediately, ConfigShopType shopType) {
    ItemCollection goods;
    // Goods for immediate use never enter the inventory; the caller applies their effect. The
    // price is due all the same.
    if (!useImmediately)
        for (const auto& [id, count] : items) {
            // The id names an offer, so the player receives what is in it, times the count, and
            // not the id itself.
            if (shopType == ConfigShopType::SpecificItem)
                goods.Add(config.GetShopItem(id)->GetItems(config) * count);
            else
                goods.Add(id, count);
        }
    // Goods and price are both worked out before the inventory is touched, so an error raised up
    // to here leaves the player as he was.
    const ImmutableItemCollection price = ItemsCost(config, items, shopType);
    player.Inventory().Add(goods);
    player.Inventory().Subtract(price);
    return price;
}

}  // namespace Korrin::Engine::Core::ShopOps
