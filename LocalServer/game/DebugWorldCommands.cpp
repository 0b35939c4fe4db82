// What befalls the player who tests: others who come, marches that end, outposts that change hands.
#include <algorithm>

#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/GuildOps.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/Neighbours.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;
using POIType = POI::POIType;

namespace {

// ---- places ----

// A player occupies an outpost with an army, a guild also one that it has won and left.
bool IsOccupied(const Turn& turn, const POI& outpost, OutpostOccupier by) {
    const std::int64_t guild = *turn.Player.GuildId();
    switch (by) {
        case OutpostOccupier::Self:
            return ArmyOps::AnyPlayerArmiesInPOI(turn.State(), outpost.HexPos(), turn.Player.Id());
        case OutpostOccupier::MyGuild:
            return outpost.GuildId() == guild ||
                   !ArmyOps::GetGuildArmiesInPOI(turn.State(), outpost.HexPos(), guild).empty();
        case OutpostOccupier::Anyone:
            return true;
    }
    throw KernelError(Status::INVALID_ARGUMENT);
}

std::vector<POI*> OutpostsOf(const Turn& turn, OutpostOccupier occupier) {
    std::vector<POI*> outposts;
    for (const auto [position, poi] : turn.World.Map().POIs())
        if (poi.Type() == POIType::Outpost && IsOccupied(turn, poi, occupier)) outposts.push_back(&poi);
    return outposts;
}

HexPos Base(const Turn& turn) { return turn.Player.BaseHexPos(); }
HexPos Mine(const Turn& turn) {
    for (const auto [position, poi] : turn.World.Map().POIs())
        if (poi.Type() == POIType::MiningSpot && poi.PlayerId() == turn.Player.Id()) return position;
    throw KernelError(Status::ARMY_NOT_FOUND);
}
HexPos Outpost(const Turn& turn) {
    const auto outposts = OutpostsOf(turn, OutpostOccupier::Self);
    if (outposts.empty()) throw KernelError(Status::ARMY_NOT_FOUND);
    return outposts.front()->HexPos();
}

// ---- others who come ----

// By their place among the world's guilds, where the player's own comes first.
struct Guilds {
    int First, Last;
};
constexpr Guilds Friends{0, 0}, Strangers{1, 2}, OtherStrangers{2, 2};

bool SendFighters(World& world, Player& visitor, HexPos target) {
    return Neighbours::SendFighters(world, visitor, target, 10);
}

struct Visit {
    std::string_view Word;
    Guilds Of;
    HexPos (*Target)(const Turn&);  // refuses where the player has none
    bool (*Send)(World&, Player& visitor, HexPos target);
};
constexpr Visit visits[]{
    {"attack_me", Strangers, Base, SendFighters},
    {"attack_me2", OtherStrangers, Base, SendFighters},
    {"reinforce_me", Friends, Base, SendFighters},
    {"attack_my_mine", Strangers, Mine, SendFighters},
    {"attack_my_outpost", Strangers, Outpost, SendFighters},
    {"reinforce_my_outpost", Friends, Outpost, SendFighters},
    {"scout_me", Strangers, Base, Neighbours::SendScout},
};

// One that isn't there yet is founded.
const Guild& GuildAt(const Turn& turn, int place) {
    const std::int64_t own = *turn.Player.GuildId();
    if (place == 0) return turn.State().Guilds().At(own);
    for (const auto [id, guild] : turn.State().Guilds())
        if (id != own && --place == 0) return guild;
    return turn.World.AddGuild();
}

// The nearest neighbour who can sets out. Where none can, somebody moves in who will. False when the guilds are full
// and all have set out, as after fifty such orders.
bool Invite(const Turn& turn, const Visit& visit, HexPos target) {
    for (int place = visit.Of.First; place <= visit.Of.Last; ++place) {
        const Guild& guild = GuildAt(turn, place);
        for (Player* const neighbour : Neighbours::Near(turn.World, target))
            if (neighbour->GuildId() == guild.Id() && visit.Send(turn.World, *neighbour, target)) return true;
        if (GuildOps::GetGuildMemberCount(turn.State(), guild.Id()) >= guild.MaxMembers()) continue;
        return visit.Send(turn.World, turn.World.AddNeighbour(turn.World.AddPlayer("Visitor", guild)), target);
    }
    return false;
}

// ---- what happens to outposts ----

// Whoever is there does what can be done there now. Those who fight do so after their fight.
void Resettle(World& world, const POI& outpost) {
    if (outpost.CombatId()) return;
    for (const OutArmy* const army : ArmyOps::GetOutArmiesInPOI(world.State(), outpost.HexPos()))
        Marches::Settle(world, world.State().Armies().At(army->Id()));
}

void Close(World& world, POI& outpost) {
    const Duration shield(world.Config().GetOutpost(outpost.ConfigID())->ShieldDuration);
    POIOps::ResetOutpost(outpost, world.Now() + shield);
    Resettle(world, outpost);
}
void ResetProgress(World& world, POI& outpost) {
    POIOps::ResetOutpost(outpost, world.Now());
    POIOps::EndShield(outpost);
    Resettle(world, outpost);
}
// Its guild has nothing left to wait for.
void ElapseContest(World& world, POI& outpost) {
    POIOps::StartContesting(outpost, *outpost.ContesterId(), world.Now(), Duration::Zero);
}

struct Deed {
    OutpostAction Action;
    void (*Do)(World&, POI& outpost);
    bool (*IsPossible)(const POI& outpost) = [](const POI&) { return true; };
};
// An outpost is closed while it has a shield.
constexpr Deed deeds[]{
    {OutpostAction::ResetProgress, ResetProgress, [](const POI& outpost) { return outpost.IsContested(); }},
    {OutpostAction::ElapseContest, ElapseContest, [](const POI& outpost) { return outpost.IsContestActive(); }},
    {OutpostAction::Open, [](World&, POI& outpost) { POIOps::EndShield(outpost); }},
    {OutpostAction::Close, Close},
};

}  // namespace

