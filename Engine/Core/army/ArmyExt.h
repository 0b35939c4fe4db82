// What can be done with units, heroes and whole armies, whatever the rules say about it: counting, taking and adding,
// copying, merging newer copies.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

class ArmyBase;
class DestroyedArmy;
class OutArmy;
class PlayerArmy;
enum class OutArmyType : std::int32_t;

namespace ArmyExt {

// ---- units ----
bool HasUnits(const UnitList& existing, const ArmyUnits& units);  // as ArmyUnits::Contains
bool HasUnits(const UnitList& existing, const UnitList& units);
bool HasAnyUnits(const UnitList& units);  // some stack is not negative: one of 0 will do
std::int32_t CountUnits(const UnitList& units);
std::int32_t CountUnits(const UnitList& units, std::string_view configId);  // 0 when there are none
float Speed(const UnitList& units);  // of the slowest; 1 without units. They have to be resolved

// Raises the stack of the same unit. When there is none, the new stack itself joins the list.
void AddUnits(UnitList& existing, std::shared_ptr<ArmyUnits> newUnits);
void AddUnits(UnitList& existing, const UnitList& newUnits);  // joins copies
// Removes a stack that falls to 0. The caller has made sure that there are enough: a stack that falls below is logged
// and stays in the list.
void Subtract(UnitList& available, const ArmyUnits& units);
void Subtract(UnitList& available, const UnitList& units);
// Takes what is there, and leaves in `wanted` what is missing.
void TrySubtract(UnitList& available, UnitList& wanted);

// ---- heroes ----
bool HasHero(const HeroList& available, std::string_view configId);
bool HasHeroes(const HeroList& available, const HeroList& heroes);
const Hero* GetHero(const HeroList& heroes, std::string_view configId);  // null when absent
// Raises CoreError for a hero who is there already.
void AddHero(HeroList& existing, std::shared_ptr<Hero> newHero);
void AddHeroes(HeroList& existing, const HeroList& newHeroes);  // joins copies
// Heroes who are not there are logged.
void Subtract(HeroList& available, const Hero& hero);
void Subtract(HeroList& available, const HeroList& heroes);

// ---- armies ----
// Moves units and heroes out of the player's army into a new one that sets out.
std::shared_ptr<OutArmy> ExtractOutArmy(PlayerArmy& playerArmy, OutArmyType type, TimePoint travelStarted,
                                        Duration travelDuration, const UnitList& units, const HeroList& heroes);
// With the same id.
std::shared_ptr<PlayerArmy> DeepClone(const PlayerArmy& army);
std::shared_ptr<OutArmy> DeepClone(const OutArmy& army);
std::shared_ptr<DestroyedArmy> AsDestroyed(const ArmyBase& army);

// Take over a newer copy of the same army. Its units and heroes move here.
void Update(PlayerArmy& target, PlayerArmy& newer);
void Update(OutArmy& target, OutArmy& newer);

std::string ToString(const ArmyBase& army);  // one line, for the log

// ---- the kinds of armies in messages ----
inline constexpr std::int32_t DestroyedArmyType = 999;
bool IsPlayerArmyType(std::int32_t type);
bool IsOutArmyType(std::int32_t type);
bool IsDestroyedArmyType(std::int32_t type);

}  // namespace ArmyExt

}  // namespace Korrin::Engine::Core
