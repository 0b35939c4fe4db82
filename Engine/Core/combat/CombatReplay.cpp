/*
 * Rewinds a recorded combat to its start and fights it again. Preparing moves the recorded round
 * times and the late joiners into the combat's simulation data; each round then takes its time
 * from there, lets in whoever is due, resolves and counts the casualties. Preparing has to come
 * first, and once a round answers false the combat has been ended.
 */
#include "Engine/Core/combat/CombatReplay.h"

#include <algorithm>

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/combat/CombatSide.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core::CombatOps {
namespace {

// Whoever came later waits until its time, the last one first.
void SetLateJoinersAside(const CombatSide& side) {
    // Backwards, because removing an army shifts those behind it. Armies A, B, C with A as
    // originator leave C, B waiting.
    for (std::int32_t i = side.Armies.Count() - 1; i >= 0; --i) {
        if (side.Armies[i].Originator()) continue;
        side.SimReinforcing.push_back(Share(side.Armies[i]));
        side.Armies.RemoveAt(i);
    }
}

// As they are recorded, without what happened to them afterwards.
void AddLateJoiners(const CombatSide& side, std::int64_t now) {
    auto& waiting = side.SimReinforcing;
    // From the back, which restores the recorded order: of C, B waiting, B joins first. Erasing at
    // `i` doesn't move the entries still to be visited.
    for (std::size_t i = waiting.size(); i-- > 0;) {
        const CombatArmy& recorded = *waiting[i];
        if (!recorded.JoinTime() || *recorded.JoinTime() > now) continue;
        side.Join(std::make_shared<CombatArmy>(
            CombatArmy::Values{
                .PlayerId = recorded.PlayerId(), .ArmyId = recorded.ArmyId(), .TimeAtPOI = recorded.TimeAtPOI()},
            recorded.StartingArmyUnits(), recorded.Heroes()));
        // Comes last, since `recorded` refers to what this entry holds.
        waiting.erase(waiting.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

// In a combat that is fought, this is the server's task.
void CountCasualties(const CombatSide& side) {
    for (const CombatRoundArmy& army : side.RoundArmies()) {
        CombatResultArmy& result = side.Results.At(army.CombatArmy->ArmyId());
        std::int32_t casualties = result.TotalCasualties();
        for (const auto& [unitId, deaths] : army.Casualties) casualties += deaths;
        result.SetTotalCasualties(casualties);
    }
}

// Compared before and after a round: an unchanged sum means that nobody was hurt.
FixedPoint TotalDamage(const CombatData& data) {
    FixedPoint total;
    for (const auto& [armyId, dealt] : data.DamageDealt)
        for (const auto& [unitId, damage] : dealt) total += damage;
    return total;
}

}  // namespace

void PrepareCombatSimulation(Combat& combat) {
    CombatResult& result = combat.Result();
    CombatData& data = combat.Data();
    // Saves the recorded times before they are cleared below. Whatever isn't named here goes back
    // to its default, the last round included.
    data = {.Simulation = true, .SimRoundTimes = result.RoundTimes().Values(), .SimNow = combat.Input().StartTime()};
    result.SetStatus(CombatResult::CombatStatus::Started);
    result.SetEndTime({});
    result.RoundTimes().Clear();
    for (const CombatSide& side : CombatSide::Of(combat)) {
        side.Results.Clear();
        for (CombatArmy& army : side.Armies) {
            // Otherwise they would count as being in the fight already.
            for (CombatAdditionalUnits& added : army.AdditionalUnits()) added.SetAddedToCombat(false);
            side.Enter(army);
        }
        SetLateJoinersAside(side);
    }
}

bool RunSingleCombatSimulationRound(GameState& gameState, const Config& config, Combat& combat) {
    CombatData& data = combat.Data();
    // Rounds count from 0. With three recorded times, rounds 0 to 2 use them, and round 3 comes
    // one round duration after the last.
    const std::size_t round = data.LastRound ? static_cast<std::size_t>(data.LastRound->RoundNumber) + 1 : 0;
    const bool isRecorded = round < data.SimRoundTimes.size();
    data.SimNow = isRecorded ? data.SimRoundTimes[round] : data.SimNow + config.Consts.CombatRoundDuration;

    const auto sides = CombatSide::Of(combat);
    // Before the round is resolved, so that an army whose join time is this very moment fights in
    // it.
    for (const CombatSide& side : sides) AddLateJoiners(side, data.SimNow);
    const FixedPoint damageBefore = TotalDamage(data);
    const bool goesOn = ResolveCombatRound(gameState, config, combat, data.SimNow);
    for (const CombatSide& side : sides) CountCasualties(side);

    // Without damage nothing would ever change again.
    if (goesOn && (isRecorded || TotalDamage(data) != damageBefore)) return true;
    EndCombat(gameState, config, combat, TimePoint::FromVal(data.SimNow));
    // After `EndCombat`, which sets a status of its own.
    if (!isRecorded) combat.Result().SetStatus(CombatResult::CombatStatus::RoundsMismatch);
    return false;
}

void RunCombatSimulation(GameState& gameState, const Config& config, Combat& combat) {
    PrepareCombatSimulation(combat);
    while (RunSingleCombatSimulationRound(gameState, config, combat)) {
    }
}

}  // namespace Korrin::Engine::Core::CombatOps
