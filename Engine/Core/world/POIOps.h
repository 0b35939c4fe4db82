// The agreed ways to change a point of interest.
#pragma once
#include <cstdint>
#include <optional>

#include "Base/Guid.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

class POI;

namespace POIOps {

// Also true for a point without a guild.
bool IsPOIFriendlyToGuild(const POI& poi, std::optional<std::int64_t> guildId);
// The point has this player, or both have none; or it has this guild.
bool IsPOIAllyToPlayerOrGuild(const POI& poi, std::optional<std::int64_t> playerId,
                              std::optional<std::int64_t> guildId);

void StartMining(POI& poi, std::int64_t playerId, std::int64_t guildId);
void StopMining(POI& poi);
void StartCombat(POI& poi, const Guid& combatId);
void StopCombat(POI& poi);

// ---- outposts ----
// `remaining` is the time that the guild still has to hold out.
void StartContesting(POI& poi, std::int64_t forGuild, TimePoint now, Duration remaining);
// These two end the process for an outpost that is not contested.
void PauseContesting(POI& poi, Duration remaining);
void FinishContesting(POI& poi, std::int64_t newOwner, TimePoint shieldEndTime);
void EndShield(POI& poi);
// Ends every contest under a new shield. The owner stays.
void ResetOutpost(POI& poi, TimePoint shieldEndTime);

}  // namespace POIOps

}  // namespace Korrin::Engine::Core
