// The table of commands: what the game service and the debug service of this server can do. Whatever stands here is
// answered; all other commands of these services are refused.
//
// Each checks first and changes then. A refusal is raised as a KernelError with its Status, and has changed nothing.
#pragma once
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/HackMessages.h"

namespace Korrin::LocalServer {

struct Turn;

namespace Commands {

// ---- the player's whole state, and reports: ReportCommands.cpp ----
Transport::ReplyLoad Run(const Turn& turn, const Transport::CmdLoad& command);
Transport::ReplyGetScoutReport Run(const Turn& turn, const Transport::CmdGetScoutReport& command);
Transport::ReplyGetCombatReport Run(const Turn& turn, const Transport::CmdGetCombatReport& command);
Transport::ReplyGetReinforcements Run(const Turn& turn, const Transport::CmdGetReinforcements& command);

// ---- armies and the map: MapCommands.cpp ----
Transport::ReplySendArmy Run(const Turn& turn, const Transport::CmdSendArmy& command);
Transport::ReplySendScout Run(const Turn& turn, const Transport::CmdSendScout& command);
Transport::ReplyRecallArmy Run(const Turn& turn, const Transport::CmdRecallArmy& command);
Transport::ReplyWithdrawArmy Run(const Turn& turn, const Transport::CmdWithdrawArmy& command);
Transport::ReplySpeedupArmy Run(const Turn& turn, const Transport::CmdSpeedupArmy& command);
Transport::ReplyTeleport Run(const Turn& turn, const Transport::CmdTeleport& command);

// ---- the base: BaseCommands.cpp ----
Transport::ReplyUpgrade Run(const Turn& turn, const Transport::CmdUpgrade& command);
Transport::ReplyCollectUpgrade Run(const Turn& turn, const Transport::CmdCollectUpgrade& command);
Transport::ReplyGetNow Run(const Turn& turn, const Transport::CmdGetNow& command);
Transport::ReplySkipTime Run(const Turn& turn, const Transport::CmdSkipTime& command);
Transport::ReplyCollectProduction Run(const Turn& turn, const Transport::CmdCollectProduction& command);
Transport::ReplySetDefenceHero Run(const Turn& turn, const Transport::CmdSetDefenceHero& command);

// ---- items: ItemCommands.cpp ----
Transport::ReplyBuyItem Run(const Turn& turn, const Transport::CmdBuyItem& command);
Transport::ReplyUseItem Run(const Turn& turn, const Transport::CmdUseItem& command);

// ---- the player: PlayerCommands.cpp ----
Transport::ReplySetName Run(const Turn& turn, const Transport::CmdSetName& command);
Transport::ReplySetSetting Run(const Turn& turn, const Transport::CmdSetSetting& command);

// ---- units at home: UnitCommands.cpp ----
Transport::ReplyBuildUnits Run(const Turn& turn, const Transport::CmdBuildUnits& command);
Transport::ReplyGetNowBuildUnits Run(const Turn& turn, const Transport::CmdGetNowBuildUnits& command);
Transport::ReplyHealUnits Run(const Turn& turn, const Transport::CmdHealUnits& command);
Transport::ReplyGetNowHealUnits Run(const Turn& turn, const Transport::CmdGetNowHealUnits& command);
Transport::ReplyPromoteUnits Run(const Turn& turn, const Transport::CmdPromoteUnits& command);
Transport::ReplyGetNowPromoteUnits Run(const Turn& turn, const Transport::CmdGetNowPromoteUnits& command);
Transport::ReplySkipTimeUnits Run(const Turn& turn, const Transport::CmdSkipTimeUnits& command);
Transport::ReplyCollectUnits Run(const Turn& turn, const Transport::CmdCollectUnits& command);
Transport::ReplyDismissUnits Run(const Turn& turn, const Transport::CmdDismissUnits& command);

// ---- for those who test: DebugCommands.cpp ----
void Run(const Turn& turn, const Transport::CmdHackConfigureTimeouts& command);
Transport::ReplyHackInventory Run(const Turn& turn, const Transport::CmdHackInventory& command);

}  // namespace Commands

}  // namespace Korrin::LocalServer
