#include "LocalServer/world/Outposts.h"

#include <optional>

#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer::Outposts {

using namespace Engine::Core;

namespace {

// Null while nobody's time runs.
const POI::ContestStatus* RunningContest(const POI& outpost) {
    const auto* const status = outpost.IsContested() ? outpost.TryGetContestProgress(outpost.ContesterId()) : nullptr;
    return status && status->StartedAt() ? status : nullptr;
}

Duration TimeNeeded(World& world, const POI& outpost, std::int64_t guild) {
    if (const auto* const before = outpost.TryGetContestProgress(guild)) return before->Remaining();
    const ConfigOutpost& record = *world.Config().GetOutpost(outpost.ConfigID());
    return Duration(outpost.GuildId() == guild ? record.ReclaimDuration : record.ConquestDuration);
}

void TellNewHolder(World& world, const POI& outpost, std::optional<std::int64_t> before) {
    for (const auto [id, player] : world.State().Players()) {
        if (player.GuildId() == outpost.GuildId())
            world.Notify(player, "push.outpost_taken");
        else if (before && player.GuildId() == before)
            world.Notify(player, "push.outpost_lost");
    }
}

void StepOutpost(World& world, POI& outpost) {
    if (outpost.ShieldEndTime() && *outpost.ShieldEndTime() <= world.Now()) POIOps::EndShield(outpost);
    const POI::ContestStatus* const contest = RunningContest(outpost);
    if (!contest || *contest->StartedAt() + contest->Remaining() > world.Now()) return;
    const Duration shield(world.Config().GetOutpost(outpost.ConfigID())->ShieldDuration);
    const std::optional<std::int64_t> before = outpost.GuildId();
    POIOps::FinishContesting(outpost, *outpost.ContesterId(), world.Now() + shield);
    world.Map().UpdateTerritoryController(outpost);
    if (outpost.GuildId() != before) TellNewHolder(world, outpost, before);
}

}  // namespace

void Hold(World& world, OutArmy& army, POI& outpost) {
    const std::int64_t guild = ArmyOps::GetArmyGuildId(world.State(), army);
    // The owners have nothing to win unless somebody was about to take it from them.
    if (outpost.GuildId() == guild && !outpost.IsContested()) return;
    if (outpost.ContesterId() == guild && RunningContest(outpost)) return;
    POIOps::StartContesting(outpost, guild, world.Now(), TimeNeeded(world, outpost, guild));
    if (!outpost.GuildId() || outpost.GuildId() == guild) return;
    for (const auto [id, player] : world.State().Players())
        if (player.GuildId() == outpost.GuildId()) world.Notify(player, PlayerSetting::PNOutpostContest);
}

void Release(World& world, POI& outpost) {
    if (!RunningContest(outpost)) return;
    if (ArmyOps::GetGuildArmiesInPOI(world.State(), outpost.HexPos(), *outpost.ContesterId()).empty())
        Pause(world, outpost);
}

void Pause(World& world, POI& poi) {
    if (const auto* const contest = RunningContest(poi))
        POIOps::PauseContesting(poi, TimeExt::DeltaOrZero(*contest->StartedAt() + contest->Remaining(), world.Now()));
}

void Step(World& world) {
    for (const auto [position, poi] : world.Map().POIs())
        if (poi.Type() == POI::POIType::Outpost) StepOutpost(world, poi);
}

}  // namespace Korrin::LocalServer::Outposts
