#include "Base/records/RecordTable.h"
#include "Engine/Transport/contracts/objects/Armies.h"
#include "Engine/Transport/contracts/objects/Combats.h"
#include "Engine/Transport/contracts/objects/GameConfig.h"
#include "Engine/Transport/contracts/objects/Items.h"
#include "Engine/Transport/contracts/objects/PlayerName.h"
#include "Engine/Transport/contracts/objects/Players.h"
#include "Engine/Transport/contracts/objects/Scouting.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Objects {

KORRIN_TABLE(ArmyUnits, FIELD(1, config_id), FIELD(2, amount))
KORRIN_TABLE(HeroSkill, FIELD(1, config_id), FIELD(2, order))
KORRIN_TABLE(Hero, FIELD(1, config_id), FIELD(2, skills))
KORRIN_TABLE(Army, FIELD(1, army_id), FIELD(2, player_id), FIELD(3, origin_hex_pos), FIELD(4, target_hex_pos),
             FIELD(5, origin_time), FIELD(6, recall_time), FIELD(7, projected_recall_time), FIELD(8, travel_time),
             FIELD(9, army_type), FIELD(10, army_units), FIELD(11, heroes), FIELD(12, cargo), FIELD(13, structure_id),
             FIELD(14, effort_time), FIELD(15, effort), FIELD(16, effort_start), FIELD(17, effort_end),
             FIELD(18, initial_travel_duration), FIELD(19, initial_travel_started), FIELD(20, initial_recalled),
             FIELD(21, speedup_amount), FIELD(22, has_arrived_at_poi), FIELD(23, combat_id))

KORRIN_TABLE(CombatAdditionalUnits, FIELD(1, join_time), FIELD(2, army_units))
KORRIN_TABLE(CombatArmy, FIELD(1, starting_army_units), FIELD(2, player_id), FIELD(3, time_at_poi), FIELD(4, army_id),
             FIELD(5, originator), FIELD(6, join_time), FIELD(7, withdraw_time), FIELD(8, skills), FIELD(9, boosts),
             FIELD(10, additional_units), FIELD(11, Heroes))
KORRIN_TABLE(CombatInput, FIELD(1, combat_id), FIELD(2, config_version), FIELD(3, hex_pos), FIELD(4, poi_type),
             FIELD(5, attackers), FIELD(6, defenders), FIELD(7, start_time), FIELD(8, attacker_guild_id),
             FIELD(9, defender_guild_id), FIELD(10, defender_player_id), FIELD(11, attacker_guild_member_count),
             FIELD(12, defender_guild_member_count), FIELD(13, resolved))
KORRIN_TABLE(CombatResultingArmy, FIELD(1, id), FIELD(2, player_id), FIELD(3, army_units), FIELD(4, cargo),
             FIELD(5, time_at_poi), FIELD(6, withdrawn), FIELD(7, total_casualties), FIELD(8, units_hospitalized),
             FIELD(9, units_lost), FIELD(10, total_army_units), FIELD(11, kills))
KORRIN_TABLE(CombatResult, FIELD(1, status), FIELD(2, resulting_attackers), FIELD(3, resulting_defenders),
             FIELD(4, end_time), FIELD(5, round_times))
KORRIN_TABLE(CombatReport, FIELD(1, input), FIELD(2, result))
KORRIN_TABLE(CombatUpdateStats, FIELD(1, combat_id), FIELD(2, defender_remaining), FIELD(3, attacker_remaining),
             FIELD(4, defender_total), FIELD(5, attacker_total))
KORRIN_TABLE(CombatUpdate, FIELD(1, timestamp), FIELD(2, partial), FIELD(3, stats))

KORRIN_TABLE(Config, FIELD(1, version), FIELD(2, hash), FIELD(3, consts), FIELD(4, maps), FIELD(5, structures),
             FIELD(6, hqs), FIELD(7, mines), FIELD(8, army_units), FIELD(9, language), FIELD(10, heroes),
             FIELD(11, hero_skills), FIELD(12, skills), FIELD(13, items), FIELD(14, capabilities), FIELD(15, boosts),
             FIELD(16, shop_items), FIELD(17, bundles), FIELD(18, outposts))

