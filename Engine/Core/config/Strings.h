// The ids that the rules know by name, and how ids of each kind begin. They stand in every configuration and in what
// players own: none of them may change.
#pragma once
#include <array>
#include <string_view>

namespace Korrin::Engine::Core::Strings {

// ---- currencies and resources ----
inline constexpr std::string_view ITEM_HARD_CURRENCY = "t_hc";
inline constexpr std::string_view ITEM_GUILD_CURRENCY = "t_gc";
// The part after "t_" is reused in other ids: the built-in configuration makes "m_rss_a", the mine
// of this resource, from it.
inline constexpr std::string_view ITEM_RSSA = "t_rss_a";
inline constexpr std::string_view ITEM_RSSB = "t_rss_b";
inline constexpr std::string_view ITEM_RSSC = "t_rss_c";
inline constexpr std::string_view ITEM_RSSD = "t_rss_d";
// A token is an item apart from its resource and is not in ITEM_ALL_RESOURCES, so a walk over the
// resources passes it by. In the built-in shop one "t_rss_token_a" turns into 1000 "t_rss_a".
inline constexpr std::string_view ITEM_RSSA_TOKEN = "t_rss_token_a";
inline constexpr std::string_view ITEM_RSSB_TOKEN = "t_rss_token_b";
inline constexpr std::string_view ITEM_RSSC_TOKEN = "t_rss_token_c";
inline constexpr std::string_view ITEM_RSSD_TOKEN = "t_rss_token_d";
// The order in which the rules walk them.
inline constexpr std::array ITEM_ALL_RESOURCES{ITEM_RSSA, ITEM_RSSB, ITEM_RSSC, ITEM_RSSD};

// ---- families of structures: the RootID of their records ----
inline constexpr std::string_view STRUCTURE_TOWN_HALL_ROOT_ID = "b_town_hall";
// A root id has no level. The ids of records add it after a dot, as in "b_town_hall.1", so a whole
// id never equals its root.
inline constexpr std::string_view STRUCTURE_WALL_ROOT_ID = "b_wall";
inline constexpr std::string_view STRUCTURE_BASE_TECH_ROOT_ID = "b_base_tech";
inline constexpr std::string_view STRUCTURE_COMBAT_TECH_ROOT_ID = "b_combat_tech";
inline constexpr std::string_view STRUCTURE_HERO_TAVERN_ROOT_ID = "b_hero_tavern";
// Not in the order of UnitClass.
inline constexpr std::string_view STRUCTURE_BARRACKS_ANTI_ARMOR_ROOT_ID = "b_barracks_unit1";
// The digit at the end says nothing about the class: in the built-in configuration unit1 produces
// AntiArmor and unit2 Assault.
inline constexpr std::string_view STRUCTURE_BARRACKS_ASSAULT_ROOT_ID = "b_barracks_unit2";
inline constexpr std::string_view STRUCTURE_BARRACKS_MECHANIZED_ROOT_ID = "b_barracks_unit3";
inline constexpr std::string_view STRUCTURE_BARRACKS_CARGO_ROOT_ID = "b_barracks_unit4";
inline constexpr std::string_view STRUCTURE_HOSPITAL_ROOT_ID = "b_hospital";
// These spell out "resource" where the items have "rss". Swapping the prefix of "t_rss_a" gives
// "b_rss_a", which is no structure, so the two lists have to be paired by their order.
inline constexpr std::string_view STRUCTURE_RSSA_ROOT_ID = "b_resource_a";
inline constexpr std::string_view STRUCTURE_RSSB_ROOT_ID = "b_resource_b";
inline constexpr std::string_view STRUCTURE_RSSC_ROOT_ID = "b_resource_c";
inline constexpr std::string_view STRUCTURE_RSSD_ROOT_ID = "b_resource_d";

// ---- items with a rule of their own ----
inline constexpr std::string_view ITEM_NONE = "t_none";
inline constexpr std::string_view ITEM_SET_NAME = "t_set_name";
inline constexpr std::string_view ITEM_TELEPORT_NEUTRAL = "t_teleport_neutral";
inline constexpr std::string_view ITEM_TELEPORT_FRIENDLY = "t_teleport_friendly";
inline constexpr std::string_view ITEM_TELEPORT_UNIVERSAL = "t_teleport_universal";
inline constexpr std::string_view ITEM_RECALL_INSTANT = "t_recall_instant";
inline constexpr std::string_view ITEM_RECALL_TURNBACK = "t_recall_turnback";
// Also the beginning of the next two ids. Compare whole ids here, for a test of the beginning
// would take all three for one.
inline constexpr std::string_view ITEM_RECALL_RETREAT = "t_recall_retreat";
inline constexpr std::string_view ITEM_RECALL_RETREAT_INSTANT = "t_recall_retreat_instant";
inline constexpr std::string_view ITEM_RECALL_RETREAT_FREE = "t_recall_retreat_free";
// The ids of the special time skips below begin with this one, so it too must be compared as a
// whole.
inline constexpr std::string_view ITEM_TIME_SKIP = "t_time_skip";
inline constexpr std::string_view ITEM_TIME_SKIP_STRUCTURE_UPGRADE = "t_time_skip_structure_upgrade";
inline constexpr std::string_view ITEM_TIME_SKIP_SKILL_UPGRADE = "t_time_skip_skill_upgrade";
inline constexpr std::string_view ITEM_TIME_SKIP_ARMYUNITSKILL_UPGRADE = "t_time_skip_armyunitskill_upgrade";
inline constexpr std::string_view ITEM_TIME_SKIP_BUILD_UNITS = "t_time_skip_build_units";
inline constexpr std::string_view ITEM_TIME_SKIP_HEAL_UNITS = "t_time_skip_heal_units";
inline constexpr std::string_view ITEM_TIME_SKIP_PROMOTE_UNITS = "t_time_skip_promote_units";

// ---- shop entries that convert time and resources ----
inline constexpr std::string_view SHOPITEM_TIME_SKIP = "si_cn_time_skip";
// In the built-in configuration each of these four sells one unit of its resource for hard
// currency, and its cost is thus the price of a unit.
inline constexpr std::string_view SHOPITEM_TIME_RSSA = "si_cn_rss_a";
inline constexpr std::string_view SHOPITEM_TIME_RSSB = "si_cn_rss_b";
inline constexpr std::string_view SHOPITEM_TIME_RSSC = "si_cn_rss_c";
inline constexpr std::string_view SHOPITEM_TIME_RSSD = "si_cn_rss_d";

// ---- how the ids of each kind of record begin ----
inline constexpr std::string_view CONFIG_ITEM_PREFIX = "t_";
// Bundles begin with "b_" as well, so the beginning alone does not tell a structure from a bundle.
inline constexpr std::string_view CONFIG_STRUCTURE_PREFIX = "b_";
inline constexpr std::string_view CONFIG_SKILL_PREFIX = "sk_";
// Shared with heroes and army units: "u_rambo" is a hero and "u_test" a unit. Which table to
// search has to be known from elsewhere.
inline constexpr std::string_view CONFIG_ARMYUNITSKILL_PREFIX = "u_";
inline constexpr std::string_view CONFIG_HQ_PREFIX = "hq_";
// Group mines contain these characters but do not begin with them. Only a test at the start of the
// id keeps "gm_rss_a.1" apart from "m_rss_a.1".
inline constexpr std::string_view CONFIG_MINE_PREFIX = "m_";
inline constexpr std::string_view CONFIG_GROUPMINE_PREFIX = "gm_";
inline constexpr std::string_view CONFIG_OUTPOST_PREFIX = "outpost_";
inline constexpr std::string_view CONFIG_HEROSKILL_PREFIX = "hs_";
inline constexpr std::string_view CONFIG_HERO_PREFIX = "u_";
inline constexpr std::string_view CONFIG_CAPABILITY_PREFIX = "c_";
// Does not clash with "b_", since the second character differs.
inline constexpr std::string_view CONFIG_BOOSTS_PREFIX = "bu_";
inline constexpr std::string_view CONFIG_ARMYUNIT_PREFIX = "u_";
inline constexpr std::string_view CONFIG_SHOPITEM_PREFIX = "si_";
inline constexpr std::string_view CONFIG_BUNDLE_PREFIX = "b_";

// ---- markers ----
inline constexpr std::string_view CONFIG_EMPTY = "-";  // nothing: a capability without a structure, ...
// The built-in skills have it as their EffectDetail unless they name a list, such as
// "t_rss_a,t_rss_b".
inline constexpr std::string_view CONFIG_ALL = "*";    // everything: a skill for every resource, ...

}  // namespace Korrin::Engine::Core::Strings
