/*
 * Carries a combat from its creation to its report. CreateCombat makes an empty one,
 * SetOriginators puts in the armies that are there at the start, and ReinforceCombat decides what
 * becomes of an army that arrives later. Withdrawing only marks the army with a time, and the
 * rounds themselves are left to CombatResolver. EndCombat then sets the status and hands the
 * report to the map.
 */
#include "Engine/Core/combat/CombatOps.h"

#include <algorithm>

#include "Base/Text.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatResolver.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/combat/CombatSide.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/GuildOps.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Engine::Core::CombatOps {
namespace {

// A march begun at 1000 that lasts 60 seconds arrives at 1060.
std::int64_t ArrivalOf(const OutArmy& army) {
    return static_cast<std::int64_t>((army.TravelStarted() + army.TravelDuration()).Value);
}

// The guild of the defenders. Null when none of them has a known one.
const Guild* GetDefendingGuild(const GameState& gameState, std::span<const ArmyBase* const> defenderArmies) {
    const Guild* guild = nullptr;
    for (const ArmyBase* const army : defenderArmies) {
        const Player* const player = gameState.Players().Find(army->PlayerId());
        if (!player) continue;
        // The first guild found sets the standard: each later defender whose player is known must
        // belong to it.
        if (guild)
            KUtil::Assert(player->GuildId() == guild->Id(), "defending with multiple guilds not expected/supported");
        else
            guild = gameState.Guilds().Find(ArmyOps::GetArmyGuildId(gameState, *army));
    }
    return guild;
}

// The one hero who fights for a player at home. None anywhere else: there all heroes of the army fight.
std::optional<std::string_view> GetDefenceHero(const POI& poi, const Player* player) {
    // Without an id the constructor of CombatArmy copies all heroes, so nullopt and an id that
    // matches nobody mean opposite things.
    if (!player || poi.Type() != POI::POIType::PlayerBase || !poi.IsBaseOf(player->Id())) return std::nullopt;
    return player->DefenceHero();
}

// An army that is there when the combat begins, with what the player has at this moment.
void AddOriginator(const CombatSide& side, const Player* player, std::shared_ptr<CombatArmy> army) {
    // The army has been moved from, so what follows works on the reference that the list returns.
    CombatArmy& added = side.Armies.Add(std::move(army));
    side.Enter(added);
    // An army whose player is unknown still takes part, only without skills and boosts on record.
    if (!player) return;
    added.Skills().CopyFrom(player->Skills());
    added.Boosts().CopyFrom(player->Boosts());
}

CombatArmy::Values OriginatorValues(const ArmyBase& army, std::int64_t timeAtPOI) {
    // A join time of 0 lies before every recorded round, so TestWithdrawPlayerFromCombat counts an
    // originator's rounds from the first one.
    return {
        .PlayerId = army.PlayerId(), .ArmyId = army.Id(), .TimeAtPOI = timeAtPOI, .Originator = true, .JoinTime = 0};
}

std::shared_ptr<CombatArmy> LateJoiner(const OutArmy& army) {
    // JoinTime stays empty here, and until it is set TestWithdrawPlayerFromCombat refuses a
    // retreat that needs rounds fought. No defence hero is named, so all heroes come along.
    return std::make_shared<CombatArmy>(
        CombatArmy::Values{.PlayerId = army.PlayerId(), .ArmyId = army.Id(), .TimeAtPOI = ArrivalOf(army)},
        army.Units(), army.Heroes());
}

CombatResultArmy& ResultOf(Combat& combat, const CombatArmy& army) {
    CombatResultArmy* const attacker = combat.Result().ResultingAttackers().Find(army.ArmyId());
    // The army has to be in the result of one side: At is used for the defenders because a missing
    // entry is not expected.
    return attacker ? *attacker : combat.Result().ResultingDefenders().At(army.ArmyId());
}

}  // namespace

std::shared_ptr<Combat> CreateCombat(const POI& poi, std::int64_t now) {
    // It has neither armies nor guilds yet; SetOriginators has to follow.
    return std::make_shared<Combat>(
        Guid::Random(), CombatInput::Values{.HexPos = poi.HexPos(), .POIType = poi.Type(), .StartTime = now});
}

