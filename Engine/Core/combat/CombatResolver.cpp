/*
 * Plays a combat one round at a time and, once it is over, writes the survivors into the result.
 * ResolveCombatRound first settles who fights, then lets each side hit the other, and only then
 * turns damage into deaths, so both sides strike with the numbers they began the round with. What
 * passes from one round to the next, above all damage that has killed nobody yet, stays in the
 * combat's LastRound, which CombatSide opens for either side. Within a round a Turn counts on its
 * own copies of the health and writes them back after each dealer.
 */
#include "Engine/Core/combat/CombatResolver.h"

#include <algorithm>
#include <unordered_map>

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatKills.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/combat/CombatSide.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"

namespace Korrin::Engine::Core::CombatResolver {
namespace {

// Damage is kept in sixteenths. The loops in Spread and Absorb rely on it: a remainder below 1/16
// is cut to 0 and ends them.
constexpr std::int32_t combatPrecision = 4;

// ======== who fights ========

// Whether the army has left by now. The first round that notices it reports it to the server.
bool HasLeft(const CombatSide& side, CombatArmy& army, std::int64_t now) {
    // An army already marked as withdrawn is not put into Withdrawn a second time, whoever marked
    // it. A withdraw time equal to now counts as having left.
    CombatResultArmy& result = side.Results.At(army.ArmyId());
    if (result.Withdrawn()) return true;
    if (!army.WithdrawTime() || now < *army.WithdrawTime()) return false;
    side.Data.Withdrawn.push_back(&army);
    result.SetWithdrawn(true);
    result.SetTimeAtPOI(army.TimeAtPOI());
    return true;
}

// Runs in the first round only. An army that has withdrawn before it gets neither a place in the
// round nor a join time.
void AddFirstArmies(const Config& config, const CombatSide& side, std::int64_t now) {
    for (CombatArmy& army : side.Armies) {
        if (HasLeft(side, army, now)) continue;
        side.RoundArmies().emplace_back(config, army);
        army.SetJoinTime(now);
    }
}

// Late joiners are not asked here whether they have left, as RemoveWithdrawn does so right
// afterwards. A join time that is already set is kept.
void AddLateJoiners(const Config& config, const CombatSide& side, std::int64_t now) {
    for (CombatArmy* const army : side.Reinforcing) {
        side.RoundArmies().emplace_back(config, *army);
        if (!army->JoinTime()) army->SetJoinTime(now);
    }
    // Without this they would be added once more in the next round.
    side.Reinforcing.clear();
}

// HasLeft marks and reports the army besides answering, so this does more than filter. It is asked
// once for each army in the round, and those that stay keep their order.
void RemoveWithdrawn(const CombatSide& side, std::int64_t now) {
    std::erase_if(side.RoundArmies(),
                  [&](const CombatRoundArmy& army) { return HasLeft(side, *army.CombatArmy, now); });
}

// Units that were sent to an army which fights no more are lost.
void AddReinforcements(const Config& config, const CombatSide& side, std::int64_t now) {
    for (CombatArmy& army : side.Armies) {
        for (CombatAdditionalUnits& added : army.AdditionalUnits()) {
            // Units whose time has not come stay unmarked and are looked at again in the next
            // round. A time equal to now is due.
            if (added.AddedToCombat() || added.TimeAdded() > now) continue;
            // Marked before the search, so that units whose army is not found are not tried again
            // later.
            added.SetAddedToCombat(true);
            const auto fighting = std::ranges::find(side.RoundArmies(), &army, &CombatRoundArmy::CombatArmy);
            if (fighting == side.RoundArmies().end()) continue;
            fighting->Reinforce(config, added.ArmyUnits());
            CombatResultArmy& result = side.Results.At(army.ArmyId());
            // The total has to grow with the army: its dead and its living together must add up to
            // it.
            ArmyUnits::CombineInPlace(result.TotalArmyUnits(), added.ArmyUnits());
            result.SetAlive(true);
            side.TotalUnits += static_cast<std::uint32_t>(ArmyExt::CountUnits(added.ArmyUnits()));
        }
    }
}

// The order of the steps decides who is in the round. LastRound has to exist before armies can be
// put into it. Late joiners come before the check for withdrawal, so that one which has left again
// drops out at once. Reinforcements come after that check, so that units sent to an army which
// leaves now are lost.
void BeginRound(const Config& config, Combat& combat, std::int64_t now) {
    CombatData& data = combat.Data();
    const auto sides = CombatSide::Of(combat);
    // The list holds only the departures noticed in the round that begins here.
    data.Withdrawn.clear();
    combat.Result().RoundTimes().Add(now);
    if (data.LastRound) {
        ++data.LastRound->RoundNumber;
    } else {
        data.LastRound.emplace();
        for (const CombatSide& side : sides) AddFirstArmies(config, side, now);
    }
    for (const CombatSide& side : sides) AddLateJoiners(config, side, now);
    for (const CombatSide& side : sides) {
        RemoveWithdrawn(side, now);
        for (CombatRoundArmy& army : side.RoundArmies()) army.ResetForNextRound();
    }
    AddReinforcements(config, sides[1], now);

    // Counted when everybody has come or gone, because DealDamage takes its divisor from this
    // number, whatever the side suffers within the round. The sum has 64 bits, so that a huge side
    // is clamped and does not overflow.
    for (const CombatSide& side : sides) {
        std::int64_t units = 0;
        for (const CombatRoundArmy& army : side.RoundArmies()) units += army.ArmyWeightDd;
        (*data.LastRound).*side.UnitCount = ClampToInt32(units);
    }
}

// A boost that has ended stays, so that the record tells of it.
void RecordBoosts(const GameState& gameState, const CombatSide& side) {
    for (CombatArmy& army : side.Armies) {
        const Player* const player = gameState.Players().Find(army.PlayerId());
        // Without a player there is nothing to record. PlayerOf is stricter and raises as soon as
        // a modifier is needed for such an army.
        if (!player) continue;
        for (const Boost& boost : player->Boosts()) {
            // Boosts are matched by ConfigId, and a known one gets just its duration brought up to
            // date. A new one is cloned, so that the record has an object of its own.
            Boost* const known =
                army.Boosts().Find([&](const Boost& other) { return other.ConfigId() == boost.ConfigId(); });
            if (known)
                known->SetDuration(boost.Duration());
            else
                army.Boosts().Add(boost.DeepClone());
        }
    }
}

// Repeated in each round, so that the skills are those the heroes have now and armies that joined
// since get theirs as well.
void ActivateHeroSkills(const CombatSide& side) {
    for (const CombatRoundArmy& army : side.RoundArmies()) {
        std::vector<CombatHero>* const heroes = side.Data.CombatHeroes.Find(army.CombatArmy->ArmyId());
        if (!heroes) continue;
        for (CombatHero& hero : *heroes) hero.ActiveSkills = hero.Hero->Skills().Values();
    }
}

// ======== the damage that one side deals to the other ========

// Which part of the damage to its side each army takes.
void SetRatios(std::vector<CombatRoundArmy>& armies) {
    // Only the living count towards the sums. An ArmyWeightDd of 30 and one of 10 give ratios of
    // 0.75 and 0.25; if the second army is dead, they are 1 and 0. The ratios then stand for the
    // whole round, even when an army falls in it: Spread passes on what such an army no longer
    // takes.
    std::int32_t evenWeight = 0;
    std::int32_t unitWeight = 0;
    for (CombatRoundArmy& army : armies) {
        if (!army.IsAlive()) {
            army.Alive = false;
            continue;
        }
        evenWeight += army.ArmyWeightGd;
        unitWeight += army.ArmyWeightDd;
    }
    for (CombatRoundArmy& army : armies) {
        const bool isAlive = army.IsAlive();
        army.ArmyGdRatio = isAlive ? FixedPoint(army.ArmyWeightGd) / FixedPoint(evenWeight) : 0;
        army.ArmyDdRatio = isAlive ? FixedPoint(army.ArmyWeightDd) / FixedPoint(unitWeight) : 0;
    }
}

// What one side suffers while the other one has its turn.
class Turn {
public:
    // Keeps references to the armies and their stacks, so neither list may grow or shrink while
    // the turn lasts. BuryDead, which removes from both, runs after the two turns.
    Turn(const GameState& gameState, const Config& config, Combat& combat, std::vector<CombatRoundArmy>& takers);

