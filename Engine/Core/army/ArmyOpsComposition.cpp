/*
 * Ranks unit stacks by strength, picks the army that a player would best send out, and adds up
 * sizes and power. One comparison of tier and power serves both the sorting of lists and the
 * choice of units, so they agree on what is strongest. The totals over all of a player's armies
 * share one walk, which decides in a single place which armies count.
 */
#include <algorithm>
#include <tuple>

#include "Base/Numbers.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"

namespace Korrin::Engine::Core::ArmyOps {
namespace {

// Power decides only between stacks of the same tier. Equal stacks are not stronger than each
// other, which the sorts need. Both stacks must be resolved, as their configs are read.
bool IsStronger(const ArmyUnits& a, const ArmyUnits& b) {
    return std::tie(a.Config()->Tier, a.Config()->Power) > std::tie(b.Config()->Tier, b.Config()->Power);
}

// All armies whose units count as the player's, those that are out first.
template <class Visit>
void ForEachArmyOf(const GameState& gameState, const Player& player, Visit visit) {
    // This order shows in GetCombinedPlayerArmies, where units met first come first.
    for (const OutArmy* const army : GetPlayerArmiesOut(gameState, player.Id())) visit(*army);
    for (const PlayerArmy& army : player.Armies())
        if (army.Type() != PlayerArmyType::Healed) visit(army);
}

}  // namespace

std::shared_ptr<ArmyUnits> CreateArmyUnit(std::shared_ptr<const ConfigArmyUnit> config, std::int32_t amount) {
    return std::make_shared<ArmyUnits>(std::move(config), amount);
}

ComposedArmy CreateMostPowerfulArmy(const Config& config, const Player& player) {
    ComposedArmy composed;
    const PlayerArmy* const home = player.GetBaseArmy();
    if (!home) return composed;
    // A limit below 0 would otherwise give stacks with negative amounts.
    std::int32_t room = std::max(0, PlayerOps::MaxArmySize(config, player));
    for (const ArmyUnits* const stack : GetSortedUnits(*home)) {
        // With room for 60 and stacks of 50, 15 and 3, this takes 50, 10 and 0. The sorted stacks
        // are all above 0, so the room never falls below 0.
        const std::int32_t taken = std::min(stack->Amount(), room);
        composed.Units.Add(CreateArmyUnit(stack->Config(), taken));
        room -= taken;
    }
    for (const Hero& hero : home->Heroes())
        if (hero.ConfigId() != player.DefenceHero()) composed.Heroes.Add(hero.DeepClone());
    return composed;
}

// The pointers lead into the army's own list and hold only as long as its stacks do. Equally
// strong stacks keep their order.
std::vector<const ArmyUnits*> GetSortedUnits(const ArmyBase& army) {
    std::vector<const ArmyUnits*> sorted;
    for (const ArmyUnits& stack : army.Units())
        if (stack.Amount() > 0) sorted.push_back(&stack);
    std::ranges::stable_sort(sorted, [](const ArmyUnits* a, const ArmyUnits* b) { return IsStronger(*a, *b); });
    return sorted;
}

void SortUnits(UnitList& units, bool reverse) {
    // The stacks leave the list, are sorted outside it and go back in the new order.
    auto stacks = units.DetachAll();
    // The reverse order swaps the two sides instead of negating the answer: a negated one would
    // put equal stacks before each other, which a sort must not be told.
    std::ranges::stable_sort(
        stacks, [reverse](const auto& a, const auto& b) { return reverse ? IsStronger(*b, *a) : IsStronger(*a, *b); });
    units.AddRange(stacks);
}

UnitList& CleanupZeros(UnitList& units) {
    units.RemoveAll([](const ArmyUnits& stack) { return stack.Amount() < 1; });
    return units;
}

std::int32_t TotalArmyUnitsOfClass(const UnitList& units, UnitClass unitClass) {
    // Added in 64 bits and clamped at the end, so that large stacks cannot wrap.
    std::int64_t total = 0;
    for (const ArmyUnits& stack : units)
        if (stack.Config()->Class == unitClass) total += stack.Amount();
    return ClampToInt32(total);
}

std::int32_t TotalArmyPower(const UnitList& units, const HeroList& heroes) {
    std::int32_t power = HeroOps::HeroPower(heroes);
    for (const ArmyUnits& stack : units) power += stack.Config()->Power * stack.Amount();
    return power;
}
std::int32_t TotalArmyPower(const ArmyBase& army) { return TotalArmyPower(army.Units(), army.Heroes()); }

UnitList GetCombinedPlayerArmies(const GameState& gameState, const Player& player) {
    UnitList combined;
    ForEachArmyOf(gameState, player, [&](const ArmyBase& army) { ArmyExt::AddUnits(combined, army.Units()); });
    return combined;
}

std::int32_t TotalPlayerArmySize(const GameState& gameState, const Player& player) {
    std::int64_t size = 0;
    // CountUnits answers 32 bits for each army, so their sum needs the wider type as well.
    ForEachArmyOf(gameState, player, [&](const ArmyBase& army) { size += ArmyExt::CountUnits(army.Units()); });
    return ClampToInt32(size);
}

}  // namespace Korrin::Engine::Core::ArmyOps
