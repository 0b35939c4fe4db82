/*
 * Counts the players of each guild in one pass, then walks the guilds and keeps the one with the
 * lowest ratio of members to places. The result points to a guild of the state.
 */
#include "Engine/Core/world/GuildAllocator.h"

#include "Base/Errors.h"
#include "Base/OrderedMap.h"
#include "Base/Text.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"

namespace Korrin::Engine::Core::GuildAllocator {

const Guild* FindLeastFull(const GameState& gameState) {
    OrderedMap<std::int64_t, std::int32_t> counts;
    for (const auto [id, player] : gameState.Players()) {
        if (!player.GuildId()) throw InvalidOperation(FormatText("{0} has no guild", player.ToString()));
        ++counts[*player.GuildId()];
    }

    const Guild* leastFull = nullptr;
    double leastRatio = 0;
    for (const auto [id, guild] : gameState.Guilds()) {
        // A guild without players has no entry in the counts.
        const std::int32_t* const members = counts.Find(id);
        const std::int32_t count = members ? *members : 0;
        // Also keeps a guild with no places at all out of the division below.
        if (count >= guild.MaxMembers()) continue;
        const double ratio = static_cast<double>(count) / guild.MaxMembers();
        // Goes by ratio, not by heads: 8 of 20 (0.4) beats 5 of 10 (0.5).
        if (leastFull && ratio >= leastRatio) continue;
        leastFull = &guild;
        leastRatio = ratio;
    }
    return leastFull;
}

}  // namespace Korrin::Engine::Core::GuildAllocator
