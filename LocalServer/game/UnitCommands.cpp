#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/ArmyExt.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;
using Transport::ArmyExt::ArmyToTransportAsDestroyed;
using Transport::ArmyExt::ArmyToTransportFull;

namespace {

PlayerArmy& FindArmy(const Turn& turn, const Records::Text& id) {
    return Require(turn.Player.GetArmyWithId(IdFrom(id)), Status::ARMY_NOT_FOUND);
}

// The highest one that is built: its speed counts for all.
std::optional<Guid> FindHospital(const Player& player) {
    const auto* const highest = player.GetHighestLevelStructureWithRootId(Strings::STRUCTURE_HOSPITAL_ROOT_ID);
    return highest && highest->Level() > 0 ? std::optional(highest->Id()) : std::nullopt;
}

// The units of an order, until the work on them is done.
PlayerArmy& StartWork(const Turn& turn, std::shared_ptr<PlayerArmy> army, const UnitList& units,
                      std::optional<Guid> structure, CapabilityEffect speed, Duration effort) {
    const Duration time =
        UnitOps::UnitsEffortComplete(turn.Config(), turn.Player, speed, structure, effort, turn.Now());
    Core::ArmyExt::AddUnits(army->Units(), units);
    army->SetStructureId(structure);
    army->SetEffortTime(time);
    army->SetEffort(effort);
    army->SetEffortStarted(turn.Now());
    army->SetEffortEnded(turn.Now() + time);
    return turn.Player.Armies().Add(std::move(army));
}

// ---- promotion ----

void CheckPromotion(const Turn& turn, const UnitList& units, const Guid& structure, std::optional<std::int32_t> maxHC) {
    Require(UnitOps::TestPromoteUnits(turn.State(), turn.Config(), turn.Player, units, structure, maxHC));
    // The rules would let them leave a fight in which they can still fall, and be wounded besides.
    const POI* const base = turn.World.Map().TryGetPOI(turn.Player.BaseHexPos());
    if (base && base->CombatId()) throw KernelError(Status::POI_UNDER_COMBAT);
}

// As what they come back.
UnitList Promoted(const Turn& turn, const UnitList& units) {
    UnitList promoted;
    for (const ArmyUnits& stack : units)
        promoted.Emplace(turn.Config().GetArmyUnit(ConfigUtils::GetNextLevel(stack.ConfigId())), stack.Amount());
    return promoted;
}

}  // namespace

ReplyBuildUnits Run(const Turn& turn, const CmdBuildUnits& command) {
    const Guid structure = IdFrom(command.structure_id);
    const UnitList units = turn.UnitsOf(command.army_units);
    Require(UnitOps::TestBuildUnits(turn.State(), turn.Config(), turn.Player, units, structure, {}));
    turn.Pay(UnitOps::UnitsBuildCost(turn.Config(), turn.Player, units, structure));
    const PlayerArmy& army = StartWork(turn, PlayerArmy::NewBuilt(turn.Player.Id()), units, structure,
                                       CapabilityEffect::UnitBuildSpeed, UnitOps::UnitsBuildTime(units));
    return {.inventory = turn.Inventory(), .army = ArmyToTransportFull(army)};
}

ReplyGetNowBuildUnits Run(const Turn& turn, const CmdGetNowBuildUnits& command) {
    const Guid structure = IdFrom(command.structure_id);
    const UnitList units = turn.UnitsOf(command.army_units);
    Require(UnitOps::TestBuildUnits(turn.State(), turn.Config(), turn.Player, units, structure, command.max_hc));
    turn.Pay(UnitOps::UnitsBuildGetNowCost(turn.Config(), turn.Player, units, structure));
    turn.World.JoinBaseArmy(turn.Player, units);
    return {.inventory = turn.Inventory(), .army = turn.BaseArmy()};
}

// Units that are healed keep their places in the hospital until they are collected.
ReplyHealUnits Run(const Turn& turn, const CmdHealUnits& command) {
    const UnitList units = turn.UnitsOf(command.army_units);
    Require(UnitOps::TestHealUnits(turn.State(), turn.Config(), turn.Player, units, {}));
    turn.Pay(UnitOps::UnitsHealCost(turn.Config(), turn.Player, units));
    const PlayerArmy& army = StartWork(turn, PlayerArmy::NewHealed(turn.Player.Id()), units, FindHospital(turn.Player),
                                       CapabilityEffect::UnitHealSpeed, UnitOps::UnitsHealTime(units));
    return {.inventory = turn.Inventory(), .army = ArmyToTransportFull(army)};
}

