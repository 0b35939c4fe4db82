/*
 * Computes the value of a capability for a player by filling in the formula from its config
 * record. The contributions of skills, boosts, heroes and a structure are summed separately and
 * handed to the formula as named parameters; how they combine is up to the formula's text.
 * Auxiliary formulas build on this, as they get the finished value as $VALUE plus the caller's own
 * parameters. SecondsForWork uses two of them to follow timed work across the ends of boosts.
 * Combat has its own entry with other inputs and a fixed-point result.
 */
#include "Engine/Core/economy/CapabilityOps.h"

#include <algorithm>
#include <vector>

#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/CombatHero.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/BoostOps.h"
#include "Engine/Core/formula/ExpressionEvaluator.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/KUtil.h"

// Client and server must get the same number, so every sum adds floats one by one, in the order of the lists.
namespace Korrin::Engine::Core::CapabilityOps {
namespace {

// What a skill is asked for.
struct Wanted {
    CapabilityEffect Effect;
    // Only a view, so the text behind it must outlive the sums made with it.
    std::string_view Detail;

    bool Fits(const ConfigSkill& skill) const { return skill.Effect == Effect && skill.HasEffectDetail(Detail); }
};

float SumOfSkills(const Player& player, const Wanted& wanted) {
    float sum = 0;
    for (const Skill& skill : player.Skills()) {
        // The record is read without a check, so the player's skills must be resolved before any
        // value is asked for.
        const ConfigSkill& record = *skill.Config();
        if (wanted.Fits(record) && record.Type == SkillType::Player && record.Level() > 0) sum += record.Value;
    }
    return sum;
}

// The start belongs to the running time and the end does not: a boost from 10 to 20 runs at 10 and
// at 19, but not at 20. SecondsForWork relies on this when it steps exactly onto an end.
bool RunsAt(const Boost& boost, std::int64_t time) {
    return boost.StartTime() <= time && time < BoostOps::Expires(boost);
}

float SumOfBoosts(const Config& config, const Player& player, const Wanted& wanted, std::optional<std::int64_t> time) {
    float sum = 0;
    for (const Boost& boost : player.Boosts()) {
        // Without a time each boost of the player counts, even one that has ended or not yet
        // begun.
        if (time && !RunsAt(boost, *time)) continue;
        for (const std::string_view id : BoostOps::GetSkillIds(boost)) {
            const ConfigSkill& record = *config.GetSkill(id);
            if (wanted.Fits(record) && record.Type == SkillType::Boost && record.Level() > 0) sum += record.Value;
        }
    }
    return sum;
}

// The levels of the listed skills don't matter, that of the hero's skill does.
float HeroSkillContribution(const Config& config, const ConfigHeroSkill& heroSkill, const Wanted& wanted) {
    // A hero skill at level 0 gives nothing, whatever skills its record lists.
    if (heroSkill.Level() <= 0) return 0;
    float sum = 0;
    for (const std::string_view id : IdList(heroSkill.Skills)) {
        const ConfigSkill& record = *config.GetSkill(id);
        if (wanted.Fits(record) && record.Type == SkillType::Hero) sum += record.Value;
    }
    return sum;
}

float SumOfHeroSkills(const Config& config, const HeroList* heroes, const Wanted& wanted) {
    float sum = 0;
    if (!heroes) return sum;
    // Each hero skill is summed on its own and then added as one number. Adding the listed skills
    // straight to the total would group the floats differently and could change the last digits.
    for (const Hero& hero : *heroes)
        for (const HeroSkill& skill : hero.Skills()) sum += HeroSkillContribution(config, *skill.Config, wanted);
    return sum;
}

float SumOfHeroSkills(const Config& config, std::span<const CombatHero> heroes, const Wanted& wanted) {
    float sum = 0;
    for (const CombatHero& hero : heroes)
        for (const HeroSkill& skill : hero.ActiveSkills) sum += HeroSkillContribution(config, *skill.Config, wanted);
    return sum;
}

// Unlike the other sums this one doesn't test the type of a skill, so the caller decides which
// skills belong in the list.
float SumOfUnitSkills(std::span<const std::shared_ptr<const ConfigSkill>> skills, const Wanted& wanted) {
    float sum = 0;
    for (const auto& skill : skills)
        if (wanted.Fits(*skill) && skill->Level() > 0) sum += skill->Value;
    return sum;
}

// The place among the resources, or −1.
std::int32_t ResourceIndex(std::string_view detail) {
    const auto& all = Strings::ITEM_ALL_RESOURCES;
    const auto resource = std::ranges::find(all, detail);
    return resource == all.end() ? -1 : static_cast<std::int32_t>(resource - all.begin());
}

float StructureValue(const ConfigCapability& capability, const Player& player, const Query& query) {
    // A structure counts only if the query names one and the capability has a base ID for it.
    // Otherwise, or when the player has no structure with that Guid, $STRUCTURE is 0 and the
    // formula still runs.
    if (!query.Structure || capability.StructureBaseID == Strings::CONFIG_EMPTY) return 0;
    const Structure* const structure = player.GetStructureWithGuid(*query.Structure);
    if (!structure) return 0;
    KUtil::DebugCheck(structure->ConfigId().starts_with(capability.StructureBaseID),
                      "The structure does not contribute to the capability.");
    // A level in the query takes the place of the structure's own, which lets a caller ask for the
    // value at another level. $RSS is the position of the detail among the resources, so the third
    // one gives 2.
    return ExpressionEvaluator::EvaluateCompoundToFloat(
        capability.StructureValue, {{"$LEVEL", query.StructureLevel ? *query.StructureLevel : structure->Level()},
                                    {"$RSS", ResourceIndex(query.Detail)}});
}

// `evaluate` says what kind of number the formula's text is read as.
template <class Number>
Number Value(Number evaluate(std::string_view, ExpressionParams), const Config& config, const Player& player,
             CapabilityEffect effect, const Query& query) {
    const ConfigCapability& capability = *config.GetCapability(effect);
    const Wanted wanted{effect, query.Detail};
    return evaluate(capability.Value, {{"$SKILLS", SumOfSkills(player, wanted)},
                                       {"$BOOSTS", SumOfBoosts(config, player, wanted, query.Time)},
                                       {"$HEROSKILLS", SumOfHeroSkills(config, query.Heroes, wanted)},
                                       {"$STRUCTURE", StructureValue(capability, player, query)}});
}

template <class Number>
Number AuxValue(Number evaluate(std::string_view, ExpressionParams), const Config& config, const Player& player,
                CapabilityEffect effect, const Query& query, CapabilityAux aux, ExpressionParams parameters) {
    // $VALUE is the float reading even when the auxiliary formula is read as an int, so nothing is
    // rounded off before that formula runs.
    std::vector<ExpressionParam> all{{"$VALUE", GetCapabilityFloatValue(config, player, effect, query)}};
    all.insert(all.end(), parameters.begin(), parameters.end());
    const ConfigCapability& capability = *config.GetCapability(effect);
    return evaluate(aux == CapabilityAux::Aux1 ? capability.Aux1 : capability.Aux0, all);
}

}  // namespace

float GetCapabilityFloatValue(const Config& config, const Player& player, CapabilityEffect effect, const Query& query) {
    return Value(ExpressionEvaluator::EvaluateCompoundToFloat, config, player, effect, query);
}
std::int32_t GetCapabilityIntValue(const Config& config, const Player& player, CapabilityEffect effect,
                                   const Query& query) {
    return Value(ExpressionEvaluator::EvaluateCompoundToInt, config, player, effect, query);
}
bool GetCapabilityBoolValue(const Config& config, const Player& player, CapabilityEffect effect, const Query& query) {
    // Zero and negative values both mean false.
    return GetCapabilityIntValue(config, player, effect, query) > 0;
}

float GetCapabilityAuxAsFloat(const Config& config, const Player& player, CapabilityEffect effect, const Query& query,
                              CapabilityAux aux, ExpressionParams parameters) {
    return AuxValue(ExpressionEvaluator::EvaluateCompoundToFloat, config, player, effect, query, aux, parameters);
}
std::int32_t GetCapabilityAuxAsInt(const Config& config, const Player& player, CapabilityEffect effect,
                                   const Query& query, CapabilityAux aux, ExpressionParams parameters) {
    return AuxValue(ExpressionEvaluator::EvaluateCompoundToInt, config, player, effect, query, aux, parameters);
}

// Walks from one boost end to the next, since the speed drops there. Aux0 turns the work left into
// seconds at the present speed, Aux1 turns seconds into the work done in them. Say a boost doubles
// the speed and ends 30 seconds from now: 100 of work would need 50 seconds, which is too long, so
// 60 are done in the first 30 seconds and the other 40 take 40 more, which gives 70.
std::int64_t SecondsForWork(const Config& config, const Player& player, CapabilityEffect speed,
                            std::optional<Guid> structure, std::int64_t work, std::int64_t now) {
    // `now` is captured by reference, so each call sees the speed at the moment the loop has
    // reached, not at the start.
    const auto atSpeedOfNow = [&](CapabilityAux aux, std::int64_t seconds) -> std::int64_t {
        return GetCapabilityAuxAsInt(config, player, speed, {.Structure = structure, .Time = now}, aux,
                                     {{"$SECONDS", seconds}});
    };

    // Kept apart because `now` moves on, while the result is the time since the call.
    const std::int64_t start = now;
    const std::vector<std::int64_t> ends = BoostOps::RunningExpiries(config, player, speed, {}, now);
    for (auto end = ends.begin(); work >= 1; ++end) {
        const std::int64_t needed = atSpeedOfNow(CapabilityAux::Aux0, work);
        // Work that finishes exactly at the end of a boost is still done wholly at the present
        // speed.
        if (end == ends.end() || *end >= now + needed) return now + needed - start;
        work -= atSpeedOfNow(CapabilityAux::Aux1, *end - now);
        // At this moment the boost no longer runs, so the next round gets the speed without it.
        now = *end;
    }
    // Reached when less than 1 of work is left at an end, or when there was none to begin with,
    // which gives 0.
    return now - start;
}

// The combat reading of the same formula text: it offers $COMPLEMENTARYSKILLS from the additional
// skills and no $STRUCTURE. The sums and the formula are in float, and only the result becomes
// fixed-point.
FixedPoint GetCapabilityFixedPointValue(const Config& config, const Player& player, CapabilityEffect effect,
                                        std::string_view detail, std::string_view aggressorClass,
                                        std::span<const CombatHero> combatHeroes,
                                        std::span<const std::shared_ptr<const ConfigSkill>> additionalSkills,
                                        std::optional<std::int64_t> time) {
    const Wanted wanted{effect, detail};
    // Hero skills are matched by the aggressor's class instead of `detail`, which narrows the
    // other three sums.
    return FixedPoint::FromFloat(ExpressionEvaluator::EvaluateCompoundToFloat(
        config.GetCapability(effect)->Value,
        {{"$SKILLS", SumOfSkills(player, wanted)},
         {"$COMPLEMENTARYSKILLS", SumOfUnitSkills(additionalSkills, wanted)},
         {"$BOOSTS", SumOfBoosts(config, player, wanted, time)},
         {"$HEROSKILLS", SumOfHeroSkills(config, combatHeroes, {effect, aggressorClass})}}));
}

}  // namespace Korrin::Engine::Core::CapabilityOps
