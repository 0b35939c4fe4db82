// The map and what stands on it.
#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

// Doubled coordinates: x + y is even.
struct HexPos {
    std::int32_t x{};
    std::int32_t y{};
    Extra extra{};
};
KORRIN_RECORD(HexPos);

struct Guild {
    std::int64_t guild_id{};
    Text guild_name{};
    Text guild_short_name{};
    std::int32_t name_discriminant{};  // tells guilds of the same name apart
    std::int32_t guild_type{};         // a GuildType
    std::int32_t color{};              // the low 16 bits
    std::int32_t max_members{};
    Extra extra{};
};
KORRIN_RECORD(Guild);

// Which guild holds a territory.
struct TerritoryController {
    std::int32_t id{};
    std::int64_t guild_id{};
    Extra extra{};
};
KORRIN_RECORD(TerritoryController);

struct Map {
    std::int64_t id{};
    Text config_id{};
    std::int32_t tier{};
    std::vector<TerritoryController> territory_controllers{};  // of the territories that a guild holds
    Extra extra{};
};
KORRIN_RECORD(Map);

// A point of interest: a base, a mine, an outpost, or what is left of one.
struct Poi {
    // How far one guild is in taking an outpost.
    struct ContestStatus {
        std::optional<std::int64_t> guild_id{};
        std::optional<std::uint64_t> started_at{};  // absent while its time does not run
        std::uint64_t remaining{};                  // seconds
        Extra extra{};
    };

    std::int32_t poi_type{};  // a POIType
    std::optional<HexPos> hex_pos{};
    std::int64_t player_id{};  // 0 = nobody
    std::int64_t guild_id{};   // 0 = none
    Text config_id{};
    std::optional<std::int64_t> creation_time{};
    std::optional<std::int32_t> reserves{};  // as they were at reserves_time
    Text combat_id{};                        // of the combat that runs here
    std::optional<std::int32_t> effects{};   // a POIEffect
    Text prev_combat_id{};                   // of the last one that ended here
    std::optional<std::uint64_t> reserves_time{};
    std::optional<std::uint32_t> mined_per_hour{};
    std::optional<std::int64_t> contester_id{};  // the guild that contests the outpost
    std::optional<std::uint64_t> shield_end_time{};
    std::vector<ContestStatus> contest_progress{};
    Extra extra{};
};
KORRIN_RECORD(Poi);
KORRIN_RECORD(Poi::ContestStatus);

}  // namespace Korrin::Objects
