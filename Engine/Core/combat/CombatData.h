// What the resolution of a combat keeps from one round to the next. It is neither stored nor sent, and belongs to the
// resolver: others read the unit counts and who withdrew.
//
// Orders decide results: those of the armies, of their stacks and of DamageDealt.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Base/Guid.h"
#include "Base/OrderedMap.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/combat/CombatHero.h"
#include "Engine/Core/values/FixedPoint.h"

namespace Korrin::Engine::Core {

class CombatArmy;
class Config;
enum class UnitClass : std::int32_t;
struct ConfigArmyUnit;
struct ConfigSkill;

// A stack as it fights.
struct CombatArmyUnits {
    std::shared_ptr<const ConfigArmyUnit> Config;
    std::int32_t Amount;
    FixedPoint DamageTaken{};                                // not yet turned into deaths
    std::vector<std::shared_ptr<const ConfigSkill>> Skills;  // the unit's own

    // Raises CoreError when the unit has a skill that the configuration does not know.
    CombatArmyUnits(const Core::Config& config, const ArmyUnits& units);
    FixedPoint HealthLeft() const;
};

// An army as it fights. It is there from its first round until it has withdrawn or lost all its units.
struct CombatRoundArmy {
    Core::CombatArmy* CombatArmy;  // held by the combat's input
    bool Alive = true;             // false once it has no health left, also while its dead still deal their last damage
    std::vector<CombatArmyUnits> CombatUnits{};

    // How the damage to its side is split: a part evenly between the armies, a part by their size.
    std::int32_t ArmyWeightGd = 1;
    std::int32_t ArmyWeightDd{};  // units at the start of the round
    FixedPoint ArmyGdRatio{};
    FixedPoint ArmyDdRatio{};

    // Deaths by the unit's id: of this round, and of those before.
    OrderedMap<std::string, std::int32_t> Casualties{};
    OrderedMap<std::string, std::int32_t> TotalCasualties{};

    // Worked out once for a combat: by the class of the unit that is hit, and of the one that hits.
    OrderedMap<UnitClass, FixedPoint> DamageModifiers{};
    OrderedMap<UnitClass, FixedPoint> HealthModifiers{};

    CombatRoundArmy(const Config& config, Core::CombatArmy& army);  // with its starting units
    void Reinforce(const Config& config, const UnitList& units);    // it is alive again
    void ResetForNextRound();
    bool IsAlive() const;  // its units have health left
    bool HasUnits() const;
};

struct CombatRound {
    std::int32_t RoundNumber{};         // from 0
    std::int32_t AttackersUnitCount{};  // at its start
    std::int32_t DefendersUnitCount{};
    std::vector<CombatRoundArmy> Attackers{};
    std::vector<CombatRoundArmy> Defenders{};
};

struct CombatData {
    std::optional<CombatRound> LastRound{};
    std::vector<CombatArmy*> Withdrawn{};             // the armies that left in the last round
    std::vector<CombatArmy*> ReinforcingAttackers{};  // wait for their first round
    std::vector<CombatArmy*> ReinforcingDefenders{};
    bool ForceToEnd{};  // whoever sets it ends the combat without a winner

    // By the armies' ids; each army has an entry from the moment when it joins.
    OrderedMap<Guid, std::vector<CombatHero>> CombatHeroes{};
    OrderedMap<Guid, OrderedMap<std::string, FixedPoint>> DamageDealt{};  // over all rounds, by the id of the unit hit

    // Units of each side: all that joined, and those alive after the last round.
    std::uint32_t TotalAttackerUnits{};
    std::uint32_t TotalDefenderUnits{};
    std::uint32_t TotalAttackerUnitsAlive{};
    std::uint32_t TotalDefenderUnitsAlive{};

    // ---- for a replay ----
    bool Simulation{};                                                   // no real army loses units
    std::vector<std::int64_t> SimRoundTimes{};                           // as they were recorded
    std::vector<std::shared_ptr<CombatArmy>> SimReinforcingAttackers{};  // will join, the last one first
    std::vector<std::shared_ptr<CombatArmy>> SimReinforcingDefenders{};
    std::int64_t SimNow{};
};

}  // namespace Korrin::Engine::Core
