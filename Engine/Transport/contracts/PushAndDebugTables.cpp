/*
 * Ties the members of the debug messages and of the pushes to their field numbers in the encoded
 * message. The structs come from HackMessages.h and Pushes.h, and each of them that
 * HackMessageTypes() or PushTypes() lists has its table here. The numbers have to agree with the
 * schema, against which SchemaTest.cpp compares the encoded bytes.
 */
#include "Base/records/RecordTable.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "Engine/Transport/contracts/Pushes.h"

namespace Korrin::Transport {

// A field is known on the wire by its number, not by its name or its place in the table. In
// MsgPushMessage, title has number 1 and the tag (1 << 3) | 2 = 10, and message has number 2 and
// the tag 18. Numbers needn't start at 1: many tables here begin with 2. A message without fields
// of its own, such as CmdHackKickMe, still gets a table.
KORRIN_TABLE(CmdHackAdvanceTime, FIELD(2, seconds))
KORRIN_TABLE(ReplyHackAdvanceTime, FIELD(2, server_timestamp))
KORRIN_TABLE(CmdHackConfigureTimeouts, FIELD(1, suppress))
KORRIN_TABLE(CmdHackKickMe)
KORRIN_TABLE(CmdHackKillServer)
KORRIN_TABLE(CmdHackInventory, FIELD(2, clear_hc), FIELD(3, clear_rss), FIELD(4, clear_all), FIELD(5, items))
KORRIN_TABLE(ReplyHackInventory, FIELD(1, inventory))
KORRIN_TABLE(CmdHackGetSkill, FIELD(2, skill))
KORRIN_TABLE(ReplyHackGetSkill, FIELD(2, skills))
KORRIN_TABLE(CmdHackGetAllSkills, FIELD(2, what))
KORRIN_TABLE(ReplyHackGetAllSkills, FIELD(2, skills), FIELD(3, army_unit_skills), FIELD(4, armies))
KORRIN_TABLE(CmdHackClear, FIELD(2, what))
KORRIN_TABLE(ReplyHackClear, FIELD(2, player), FIELD(3, structures), FIELD(4, skills), FIELD(5, armies),
             FIELD(6, army_unit_skills))
KORRIN_TABLE(CmdHackArmies, FIELD(2, warp_to_target))
KORRIN_TABLE(ReplyHackArmies)
KORRIN_TABLE(CmdHackGetUnits, FIELD(2, army_units))
KORRIN_TABLE(ReplyHackGetUnits, FIELD(2, base_army))
KORRIN_TABLE(CmdHackGetHeroes, FIELD(2, hero_ids))
KORRIN_TABLE(ReplyHackGetHeroes, FIELD(2, base_army))
KORRIN_TABLE(CmdHackHospitalizeBaseArmy)
KORRIN_TABLE(ReplyHackHospitalizeBaseArmy, FIELD(2, armies))
KORRIN_TABLE(CmdHackSkipTimers)
KORRIN_TABLE(ReplyHackSkipTimers, FIELD(2, player), FIELD(3, structures), FIELD(4, armies), FIELD(5, skills),
             FIELD(6, army_unit_skills))
KORRIN_TABLE(CmdHackGetAllStructures, FIELD(2, what))
KORRIN_TABLE(ReplyHackGetAllStructures, FIELD(2, structures))
KORRIN_TABLE(CmdHackProduction, FIELD(2, what))
KORRIN_TABLE(ReplyHackProduction, FIELD(2, structures))
KORRIN_TABLE(CmdHackMe, FIELD(2, what))
KORRIN_TABLE(ReplyHackMe)
KORRIN_TABLE(CmdHackOutposts, FIELD(1, action), FIELD(2, occupier))
KORRIN_TABLE(ReplyHackOutposts)

KORRIN_TABLE(MsgUpdatePlayer, FIELD(1, player))
KORRIN_TABLE(MsgUpdatePlayerName, FIELD(1, player_id), FIELD(2, player_name))
KORRIN_TABLE(MsgUpdateInventory, FIELD(1, inventory))
KORRIN_TABLE(MsgUpdateMap, FIELD(1, map))
KORRIN_TABLE(MsgUpdateGuilds, FIELD(1, guilds))
KORRIN_TABLE(MsgUpdatePOIs, FIELD(1, pois))
KORRIN_TABLE(MsgUpdateArmies, FIELD(1, armies))
KORRIN_TABLE(MsgCombatUpdate, FIELD(1, combat_update))
KORRIN_TABLE(MsgPushMessage, FIELD(1, title), FIELD(2, message))
KORRIN_TABLE(MsgReload, FIELD(2, reason))
KORRIN_TABLE(Error, FIELD(1, code))

}  // namespace Korrin::Transport