ReplyHackMe Run(const Turn& turn, const CmdHackMe& command) {
    const auto* const visit = std::ranges::find(visits, TextOf(command.what), &Visit::Word);
    if (visit == std::end(visits)) throw KernelError(Status::INVALID_ARGUMENT);
    if (!Invite(turn, *visit, visit->Target(turn)))
        turn.World.Notify(turn.Player, "push.nobody_left");
    else if (visit->Of.First == Friends.First)  // of strangers everybody is warned
        turn.World.Notify(turn.Player, "push.friends_coming");
    return {};
}

ReplyHackArmies Run(const Turn& turn, const CmdHackArmies& command) {
    if (!command.warp_to_target) throw KernelError(Status::INVALID_ARGUMENT);
    if (!Marches::SkipWays(turn.World, turn.Player)) throw KernelError(Status::ARMY_NOT_GOING_OUT);
    return {};
}

ReplyHackOutposts Run(const Turn& turn, const CmdHackOutposts& command) {
    const auto* const deed = std::ranges::find(deeds, command.action, &Deed::Action);
    if (deed == std::end(deeds)) throw KernelError(Status::INVALID_ARGUMENT);
    std::vector<POI*> outposts = OutpostsOf(turn, command.occupier);
    if (outposts.empty()) throw KernelError(Status::ARMY_NOT_FOUND);
    std::erase_if(outposts, [&](const POI* outpost) { return !deed->IsPossible(*outpost); });
    if (outposts.empty()) throw KernelError(Status::NO_COMBAT_IN_POI);
    for (POI* const outpost : outposts) deed->Do(turn.World, *outpost);
    return {};
}

void Run(const Turn& turn, const CmdHackKillServer&) { turn.World.End(); }

}  // namespace Korrin::LocalServer::Commands