void SetOriginators(const GameState& gameState, const Config& config, Combat& combat, const POI& poi,
                    const OutArmy& attackerArmy, std::span<const ArmyBase* const> defenderArmies, std::int64_t now) {
    KUtil::Assert(!defenderArmies.empty(), "combat needs defenders");
    const std::int64_t attackingGuildId = ArmyOps::GetArmyGuildId(gameState, attackerArmy);
    const Guild* const defendingGuild = GetDefendingGuild(gameState, defenderArmies);

    const auto [attackers, defenders] = CombatSide::Of(combat);
    AddOriginator(
        attackers, gameState.Players().Find(attackerArmy.PlayerId()),
        std::make_shared<CombatArmy>(OriginatorValues(attackerArmy, now), attackerArmy.Units(), attackerArmy.Heroes()));
    for (const ArmyBase* const army : defenderArmies) {
        const Player* const player = gameState.Players().Find(army->PlayerId());
        const auto* const outArmy = dynamic_cast<const OutArmy*>(army);
        // The time at the point differs by kind: the attacker gets now, a defender that marched
        // here its own arrival, and one at home 0.
        AddOriginator(defenders, player,
                      std::make_shared<CombatArmy>(OriginatorValues(*army, outArmy ? ArrivalOf(*outArmy) : 0),
                                                   army->Units(), army->Heroes(), GetDefenceHero(poi, player)));
    }

    CombatInput& input = combat.Input();
    input.SetConfigVersion(config.Consts.ConfigVersion);
    input.SetAttackerGuildId(attackingGuildId);
    input.SetAttackerGuildMemberCount(GuildOps::GetGuildMemberCount(gameState, attackingGuildId));
    // The argument of value_or is evaluated even when the point has an owner, so this line too
    // relies on there being a defender.
    input.SetDefenderPlayerId(poi.PlayerId().value_or(defenderArmies.front()->PlayerId()));
    // The defender's guild id and member count then keep their 0, which stands for no guild.
    if (!defendingGuild) return;
    input.SetDefenderGuildId(defendingGuild->Id());
    input.SetDefenderGuildMemberCount(GuildOps::GetGuildMemberCount(gameState, defendingGuild->Id()));
}

Reinforcement ReinforceCombat(const GameState& gameState, const POI& poi, Combat& combat, const OutArmy& army,
                              std::int64_t now) {
    const auto isOwn = [&](const CombatArmy& other) { return other.PlayerId() == army.PlayerId(); };
    const auto isFriendly = [&](const CombatArmy& other) {
        return PlayerOps::AreFriendlyPlayers(gameState, other.PlayerId(), army.PlayerId());
    };
    const auto [attackers, defenders] = CombatSide::Of(combat);

    // The order of these checks decides the outcome. The attackers come first, so an army with
    // friends on both sides joins the attack, and a player who already attacks cannot bring a
    // second army.
    if (attackers.Armies.Find(isOwn)) return Reinforcement::SendBack;
    if (attackers.Armies.Find(isFriendly)) {
        attackers.Join(LateJoiner(army));
        return Reinforcement::Joined;
    }
    if (const CombatArmy* const own = defenders.Armies.Find(isOwn)) {
        // Only at the player's own base are the units merged into the army that already defends.
        // Just the units are passed on, not the heroes of the arriving army.
        if (poi.Type() != POI::POIType::PlayerBase || !poi.IsBaseOf(army.PlayerId())) return Reinforcement::SendBack;
        combat.ReinforceArmy(own->ArmyId(), now, army.Units());
        return Reinforcement::Joined;
    }
    // One friend among the defenders is enough; the point's own allies are asked about only when
    // there is none. A stranger leaves the combat unchanged.
    if (!defenders.Armies.Find(isFriendly) &&
        !POIOps::IsPOIAllyToPlayerOrGuild(poi, army.PlayerId(), ArmyOps::GetArmyGuildId(gameState, army)))
        return Reinforcement::Stranger;
    defenders.Join(LateJoiner(army));
    return Reinforcement::Joined;
}

void AddUnitsToCombat(Combat& combat, std::int64_t now, const Guid& armyId, const UnitList& units) {
    combat.ReinforceArmy(armyId, now, units);
}

// ---- withdrawing ----

RetreatRounds GetRetreatRounds(const Config& config) {
    // The value lists After before Before: "2;5" gives After 2 and Before 5. A part that is
    // missing or not a number counts as 0, so "3" gives After 3 and Before 0.
    const auto parts = Split(config.GetItem(Strings::ITEM_RECALL_RETREAT)->Value, ';');
    const auto number = [&](std::size_t i) {
        return i < parts.size() ? ParseNumber<std::int32_t>(parts[i]).value_or(0) : 0;
    };
    return {.Before = number(1), .After = number(0)};
}

TimePoint FirstRetreat(const Config& config, const OutArmy& army) {
    // One round more than Before: with Before 2, an arrival at 1000 and rounds of 60 seconds, the
    // result is 1180.
    const std::int64_t rounds = std::int64_t{GetRetreatRounds(config).Before} + 1;
    return TimePoint::FromVal(ArrivalOf(army) + rounds * config.Consts.CombatRoundDuration);
}

Status TestWithdrawPlayerFromCombat(const Combat& combat, const Player& player, std::int32_t numTurnsWhenCanBeUsed) {
    const CombatArmy* const army = GetCombatArmy(combat, player.Id());
    if (!army) return Status::ARMY_NOT_FOUND;
    if (army->WithdrawTime()) return Status::ARMY_ALREADY_WITHDRAWN;
    // Without a required number of rounds the retreat is allowed at once, even before the army has
    // joined.
    if (numTurnsWhenCanBeUsed < 1) return Status::OK;

    const auto& lastRound = combat.Data().LastRound;
    if (!lastRound || !army->JoinTime()) return Status::RETREAT_ITEM_CANNOT_BE_USED_YET;
    const std::vector<std::int64_t>& times = combat.Result().RoundTimes().Values();
    // Finds the index of the army's first round, which relies on RoundTimes having one entry per
    // round, in order. With times 100, 160, 220 and 280 and a join time of 160 the index is 1;
    // when the last round is number 3, that makes 2 rounds fought, as the joining round itself
    // does not count. If no recorded round is late enough, the difference falls below 1 and the
    // answer is not yet.
    const auto joined = std::ranges::find_if(times, [&](std::int64_t time) { return time >= *army->JoinTime(); });
    const std::int64_t fought = lastRound->RoundNumber - (joined - times.begin());
    return fought >= numTurnsWhenCanBeUsed ? Status::OK : Status::RETREAT_ITEM_CANNOT_BE_USED_YET;
}

