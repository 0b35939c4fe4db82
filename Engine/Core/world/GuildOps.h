// The guilds that a map begins with, and what the members of a guild add up to.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Korrin::Engine::Core {

class Config;
class GameState;
class Guild;
class GuildColorSelector;
class Player;

namespace GuildOps {

inline constexpr std::int32_t MAX_MEMBERS = 25;

// A guild for newcomers for each id. There are names for 16; more end the process.
std::vector<std::shared_ptr<Guild>> CreateGuilds(GuildColorSelector& guildColor, std::span<const std::int64_t> ids);

// Members come in the order of the game state's players, and the first one leads. Null for a guild without members.
const Player* GetGuildLeader(const GameState& gameState, std::int64_t guildId);
std::vector<const Player*> GetGuildMembers(const GameState& gameState, std::int64_t guildId);
std::int32_t GetGuildMemberCount(const GameState& gameState, std::int64_t guildId);
std::int32_t GetGuildBaseLevelSum(const GameState& gameState, const Config& config, std::int64_t guildId);
std::int64_t CalculateGuildPower(const GameState& gameState, const Config& config, std::int64_t guildId);

}  // namespace GuildOps

}  // namespace Korrin::Engine::Core
