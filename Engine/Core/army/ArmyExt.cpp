/*
 * Works on armies through their lists: counts, adds and subtracts units and heroes, splits an army
 * off a player's army, and copies, updates and prints armies. Stacks and heroes are matched by
 * ConfigId alone. The adding functions keep one entry per ConfigId, and the lookups that stop at
 * the first match rely on that. ExtractOutArmy combines the adding and subtracting functions,
 * while DeepClone and Update share the small copy helpers.
 */
#include "Engine/Core/army/ArmyExt.h"

#include <algorithm>

#include "Base/Numbers.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/DestroyedArmy.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/values/KUtil.h"

namespace Korrin::Engine::Core::ArmyExt {
namespace {

// The predicate holds a view, not a copy, so use it at once, while the string behind configId
// still lives.
auto HasId(std::string_view configId) {
    return [configId](const auto& item) { return item.ConfigId() == configId; };
}

// Leaves out the type: DeepClone passes it to the constructor, and Update lets the target keep its
// own.
void CopyWork(const PlayerArmy& source, PlayerArmy& target) {
    target.SetEffortTime(source.EffortTime());
    target.SetEffort(source.Effort());
    target.SetEffortStarted(source.EffortStarted());
    target.SetEffortEnded(source.EffortEnded());
    target.SetStructureId(source.StructureId());
}

void CopyUnitsAndHeroes(const ArmyBase& source, ArmyBase& target) {
    target.Units().CopyFrom(source.Units());
    target.Heroes().CopyFrom(source.Heroes());
}

void TakeUnitsAndHeroes(ArmyBase& target, ArmyBase& newer) {
    target.Units().TakeFrom(newer.Units());
    target.Heroes().TakeFrom(newer.Heroes());
}

template <class T>
std::string TextOf(const std::optional<T>& value, const char* none = "") {
    return value ? ToText(*value) : none;
}

}  // namespace

bool HasUnits(const UnitList& existing, const ArmyUnits& units) { return ArmyUnits::Contains(existing, units); }
bool HasUnits(const UnitList& existing, const UnitList& units) { return ArmyUnits::Contains(existing, units); }
bool HasAnyUnits(const UnitList& units) {
    return units.Find([](const ArmyUnits& stack) { return stack.Amount() >= 0; });
}

std::int32_t CountUnits(const UnitList& units) {
    // Summed in 64 bits and clamped at the end: two stacks of 2,000,000,000 make 4,000,000,000,
    // which would overflow an int32.
    std::int64_t count = 0;
    for (const ArmyUnits& stack : units) count += stack.Amount();
    return ClampToInt32(count);
}
std::int32_t CountUnits(const UnitList& units, std::string_view configId) {
    const ArmyUnits* const stack = units.Find(HasId(configId));
    return stack ? stack->Amount() : 0;
}

// An army is as fast as its slowest stack, whatever the amounts; with no units the speed is 1. The
// stacks must have their config resolved, since the speed is read from it.
float Speed(const UnitList& units) {
    if (units.Empty()) return 1;
    float slowest = units[0].Config()->Speed;
    for (const ArmyUnits& stack : units) slowest = std::min(slowest, stack.Config()->Speed);
    return slowest;
}

// Merges by kind: 3 added to a held stack of 5 give one stack of 8, and the new object is dropped.
// Only a kind not yet held puts the object itself into the list.
void AddUnits(UnitList& existing, std::shared_ptr<ArmyUnits> newUnits) {
    if (ArmyUnits* const held = existing.Find(HasId(newUnits->ConfigId())))
        held->Add(newUnits->Amount());
    else
        existing.Add(std::move(newUnits));
}
void AddUnits(UnitList& existing, const UnitList& newUnits) {
    // Cloned, as a stack of a new kind goes into the list itself and would otherwise be shared by
    // both armies.
    for (const ArmyUnits& stack : newUnits) AddUnits(existing, stack.DeepClone());
}

// Expects enough units to be there. Taking 4 from 10 leaves 6, and taking all 10 removes the
// stack, so no empty one stays behind. A kind the list lacks changes nothing and trips no check.
void Subtract(UnitList& available, const ArmyUnits& units) {
    // Goes backwards, so that RemoveAt does not shift stacks still to be visited.
    for (std::int32_t i = available.Count() - 1; i >= 0; --i) {
        if (available[i].ConfigId() != units.ConfigId()) continue;
        const std::int32_t left = available[i].Substract(units.Amount()).Amount();
        KUtil::DebugCheck(left >= 0, "Negative amount of army units.");
        if (left == 0) available.RemoveAt(i);
    }
}
void Subtract(UnitList& available, const UnitList& units) {
    for (const ArmyUnits& stack : units) Subtract(available, stack);
}

// Takes as much as there is and leaves the unmet rest in wanted. With 5 available and 8 wanted, 5
// are taken, the available stack goes and 3 stay wanted. With 10 available and 4 wanted, 6 stay
// available, and the wanted stack remains in its list with amount 0.
void TrySubtract(UnitList& available, UnitList& wanted) {
    for (ArmyUnits& want : wanted) {
        KUtil::DebugCheck(want.Amount() >= 0, "Negative unit amount.");
        for (std::int32_t i = available.Count() - 1; i >= 0 && want.Amount() > 0; --i) {
            if (available[i].ConfigId() != want.ConfigId()) continue;
            // The lower bound makes a negative stack give nothing; it is then removed below. The
            // loop condition keeps the upper bound above 0, as clamp needs.
            const std::int32_t taken = std::clamp(available[i].Amount(), 0, want.Amount());
            want.Substract(taken);
            if (available[i].Substract(taken).Amount() <= 0) available.RemoveAt(i);
        }
    }
}

bool HasHero(const HeroList& available, std::string_view configId) { return GetHero(available, configId); }
bool HasHeroes(const HeroList& available, const HeroList& heroes) {
    // Looks for a hero that is missing, so an empty list of heroes gives true.
    return !heroes.Find([&](const Hero& hero) { return !HasHero(available, hero.ConfigId()); });
}
const Hero* GetHero(const HeroList& heroes, std::string_view configId) { return heroes.Find(HasId(configId)); }

void AddHero(HeroList& existing, std::shared_ptr<Hero> newHero) {
    // Thrown before anything is added. In AddHeroes, the heroes added before the duplicate stay in
    // the list.
    if (HasHero(existing, newHero->ConfigId())) throw CoreError("Duplicate hero: " + newHero->ConfigId());
    existing.Add(std::move(newHero));
}
void AddHeroes(HeroList& existing, const HeroList& newHeroes) {
    for (const Hero& hero : newHeroes) AddHero(existing, hero.DeepClone());
}

void Subtract(HeroList& available, const Hero& hero) {
    const std::int32_t removed = available.RemoveAll(HasId(hero.ConfigId()));
    KUtil::DebugCheck(removed == 1, "Hero not found.");
}
void Subtract(HeroList& available, const HeroList& heroes) {
    const auto isAmongThem = [&](const Hero& hero) { return HasHero(heroes, hero.ConfigId()); };
    const std::int32_t removed = available.RemoveAll(isAmongThem);
    // The counts can stand for a full match because each list should hold a hero only once.
    KUtil::DebugCheck(removed == heroes.Count(), "Hero not found.");
}

// The new army gets its own id and clones of what is asked for. These are added first, so a
// duplicate hero throws while the player's army is still whole. The caller must make sure that the
// player's army has the units and heroes.
std::shared_ptr<OutArmy> ExtractOutArmy(PlayerArmy& playerArmy, OutArmyType type, TimePoint travelStarted,
                                        Duration travelDuration, const UnitList& units, const HeroList& heroes) {
    auto army = std::make_shared<OutArmy>(Guid::Random(), playerArmy.PlayerId(),
                                          OutArmy::SettingOut(type, travelStarted, travelDuration));
    AddUnits(army->Units(), units);
    AddHeroes(army->Heroes(), heroes);
    // What is asked for may be the lists of the player's army themselves.
    Subtract(playerArmy.Units(), army->Units());
    Subtract(playerArmy.Heroes(), army->Heroes());
    return army;
}

// The copy keeps the id and the owner, so it stands for the same army, not for a new one.
std::shared_ptr<PlayerArmy> DeepClone(const PlayerArmy& army) {
    auto copy = std::make_shared<PlayerArmy>(army.Id(), army.PlayerId(), army.Type());
    CopyWork(army, *copy);
    CopyUnitsAndHeroes(army, *copy);
    return copy;
}
std::shared_ptr<OutArmy> DeepClone(const OutArmy& army) {
    auto copy = std::make_shared<OutArmy>(army.Id(), army.PlayerId(), army.GetValues());
    // Cargo is carried over apart from the values, here as in Update.
    copy->Cargo().Add(army.Cargo());
    CopyUnitsAndHeroes(army, *copy);
    return copy;
}
std::shared_ptr<DestroyedArmy> AsDestroyed(const ArmyBase& army) {
    return std::make_shared<DestroyedArmy>(army.Id(), army.PlayerId());
}

// Keeps the id, owner and type of the target. The lists of newer are handed to TakeFrom, which may
// change them, so do not count on them afterwards.
void Update(PlayerArmy& target, PlayerArmy& newer) {
    TakeUnitsAndHeroes(target, newer);
    CopyWork(newer, target);
}
void Update(OutArmy& target, OutArmy& newer) {
    TakeUnitsAndHeroes(target, newer);
    OutArmy::Values values = newer.GetValues();
    // Put back before SetValues, which would otherwise bring in the type of newer.
    values.Type = target.Type();
    target.SetValues(values);
    if (&target != &newer) target.Cargo().SetTo(newer.Cargo());
}

std::string ToString(const ArmyBase& army) {
    std::string text = FormatText("Id: {0} PlayerId: {1}", army.Id(), army.PlayerId());
    for (const ArmyUnits& units : army.Units())
        text += FormatText(" ArmyUnits: {0} {1}", units.Amount(), units.ConfigId());
    for (const Hero& hero : army.Heroes()) text += " Hero: " + hero.ConfigId();

    // Only the two kinds with more fields add to the text; a DestroyedArmy ends with the common
    // part.
    if (const auto* home = dynamic_cast<const PlayerArmy*>(&army)) {
        text += FormatText(" Type: {0} EfforTime: {1} Effort: {2} EffortStarted: {3} EffortEnded: {4} StructureId: {5}",
                           home->Type(), TextOf(home->EffortTime()), TextOf(home->Effort()),
                           TextOf(home->EffortStarted()), TextOf(home->EffortEnded()), TextOf(home->StructureId()));
    } else if (const auto* out = dynamic_cast<const OutArmy*>(&army)) {
        text += FormatText(
            " Type: {0} OriginHexPos: {1} TargetHexPos: {2} TravelStarted: {3} InitialTravelStarted: {4}", out->Type(),
            out->OriginHexPos(), out->TargetHexPos(), out->TravelStarted(), out->InitialTravelStarted());
        text += FormatText(" TravelDuration: {0} InitialTravelDuration: {1} Arrived: {2} Recalled: {3}",
                           out->TravelDuration(), out->InitialTravelDuration(), TextOf(out->Arrived()),
                           TextOf(out->Recalled()));
        // An empty optional prints as nothing, except for CombatId, which prints as null.
        text += FormatText(" InitialRecalled: {0} ProjectedRecall: {1} Cargo: {2} CombatId: {3}",
                           TextOf(out->InitialRecalled()), TextOf(out->ProjectedRecall()), out->Cargo(),
                           TextOf(out->CombatId(), "null"));
    }
    return text;
}

// A number without a name in the enum is not a type, so a new enum value needs a name to be
// accepted here.
bool IsPlayerArmyType(std::int32_t type) { return !EnumNamesOf(PlayerArmyType{}).NameOf(type).empty(); }
bool IsOutArmyType(std::int32_t type) { return !EnumNamesOf(OutArmyType{}).NameOf(type).empty(); }
bool IsDestroyedArmyType(std::int32_t type) { return type == DestroyedArmyType; }

}  // namespace Korrin::Engine::Core::ArmyExt
