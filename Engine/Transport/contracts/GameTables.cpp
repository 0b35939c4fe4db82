#include "Base/records/RecordTable.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/MessageTypes.h"

namespace Korrin::Transport {

KORRIN_TABLE(CmdLoad, FIELD(2, player_id), FIELD(3, config_hash), FIELD(4, language))
KORRIN_TABLE(ReplyLoad, FIELD(2, player), FIELD(3, inventory), FIELD(4, structures), FIELD(5, map), FIELD(6, guilds),
             FIELD(7, players), FIELD(8, pois), FIELD(9, armies), FIELD(11, skills), FIELD(12, army_unit_skills),
             FIELD(13, server_timestamp), FIELD(14, config_url))
KORRIN_TABLE(CmdSendArmy, FIELD(2, target_hex_pos), FIELD(3, army_units), FIELD(4, heroes))
KORRIN_TABLE(ReplySendArmy, FIELD(2, armies))
KORRIN_TABLE(CmdRecallArmy, FIELD(2, army_id), FIELD(3, item), FIELD(4, purchase))
KORRIN_TABLE(ReplyRecallArmy, FIELD(2, army), FIELD(3, inventory))
KORRIN_TABLE(CmdWithdrawArmy, FIELD(2, hex_pos), FIELD(3, item), FIELD(4, purchase))
KORRIN_TABLE(ReplyWithdrawArmy, FIELD(2, army), FIELD(3, inventory))
KORRIN_TABLE(CmdSpeedupArmy, FIELD(2, army_id), FIELD(3, item), FIELD(4, purchase), FIELD(5, direction))
KORRIN_TABLE(ReplySpeedupArmy, FIELD(1, error), FIELD(2, army), FIELD(3, inventory))
KORRIN_TABLE(CmdTeleport, FIELD(2, hex_pos), FIELD(3, item), FIELD(4, purchase))
KORRIN_TABLE(ReplyTeleport, FIELD(2, player), FIELD(3, pois), FIELD(4, inventory))
KORRIN_TABLE(CmdGetReinforcements, FIELD(2, hex_pos))
KORRIN_TABLE(ReplyGetReinforcements, FIELD(2, hex_pos), FIELD(3, armies))
KORRIN_TABLE(CmdSendScout, FIELD(2, target_hex_pos))
KORRIN_TABLE(ReplySendScout, FIELD(2, armies))
KORRIN_TABLE(CmdGetScoutReport, FIELD(2, id))
KORRIN_TABLE(ReplyGetScoutReport, FIELD(2, id), FIELD(3, scout_report))
KORRIN_TABLE(CmdQueryCombat, FIELD(2, combat_id))
KORRIN_TABLE(ReplyQueryCombat, FIELD(2, report))
KORRIN_TABLE(CmdGetCombatReport, FIELD(2, id))
KORRIN_TABLE(ReplyGetCombatReport, FIELD(2, id), FIELD(3, report))
KORRIN_TABLE(CmdUpgrade, FIELD(2, upgrade_id), FIELD(3, type))
KORRIN_TABLE(ReplyUpgrade, FIELD(2, player), FIELD(3, inventory), FIELD(4, structures), FIELD(5, skills),
             FIELD(6, army_unit_skills))
KORRIN_TABLE(CmdCollectUpgrade, FIELD(2, upgrade_id), FIELD(3, type))
KORRIN_TABLE(ReplyCollectUpgrade, FIELD(2, player), FIELD(3, structures), FIELD(4, skills), FIELD(5, army_unit_skills))
KORRIN_TABLE(CmdGetNow, FIELD(2, upgrade_id), FIELD(3, type), FIELD(4, max_hc))
KORRIN_TABLE(ReplyGetNow, FIELD(2, player), FIELD(3, inventory), FIELD(4, structures), FIELD(5, skills),
             FIELD(6, army_unit_skills))
KORRIN_TABLE(CmdSkipTime, FIELD(2, upgrade_id), FIELD(3, type), FIELD(4, time_skip_type), FIELD(5, time_skip_item),
             FIELD(6, amount), FIELD(7, complete), FIELD(8, purchase))
KORRIN_TABLE(ReplySkipTime, FIELD(2, player), FIELD(3, inventory), FIELD(4, structures), FIELD(5, skills),
             FIELD(6, army_unit_skills))
KORRIN_TABLE(CmdCollectProduction, FIELD(2, resource_type))
KORRIN_TABLE(ReplyCollectProduction, FIELD(2, inventory), FIELD(3, structures), FIELD(4, collected))
KORRIN_TABLE(CmdBuildUnits, FIELD(2, army_units), FIELD(3, structure_id))
KORRIN_TABLE(ReplyBuildUnits, FIELD(2, inventory), FIELD(3, army))
KORRIN_TABLE(CmdHealUnits, FIELD(2, army_units))
KORRIN_TABLE(ReplyHealUnits, FIELD(2, inventory), FIELD(3, army))
KORRIN_TABLE(CmdPromoteUnits, FIELD(2, army_units), FIELD(3, structure_id))
KORRIN_TABLE(ReplyPromoteUnits, FIELD(2, inventory), FIELD(3, armies))
KORRIN_TABLE(CmdGetNowBuildUnits, FIELD(2, army_units), FIELD(3, max_hc), FIELD(4, structure_id))
KORRIN_TABLE(ReplyGetNowBuildUnits, FIELD(2, inventory), FIELD(3, army))
KORRIN_TABLE(CmdGetNowHealUnits, FIELD(2, army_units), FIELD(3, max_hc))
KORRIN_TABLE(ReplyGetNowHealUnits, FIELD(2, inventory), FIELD(3, armies))
KORRIN_TABLE(CmdGetNowPromoteUnits, FIELD(2, army_units), FIELD(3, max_hc), FIELD(4, structure_id))
KORRIN_TABLE(ReplyGetNowPromoteUnits, FIELD(2, inventory), FIELD(3, army))
KORRIN_TABLE(CmdSkipTimeUnits, FIELD(2, army_id), FIELD(3, time_skip_type), FIELD(4, time_skip_item), FIELD(5, amount),
             FIELD(6, complete), FIELD(7, purchase))
KORRIN_TABLE(ReplySkipTimeUnits, FIELD(2, inventory), FIELD(3, armies))
KORRIN_TABLE(CmdCollectUnits, FIELD(2, army_id))
KORRIN_TABLE(ReplyCollectUnits, FIELD(2, armies))
KORRIN_TABLE(CmdDismissUnits, FIELD(2, army_units), FIELD(3, from_hospital))
KORRIN_TABLE(ReplyDismissUnits, FIELD(2, inventory), FIELD(3, hospitalized_army), FIELD(4, base_army))
KORRIN_TABLE(CmdUseItem, FIELD(2, item), FIELD(3, amount), FIELD(4, purchase))
KORRIN_TABLE(ReplyUseItem, FIELD(2, inventory), FIELD(3, player))
KORRIN_TABLE(CmdBuyItem, FIELD(2, item), FIELD(3, amount), FIELD(4, shop_type))
KORRIN_TABLE(ReplyBuyItem, FIELD(2, inventory))
KORRIN_TABLE(CmdClaimReward, FIELD(1, reward_id))
KORRIN_TABLE(ReplyClaimReward, FIELD(1, inventory), FIELD(2, claimed))
KORRIN_TABLE(CmdSetName, FIELD(2, name), FIELD(3, purchase), FIELD(4, name_discriminant))
KORRIN_TABLE(ReplySetName, FIELD(2, inventory), FIELD(3, player))
KORRIN_TABLE(CmdSetSetting, FIELD(2, setting), FIELD(3, value))
KORRIN_TABLE(ReplySetSetting, FIELD(2, player))
KORRIN_TABLE(CmdSetDefenceHero, FIELD(2, defence_hero))
KORRIN_TABLE(ReplySetDefenceHero, FIELD(2, player))
KORRIN_TABLE(CmdUpdateCustomPlayerData, FIELD(3, data))
KORRIN_TABLE(ReplyUpdateCustomPlayerData)

MessageTypes GameMessageTypes() {
    return ServerFramework::rowsOf<
        CmdLoad, ReplyLoad, CmdSendArmy, ReplySendArmy, CmdRecallArmy, ReplyRecallArmy, CmdTeleport, ReplyTeleport,
        CmdWithdrawArmy, ReplyWithdrawArmy, CmdUpgrade, ReplyUpgrade, CmdCollectUpgrade, ReplyCollectUpgrade, CmdGetNow,
        ReplyGetNow, CmdSkipTime, ReplySkipTime, CmdUpdateCustomPlayerData, ReplyUpdateCustomPlayerData, CmdUseItem,
        ReplyUseItem, CmdSetName, ReplySetName, CmdSendScout, ReplySendScout, CmdGetScoutReport, ReplyGetScoutReport,
        CmdSetSetting, ReplySetSetting, CmdGetReinforcements, ReplyGetReinforcements, CmdCollectProduction,
        ReplyCollectProduction, CmdQueryCombat, ReplyQueryCombat, CmdGetCombatReport, ReplyGetCombatReport,
        CmdBuildUnits, ReplyBuildUnits, CmdGetNowBuildUnits, ReplyGetNowBuildUnits, CmdHealUnits, ReplyHealUnits,
        CmdGetNowHealUnits, ReplyGetNowHealUnits, CmdPromoteUnits, ReplyPromoteUnits, CmdGetNowPromoteUnits,
        ReplyGetNowPromoteUnits, CmdDismissUnits, ReplyDismissUnits, CmdSkipTimeUnits, ReplySkipTimeUnits,
        CmdCollectUnits, ReplyCollectUnits, CmdBuyItem, ReplyBuyItem, CmdSetDefenceHero, ReplySetDefenceHero,
        CmdClaimReward, ReplyClaimReward, CmdSpeedupArmy, ReplySpeedupArmy>;
}

}  // namespace Korrin::Transport
