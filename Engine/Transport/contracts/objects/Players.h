// Players, and what they build and learn.
#pragma once
#include "Engine/Transport/contracts/objects/PlayerName.h"
#include "Engine/Transport/contracts/objects/Scouting.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

struct Boost {
    Text config_id{};
    std::int64_t start_time{};
    std::int64_t duration{};  // seconds
    Extra extra{};
};
KORRIN_RECORD(Boost);

// One switch for push notifications.
struct PlayerSetting {
    std::int32_t setting{};  // a PlayerSetting of the rules
    std::int32_t value{};    // above 0 = on
    Extra extra{};
};
KORRIN_RECORD(PlayerSetting);

// What the server shows of a player. Inventory, structures, skills and armies come in members of their own.
struct Player {
    std::int64_t player_id{};
    std::optional<HexPos> base_hex_pos{};
    bool has_set_name{};
    std::int64_t guild_id{};  // -1 = none
    std::int32_t tier{};
    std::vector<Boost> boosts{};
    std::vector<ScoutReportInfo> scout_report_infos{};
    std::int64_t creation_time{};
    std::vector<PlayerSetting> settings{};
    std::optional<PlayerName> player_name{};
    Text defence_hero{};        // empty or absent = none
    Text custom_player_data{};  // kept for the player, not looked into
    Extra extra{};
};
KORRIN_RECORD(Player);

// A building. Without an upgrade the four members about it are 0.
struct Structure {
    Text id{};
    Text config_id{};
    std::int64_t upgrade_time{};    // seconds, boosts included
    std::int64_t upgrade_effort{};  // seconds without boosts
    std::int64_t upgrade_start{};
    std::int64_t upgrade_finished_at{};
    std::int32_t slot_number{};  // its place in the base
    std::int32_t produced{};     // and not collected yet
    std::int64_t collected_at{};
    Extra extra{};
};
KORRIN_RECORD(Structure);

// The level of a player's skill; the upgrade is told as for a structure.
struct Skill {
    Text config_id{};
    std::int64_t upgrade_time{};
    std::int64_t upgrade_effort{};
    std::int64_t upgrade_start{};
    std::int64_t upgrade_finished_at{};
    Extra extra{};
};
KORRIN_RECORD(Skill);

// The level of a unit type, likewise.
struct ArmyUnitSkill {
    Text config_id{};
    std::int64_t upgrade_time{};
    std::int64_t upgrade_effort{};
    std::int64_t upgrade_start{};
    std::int64_t upgrade_finished_at{};
    Extra extra{};
};
KORRIN_RECORD(ArmyUnitSkill);

}  // namespace Korrin::Objects
