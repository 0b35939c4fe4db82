// Which items may be used, and which ones the game offers for a purpose. What an item does stands with the rules of
// what it changes.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/Status.h"

namespace Korrin::Engine::Core {

class Config;
class GameState;
class Map;
class OutArmy;
class POI;
class Player;
class Structure;
enum class ConfigShopType : std::int32_t;
enum class ItemType : std::int32_t;

namespace ItemOps {

// `purchase`: the items are bought in the item shop and used at once. An unknown item raises CoreError.
Status TestUseItem(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
                   bool purchase);
Status TestBuyItem(const Config& config, const Player& player, std::string_view item, std::int32_t amount,
                   ConfigShopType shopType);
// Whether the player has one of an item that a rule is about to use, or the price of it.
Status TestHasItem(const Config& config, const Player& player, std::string_view item, bool purchase);

// Whether the controller of the target's territory lets the item take a base there. Other rules of a teleport stand at
// MapOps::TestTeleport.
Status TestUseTeleportItem(const GameState& state, const Config& config, const Player& player, std::string_view item,
                           HexPos targetPos);
// The same for a player with a guild, and false for whatever is no teleport item.
bool CanUseTeleportItem(std::string_view teleportItem, std::int64_t playerGuildId, const Map& map, HexPos targetPos);
std::vector<std::string> GetItemsForTeleportTarget(HexPos targetPos, std::int64_t playerGuildId, const Map& map);

std::vector<std::string> GetItemsForRecall();
// `army` may be null.
std::vector<std::string> GetItemsForWithdraw(const POI& poi, const OutArmy* army);
// For the upgrade of the structure, and for the units that it works on.
std::vector<std::string> GetItemsForTimeSkip(const Player& player, const Structure& structure, std::int64_t now);
bool IsTimeSkip(ItemType type);
std::vector<std::string> GetItemsForArmySpeedup(const Config& config);
bool IsValidArmySpeedup(const Config& config, std::string_view item);

}  // namespace ItemOps

}  // namespace Korrin::Engine::Core
