// Armies, their units and their heroes.
#pragma once
#include "Engine/Transport/contracts/objects/Items.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Objects {
using Records::Extra;
using Records::Text;

// A stack of units of one type.
struct ArmyUnits {
    Text config_id{};
    std::int32_t amount{};
    Extra extra{};
};
KORRIN_RECORD(ArmyUnits);

struct HeroSkill {
    Text config_id{};
    std::int32_t order{};  // its place among the hero's skills
    Extra extra{};
};
KORRIN_RECORD(HeroSkill);

struct Hero {
    Text config_id{};
    std::vector<HeroSkill> skills{};
    Extra extra{};
};
KORRIN_RECORD(Hero);

// An army of any kind. At the base, `structure_id` and the effort members tell of the work on it; on the map, the
// travel members apply. Of a destroyed army only id, player and kind arrive. A time of 0 is not set.
struct Army {
    Text army_id{};
    std::int64_t player_id{};
    std::optional<HexPos> origin_hex_pos{};
    std::optional<HexPos> target_hex_pos{};
    std::uint64_t origin_time{};
    std::uint64_t recall_time{};
    std::uint64_t projected_recall_time{};  // when a mining army will turn back
    std::uint64_t travel_time{};            // seconds
    std::int32_t army_type{};               // a PlayerArmyType or OutArmyType; 999 = destroyed
    std::vector<ArmyUnits> army_units{};
    std::vector<Hero> heroes{};
    std::optional<ItemCollection> cargo{};
    Text structure_id{};          // where its units are built or promoted
    std::uint64_t effort_time{};  // seconds, in all
    std::uint64_t effort{};       // seconds of work left
    std::uint64_t effort_start{};
    std::uint64_t effort_end{};
    std::uint64_t initial_travel_duration{};  // of the march as it was first sent; seconds
    std::uint64_t initial_travel_started{};
    std::uint64_t initial_recalled{};
    std::int32_t speedup_amount{};
    std::optional<bool> has_arrived_at_poi{};
    Text combat_id{};
    Extra extra{};
};
KORRIN_RECORD(Army);

}  // namespace Korrin::Objects