    // With all of its units, one stack after the other.
    void Deal(const CombatRoundArmy& dealer, FixedPoint divisor);

private:
    // A stack that can be hit. Nearly all of a round's time goes into changing HealthLeft, so the rest is worked out
    // before or afterwards.
    struct Target {
        CombatArmyUnits& Units;
        std::size_t UnitType;     // among m_unitIds
        FixedPoint HealthBefore;  // of all its units together, when the present dealer began
        // Starts out equal to HealthBefore, which therefore has to be declared first.
        FixedPoint HealthLeft = HealthBefore;
        // Taken from the amounts at the start of the turn and not raised when a neighbouring stack
        // falls.
        FixedPoint Fraction;  // how much of what its army is dealt comes to this stack
        std::optional<FixedPoint> AttackModifier{};
        FixedPoint Modifier{};  // by which damage is multiplied that units of the class HitBy deal
    };
    struct Taker {
        CombatRoundArmy& Army;
        std::vector<Target> Targets{};
        std::optional<UnitClass> HitBy{};  // of the present dealer's units those that hit it last
    };
    // Made as a temporary for one call of Spread, so nothing may hold on to it.
    struct Attack {
        const CombatRoundArmy& Dealer;
        const CombatArmyUnits& Units;
    };

    void Spread(const Attack& attack, FixedPoint damage);
    FixedPoint Absorb(const Attack& attack, Taker& taker, FixedPoint share);
    void BeginHitting(const Attack& attack, Taker& taker);
    void Record(const CombatRoundArmy& dealer);
    FixedPoint GetHealthModifier(const Attack& attack, CombatRoundArmy& taker) const;
    FixedPoint GetAttackModifier(const Attack& attack, CombatRoundArmy& taker, UnitClass hitClass) const;
    const Player& PlayerOf(const CombatRoundArmy& army) const {
        return m_gameState.Players().At(army.CombatArmy->PlayerId());
    }

