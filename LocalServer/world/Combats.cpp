#include "LocalServer/world/Combats.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "Base/Errors.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/News.h"
#include "LocalServer/world/Outposts.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer::Combats {

using namespace Engine::Core;
using POIType = POI::POIType;
using ResultArmies = ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>;

namespace {

// Armies that can't hurt each other don't fight for ever.
constexpr std::size_t MostRounds = 500;
constexpr std::size_t ReportsKept = 500;

// ---- the beginning ----

// The armies of one guild that stand against this one: the owners of the point, or whoever came first.
std::vector<const ArmyBase*> EnemiesOf(World& world, const OutArmy& army, const POI& poi) {
    const GameState& state = world.State();
    const std::int64_t ownGuild = ArmyOps::GetArmyGuildId(state, army);
    if (poi.GuildId() && poi.GuildId() != ownGuild) {
        auto owners = ArmyOps::GetGuildArmiesInPOI(state, poi.HexPos(), *poi.GuildId());
        if (!owners.empty()) return owners;
    }
    for (const OutArmy* const other : ArmyOps::GetOutArmiesInPOI(state, poi.HexPos())) {
        const std::int64_t guild = ArmyOps::GetArmyGuildId(state, *other);
        if (guild != ownGuild) return ArmyOps::GetGuildArmiesInPOI(state, poi.HexPos(), guild);
    }
    return {};
}

void Begin(World& world, OutArmy& attacker, POI& poi, const std::vector<const ArmyBase*>& defenders) {
    // Nothing is mined or conquered while there is a combat.
    Marches::UpdateMining(world, poi);
    Outposts::Pause(world, poi);

    const auto combat = CombatOps::CreateCombat(poi, world.NowSeconds());
    const Guid id = combat->Input().Id();
    CombatOps::SetOriginators(world.State(), world.Config(), *combat, poi, attacker, defenders, world.NowSeconds());
    world.Map().ActiveCombats().Add(id, combat);
    POIOps::StartCombat(poi, id);
    attacker.SetCombatId(id);
    for (const ArmyBase* const defender : defenders)
        if (OutArmy* const out = world.State().Armies().Find(defender->Id())) out->SetCombatId(id);
}

// ---- the end ----

// Answers how many found room in the hospital.
std::int32_t Hospitalize(World& world, Player& player, const UnitList& dead) {
    UnitList& wounded = World::Hospital(player).Units();
    const std::int32_t room =
        std::max(0, UnitOps::HospitalLimit(world.Config(), player) - ArmyExt::CountUnits(wounded));
    std::int32_t saved = 0;
    for (const ArmyUnits& stack : dead) {
        const std::int32_t taken = std::min(stack.Amount(), room - saved);
        if (taken <= 0) break;
        ArmyExt::AddUnits(wounded, std::make_shared<ArmyUnits>(stack.Config(), taken));
        saved += taken;
    }
    return saved;
}

void CareForTheDead(World& world, CombatResultArmy& result) {
    UnitList dead = ArmyUnits::DeepClone(result.TotalArmyUnits());
    ArmyUnits::SubtractInPlace(dead, result.ArmyUnits());
    const std::int32_t casualties = ArmyExt::CountUnits(dead);
    const std::int32_t saved = casualties ? Hospitalize(world, *world.FindPlayer(result.PlayerId()), dead) : 0;
    result.SetTotalCasualties(casualties);
    result.SetUnitsHospitalized(saved);
    result.SetUnitsLost(casualties - saved);
}

// An army takes what waits in the producers, as much as it can carry.
void Loot(World& world, Player& owner, OutArmy& army, CombatResultArmy& result) {
    const Player& looter = *world.FindPlayer(army.PlayerId());
    std::int32_t room = ArmyOps::ArmyLoad(army, world.Config(), looter) - army.Cargo().SumOfAllItems();
    const ItemCollection waiting = StructureOps::GetTotalProduction(owner);
    for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES) {
        const std::int32_t taken = std::min(waiting.Num(resource), room);
        if (taken <= 0) continue;
        StructureOps::TakeLootFromProduction(owner, resource, taken);
        army.Cargo().Add(resource, taken);
        result.Cargo().Add(resource, taken);
        room -= taken;
    }
}

void LootBase(World& world, const POI& base, ResultArmies& attackers) {
    Player& owner = *world.FindPlayer(*base.PlayerId());
    StructureOps::UpdateProduction(world.Config(), owner, "", world.NowSeconds());
    for (const auto [id, result] : attackers)
        if (OutArmy* const army = world.State().Armies().Find(id); army && army->IsInPoi())
            Loot(world, owner, *army, result);
}

// Whoever has lost all units goes home with the heroes, and so do attackers who have no reason to stay.
void SendHome(World& world, const ResultArmies& armies, bool all) {
    for (const auto [id, result] : armies) {
        OutArmy* const army = world.State().Armies().Find(id);
        if (!army || !army->IsInPoi()) continue;
        army->SetCombatId(std::nullopt);
        const bool isBeaten = ArmyExt::CountUnits(army->Units()) == 0;
        if (isBeaten) army->Cargo().Clear();
        if (isBeaten || all) ArmyOps::ReturnFromPOI(*army, world.Now());
    }
}

