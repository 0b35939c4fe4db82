// The rules about a whole player: creating one, name, power, level and limits.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "Base/Guid.h"
#include "Engine/Core/values/Draw.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

class Config;
class GameState;
class Map;
class Player;
enum class CapabilityEffect : std::int32_t;
struct PlayerName;

namespace PlayerOps {

// ---- creating a player, on the server ----
// With everything that the configuration grants, and with a base on the map. The caller adds the player to the game
// state and stores it. Raises CoreError for a grant that the configuration does not know, and what AddToMapAndGuild
// raises.
std::shared_ptr<Player> CreatePlayer(const Config& config, Map& map, std::int64_t playerId, std::int64_t guildId,
                                     PlayerName name, std::int64_t now, const Draw& draw = {});
// Only what the configuration grants, for a player who has nothing yet.
void Equip(const Config& config, Player& player, std::int64_t now);
// Raises InvalidOperation when the map has no free hex.
void AddToMapAndGuild(Player& player, Map& map, std::int64_t guildId, TimePoint now, const Draw& draw = {});
void AddHero(const Config& config, Player& player, std::string_view configId);  // to the base army
// The first of these slots in which nothing stands, or −1.
std::int32_t GetFirstFreeStructureSlot(const Player& player, std::span<const std::int32_t> slots);

// ---- names ----
// Whether all characters are allowed. Blanks are not, nor is anything outside ASCII; the empty name is.
bool IsValidPlayerName(std::string_view name);
// `purchase`: the item for it is bought in the item shop. Whether the name is taken is known to the server only.
Status TestSetName(const Config& config, const Player& player, std::string_view name, bool purchase);
std::string PlayerNameWithGuild(const GameState& gameState, const Player& player);  // "(USM) Ann#12"

// ---- strength ----
std::int32_t GetPlayerBaseLevel(const Config& config, const Player& player);  // of the town hall
std::int32_t CalculatePlayerPower(const GameState& gameState, const Config& config, const Player& player);
std::int32_t TotalProducedUnits(const Player& player);  // built and promoted ones that wait to be collected
Status TestSetDefenceHero(const GameState& gameState, const Player& player, std::string_view defenceHero);

// The same player, or two of the same guild.
bool AreFriendlyPlayers(const Player& player1, const Player& player2);
// Raises KeyNotFound for a player who is not in the game state.
bool AreFriendlyPlayers(const GameState& gameState, std::int64_t player1, std::int64_t player2);

// ---- limits ----
// The structure of the player that contributes to a capability. None when there is none, or none does.
std::optional<Guid> GetStructureForCapability(const Config& config, const Player& player, CapabilityEffect effect);
std::int32_t MaxUnits(const Config& config, const Player& player);
std::int32_t MaxArmySize(const Config& config, const Player& player);
std::int32_t MaxArmiesOut(const Config& config, const Player& player);

}  // namespace PlayerOps

}  // namespace Korrin::Engine::Core