ReplyGetNowHealUnits Run(const Turn& turn, const CmdGetNowHealUnits& command) {
    const UnitList units = turn.UnitsOf(command.army_units);
    Require(UnitOps::TestHealUnits(turn.State(), turn.Config(), turn.Player, units, command.max_hc));
    turn.Pay(UnitOps::UnitsHealGetNowCost(turn.Config(), turn.Player, units));
    PlayerArmy& hospitalized = *turn.Player.GetHospitalizedArmy();
    Core::ArmyExt::Subtract(hospitalized.Units(), units);
    turn.World.JoinBaseArmy(turn.Player, units);
    return {.inventory = turn.Inventory(), .armies = {turn.BaseArmy(), ArmyToTransportFull(hospitalized)}};
}

ReplyPromoteUnits Run(const Turn& turn, const CmdPromoteUnits& command) {
    const Guid structure = IdFrom(command.structure_id);
    const UnitList units = turn.UnitsOf(command.army_units);
    CheckPromotion(turn, units, structure, {});
    turn.Pay(UnitOps::UnitsPromoteCost(turn.Config(), turn.Player, units, structure));
    Core::ArmyExt::Subtract(turn.Player.GetBaseArmy()->Units(), units);
    const PlayerArmy& army = StartWork(turn, PlayerArmy::NewPromoted(turn.Player.Id()), Promoted(turn, units),
                                       structure, CapabilityEffect::UnitPromoteSpeed, UnitOps::UnitsPromoteTime(units));
    return {.inventory = turn.Inventory(), .armies = {turn.BaseArmy(), ArmyToTransportFull(army)}};
}

ReplyGetNowPromoteUnits Run(const Turn& turn, const CmdGetNowPromoteUnits& command) {
    const Guid structure = IdFrom(command.structure_id);
    const UnitList units = turn.UnitsOf(command.army_units);
    CheckPromotion(turn, units, structure, command.max_hc);
    turn.Pay(UnitOps::UnitsPromoteGetNowCost(turn.Config(), turn.Player, units, structure));
    Core::ArmyExt::Subtract(turn.Player.GetBaseArmy()->Units(), units);
    turn.World.JoinBaseArmy(turn.Player, Promoted(turn, units));
    return {.inventory = turn.Inventory(), .army = turn.BaseArmy()};
}

ReplySkipTimeUnits Run(const Turn& turn, const CmdSkipTimeUnits& command) {
    PlayerArmy& army = FindArmy(turn, command.army_id);
    const TimeSkip skip = turn.SkipFrom(command);
    Require(UnitOps::TestSkipTime(turn.Config(), turn.Player, army, skip, turn.Now()));
    const Duration skipped(UnitOps::SkipTimeAmount(turn.Config(), army, skip, turn.Now()));
    turn.Pay(UnitOps::SkipTimeCost(turn.Config(), army, skip, turn.Now()), skip.Purchase);
    UnitOps::UpdateUnitsEffort(army, turn.Config(), turn.Player, skipped, turn.Now());
    return {.inventory = turn.Inventory(), .armies = {ArmyToTransportFull(army)}};
}

ReplyCollectUnits Run(const Turn& turn, const CmdCollectUnits& command) {
    PlayerArmy& army = FindArmy(turn, command.army_id);
    Require(UnitOps::TestCollectUnits(army, turn.Now()));
    ReplyCollectUnits reply;
    if (PlayerArmy* const hospitalized = turn.Player.GetHospitalizedArmy()) {
        if (army.Type() == PlayerArmyType::Healed) Core::ArmyExt::Subtract(hospitalized->Units(), army.Units());
        reply.armies.push_back(ArmyToTransportFull(*hospitalized));
    }
    turn.World.JoinBaseArmy(turn.Player, army.Units());
    reply.armies.push_back(turn.BaseArmy());
    reply.armies.push_back(ArmyToTransportAsDestroyed(army));
    turn.Player.Armies().Remove(army);
    return reply;
}

// The healthy ones go first.
ReplyDismissUnits Run(const Turn& turn, const CmdDismissUnits& command) {
    UnitList units = turn.UnitsOf(command.army_units);
    Require(UnitOps::TestDismissUnits(turn.Player, units, turn.World.Map(), command.from_hospital));
    turn.Player.Inventory().Add(UnitOps::UnitsRefund(units));
    if (!command.from_hospital) Core::ArmyExt::TrySubtract(turn.Player.GetBaseArmy()->Units(), units);
    PlayerArmy& hospitalized = World::Hospital(turn.Player);  // the reply has to name both armies
    Core::ArmyExt::TrySubtract(hospitalized.Units(), units);
    return {.inventory = turn.Inventory(),
            .hospitalized_army = ArmyToTransportFull(hospitalized),
            .base_army = turn.BaseArmy()};
}

}  // namespace Korrin::LocalServer::Commands
