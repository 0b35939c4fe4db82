/*
 * Moves armies, scouts and the player's base across the map. Each order reads its input, lets a
 * test from the rules decide, uses up the item if there is one, and then makes the change.
 * Speeding up is the exception: its item is used after the change has worked. Marches handles
 * setting out and leaving, while CombatOps and Combats handle the way out of a fight.
 */
#include "Base/Text.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"
#include "LocalServer/game/Views.h"
#include "LocalServer/world/Combats.h"
#include "LocalServer/world/Marches.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;
using Transport::ArmyExt::ArmyToTransportFull;

namespace {

HexPos PositionFrom(const std::optional<Objects::HexPos>& position) {
    return HexPosExt::FromTransport(Need(position, "hex_pos"));
}

// The rules take a missing item for a mere question.
std::string_view RequireItem(const Records::Text& item) {
    // Whatever passes isn't empty and can be dereferenced. The result is a view and not a copy, so
    // the command has to outlive it.
    if (TextOf(item).empty()) throw KernelError(Status::INVALID_ITEM);
    return *item;
}

// ---- coming home early ----

void RetreatFromCombat(const Turn& turn, OutArmy& army, std::string_view item) {
    // Call this just for an army in combat, since its CombatId is dereferenced. The instant item
    // takes the player out of the fight and makes the army retreat within this order. With any
    // other item the withdrawal is merely entered, with the number of rounds that GetRetreatRounds
    // gives as After, and the army isn't moved here.
    Combat& combat = turn.World.Map().ActiveCombats().At(*army.CombatId());
    if (item == Strings::ITEM_RECALL_RETREAT_INSTANT) {
        CombatOps::InstantWithdrawPlayerFromCombat(combat, turn.Player, turn.World.NowSeconds());
        Combats::Retreat(turn.World, army);
    } else {
        CombatOps::WithdrawPlayerFromCombat(turn.Config(), combat, turn.Player,
                                            CombatOps::GetRetreatRounds(turn.Config()).After, turn.World.NowSeconds());
    }
}

void CallBack(const Turn& turn, OutArmy& army, std::string_view item) {
    // The army has to leave first, because the instant item then replaces the duration of its
    // journey. With another item, or none, the duration stays as Leave has set it.
    Marches::Leave(turn.World, army);
    if (item == Strings::ITEM_RECALL_INSTANT)
        army.SetTravelDuration(ArmyOps::Withdraw(turn.Config(), army, item, turn.Now()));
}

}  // namespace

ReplySendArmy Run(const Turn& turn, const CmdSendArmy& command) {
    const HexPos target = PositionFrom(command.target_hex_pos);
    const UnitList units = turn.UnitsOf(command.army_units);
    Require(ArmyOps::TestSendArmy(turn.State(), turn.Config(), turn.Player, target, units, command.heroes));
    const OutArmy& army = Marches::Send(turn.World, turn.Player, target, units, command.heroes);
    // The reply shows both sides of the move: the army that set out and the base army as it is
    // after sending.
    return {.armies = {ArmyToTransportFull(army), turn.BaseArmy()}};
}

ReplySendScout Run(const Turn& turn, const CmdSendScout& command) {
    const HexPos target = PositionFrom(command.target_hex_pos);
    Require(ArmyOps::TestSendScout(turn.State(), turn.Config(), turn.Player, target));
    const OutArmy& scout = Marches::SendScout(turn.World, turn.Player, target);
    return {.armies = {ArmyToTransportFull(scout)}};
}

ReplyRecallArmy Run(const Turn& turn, const CmdRecallArmy& command) {
    OutArmy& army = Require(turn.State().Armies().Find(IdFrom(command.army_id)), Status::ARMY_NOT_FOUND);
    const std::string_view item = RequireItem(command.item);
    Require(ArmyOps::TestRecallArmy(turn.Config(), turn.Player, army, item, command.purchase));
    // The item is used up before the army is touched. If that throws, the army keeps its course.
    turn.Use(item, command.purchase);
    ArmyOps::Recall(turn.Config(), army, item, turn.Now());
    return {.army = ArmyToTransportFull(army), .inventory = turn.Inventory()};
}

