/*
 * Turns events such as mining, combat and contests into changes of a POI, so that fields which
 * belong together change together. An outpost goes from StartContesting, through pauses if there
 * are any, to FinishContesting, which hands it to the new owner under a shield, and EndShield
 * lifts that. ResetOutpost leaves the cycle early without a new owner.
 */
#include "Engine/Core/world/POIOps.h"

#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::POIOps {
namespace {

// What the texts of these assumptions name.
constexpr std::string_view Source = "Engine/Core/POIOps";

void SetShield(POI& poi, TimePoint endTime) {
    poi.SetShieldEndTime(endTime);
    poi.EnableEffect(POI::POIEffect::Shield);
}

// Both must go: IsContested stays true while either a contester or a progress entry is left.
void EndContests(POI& poi) {
    poi.SetContesterId(std::nullopt);
    poi.ContestProgress().Clear();
}

}  // namespace

bool IsPOIFriendlyToGuild(const POI& poi, std::optional<std::int64_t> guildId) {
    return !poi.GuildId() || poi.GuildId() == guildId;
}

bool IsPOIAllyToPlayerOrGuild(const POI& poi, std::optional<std::int64_t> playerId,
                              std::optional<std::int64_t> guildId) {
    // The guild has to be present to count, or two sides without a guild would match.
    return poi.PlayerId() == playerId || (guildId && poi.GuildId() == guildId);
}

void StartMining(POI& poi, std::int64_t playerId, std::int64_t guildId) { poi.SetPlayerAndGuild(playerId, guildId); }
void StopMining(POI& poi) { poi.SetPlayerAndGuild(std::nullopt, std::nullopt); }

void StartCombat(POI& poi, const Guid& combatId) { poi.SetCombat(combatId); }
void StopCombat(POI& poi) { poi.SetCombat(std::nullopt); }

void StartContesting(POI& poi, std::int64_t forGuild, TimePoint now, Duration remaining) {
    poi.SetContesterId(forGuild);
    // A guild that starts again reuses its entry, with the new start and remaining time.
    poi.UpdateContestProgress(forGuild, now, remaining);
}

void PauseContesting(POI& poi, Duration remaining) {
    KUtil::Assert(poi.IsContested(), "outpost not contested", 50, Source);
    // No start time marks the pause. ContesterId is kept, so the outpost still counts as
    // contested.
    poi.UpdateContestProgress(poi.ContesterId(), std::nullopt, remaining);
}

void FinishContesting(POI& poi, std::int64_t newOwner, TimePoint shieldEndTime) {
    // Has to come before EndContests, which clears what it looks at.
    KUtil::Assert(poi.IsContested(), "non-contested outpost conquered", 61, Source);
    poi.SetGuildId(newOwner);
    EndContests(poi);
    KUtil::Assert(!poi.ShieldEndTime() || poi.HasEffect(POI::POIEffect::Shield),
                  "attempting to add a second shield to outpost", 67, Source);
    SetShield(poi, shieldEndTime);
}

void EndShield(POI& poi) {
    poi.SetShieldEndTime(std::nullopt);
    poi.DisableEffect(POI::POIEffect::Shield);
}

void ResetOutpost(POI& poi, TimePoint shieldEndTime) {
    EndContests(poi);
    SetShield(poi, shieldEndTime);
}

}  // namespace Korrin::Engine::Core::POIOps