// The miner may have fallen or fled while friends defended the mine.
bool IsHeldByItsOwner(World& world, const POI& mine) {
    return mine.PlayerId() && ArmyOps::TryGetFirstPlayerArmyInPOI(world.State(), mine.HexPos(), *mine.PlayerId());
}

void ForgetOldReports(Map& map) {
    auto& reports = map.CachedCombatReports();
    while (reports.Size() > ReportsKept) {
        const auto oldest = std::ranges::min_element(
            reports, {}, [](const auto& entry) { return entry.Value()->Result->EndTime().value_or(TimePoint()); });
        reports.Remove(Guid(oldest->Key()));
    }
}

void End(World& world, Combat& combat) {
    CombatOps::EndCombat(world.State(), world.Config(), combat, world.Now());
    CombatResult& result = combat.Result();
    for (ResultArmies* const side : {&result.ResultingAttackers(), &result.ResultingDefenders()})
        for (const auto [id, army] : *side) CareForTheDead(world, army);

    const Guid id = combat.Input().Id();
    const bool attackersWon = result.Status() == CombatResult::CombatStatus::AttackersWon;
    POI& poi = world.Map().POIs().At(combat.Input().HexPos());
    const bool isBase = poi.Type() == POIType::PlayerBase;
    if (attackersWon && isBase) LootBase(world, poi, result.ResultingAttackers());
    News::TellOutcome(world, poi, result);
    POIOps::StopCombat(poi);
    SendHome(world, result.ResultingAttackers(), !attackersWon || isBase);
    SendHome(world, result.ResultingDefenders(), false);
    if (poi.Type() == POIType::MiningSpot && (attackersWon || !IsHeldByItsOwner(world, poi))) POIOps::StopMining(poi);
    world.Map().ActiveCombats().Remove(id);
    ForgetOldReports(world.Map());

    // The others go on with what they came for. For those who have waited, that may be the next combat.
    for (const OutArmy* const army : ArmyOps::GetOutArmiesInPOI(world.State(), poi.HexPos()))
        Marches::Settle(world, world.State().Armies().At(army->Id()));
}

void StepCombat(World& world, Combat& combat) {
    const std::vector<std::int64_t>& rounds = combat.Result().RoundTimes().Values();
    const std::int64_t last = rounds.empty() ? combat.Input().StartTime() : rounds.back();
    if (world.NowSeconds() < last + world.Config().Consts.CombatRoundDuration) return;

    bool goesOn = CombatOps::ResolveCombatRound(world.State(), world.Config(), combat, world.NowSeconds());
    for (const CombatArmy* const withdrawn : combat.Data().Withdrawn)
        if (OutArmy* const army = world.State().Armies().Find(withdrawn->ArmyId())) Retreat(world, *army);
    if (goesOn && rounds.size() >= MostRounds) {
        combat.Data().ForceToEnd = true;
        goesOn = false;
    }
    if (!goesOn) End(world, combat);
}

}  // namespace

bool Join(World& world, OutArmy& army, POI& poi) {
    if (Combat* const combat = poi.CombatId() ? world.Map().ActiveCombats().Find(*poi.CombatId()) : nullptr) {
        const auto role = CombatOps::ReinforceCombat(world.State(), poi, *combat, army, world.NowSeconds());
        if (role == CombatOps::Reinforcement::Joined) army.SetCombatId(poi.CombatId());
        if (role == CombatOps::Reinforcement::SendBack) ArmyOps::ReturnFromPOI(army, world.Now());
        return true;
    }
    const auto enemies = EnemiesOf(world, army, poi);
    if (enemies.empty()) return false;
    Begin(world, army, poi, enemies);
    return true;
}

void Retreat(World& world, OutArmy& army) {
    Combat* const combat = army.CombatId() ? world.Map().ActiveCombats().Find(*army.CombatId()) : nullptr;
    if (CombatResultArmy* const result = combat ? CombatOps::GetCombatResultArmy(*combat, army.Id()) : nullptr) {
        result->ArmyUnits().CopyFrom(army.Units());
        const std::int32_t fallen = ArmyExt::CountUnits(result->TotalArmyUnits()) - ArmyExt::CountUnits(army.Units());
        world.Notify(*world.FindPlayer(army.PlayerId()), "push.fight.left", fallen);
    }
    army.SetCombatId(std::nullopt);
    ArmyOps::ReturnFromPOI(army, world.Now());
}

void Step(World& world) {
    for (const auto [id, combat] : world.Map().ActiveCombats()) {
        const auto held = Share(combat);
        Guarded("a combat's second", [&] { StepCombat(world, *held); });
    }
}

}  // namespace Korrin::LocalServer::Combats
