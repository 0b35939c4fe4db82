#include "LocalServer/world/Marches.h"

#include <algorithm>

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"
#include "LocalServer/world/Combats.h"
#include "LocalServer/world/Outposts.h"
#include "LocalServer/world/Scouting.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer::Marches {

using namespace Engine::Core;
using POIType = POI::POIType;

namespace {

// Whoever has a base or an army there hears of strangers who set out for it.
void Warn(World& world, const Player& sender, HexPos target, PlayerSetting aboutBase, PlayerSetting aboutArmy) {
    const auto warn = [&](std::int64_t playerId, PlayerSetting about) {
        const Player& player = *world.FindPlayer(playerId);
        if (player.GuildId() != sender.GuildId()) world.Notify(player, about);
    };
    const POI* const poi = world.Map().TryGetPOI(target);
    if (poi && poi->Type() == POIType::PlayerBase) warn(*poi->PlayerId(), aboutBase);
    for (const OutArmy* const army : ArmyOps::GetOutArmiesInPOI(world.State(), target))
        warn(army->PlayerId(), aboutArmy);
}

// ---- mining ----

// Null when nobody does.
OutArmy* FindMiner(World& world, const POI& poi) {
    if (poi.Type() != POIType::MiningSpot || !poi.PlayerId() || poi.MinedPerHour() == 0) return nullptr;
    const OutArmy* const miner = ArmyOps::TryGetFirstPlayerArmyInPOI(world.State(), poi.HexPos(), *poi.PlayerId());
    return miner ? world.State().Armies().Find(miner->Id()) : nullptr;
}

void UpdateMining(World& world, POI& poi, OutArmy& miner, bool goesOn) {
    const Player& player = *world.FindPlayer(miner.PlayerId());
    ArmyOps::UpdateMining(world.Config(), player, poi, miner, world.Now(), goesOn);
}

void StartMining(World& world, OutArmy& army, POI& poi) {
    const Player& player = *world.FindPlayer(army.PlayerId());
    POIOps::StartMining(poi, player.Id(), *player.GuildId());
    ArmyOps::StartMining(army, world.Config(), player, poi, world.Now());
}

// An empty mine gives way to a new one elsewhere.
void ReplaceMine(World& world, const POI& mine) {
    for (const OutArmy* const army : ArmyOps::GetOutArmiesInPOI(world.State(), mine.HexPos()))
        Leave(world, world.State().Armies().At(army->Id()));
    const auto removed = MapOps::RemovePOI(world.Map(), mine.HexPos());
    MapOps::CreateMiningSpot(world.Config(), world.Map(), removed->ConfigID(), world.Now(), removed->HexPos(),
                             world.Drawing());
}

// ---- arriving ----

void TellTurnedBack(World& world, const Player& player, const OutArmy& army) {
    const POI* const poi = world.Map().TryGetPOI(army.TargetHexPos());
    const bool isSafe = poi && poi->GuildId() != player.GuildId() && poi->HasEffect(POI::POIEffect::Shield);
    world.Notify(player, isSafe ? "push.army_met_shield" : "push.army_turned_back");
}

void Arrive(World& world, OutArmy& army) {
    army.SetArrived(world.Now());
    army.SetHasArrivedAtPoi(true);
    const Player& player = *world.FindPlayer(army.PlayerId());
    if (army.Type() != OutArmyType::Scout) {
        Settle(world, army);
        if (army.IsReturning()) return TellTurnedBack(world, player, army);
        return world.Notify(player, PlayerSetting::PNArmyArrive);
    }
    if (const POI* const poi = ArmyOps::FindArmyTarget(world.State(), army.TargetHexPos())) {
        Scouting::Report(world, army, *poi);
        world.Notify(player, PlayerSetting::PNScoutArrive);
    } else {
        world.Notify(player, "push.scout_found_nothing");
    }
    ArmyOps::ReturnFromPOI(army, world.Now());
}

void ComeHome(World& world, OutArmy& army) {
    Player& player = *world.FindPlayer(army.PlayerId());
    player.Inventory().Add(army.Cargo());
    world.JoinBaseArmy(player, army.Units(), army.Heroes());
    if (army.Type() == OutArmyType::Scout)
        world.Notify(player, PlayerSetting::PNScoutReturn);
    else if (!army.Units().Empty())  // a hero alone is no army
        world.Notify(player, PlayerSetting::PNArmyReturn);
    world.State().Armies().Remove(Guid(army.Id()));
}

void StepArmy(World& world, OutArmy& army) {
    if (army.IsReturning()) {
        if (army.TravelTimeLeft(world.Now()) == Duration::Zero) ComeHome(world, army);
    } else if (army.IsGoingOut()) {
        if (army.IsTravelCompletedBy(world.Now())) Arrive(world, army);
    } else if (!army.IsInCombat() && army.ProjectedRecall() && *army.ProjectedRecall() < world.Now()) {
        // A second later than projected: that one was cut short, and what was mined in it would be missing.
        const POI* const mine = world.Map().TryGetPOI(army.TargetHexPos());
        Leave(world, army);
        if (mine && mine->Type() == POIType::MiningSpot && mine->Reserves() <= 0) ReplaceMine(world, *mine);
    }
}

}  // namespace