    const GameState& m_gameState;
    const Config& m_config;
    Combat& m_combat;
    // This part of the damage is shared out by ArmyGdRatio, the rest by ArmyDdRatio.
    const FixedPoint m_generalRatio;
    std::vector<Taker> m_takers;
    // The views point into the configs of the stacks, which have to outlive the turn.
    std::vector<std::string_view> m_unitIds;  // of all units that can be hit
    // Which of them the present dealer has hit, and in which order it hit each for the first time.
    std::vector<char> m_isHit;
    std::vector<std::size_t> m_hitTypes;
};

Turn::Turn(const GameState& gameState, const Config& config, Combat& combat, std::vector<CombatRoundArmy>& takers)
    : m_gameState(gameState),
      m_config(config),
      m_combat(combat),
      m_generalRatio(FixedPoint::FromFloat(config.Consts.GeneralDamageRatio)) {
    std::unordered_map<std::string_view, std::size_t> types;
    for (CombatRoundArmy& army : takers) {
        Taker& taker = m_takers.emplace_back(Taker{army});
        for (CombatArmyUnits& units : army.CombatUnits) {
            // Numbers the unit types in the order they turn up. Stacks of the same type in several
            // armies share a number, so Record can add up their damage in a plain vector.
            const auto [type, isNew] = types.try_emplace(units.Config->ID, m_unitIds.size());
            if (isNew) m_unitIds.push_back(type->first);
            // Stacks of 12 and 3 units in an army with an ArmyWeightDd of 15 get fractions of 0.8
            // and 0.2.
            taker.Targets.push_back({.Units = units,
                                     .UnitType = type->second,
                                     .HealthBefore = units.HealthLeft(),
                                     .Fraction = FixedPoint(units.Amount) / army.ArmyWeightDd});
        }
    }
}

// Health lost to one dealer stays lost for the next, so the order of the dealers matters. Record
// has to run between them, since it books all health lost since its last call to the dealer it is
// given.
void Turn::Deal(const CombatRoundArmy& dealer, FixedPoint divisor) {
    m_isHit.assign(m_unitIds.size(), false);
    for (const CombatArmyUnits& units : dealer.CombatUnits) {
        const FixedPoint damage = FixedPoint(units.Config->BaseDamage * units.Amount) / divisor;
        Spread({dealer, units}, RoundToPrecision(damage, combatPrecision));
    }
    Record(dealer);
}

// What the armies don't absorb goes round again among those that are still alive. When all are dead, it is lost.
void Turn::Spread(const Attack& attack, FixedPoint damage) {
    bool anyAlive = true;
    while (anyAlive) {
        const FixedPoint general = damage * m_generalRatio;
        // Subtracted and not multiplied, so that both parts add up to the damage exactly. With 100
        // damage and a general ratio of 0.2, an army with an ArmyGdRatio of 0.5 and an ArmyDdRatio
        // of 0.75 gets 10 + 60 = 70.
        const FixedPoint directed = damage - general;
        FixedPoint remaining;
        anyAlive = false;
        for (Taker& taker : m_takers) {
            FixedPoint share = general * taker.Army.ArmyGdRatio + directed * taker.Army.ArmyDdRatio;
            if (taker.Army.Alive) {
                share = Absorb(attack, taker, share);
                // Also set when the army has just fallen in Absorb. One more pass then follows,
                // and if it finds nobody alive, the loop ends.
                anyAlive = true;
            }
            remaining += share;
        }
        damage = RoundToPrecision(remaining, combatPrecision);
        if (damage <= 0) return;
    }
}

// Answers what is left of the share.
FixedPoint Turn::Absorb(const Attack& attack, Taker& taker, FixedPoint share) {
    // The modifiers depend on the class of the attacking units, so further stacks of the same
    // class go on with those already set.
    if (share > 0 && taker.HitBy != attack.Units.Config->Class) BeginHitting(attack, taker);
    while (share > 0) {
        FixedPoint applied, overflow;
        bool isAlive = false;
        for (Target& target : taker.Targets) {
            // The part of a fallen stack stays in the share and comes up again in the next pass.
            // If half of the army has fallen, a share of 10 hits the other half, at a modifier of
            // 1, for 5, then 2.5, then 1.25.
            if (target.HealthLeft <= 0) continue;
            const FixedPoint hit = share * target.Fraction * target.Modifier;
            if (hit < target.HealthLeft) {
                applied += hit;
                target.HealthLeft -= hit;
                isAlive = true;
            } else {
                applied += target.HealthLeft;
                overflow += hit - target.HealthLeft;
                target.HealthLeft = 0;
            }
        }
        // No stack has outlasted this pass, or none had health to begin with. The army takes
        // nothing more in this round, and its share goes back to Spread for the others.
        if (!isAlive) {
            taker.Army.Alive = false;
            return share;
        }
        // Without this the share would stay as it is and the loop would not end. The share is used
        // up here and does not go to other armies.
        if (applied <= 0) return 0;  // the army is protected as well as it is attacked
        // Cutting downwards keeps the loop finite: from the second pass on, even the smallest hit
        // lowers the share by a full sixteenth, unless a stack falls. With a modifier above 1 more
        // is applied than was dealt, and the result can be negative.
        share = RoundToPrecision(overflow + share - applied, combatPrecision);
    }
    return share;
}

void Turn::BeginHitting(const Attack& attack, Taker& taker) {
    taker.HitBy = attack.Units.Config->Class;
    const FixedPoint healthModifier = GetHealthModifier(attack, taker.Army);
    for (Target& target : taker.Targets) {
        if (target.HealthLeft <= 0) continue;
        if (!target.AttackModifier)
            target.AttackModifier = GetAttackModifier(attack, taker.Army, target.Units.Config->Class);
        // An attack of 1.1 against a protection of 0.5 gives 0.6. Against a protection of 2 it
        // gives 0, as a negative factor would heal the stack.
        target.Modifier = Max(*target.AttackModifier - healthModifier, 0);
        // A stack with a modifier of 0 is listed too, so DamageDealt gets an entry for it even
        // when no damage was done.
        if (m_isHit[target.UnitType]) continue;
        m_isHit[target.UnitType] = true;
        m_hitTypes.push_back(target.UnitType);
    }
}

// Books the difference in health since the last dealer, then makes the present health the new
// starting point. HitBy is emptied so that the next dealer goes through BeginHitting and lists its
// own hits, even if its units are of the same class.
void Turn::Record(const CombatRoundArmy& dealer) {
    std::vector<FixedPoint> dealt(m_unitIds.size());
    for (Taker& taker : m_takers) {
        taker.HitBy.reset();
        for (Target& target : taker.Targets) {
            const FixedPoint damage = target.HealthBefore - target.HealthLeft;
            target.Units.DamageTaken += damage;
            target.HealthBefore = target.HealthLeft;
            dealt[target.UnitType] += damage;
        }
    }
    auto& dealtSoFar = m_combat.Data().DamageDealt.At(dealer.CombatArmy->ArmyId());
    // New entries are made in the order of the first hits, not in that of the type numbers.
    for (const std::size_t type : m_hitTypes) dealtSoFar[m_unitIds[type]] += dealt[type];
    m_hitTypes.clear();
}

// Both modifiers hold for the rest of the combat. That of the attack is the one of whoever hits the class first.
FixedPoint Turn::GetHealthModifier(const Attack& attack, CombatRoundArmy& taker) const {
    const UnitClass aggressor = attack.Units.Config->Class;
    if (const FixedPoint* const known = taker.HealthModifiers.Find(aggressor)) return *known;
    // The value is worked out before the entry is made, so nothing is stored when PlayerOf raises.
    return taker.HealthModifiers[aggressor] = CapabilityOps::GetCapabilityFixedPointValue(
               m_config, PlayerOf(taker), CapabilityEffect::UnitHealthBonus, {}, ToText(aggressor),
               m_combat.GetHeroes(taker.CombatArmy->ArmyId()), {});
}

FixedPoint Turn::GetAttackModifier(const Attack& attack, CombatRoundArmy& taker, UnitClass hitClass) const {
    // The key is the class that is hit, without that of the attacker. If tanks hit a class first,
    // the value found for them also serves the rockets that come later.
    if (const FixedPoint* const known = taker.DamageModifiers.Find(hitClass)) return *known;
    return taker.DamageModifiers[hitClass] = CapabilityOps::GetCapabilityFixedPointValue(
               m_config, PlayerOf(attack.Dealer), CapabilityEffect::UnitAttackBonus, ToText(hitClass),
               ToText(attack.Units.Config->Class), m_combat.GetHeroes(attack.Dealer.CombatArmy->ArmyId()),
               attack.Units.Skills);
}

// All units that a side had at the start of the round deal damage, also those that were hit in it.
void DealDamage(const GameState& gameState, const Config& config, Combat& combat, const CombatSide& dealers,
                const CombatSide& takers) {
    const std::int32_t units = *combat.Data().LastRound.*dealers.UnitCount;
    // A side without units would have no usable divisor.
    if (units <= 0 || takers.RoundArmies().empty()) return;
    const FixedPoint divisor = Pow(units, FixedPoint::FromFloat(config.Consts.CombatDamageModifierPow));
    Turn turn(gameState, config, combat, takers.RoundArmies());
    for (const CombatRoundArmy& dealer : dealers.RoundArmies()) turn.Deal(dealer, divisor);
}

// ======== the dead ========

// Of the army that fights: on the map or at home. Null when there is none.
UnitList* FindRealUnits(GameState& gameState, const CombatArmy& army) {
    if (OutArmy* const out = gameState.Armies().Find(army.ArmyId())) return &out->Units();
    Player* const player = gameState.Players().Find(army.PlayerId());
    PlayerArmy* const home = player ? player->GetArmyWithId(army.ArmyId()) : nullptr;
    return home ? &home->Units() : nullptr;
}

// A base's units can be promoted during a combat, and then fewer are left than have died.
void RemoveDead(UnitList& realUnits, const std::shared_ptr<const ConfigArmyUnit>& unit, std::int32_t deaths) {
    // If 30 have died and only 2 are still held, 2 are taken away.
    const std::int32_t held = ArmyExt::CountUnits(realUnits, unit->ID);
    ArmyExt::Subtract(realUnits, ArmyUnits(unit, std::min(deaths, held)));
}

// Turns the damage that a stack has taken into deaths. Answers how many.
std::int32_t TakeDeaths(CombatArmyUnits& stack) {
    // With a health of 50, 130 damage kills 2 units. The 30 left over stay in DamageTaken and
    // count in the next round.
    const std::int32_t health = stack.Config->Health;
    const std::int32_t deaths = std::min(stack.Amount, (stack.DamageTaken / health).FloorToInt());
    if (deaths <= 0) return 0;
    stack.DamageTaken -= deaths * health;
    stack.Amount -= deaths;
    return deaths;
}

void BuryDead(GameState& gameState, const CombatSide& side) {
    std::vector<CombatRoundArmy>& armies = side.RoundArmies();
    // Clears away those that were wiped out in an earlier round. An army that loses its last units
    // below stays in the list without stacks until the next call, so its Casualties can be read
    // and reinforcements can still find it.
    std::erase_if(armies, [](const CombatRoundArmy& army) { return !army.HasUnits(); });
    side.TotalUnitsAlive = 0;
    for (CombatRoundArmy& army : armies) {
        // A simulation must leave the real armies as they are, so it works on the combat's own
        // stacks alone.
        UnitList* const realUnits = side.Data.Simulation ? nullptr : FindRealUnits(gameState, *army.CombatArmy);
        for (CombatArmyUnits& stack : army.CombatUnits) {
            if (const std::int32_t deaths = TakeDeaths(stack); deaths > 0) {
                army.Casualties[stack.Config->ID] += deaths;
                if (realUnits) RemoveDead(*realUnits, stack.Config, deaths);
            }
            side.TotalUnitsAlive += static_cast<std::uint32_t>(stack.Amount);
        }
        std::erase_if(army.CombatUnits, [](const CombatArmyUnits& stack) { return stack.Amount <= 0; });
    }
}

}  // namespace

FixedPoint RoundToPrecision(FixedPoint value, std::int32_t digits) {
    // For 4 digits the mask clears the lower 28 of the 32 fractional bits. On a negative number
    // this goes downwards: -0.001 becomes -1/16. The & 63 keeps the shift within the width of the
    // type.
    const auto mask = ~std::uint64_t{0} << ((32 - digits) & 63);
    return FixedPoint::FromRaw(static_cast<std::int64_t>(static_cast<std::uint64_t>(value.Raw()) & mask));
}

bool ResolveCombatRound(GameState& gameState, const Config& config, Combat& combat, std::int64_t now) {
    if (combat.Result().IsCombatFinished()) return false;

    BeginRound(config, combat, now);
    const auto sides = CombatSide::Of(combat);
    for (const CombatSide& side : sides) RecordBoosts(gameState, side);
    for (const CombatSide& side : sides) ActivateHeroSkills(side);
    // Both sides need their ratios before the first blow. Deaths wait until both have dealt their
    // damage, so going first does not thin out the other side's answer.
    for (const CombatSide& side : sides) SetRatios(side.RoundArmies());
    DealDamage(gameState, config, combat, sides[0], sides[1]);
    DealDamage(gameState, config, combat, sides[1], sides[0]);
    for (const CombatSide& side : sides) BuryDead(gameState, side);
    return combat.AttackersAlive() && combat.DefendersAlive();
}

void EndCombat(const Config& config, Combat& combat) {
    using enum CombatResult::CombatStatus;
    combat.Result().SetStatus(combat.AttackersWon() ? AttackersWon : DefendersWon);

    const auto sides = CombatSide::Of(combat);
    // Without a single round nobody has died: each army keeps all it came with, and there are no
    // kills to work out.
    if (!combat.Data().LastRound) {
        for (const CombatSide& side : sides) {
            for (const CombatArmy& army : side.Armies) {
                CombatResultArmy& result = side.Results.At(army.ArmyId());
                result.ArmyUnits().CopyFrom(result.TotalArmyUnits());
                result.SetTimeAtPOI(army.TimeAtPOI());
            }
        }
        return;
    }
    for (const CombatSide& side : sides) {
        // Armies that withdrew are no longer in this list and get no survivors here.
        for (const CombatRoundArmy& army : side.RoundArmies()) {
            CombatResultArmy& result = side.Results.At(army.CombatArmy->ArmyId());
            for (const CombatArmyUnits& stack : army.CombatUnits)
                result.ArmyUnits().Emplace(stack.Config, stack.Amount);
            result.SetTimeAtPOI(army.CombatArmy->TimeAtPOI());
        }
    }
    CalculateKills(config, combat, sides[0].Results, sides[1].Results);
    CalculateKills(config, combat, sides[1].Results, sides[0].Results);
}

}  // namespace Korrin::Engine::Core::CombatResolver
