/*
 * Creates guilds from preset names and answers questions about the members of existing ones. A
 * guild has no list of members, so the queries search the players of the state for its id; the
 * count and both sums build on GetGuildMembers. The state is only read: CreateGuilds returns its
 * guilds without adding them anywhere.
 */
#include "Engine/Core/world/GuildOps.h"

#include <array>
#include <string_view>

#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/GuildColorSelector.h"

namespace Korrin::Engine::Core::GuildOps {
namespace {

struct PresetName {
    std::string_view Short;
    std::string_view Full;
};
// Used from the front: the guild of ids[i] gets entry i, so another order here gives other names
// to the same ids. The size also limits how many guilds one call can create.
constexpr std::array<PresetName, 16> guildNames{{
    {"USM", "Unstoppable Mercs"},
    {"HUW", "Hunting Wolves"},
    {"GND", "Guns n' Daisies"},
    {"WIT", "Wild Things"},
    {"SOI", "Shadows of the Immortal"},
    {"DVG", "Dark Vengeance"},
    {"SPL", "Spelcheckers"},
    {"MJA", "Merciless Janitors"},
    {"PRO", "Chances Are We're Pro"},
    {"BRO", "War Brothers"},
    {"RAW", "Raw"},
    {"ROD", "Rulers Of Dark"},
    {"EML", "Elite Militia"},
    {"MOV", "Mercenaries of Vogon"},
    {"TDN", "The Deadbeat Ninjas"},
    {"BNI", "Batteries Not Included"},
}};

}  // namespace

std::vector<std::shared_ptr<Guild>> CreateGuilds(GuildColorSelector& guildColor, std::span<const std::int64_t> ids) {
    // Must come before the loop, which indexes the names without a check of its own; a 17th id
    // would read past the end.
    KUtil::Assert(ids.size() <= guildNames.size(), "Not enough guild names!", 36, "Engine/Core/GuildOps");
    std::vector<std::shared_ptr<Guild>> guilds;
    // Takes one colour per guild from the caller's selector, in the order of the ids, so a later
    // call goes on with what is left.
    for (std::size_t i = 0; i < ids.size(); ++i)
        guilds.push_back(
            std::make_shared<Guild>(ids[i], Guild::Values{.GuildName = std::string(guildNames[i].Full),
                                                          .GuildShortName = std::string(guildNames[i].Short),
                                                          .GuildType = GuildType::N00B,
                                                          .Color = guildColor.Next(),
                                                          .MaxMembers = MAX_MEMBERS}));
    return guilds;
}

// The leader isn't stored: it is the first member in the order of Players(). A player without a
// guild matches no id, and a guild without members gives null.
const Player* GetGuildLeader(const GameState& gameState, std::int64_t guildId) {
    for (const auto [id, player] : gameState.Players())
        if (player.GuildId() == guildId) return &player;
    return nullptr;
}

// The pointers lead to the players of the state, so they must not be used once those are removed.
std::vector<const Player*> GetGuildMembers(const GameState& gameState, std::int64_t guildId) {
    std::vector<const Player*> members;
    for (const auto [id, player] : gameState.Players())
        if (player.GuildId() == guildId) members.push_back(&player);
    return members;
}

std::int32_t GetGuildMemberCount(const GameState& gameState, std::int64_t guildId) {
    return static_cast<std::int32_t>(GetGuildMembers(gameState, guildId).size());
}

std::int32_t GetGuildBaseLevelSum(const GameState& gameState, const Config& config, std::int64_t guildId) {
    std::int32_t sum = 0;
    for (const Player* const member : GetGuildMembers(gameState, guildId))
        sum += PlayerOps::GetPlayerBaseLevel(config, *member);
    return sum;
}

// Summed in 64 bits, unlike the base levels above; a guild without members has 0.
std::int64_t CalculateGuildPower(const GameState& gameState, const Config& config, std::int64_t guildId) {
    std::int64_t power = 0;
    for (const Player* const member : GetGuildMembers(gameState, guildId))
        power += PlayerOps::CalculatePlayerPower(gameState, config, *member);
    return power;
}

}  // namespace Korrin::Engine::Core::GuildOps
