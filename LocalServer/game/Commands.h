// The table of commands: what the game service and the debug service of this server can do.
//
// Each checks first and changes then. A refusal is raised as a KernelError with its Status, and has changed nothing.
#pragma once
#include <concepts>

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
Transport::ReplyHackGetSkill Run(const Turn& turn, const Transport::CmdHackGetSkill& command);
Transport::ReplyHackGetAllSkills Run(const Turn& turn, const Transport::CmdHackGetAllSkills& command);
Transport::ReplyHackClear Run(const Turn& turn, const Transport::CmdHackClear& command);
Transport::ReplyHackGetAllStructures Run(const Turn& turn, const Transport::CmdHackGetAllStructures& command);
Transport::ReplyHackProduction Run(const Turn& turn, const Transport::CmdHackProduction& command);
Transport::ReplyHackSkipTimers Run(const Turn& turn, const Transport::CmdHackSkipTimers& command);
Transport::ReplyHackGetUnits Run(const Turn& turn, const Transport::CmdHackGetUnits& command);
Transport::ReplyHackHospitalizeBaseArmy Run(const Turn& turn, const Transport::CmdHackHospitalizeBaseArmy& command);

// ---- for those who test, others and the world: DebugWorldCommands.cpp. Who wants to be kicked: Services.cpp ----
Transport::ReplyHackMe Run(const Turn& turn, const Transport::CmdHackMe& command);
Transport::ReplyHackArmies Run(const Turn& turn, const Transport::CmdHackArmies& command);
Transport::ReplyHackOutposts Run(const Turn& turn, const Transport::CmdHackOutposts& command);
void Run(const Turn& turn, const Transport::CmdHackKillServer& command);

// ---- what no client asks for: it is refused. Without a function here, anything else doesn't compile ----
template <class Command>
concept NeverSent = std::same_as<Command, Transport::CmdUpdateCustomPlayerData> ||
    std::same_as<Command, Transport::CmdQueryCombat> || std::same_as<Command, Transport::CmdClaimReward> ||
    std::same_as<Command, Transport::CmdHackAdvanceTime> || std::same_as<Command, Transport::CmdHackGetHeroes>;

}  // namespace Commands

}  // namespace Korrin::LocalServer
