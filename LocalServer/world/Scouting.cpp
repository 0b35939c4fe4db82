#include "LocalServer/world/Scouting.h"

#include <set>

#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;

namespace {

ScoutedPlayer Describe(World& world, const Player& player) {
    const Guild& guild = world.State().Guilds().At(*player.GuildId());
    ScoutedPlayer scouted{.Id = player.Id(),
                          .Name = player.PlayerName(),
                          .GuildName = guild.GuildName(),
                          .GuildShortName = guild.GuildShortName(),
                          .BaseHexPos = player.BaseHexPos()};
    for (const Skill& skill : player.Skills()) scouted.Skills.push_back(skill.ConfigId());
    for (const Boost& boost : player.Boosts()) scouted.Boosts.push_back(boost.ConfigId());
    return scouted;
}

// What a raid could bring.
ItemCollection ResourcesAt(World& world, const POI& poi) {
    ItemCollection resources;
    if (poi.Type() == POI::POIType::MiningSpot) {
        resources.Add(world.Config().GetMine(poi.ConfigID())->Resource,
                      static_cast<std::int32_t>(poi.MineResourcesLeft(world.Now())));
    } else if (poi.Type() == POI::POIType::PlayerBase) {
        Player& owner = *world.FindPlayer(*poi.PlayerId());
        StructureOps::UpdateProduction(world.Config(), owner, "", world.NowSeconds());
        resources = StructureOps::GetTotalProduction(owner);
    }
    return resources;
}

}  // namespace

void Scouting::Report(World& world, const OutArmy& scout, const POI& poi) {
    ScoutReport report{.CreationTime = world.NowSeconds(),
                       .Position = poi.HexPos(),
                       .POIType = poi.Type(),
                       .POICreationTime = static_cast<std::int64_t>(poi.CreationTime().Value),
                       .Resources = ResourcesAt(world, poi)};
    std::set<std::int64_t> players;
    if (poi.PlayerId()) players.insert(*poi.PlayerId());
    for (const ArmyBase* const army : ArmyOps::GetArmiesInPOI(world.State(), poi.HexPos(), true)) {
        if (army == &scout) continue;
        players.insert(army->PlayerId());
        report.Armies.push_back({.PlayerId = army->PlayerId(),
                                 .ArmyUnits = ArmyUnits::DeepClone(army->Units()),
                                 .Heroes = Hero::DeepClone(army->Heroes())});
    }
    for (const std::int64_t id : players) report.Players.push_back(Describe(world, *world.FindPlayer(id)));
    world.AddScoutReport(*world.FindPlayer(scout.PlayerId()), std::move(report));
}

}  // namespace Korrin::LocalServer
