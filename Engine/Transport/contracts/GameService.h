// What a game server offers its players: commands, each with its reply. Service.h tells how they are used.
#pragma once
#include <array>
#include <utility>

#include "Engine/Transport/contracts/GameMessages.h"
#include "ServerFramework/Base/Service.h"

namespace Korrin::Transport {
using ServerFramework::Op;

// clang-format off
struct GameTable : ServerFramework::OperationTable<
    Op<"Load", CmdLoad, ReplyLoad>,
    Op<"SendArmy", CmdSendArmy, ReplySendArmy>,
    Op<"RecallArmy", CmdRecallArmy, ReplyRecallArmy>,
    Op<"Teleport", CmdTeleport, ReplyTeleport>,
    Op<"WithdrawArmy", CmdWithdrawArmy, ReplyWithdrawArmy>,
    Op<"Upgrade", CmdUpgrade, ReplyUpgrade>,
    Op<"CollectUpgrade", CmdCollectUpgrade, ReplyCollectUpgrade>,
    Op<"GetNow", CmdGetNow, ReplyGetNow>,
    Op<"SkipTime", CmdSkipTime, ReplySkipTime>,
    Op<"UpdateCustomPlayerData", CmdUpdateCustomPlayerData, ReplyUpdateCustomPlayerData>,
    Op<"UseItem", CmdUseItem, ReplyUseItem>,
    Op<"SetName", CmdSetName, ReplySetName>,
    Op<"SendScout", CmdSendScout, ReplySendScout>,
    Op<"GetScoutReport", CmdGetScoutReport, ReplyGetScoutReport>,
    Op<"SetSetting", CmdSetSetting, ReplySetSetting>,
    Op<"GetReinforcements", CmdGetReinforcements, ReplyGetReinforcements>,
    Op<"CollectProduction", CmdCollectProduction, ReplyCollectProduction>,
    Op<"QueryCombat", CmdQueryCombat, ReplyQueryCombat>,
    Op<"GetCombatReport", CmdGetCombatReport, ReplyGetCombatReport>,
    Op<"BuildUnits", CmdBuildUnits, ReplyBuildUnits>,
    Op<"GetNowBuildUnits", CmdGetNowBuildUnits, ReplyGetNowBuildUnits>,
    Op<"HealUnits", CmdHealUnits, ReplyHealUnits>,
    Op<"GetNowHealUnits", CmdGetNowHealUnits, ReplyGetNowHealUnits>,
    Op<"PromoteUnits", CmdPromoteUnits, ReplyPromoteUnits>,
    Op<"GetNowPromoteUnits", CmdGetNowPromoteUnits, ReplyGetNowPromoteUnits>,
    Op<"DismissUnits", CmdDismissUnits, ReplyDismissUnits>,
    Op<"SkipTimeUnits", CmdSkipTimeUnits, ReplySkipTimeUnits>,
    Op<"CollectUnits", CmdCollectUnits, ReplyCollectUnits>,
    Op<"BuyItem", CmdBuyItem, ReplyBuyItem>,
    Op<"SetDefenceHero", CmdSetDefenceHero, ReplySetDefenceHero>,
    Op<"ClaimReward", CmdClaimReward, ReplyClaimReward>,
    Op<"SpeedupArmy", CmdSpeedupArmy, ReplySpeedupArmy>> {};
// clang-format on
using GameOperations = ServerFramework::Service<GameTable>;

// The number of a command is even, and its reply has the next one.
static_assert([] {
    int next = 0;
    for (const auto& operation : GameTable::operations) {
        if (operation.requestOpcode != next || operation.replyOpcode != next + 1) return false;
        next += 2;
    }
    return true;
}());

using IGameClient = GameOperations::IClient;
template <class Context>
using IGame = GameOperations::IHandler<Context>;
using GameClient = GameOperations::Client;
template <class Context>
using GameService = GameOperations::Dispatcher<Context>;
template <class Context>
using GameServiceBase = GameOperations::ServiceBase<Context>;
template <class Context>
using GameForwarder = GameOperations::HandlerAsClient<Context>;
template <class Context>
using GameClientForwarder = GameOperations::ClientAsHandler<Context>;

inline constexpr auto AddGameClient = &GameOperations::AddClient;
inline constexpr auto AddGameService = []<class... Arguments>(Arguments&&... arguments) {
    return GameOperations::AddService(std::forward<Arguments>(arguments)...);
};

}  // namespace Korrin::Transport
