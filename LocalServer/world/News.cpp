#include "LocalServer/world/News.h"

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer::News {

using namespace Engine::Core;
using enum CombatResult::CombatStatus;
using POIType = POI::POIType;
using ResultArmies = ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>;

namespace {

// ---- work at the base ----

void TellFinishedWork(World& world, const Player& player) {
    for (const Structure& structure : player.Structures())
        if (structure.UpgradeFinishedAt() == world.NowSeconds())
            world.Notify(player, PlayerSetting::PNStructureUpgradeReady, structure.Config()->Name);
    for (const PlayerArmy& army : player.Armies()) {
        if (army.Type() != PlayerArmyType::Built || army.EffortEnded() != world.Now()) continue;
        const Structure* const barracks = player.GetStructureWithGuid(*army.StructureId());
        if (barracks) world.Notify(player, PlayerSetting::PNBuiltUnitsReady, barracks->Config()->Name);
    }
}

bool IsHospitalFull(const World& world, const Player& player) {
    const std::int32_t room = UnitOps::HospitalLimit(world.Config(), player);
    const PlayerArmy* const wounded = player.GetHospitalizedArmy();
    return room > 0 && wounded && ArmyExt::CountUnits(wounded->Units()) >= room;
}

// ---- the end of a fight ----

std::int32_t Fallen(const ResultArmies& armies) {
    std::int32_t count = 0;
    for (const auto [id, army] : armies) count += army.TotalCasualties();
    return count;
}

ItemCollection Loot(const ResultArmies& armies) {
    ItemCollection loot;
    for (const auto [id, army] : armies) loot.Add(army.Cargo());
    return loot;
}

void TellOutcome(World& world, const POI& poi, const CombatResult& result, const CombatResultArmy& army,
                 bool isAttacker) {
    const Player& player = *world.FindPlayer(army.PlayerId());
    const ResultArmies& enemies = isAttacker ? result.ResultingDefenders() : result.ResultingAttackers();
    const bool isBase = poi.Type() == POIType::PlayerBase, isHome = isBase && poi.PlayerId() == player.Id();
    const auto tell = [&](std::string_view what, const auto& figure) {
        world.Notify(player, FormatText("push.fight.{0}", what), figure);
    };
    if (isHome && result.Status() == AttackersWon) return tell("raided", Loot(enemies));
    if (!isHome && army.ArmyUnits().Empty()) return tell("beaten", army.UnitsHospitalized());
    // Whoever defends a place has held it, unless the attackers won.
    if (isAttacker != (result.Status() == AttackersWon)) return tell("gave_up", army.TotalCasualties());
    if (isAttacker && isBase) return tell("raid", army.Cargo());
    const char* const place = isHome ? "base" : isBase ? "friend" : poi.Type() == POIType::Outpost ? "outpost" : "mine";
    tell(FormatText("{0}_{1}", place, isAttacker ? "won" : "held"), Fallen(enemies));
}

}  // namespace

void Step(World& world) {
    for (const auto [id, player] : world.State().Players()) TellFinishedWork(world, player);
}

void TellOutcome(World& world, const POI& poi, const CombatResult& result) {
    for (const bool isAttacker : {true, false})
        for (const auto [id, army] : isAttacker ? result.ResultingAttackers() : result.ResultingDefenders()) {
            const Player& player = *world.FindPlayer(army.PlayerId());
            if (!army.Withdrawn()) TellOutcome(world, poi, result, army, isAttacker);
            if (army.TotalCasualties() > 0 && IsHospitalFull(world, player))
                world.Notify(player, PlayerSetting::PNHospitalFull);
        }
}

}  // namespace Korrin::LocalServer::News
