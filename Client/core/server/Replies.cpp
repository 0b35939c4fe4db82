// What the game server says, and what becomes of it.
#include "Client/core/AnalyticsHub.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/server/NetworkManager.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/server/SessionEnd.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/ServerTime.h"
#include "Client/core/state/StateUpdate.h"
#include "Client/core/state/WritableState.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatUpdate.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/KernelError.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/CombatExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/ScoutReportExt.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "Engine/Transport/contracts/Pushes.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client::ServerCmds {

using namespace Transport;

namespace {

using enum NotificationType;
using Marlis::ClientTransport::QueryAbortedMessage;
using QueryId = NetworkManager::QueryId;

// Most replies only bring news of the state: it is taken over, and these changes are told.
template <class Reply, NotificationType Changed>
void OnReply(const Reply& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    StateUpdate::TakeAll(reply);
    if (Changed != None) GameStateNotification::Notify(Changed);
}

template <class Message, NotificationType Changed>
void OnPush(const Message& message) {
    if (!Core::Ready()) return;
    StateUpdate::TakeAll(message);
    GameStateNotification::Notify(Changed);
}

// ---- what does more than that ----

std::optional<Rules::Status> StatusOf(const std::exception_ptr& error) {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const Rules::KernelError& refusal) {
        return refusal.Status;
    } catch (...) {
        // Nothing that would mean anything to a player.
    }
    return {};
}

// Nothing is wrong with the game: the player waits a little, or thinks of another name.
bool CanGoOn(Rules::Status refusal) {
    using enum Rules::Status;
    return refusal == RETREAT_ITEM_CANNOT_BE_USED_YET || refusal == ARMY_ALREADY_WITHDRAWN ||
           refusal == INVALID_PLAYER_NAME || refusal == PLAYER_NAME_IN_USE;
}

void OnReplyError(const QueryAbortedMessage& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    const auto status = StatusOf(reply.error);
    AnalyticsHub::LogException(FormatText("Error received, ERROR CODE: {0}, MESSAGE: {1}",
                                          status ? std::string(ToText(*status)) : "", DescribeError(reply.error)));
    if (status && CanGoOn(*status))
        GenericPopup::TellRefusal(*status);
    else if (status)
        GenericPopup::Open("ui.generic_popup.status.title", GenericPopup::GetStatusString(*status), "reload");
    else if (!Core::Ready())  // it was the load, and nothing would follow
        SessionEnd::UnknownError();
}

void OnReplyWithdrawArmy(const ReplyWithdrawArmy& reply, QueryId queryId) {
    Brellow::Utils::AudioWrapper::PostEvent("gameplay_map_troop_returnToBase");
    OnReply<ReplyWithdrawArmy, PlayerInventory | PlayerArmy | Armies>(reply, queryId);
}

void OnReplySpeedupArmy(const ReplySpeedupArmy& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    if (reply.error != 0)
        return GenericPopup::Open("ui.use_item.army_speedup_not_possible_title",
                                  "ui.use_item.army_speedup_not_possible_explanation", "ok");
    StateUpdate::TakeAll(reply);
    if (reply.inventory) GameStateNotification::Notify(PlayerInventory);
    Brellow::Utils::AudioWrapper::PostEvent("gameplay_army_speedup");
}

void OnReplySetName(const ReplySetName& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    StateUpdate::TakeAll(reply);
    GameStateNotification::Notify(Player | PlayerInventory | PlayerProfile,
                                  reply.player ? std::optional(reply.player->player_id) : std::nullopt);
}

// The settings themselves come with the player, when the server tells of him.
void OnReplySetSetting(const ReplySetSetting&, QueryId queryId) {
    ReceiveMessage(queryId);
    GameStateNotification::Notify(Player);
}

void OnReplyCollectProduction(const ReplyCollectProduction& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    StateUpdate::TakeAll(reply);
    if (reply.collected) Core::SetLastCollectedProduction(ItemCollectionExt::FromTransport(*reply.collected));
    GameStateNotification::Notify(Player | PlayerInventory);
}

