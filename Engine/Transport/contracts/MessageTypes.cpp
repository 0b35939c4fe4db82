/*
 * Hands out the message types that have an opcode, as one list for each family, by passing the
 * types of that family to rowsOf as template arguments. The five functions take no input and don't
 * depend on each other, and the span they return owns nothing. A type gets into a list only by
 * being named here, so a new message needs an entry as well as its struct and its field table.
 */
#include "Engine/Transport/contracts/MessageTypes.h"

#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "Engine/Transport/contracts/Pushes.h"
#include "Engine/Transport/contracts/SystemMessages.h"

namespace Korrin::Transport {

using ServerFramework::rowsOf;

// In this family each command has a reply and stands directly before it. Keeping the pairs
// together makes a missing half easy to see.
MessageTypes GameMessageTypes() {
    return rowsOf<CmdLoad, ReplyLoad, CmdSendArmy, ReplySendArmy, CmdRecallArmy, ReplyRecallArmy, CmdTeleport,
                  ReplyTeleport, CmdWithdrawArmy, ReplyWithdrawArmy, CmdUpgrade, ReplyUpgrade, CmdCollectUpgrade,
                  ReplyCollectUpgrade, CmdGetNow, ReplyGetNow, CmdSkipTime, ReplySkipTime, CmdUpdateCustomPlayerData,
                  ReplyUpdateCustomPlayerData, CmdUseItem, ReplyUseItem, CmdSetName, ReplySetName, CmdSendScout,
                  ReplySendScout, CmdGetScoutReport, ReplyGetScoutReport, CmdSetSetting, ReplySetSetting,
                  CmdGetReinforcements, ReplyGetReinforcements, CmdCollectProduction, ReplyCollectProduction,
                  CmdQueryCombat, ReplyQueryCombat, CmdGetCombatReport, ReplyGetCombatReport, CmdBuildUnits,
                  ReplyBuildUnits, CmdGetNowBuildUnits, ReplyGetNowBuildUnits, CmdHealUnits, ReplyHealUnits,
                  CmdGetNowHealUnits, ReplyGetNowHealUnits, CmdPromoteUnits, ReplyPromoteUnits, CmdGetNowPromoteUnits,
                  ReplyGetNowPromoteUnits, CmdDismissUnits, ReplyDismissUnits, CmdSkipTimeUnits, ReplySkipTimeUnits,
                  CmdCollectUnits, ReplyCollectUnits, CmdBuyItem, ReplyBuyItem, CmdSetDefenceHero, ReplySetDefenceHero,
                  CmdClaimReward, ReplyClaimReward, CmdSpeedupArmy, ReplySpeedupArmy>;
}

MessageTypes PushTypes() {
    // The entries follow the opcodes upwards without a gap, from Error with 999 through
    // MsgUpdatePlayer with 1000 to MsgCombatUpdate with 1009.
    return rowsOf<Error, MsgUpdatePlayer, MsgUpdateInventory, MsgUpdateMap, MsgUpdateGuilds, MsgUpdatePOIs,
                  MsgUpdateArmies, MsgPushMessage, MsgReload, MsgUpdatePlayerName, MsgCombatUpdate>;
}

MessageTypes HackMessageTypes() {
    // CmdHackConfigureTimeouts, CmdHackKickMe and CmdHackKillServer have no reply type in this
    // list; the other commands do.
    return rowsOf<CmdHackAdvanceTime, ReplyHackAdvanceTime, CmdHackConfigureTimeouts, CmdHackKickMe, CmdHackInventory,
                  ReplyHackInventory, CmdHackGetSkill, ReplyHackGetSkill, CmdHackClear, ReplyHackClear, CmdHackArmies,
                  ReplyHackArmies, CmdHackGetAllSkills, ReplyHackGetAllSkills, CmdHackGetUnits, ReplyHackGetUnits,
                  CmdHackSkipTimers, ReplyHackSkipTimers, CmdHackHospitalizeBaseArmy, ReplyHackHospitalizeBaseArmy,
                  CmdHackGetAllStructures, ReplyHackGetAllStructures, CmdHackGetHeroes, ReplyHackGetHeroes, CmdHackMe,
                  ReplyHackMe, CmdHackProduction, ReplyHackProduction, CmdHackOutposts, ReplyHackOutposts,
                  CmdHackKillServer>;
}

// Unlike the game commands, CmdSendChat has no reply type beside it.
MessageTypes ChatMessageTypes() { return rowsOf<MsgChatMessage, CmdSendChat>; }

MessageTypes SystemMessageTypes() {
    // The entries follow the opcodes upwards, from 3000 to 3012 and from 3015 to 3023. They are
    // the same types that SysProtocolMessages takes. MapOpRespWithPlayers is absent because it has
    // no opcode.
    return rowsOf<Sys::Result, Sys::CreateMapRequest, Sys::LoadMapRequest, Sys::MapOpResp, Sys::CreatePlayerRequest,
                  Sys::NewPlayerCreated, Sys::KickPlayerRequest, Sys::PlayerKicked, Sys::InitSessionRequest,
                  Sys::SessionInitialized, Sys::SetPlayerNameRequest, Sys::SetPlayerNameResult,
                  Sys::BlockClientsRequest, Sys::AddResourcesRequest, Sys::AddResourcesResult, Sys::DonationNotice,
                  Sys::DonationReceipt, Sys::EditInventoryItemRequest, Sys::EditInventoryItemResult,
                  Sys::KickIdleRequest, Sys::PlayersKicked, Sys::MapCreated>;
}

}  // namespace Korrin::Transport