bool WithdrawPlayerFromCombat(const Config& config, Combat& combat, const Player& player,
                              std::int32_t numTurnsFightContinues, std::int64_t now) {
    CombatArmy* const army = GetCombatArmy(combat, player.Id());
    if (!army) return false;
    // The army fights on until its time comes, so its result must not show it as gone yet.
    ResultOf(combat, *army).SetWithdrawn(false);
    // With now 1000, three more rounds and 60 seconds a round, it leaves at the first round from
    // 1180 on. An earlier withdraw time is overwritten; only TestWithdrawPlayerFromCombat checks
    // for one.
    army->SetWithdrawTime(now + numTurnsFightContinues * config.Consts.CombatRoundDuration);
    return true;
}

bool InstantWithdrawPlayerFromCombat(Combat& combat, const Player& player, std::int64_t now) {
    CombatArmy* const army = GetCombatArmy(combat, player.Id());
    if (!army) return false;
    CombatResultArmy& result = ResultOf(combat, *army);
    // Unlike the delayed withdrawal, this marks the result at once, though the army itself leaves
    // with the next round at or after now.
    result.SetWithdrawn(true);
    result.SetTimeAtPOI(army->TimeAtPOI());
    army->SetWithdrawTime(now);
    return true;
}

// ---- looking things up ----

const CombatArmy* GetCombatArmy(const Combat& combat, std::int64_t playerId) {
    const auto isOfPlayer = [playerId](const CombatArmy& army) { return army.PlayerId() == playerId; };
    // Gives the first army of the player, and null when neither side has one.
    const CombatArmy* const attacker = combat.Input().Attackers().Find(isOfPlayer);
    return attacker ? attacker : combat.Input().Defenders().Find(isOfPlayer);
}
CombatArmy* GetCombatArmy(Combat& combat, std::int64_t playerId) {
    // The cast is sound because the combat came in as non-const; as_const picks the other overload
    // and so avoids endless recursion.
    return const_cast<CombatArmy*>(GetCombatArmy(std::as_const(combat), playerId));
}

const CombatResultArmy* GetCombatResultArmy(const Combat& combat, const Guid& armyId) {
    const CombatResultArmy* const attacker = combat.Result().ResultingAttackers().Find(armyId);
    return attacker ? attacker : combat.Result().ResultingDefenders().Find(armyId);
}
CombatResultArmy* GetCombatResultArmy(Combat& combat, const Guid& armyId) {
    return const_cast<CombatResultArmy*>(GetCombatResultArmy(std::as_const(combat), armyId));
}

bool IsPlayerInCombat(const GameState& gameState, const Player& player, const Guid& combatId) {
    const Map* const map = gameState.Map();
    const auto isFoughtAt = [&](HexPos position) {
        // Without a map no point is found, and the answer is false.
        const POI* const poi = map ? map->TryGetPOI(position) : nullptr;
        return poi && poi->CombatId() == combatId;
    };
    return isFoughtAt(player.BaseHexPos()) ||
           std::ranges::any_of(ArmyOps::GetPlayerArmiesOut(gameState, player.Id()), [&](const OutArmy* army) {
               // An army still on its way does not count, even if the combat is at its target.
               return army->IsInPoi() && isFoughtAt(army->TargetHexPos());
           });
}

// ---- fighting ----

bool ResolveCombatRound(GameState& gameState, const Config& config, Combat& combat, std::int64_t now) {
    return CombatResolver::ResolveCombatRound(gameState, config, combat, now);
}

void EndCombat(GameState& gameState, const Config& config, Combat& combat, TimePoint now) {
    using enum CombatResult::CombatStatus;
    CombatResult& result = combat.Result();
    result.SetEndTime(now);
    // Runs before the status is set, and so before the report is made.
    CombatResolver::EndCombat(config, combat);
    // ForceToEnd outweighs the outcome: such a combat stays unresolved even if one side has
    // already won.
    result.SetStatus(combat.Data().ForceToEnd ? Unresolved : combat.AttackersWon() ? AttackersWon : DefendersWon);
    combat.Input().SetResolved(true);
    // Comes last, so that the combat handed over already has its end time, its status and the
    // resolved mark. Without a map there is no report.
    if (Map* const map = gameState.Map()) MapOps::AddCombatReport(*map, combat);
}

}  // namespace Korrin::Engine::Core::CombatOps
