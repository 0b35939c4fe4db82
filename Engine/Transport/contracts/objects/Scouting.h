// What scouts bring home.
#pragma once
#include "Engine/Transport/contracts/objects/Armies.h"
#include "Engine/Transport/contracts/objects/PlayerName.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

// An entry in the player's list of reports. CmdGetScoutReport fetches the report itself.
struct ScoutReportInfo {
    Text id{};
    std::uint64_t created{};
    std::optional<HexPos> hex_pos{};
    std::int32_t poi_type{};  // a POIType
    std::uint64_t poi_created{};
    Extra extra{};
};
KORRIN_RECORD(ScoutReportInfo);

struct ScoutedArmy {
    std::int64_t player_id{};
    std::vector<ArmyUnits> army_units{};
    std::vector<Hero> heroes{};
    Extra extra{};
};
KORRIN_RECORD(ScoutedArmy);

struct ScoutedPlayer {
    std::int64_t player_id{};
    Text guild_name{};
    Text guild_short_name{};
    std::optional<HexPos> base_hex_pos{};
    std::vector<std::string> skills{};  // configuration ids
    std::vector<std::string> boosts{};  // configuration ids of the running ones
    std::optional<PlayerName> player_name{};
    Extra extra{};
};
KORRIN_RECORD(ScoutedPlayer);

struct ScoutReport {
    Text id{};
    std::int64_t creation_time{};
    std::optional<HexPos> hex_pos{};
    std::int32_t poi_type{};  // a POIType
    std::int64_t poi_creation_time{};
    std::vector<ScoutedArmy> armies{};
    std::optional<ItemCollection> resources{};  // absent = none seen
    std::vector<ScoutedPlayer> players{};
    Extra extra{};
};
KORRIN_RECORD(ScoutReport);

}  // namespace Korrin::Objects