KORRIN_TABLE(Item, FIELD(1, item_id), FIELD(2, amount))
KORRIN_TABLE(Inventory, FIELD(1, items))
KORRIN_TABLE(ItemCollection, FIELD(1, items))

KORRIN_TABLE(PlayerName, FIELD(1, name), FIELD(2, discriminant))

KORRIN_TABLE(Boost, FIELD(1, config_id), FIELD(2, start_time), FIELD(3, duration))
KORRIN_TABLE(PlayerSetting, FIELD(1, setting), FIELD(2, value))
KORRIN_TABLE(Player, FIELD(1, player_id), FIELD(3, base_hex_pos), FIELD(4, has_set_name), FIELD(5, guild_id),
             FIELD(6, tier), FIELD(8, boosts), FIELD(9, scout_report_infos), FIELD(10, creation_time),
             FIELD(11, settings), FIELD(12, player_name), FIELD(13, defence_hero), FIELD(14, custom_player_data))
KORRIN_TABLE(Structure, FIELD(1, id), FIELD(2, config_id), FIELD(3, upgrade_time), FIELD(4, upgrade_effort),
             FIELD(5, upgrade_start), FIELD(6, upgrade_finished_at), FIELD(7, slot_number), FIELD(8, produced),
             FIELD(9, collected_at))
KORRIN_TABLE(Skill, FIELD(1, config_id), FIELD(2, upgrade_time), FIELD(3, upgrade_effort), FIELD(4, upgrade_start),
             FIELD(5, upgrade_finished_at))
KORRIN_TABLE(ArmyUnitSkill, FIELD(1, config_id), FIELD(2, upgrade_time), FIELD(3, upgrade_effort),
             FIELD(4, upgrade_start), FIELD(5, upgrade_finished_at))

KORRIN_TABLE(ScoutReportInfo, FIELD(1, id), FIELD(2, created), FIELD(3, hex_pos), FIELD(4, poi_type),
             FIELD(5, poi_created))
KORRIN_TABLE(ScoutedArmy, FIELD(1, player_id), FIELD(2, army_units), FIELD(3, heroes))
KORRIN_TABLE(ScoutedPlayer, FIELD(1, player_id), FIELD(3, guild_name), FIELD(4, guild_short_name),
             FIELD(5, base_hex_pos), FIELD(6, skills), FIELD(7, boosts), FIELD(8, player_name))
KORRIN_TABLE(ScoutReport, FIELD(1, id), FIELD(2, creation_time), FIELD(3, hex_pos), FIELD(4, poi_type),
             FIELD(5, poi_creation_time), FIELD(6, armies), FIELD(7, resources), FIELD(8, players))

KORRIN_TABLE(HexPos, FIELD(1, x), FIELD(2, y))
KORRIN_TABLE(Guild, FIELD(1, guild_id), FIELD(2, guild_name), FIELD(3, guild_short_name), FIELD(4, name_discriminant),
             FIELD(5, guild_type), FIELD(6, color), FIELD(7, max_members))
KORRIN_TABLE(TerritoryController, FIELD(1, id), FIELD(2, guild_id))
KORRIN_TABLE(Map, FIELD(1, id), FIELD(2, config_id), FIELD(3, tier), FIELD(4, territory_controllers))
KORRIN_TABLE(Poi, FIELD(1, poi_type), FIELD(2, hex_pos), FIELD(3, player_id), FIELD(4, guild_id), FIELD(5, config_id),
             FIELD(6, creation_time), FIELD(7, reserves), FIELD(8, combat_id), FIELD(9, effects),
             FIELD(10, prev_combat_id), FIELD(11, reserves_time), FIELD(12, mined_per_hour), FIELD(13, contester_id),
             FIELD(14, shield_end_time), FIELD(15, contest_progress))
KORRIN_TABLE(Poi::ContestStatus, FIELD(1, guild_id), FIELD(2, started_at), FIELD(3, remaining))

}  // namespace Korrin::Objects
