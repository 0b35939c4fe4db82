#pragma once
#include "Engine/Transport/contracts/objects/Armies.h"
#include "Engine/Transport/contracts/objects/Players.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

struct CombatAdditionalUnits {
    std::int64_t join_time{};
    std::vector<ArmyUnits> army_units{};
    Extra extra{};
};
KORRIN_RECORD(CombatAdditionalUnits);

struct CombatArmy {
    std::vector<ArmyUnits> starting_army_units{};
    std::int64_t player_id{};
    std::int64_t time_at_poi{};  // its arrival; 0 = it did not march here
    Text army_id{};
    bool originator{};                            // it started the combat
    std::int64_t join_time{};                     // 0 = not set
    std::optional<std::int64_t> withdraw_time{};  // absent while it fights
    Text skills{};                                // configuration ids, joined by commas
    std::vector<Boost> boosts{};
    std::vector<CombatAdditionalUnits> additional_units{};  // reinforcements that came later
    std::vector<Hero> Heroes{};                             // written like this on the wire
    Extra extra{};
};
KORRIN_RECORD(CombatArmy);

// All that a combat is resolved from. Client and server come to the same result.
struct CombatInput {
    Text combat_id{};  // also seeds the order of kills
    Text config_version{};
    std::optional<HexPos> hex_pos{};
    std::int32_t poi_type{};  // a POIType
    std::vector<CombatArmy> attackers{};
    std::vector<CombatArmy> defenders{};
    std::int64_t start_time{};
    std::int64_t attacker_guild_id{};
    std::int64_t defender_guild_id{};
    std::int64_t defender_player_id{};
    std::int32_t attacker_guild_member_count{};
    std::int32_t defender_guild_member_count{};
    bool resolved{};
    Extra extra{};
};
KORRIN_RECORD(CombatInput);

struct CombatResultingArmy {
    Text id{};
    std::int64_t player_id{};
    std::vector<ArmyUnits> army_units{};  // the survivors
    std::optional<ItemCollection> cargo{};
    std::int64_t time_at_poi{};  // as in CombatArmy
    bool withdrawn{};
    std::int32_t total_casualties{};  // units_hospitalized + units_lost
    std::int32_t units_hospitalized{};
    std::int32_t units_lost{};
    std::vector<ArmyUnits> total_army_units{};  // all that fought
    std::vector<ArmyUnits> kills{};             // of the enemy's units
    Extra extra{};
};
KORRIN_RECORD(CombatResultingArmy);

struct CombatResult {
    std::int32_t status{};  // a CombatStatus
    std::vector<CombatResultingArmy> resulting_attackers{};
    std::vector<CombatResultingArmy> resulting_defenders{};
    std::optional<std::int64_t> end_time{};   // absent while the combat runs
    std::vector<std::int64_t> round_times{};  // of the rounds resolved so far
    Extra extra{};
};
KORRIN_RECORD(CombatResult);

struct CombatReport {
    std::optional<CombatInput> input{};
    std::optional<CombatResult> result{};
    Extra extra{};
};
KORRIN_RECORD(CombatReport);

// Numbers of units.
struct CombatUpdateStats {
    Text combat_id{};
    std::uint32_t defender_remaining{};
    std::uint32_t attacker_remaining{};
    std::uint32_t defender_total{};
    std::uint32_t attacker_total{};
    Extra extra{};
};
KORRIN_RECORD(CombatUpdateStats);

// How the running combats stand.
struct CombatUpdate {
    std::int64_t timestamp{};
    bool partial{};  // true: combats that are not listed stay as they were; false: they are gone
    std::vector<CombatUpdateStats> stats{};
    Extra extra{};
};
KORRIN_RECORD(CombatUpdate);

}  // namespace Korrin::Objects