// ---- what was asked for, and is no part of the state ----

void OnReplyGetScoutReport(const ReplyGetScoutReport& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    std::shared_ptr<const Rules::ScoutReport> report;
    if (reply.scout_report) {
        report =
            std::make_shared<Rules::ScoutReport>(ScoutReportExt::FromTransport(*reply.scout_report, Core::Config()));
        Core::FullScoutReports()[IdFrom(reply.id)] = report;
    }
    GameStateNotification::Notify(Player);
    OnScoutReport.Raise(report);
}

void OnReplyGetCombatReport(const ReplyGetCombatReport& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    std::shared_ptr<const Rules::CombatReport> report;
    if (reply.report) {
        report = std::make_shared<Rules::CombatReport>(CombatExt::FromTransport(*reply.report, Core::Config()));
        Core::CombatReports()[IdFrom(reply.id)] = report;
    }
    GameStateNotification::Notify(Player);
    OnCombatReport.Raise(report);
}

void OnReplyGetReinforcements(const ReplyGetReinforcements& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    const auto armies = ArmyExt::ArmiesFromTransport(reply.armies, Core::Config());
    OnReinforcements.Raise(HexPosExt::FromTransport(Need(reply.hex_pos, "hex_pos")), {armies.begin(), armies.end()});
}

// ---- what the server tells unasked ----

// Who plays, or somebody else.
void OnMsgUpdatePlayer(const MsgUpdatePlayer& message) {
    if (!Core::Ready() || !message.player) return;
    StateUpdate::Take(std::vector{*message.player});
    auto& players = Core::Writable::GameState().Players();
    const Rules::Player& player = players.At(message.player->player_id);
    if (player.GuildId() && !Core::Writable::GameState().Guilds().Contains(*player.GuildId()))
        Core::Mismatch(
            FormatText("Player update: invalid guild id: {0} (Player: {1})", *player.GuildId(), player.Id()));
    if (Rules::PlayerStateExt::IsKicked(player.State())) players.Remove(player.Id());
    GameStateNotification::Notify(Player);
}

void OnMsgUpdatePlayerName(const MsgUpdatePlayerName& message) {
    if (!Core::Ready()) return;
    Rules::Player* const player = Core::Writable::GameState().Players().Find(message.player_id);
    if (player && message.player_name) player->SetPlayerName(PlayerExt::FromTransport(*message.player_name));
    GameStateNotification::Notify(Player | PlayerProfile, message.player_id);
}

void OnMsgReload(const MsgReload& message) {
    SessionEnd::TellInGame(message.reason.value_or(SessionEnd::SessionStatus::Success));
}

void OnMsgPushMessage(const MsgPushMessage& message) {
    if (Core::Ready()) OnNotification.Raise(message.message.value_or(""));
}
void OnMsgChatMessage(const MsgChatMessage& message) {
    if (Core::Ready()) OnChatMessage.Raise(message);
}

// Whoever shows a combat reads how it stands in each frame.
void OnMsgCombatUpdate(const MsgCombatUpdate& message) {
    if (!Core::Ready() || !message.combat_update) return;
    Rules::CombatUpdate update = CombatExt::FromTransport(*message.combat_update);
    if (!update.Partial)
        Core::CombatUpdate() = std::move(update);
    else
        for (const auto& [id, stats] : update.CombatStats) Core::CombatUpdate().CombatStats[id] = stats;
}

// ---- for developers ----

void OnReplyHackAdvanceTime(const ReplyHackAdvanceTime& reply, QueryId queryId) {
    ReceiveMessage(queryId);
    Core::GameTime().UpdateServerTimeStamp(reply.server_timestamp * 1000);
    GameStateNotification::Notify(All);
}

// ---- who hears what ----

template <auto... Handlers>
struct HandlerList {
    static void Add(NetworkManager& network) { (network.AddConnectionListener(Bind<Handlers>()), ...); }
    static void Remove(NetworkManager& network) { (network.RemoveConnectionListener(Bind<Handlers>()), ...); }
};