// ---- setting out ----

OutArmy& Send(World& world, Player& player, HexPos target, const UnitList& units,
              std::span<const std::string> heroIds) {
    PlayerArmy& home = *player.GetBaseArmy();
    HeroList heroes;
    for (const std::string& id : heroIds) heroes.Add(ArmyExt::GetHero(home.Heroes(), id)->DeepClone());
    const Duration travelTime = ArmyOps::CalculateTravelTime(world.Config(), player, player.BaseHexPos(), target, units,
                                                             heroes, OutArmyType::Traveling);
    const auto army = ArmyExt::ExtractOutArmy(home, OutArmyType::Traveling, world.Now(), travelTime, units, heroes);
    army->SetOriginHexPos(player.BaseHexPos());
    army->SetTargetHexPos(target);
    Warn(world, player, target, PlayerSetting::PNBaseAttack, PlayerSetting::PNArmyAttack);
    return world.State().Armies().Add(army->Id(), army);
}

OutArmy& SendScout(World& world, Player& player, HexPos target) {
    const auto scout =
        ArmyOps::CreateScout(world.Config(), player, world.Now(), std::nullopt, player.BaseHexPos(), target);
    Warn(world, player, target, PlayerSetting::PNBaseScout, PlayerSetting::PNArmyScout);
    return world.State().Armies().Add(scout->Id(), scout);
}

// As if they had set out earlier: the way home stays as long as it is.
bool SkipWays(World& world, const Player& player) {
    bool isAny = false;
    for (const auto [id, army] : world.State().Armies()) {
        if (army.PlayerId() != player.Id() || army.IsInPoi()) continue;
        const TimePoint start = world.Now() - army.TravelDuration();
        army.IsReturning() ? army.SetRecalled(start) : army.SetTravelStarted(start);
        isAny = true;
    }
    return isAny;
}

// ---- at the target ----

void Settle(World& world, OutArmy& army) {
    POI* const poi = world.Map().TryGetPOI(army.TargetHexPos());
    const std::int64_t guild = ArmyOps::GetArmyGuildId(world.State(), army);
    const bool isOpen =
        poi && poi->IsValidArmyTarget() && (poi->GuildId() == guild || !poi->HasEffect(POI::POIEffect::Shield));
    const bool isSecond = ArmyOps::AlreadyHasPlayerArmy(world.State(), army.TargetHexPos(), army, army.PlayerId());
    if (!isOpen || isSecond) return ArmyOps::ReturnFromPOI(army, world.Now());
    if (Combats::Join(world, army, *poi)) return;

    if (poi->Type() == POIType::Outpost)
        Outposts::Hold(world, army, *poi);
    else if (poi->Type() == POIType::MiningSpot && (!poi->PlayerId() || poi->PlayerId() == army.PlayerId()))
        StartMining(world, army, *poi);
}

void Leave(World& world, OutArmy& army) {
    POI* const poi = army.IsInPoi() ? world.Map().TryGetPOI(army.TargetHexPos()) : nullptr;
    const bool isMiner = poi && FindMiner(world, *poi) == &army;
    if (isMiner) UpdateMining(world, *poi, army, false);
    ArmyOps::ReturnFromPOI(army, world.Now());
    if (poi && poi->Type() == POIType::Outpost) Outposts::Release(world, *poi);
    if (!isMiner) return;
    // Now it is the turn of a friend who has guarded the mine.
    for (const OutArmy* const other : ArmyOps::GetOutArmiesInPOI(world.State(), poi->HexPos()))
        Settle(world, world.State().Armies().At(other->Id()));
}

void UpdateMining(World& world, POI& poi) {
    if (OutArmy* const miner = FindMiner(world, poi)) UpdateMining(world, poi, *miner, true);
}

void Step(World& world) {
    for (const auto [id, army] : world.State().Armies()) {
        const auto held = Share(army);
        Guarded("an army's second", [&] { StepArmy(world, *held); });
    }
}

}  // namespace Korrin::LocalServer::Marches
