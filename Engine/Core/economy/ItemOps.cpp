/*
 * Answers whether a player may use, buy or teleport with an item, and lists the item ids that suit
 * a recall, a withdrawal, a time skip or a speedup. Nothing here changes the player or the world;
 * spending and effects happen elsewhere. Checks for a purchase run through TestBuyItem into
 * ShopOps, the others look at the inventory. Both teleport checks share IsOpenTo, which compares
 * the player's guild with the controller of the target's territory.
 */
#include "Engine/Core/economy/ItemOps.h"

#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::ItemOps {
namespace {

// Others are used by commands of their own, or by nobody.
bool IsUsable(ItemType type) {
    // A type that is not listed here is refused by TestUseItem even when the player owns the item.
    return type == ItemType::Boost || type == ItemType::Recall || type == ItemType::Teleport ||
           type == ItemType::ResourceToken || IsTimeSkip(type);
}

// What the controller of a territory, if it has one, means for a player of this guild.
bool IsOpenTo(std::string_view teleportItem, std::optional<std::int64_t> guildId,
              std::optional<std::int64_t> controller) {
    // Two empty optionals are equal, so a player without a guild passes where nobody controls the
    // land.
    if (teleportItem == Strings::ITEM_TELEPORT_FRIENDLY) return controller == guildId;
    if (teleportItem == Strings::ITEM_TELEPORT_NEUTRAL) return !controller || controller == guildId;
    // Any other id passes here, which is why CanUseTeleportItem checks the id before it asks.
    return true;
}

// The item that skips nothing but the work on such an army. Empty when there is none.
std::string_view GetTimeSkipForWorkOn(PlayerArmyType type) {
    switch (type) {
        case PlayerArmyType::Built:
            return Strings::ITEM_TIME_SKIP_BUILD_UNITS;
        case PlayerArmyType::Healed:
            return Strings::ITEM_TIME_SKIP_HEAL_UNITS;
        case PlayerArmyType::Promoted:
            return Strings::ITEM_TIME_SKIP_PROMOTE_UNITS;
        default:
            return {};
    }
}

}  // namespace

Status TestUseItem(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
                   bool purchase) {
    // The amount has to be tested before the stock: a player with none of the item has "at least"
    // 0 or -5 of it.
    if (!IsUsable(config.GetItem(item)->Type) || amount < 1) return Status::ITEM_CANNOT_BE_USED;
    if (purchase) return TestBuyItem(config, player, item, amount, ConfigShopType::ItemShop);
    return player.Inventory().Num(item) >= amount ? Status::OK : Status::ITEM_CANNOT_BE_USED;
}

Status TestBuyItem(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
                   ConfigShopType shopType) {
    // The sign is checked first because ShopOps multiplies the price by the amount, and a negative
    // price would be no hurdle. An item that is not sold ends in the same status as one that is
    // too dear.
    const bool canBuy = amount >= 0 && ShopOps::CanBuy(config, player, item, amount, shopType);
    return canBuy ? Status::OK : Status::CANT_AFFORD_ITEMS;
}

Status TestHasItem(const Config& config, const Player& player, std::string_view item, bool purchase) {
    // Asks for exactly one piece and, unlike TestUseItem, does not look at the item's type. The
    // rule that uses the item has to know that it fits.
    if (purchase) return TestBuyItem(config, player, item, 1, ConfigShopType::ItemShop);
    return player.Inventory().HasItem(item) ? Status::OK : Status::ITEM_NOT_AVAILABLE;
}

// ---- teleports ----

Status TestUseTeleportItem(const GameState& state, const Config& config, const Player& player, std::string_view item,
                           HexPos targetPos) {
    // The lookup makes an unknown id raise an error before IsOpenTo could let it through.
    const std::string& id = config.GetItem(item)->ID;
    const bool isOpen = IsOpenTo(id, player.GuildId(), state.Map()->GetTerritoryControllerForHexPos(targetPos));
    return isOpen ? Status::OK : Status::CANT_USE_TELEPORT_FOR_TERRITORY;
}

// The guild id is always present here, so the friendly teleport needs a controller, and it must be
// this guild.
bool CanUseTeleportItem(std::string_view teleportItem, std::int64_t playerGuildId, const Map& map, HexPos targetPos) {
    const bool isTeleport = teleportItem == Strings::ITEM_TELEPORT_FRIENDLY ||
                            teleportItem == Strings::ITEM_TELEPORT_NEUTRAL ||
                            teleportItem == Strings::ITEM_TELEPORT_UNIVERSAL;
    return isTeleport && IsOpenTo(teleportItem, playerGuildId, map.GetTerritoryControllerForHexPos(targetPos));
}

std::vector<std::string> GetItemsForTeleportTarget(HexPos targetPos, std::int64_t playerGuildId, const Map& map) {
    std::vector<std::string> items;
    for (const std::string_view item :
         {Strings::ITEM_TELEPORT_FRIENDLY, Strings::ITEM_TELEPORT_NEUTRAL, Strings::ITEM_TELEPORT_UNIVERSAL})
        if (CanUseTeleportItem(item, playerGuildId, map, targetPos)) items.emplace_back(item);
    return items;
}

// ---- what the game offers ----

std::vector<std::string> GetItemsForRecall() {
    return {std::string(Strings::ITEM_RECALL_TURNBACK), std::string(Strings::ITEM_RECALL_INSTANT)};
}

std::vector<std::string> GetItemsForWithdraw(const POI& poi, const OutArmy* army) {
    // An army pays for its retreat only while it is in the very fight that goes on at this place.
    // No army, no fight or a different fight all lead to the free retreat.
    if (army && poi.CombatId() && army->IsInThisCombat(*poi.CombatId()))
        return {std::string(Strings::ITEM_RECALL_RETREAT), std::string(Strings::ITEM_RECALL_RETREAT_INSTANT)};
    return {std::string(Strings::ITEM_RECALL_RETREAT_FREE), std::string(Strings::ITEM_RECALL_INSTANT)};
}

std::vector<std::string> GetItemsForTimeSkip(const Player& player, const Structure& structure, std::int64_t now) {
    // The general skip is offered even when nothing is under way; the special ones follow only
    // while their work has time left.
    std::vector<std::string> items{std::string(Strings::ITEM_TIME_SKIP)};
    if (UpgradeOps::UpgradeTimeLeft(structure, now) > 0) items.emplace_back(Strings::ITEM_TIME_SKIP_STRUCTURE_UPGRADE);

    const PlayerArmy* const army = player.GetArmyOperatedByStructure(structure.Id());
    // Work that ends exactly at `now` is over, so its skip is no longer offered.
    if (!army || TimeExt::DeltaOrZero(army->EffortEnded(), TimePoint::FromVal(now)) == Duration::Zero) return items;
    if (const std::string_view item = GetTimeSkipForWorkOn(army->Type()); !item.empty()) items.emplace_back(item);
    return items;
}

// Relies on the order of the enum: a new kind of time skip counts only if its number lies between
// these two.
bool IsTimeSkip(ItemType type) { return type >= ItemType::TimeSkip && type <= ItemType::PromoteUnitsTimeSkip; }

std::vector<std::string> GetItemsForArmySpeedup(const Config& config) {
    return config.GetItemsOfType(ItemType::ArmySpeedup);
}
bool IsValidArmySpeedup(const Config& config, std::string_view item) {
    // Find gives null for an unknown id, so the answer is false where GetItem would raise an
    // error.
    const auto* const record = config.Items.Find(item);
    return record && (*record)->Type == ItemType::ArmySpeedup;
}

}  // namespace Korrin::Engine::Core::ItemOps