constexpr auto WorkOnUnits = PlayerInventory | PlayerStructures | PlayerArmy;

// One row for each message.
// clang-format off
using Handlers = HandlerList<
    &OnReply<ReplySendArmy, PlayerArmy | Armies>,
    &OnReply<ReplySendScout, PlayerArmy | Armies>,
    &OnReply<ReplyRecallArmy, PlayerInventory | PlayerArmy | Armies>,
    &OnReplyWithdrawArmy,
    &OnReplySpeedupArmy,

    &OnReplyLoad,
    &OnReply<ReplyTeleport, Player | PlayerInventory | Map>,
    &OnReplySetName,
    &OnReplyGetScoutReport,
    &OnReplyGetCombatReport,
    &OnReplySetSetting,
    &OnReplyCollectProduction,
    &OnReply<ReplySetDefenceHero, Player>,

    &OnReplyGetReinforcements,

    &OnReplyError,

    &OnMsgUpdatePlayer,
    &OnMsgUpdatePlayerName,
    &OnPush<MsgUpdateInventory, PlayerInventory>,
    &OnPush<MsgUpdateMap, Map>,
    &OnPush<MsgUpdateGuilds, Guilds>,
    &OnPush<MsgUpdatePOIs, Map>,
    &OnPush<MsgUpdateArmies, PlayerInventory | PlayerArmy | Armies>,
    &OnMsgReload,
    &OnMsgChatMessage,
    &OnMsgPushMessage,
    &OnMsgCombatUpdate,

    &OnReply<ReplyUpgrade, Player | PlayerInventory | PlayerStructures>,
    &OnReply<ReplyCollectUpgrade, Player | PlayerStructures>,
    &OnReply<ReplyGetNow, Player | PlayerInventory | PlayerStructures>,
    &OnReply<ReplySkipTime, Player | PlayerInventory | PlayerStructures>,

    &OnReply<ReplyUseItem, Player | PlayerInventory>,
    &OnReply<ReplyBuyItem, PlayerInventory>,

    &OnReply<ReplyBuildUnits, WorkOnUnits>,
    &OnReply<ReplyHealUnits, WorkOnUnits>,
    &OnReply<ReplyPromoteUnits, WorkOnUnits>,
    &OnReply<ReplyCollectUnits, Player | PlayerStructures | PlayerArmy>,
    &OnReply<ReplyDismissUnits, WorkOnUnits>,
    &OnReply<ReplyGetNowBuildUnits, WorkOnUnits>,
    &OnReply<ReplyGetNowHealUnits, WorkOnUnits>,
    &OnReply<ReplyGetNowPromoteUnits, WorkOnUnits>,
    &OnReply<ReplySkipTimeUnits, WorkOnUnits>,

    &OnReplyHackAdvanceTime,
    &OnReply<ReplyHackInventory, Player | PlayerInventory>,
    &OnReply<ReplyHackGetSkill, Player | PlayerSkills>,
    &OnReply<ReplyHackClear, Player | PlayerStructures | PlayerSkills | PlayerArmy>,
    &OnReply<ReplyHackArmies, None>,
    &OnReply<ReplyHackGetAllSkills, Player | PlayerSkills | Armies>,
    &OnReply<ReplyHackSkipTimers, Player | PlayerStructures | PlayerSkills | Armies>,
    &OnReply<ReplyHackHospitalizeBaseArmy, Player | PlayerArmy>,
    &OnReply<ReplyHackGetUnits, Player | Armies>,
    &OnReply<ReplyHackGetAllStructures, PlayerStructures>,
    &OnReply<ReplyHackMe, None>,
    &OnReply<ReplyHackProduction, PlayerStructures>,
    &OnReply<ReplyHackOutposts, None>>;
// clang-format on

}  // namespace

void Listen() {
    StopListening();
    Handlers::Add(NetworkManager::Current());
}
void StopListening() { Handlers::Remove(NetworkManager::Current()); }

}  // namespace Korrin::Client::ServerCmds