ReplyWithdrawArmy Run(const Turn& turn, const CmdWithdrawArmy& command) {
    const HexPos position = PositionFrom(command.hex_pos);
    const std::string_view item = TextOf(command.item);
    const bool purchase = command.purchase.value_or(false);
    const POI* const poi = turn.World.Map().TryGetPOI(position);
    const OutArmy* const found = ArmyOps::TryGetFirstPlayerArmyInPOI(turn.State(), position, turn.Player.Id());
    if (!found) throw KernelError(Status::ARMY_NOT_FOUND);
    // The search gives an army that can't be changed, so the same one is fetched from the state by
    // its id.
    OutArmy& army = turn.State().Armies().At(found->Id());
    // An army in a fight needs an item to get out, while one that just stands there may go home
    // without. That is why RequireItem, which refuses every empty item, doesn't fit here.
    if (item.empty() && army.IsInCombat()) throw KernelError(Status::POI_UNDER_COMBAT);
    Require(ArmyOps::TestWithdrawArmy(turn.Config(), &turn.World.Map().ActiveCombats(), turn.Player, poi, &army, item,
                                      CombatOps::GetRetreatRounds(turn.Config()).Before, purchase));

    // Going home without an item and the free retreat cost nothing, so nothing is taken from the
    // inventory for them.
    if (!item.empty() && item != Strings::ITEM_RECALL_RETREAT_FREE) turn.Use(item, purchase);
    if (army.IsInCombat())
        RetreatFromCombat(turn, army, item);
    else
        CallBack(turn, army, item);
    return {.army = ArmyToTransportFull(army), .inventory = turn.Inventory()};
}

ReplySpeedupArmy Run(const Turn& turn, const CmdSpeedupArmy& command) {
    OutArmy& army = Require(turn.State().Armies().Find(IdFrom(command.army_id)), Status::ARMY_NOT_FOUND);
    const std::string_view item = RequireItem(command.item);
    const Status status = ArmyOps::TestSpeedup(army, item, command.purchase, command.direction == Direction::In,
                                               turn.Player, turn.Config(), turn.Now());
    // Nearly there, or arrived meanwhile: that is nobody's fault, and the reply has a word of its own for it.
    constexpr Status tooLate = Status::OPERATION_SHOULD_NOT_PROCEED;
    if (status != tooLate) Require(status);
    // Being too late can show in two places: in the test, or when Speedup itself returns false.
    // The order of the conditions keeps Speedup from being called once the test has said so.
    if (status == tooLate || !ArmyOps::Speedup(army, *turn.Config().GetItem(item), turn.Now()))
        return {.error = static_cast<std::int32_t>(tooLate)};
    // The item is used up here and not earlier, so whoever comes too late keeps it.
    turn.Use(item, command.purchase);
    return {.army = ArmyToTransportFull(army), .inventory = turn.Inventory()};
}

ReplyTeleport Run(const Turn& turn, const CmdTeleport& command) {
    const HexPos target = PositionFrom(command.hex_pos);
    const std::string_view item = RequireItem(command.item);
    Require(MapOps::TestTeleport(turn.State(), turn.Config(), turn.Player, target, item, command.purchase));
    turn.Use(item, command.purchase);
    // Friends who guard the base have nothing to guard there any more.
    for (const OutArmy* const guard : ArmyOps::GetOutArmiesInPOI(turn.State(), turn.Player.BaseHexPos())) {
        // The guards are listed as armies that can't be changed, so each is fetched by its id
        // before it leaves. Its owner, not the player who moves, gets the message.
        Marches::Leave(turn.World, turn.State().Armies().At(guard->Id()));
        turn.World.Notify(*turn.World.FindPlayer(guard->PlayerId()), "push.guarded_base_moved");
    }
    // The base may move no sooner than this: the loop above finds the guards by BaseHexPos, which
    // must still be the old place.
    const auto moved = MapOps::TeleportPlayer(turn.World.Map(), turn.Player, target, turn.Now());
    moved.OldBase->SetType(POI::POIType::Empty);  // so clients take it off their maps
    return {.player = PlayerExt::ToTransportFull(turn.Player),
            .pois = {Views::Of(*moved.OldBase), Views::Of(moved.NewBase)},
            .inventory = turn.Inventory()};
}

}  // namespace Korrin::LocalServer::Commands
