/*
 * Works out which effects a boost brings and when it ends, from its start, its duration and the
 * skills its record names. Nothing here changes the player or the config. GetExpiringBoosts does
 * the central step: it takes the matches that CountSkills finds and sorts them by Expires, and
 * RunningExpiries turns that list into plain moments. The pointers handed out lead to the boosts
 * in the caller's list, so they are of use only while those stay in place.
 */
#include "Engine/Core/economy/BoostOps.h"

#include <algorithm>

#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::BoostOps {

std::int64_t Expires(const Boost& boost) { return boost.StartTime() + boost.Duration(); }

std::strong_ordering CompareExpiration(const Boost& a, const Boost& b) { return Expires(a) <=> Expires(b); }

const Boost* GetFirstToExpire(const ObjectModel::EntityList<Boost>& boosts) {
    // Among boosts with the same end the first in the list wins, since min_element keeps the first
    // minimum.
    const auto first = std::ranges::min_element(boosts, {}, Expires);
    return first == boosts.end() ? nullptr : &*first;
}

IdList GetSkillIds(const Boost& boost) {
    if (!boost.Config()) throw CoreError("Boost without its record: " + boost.ConfigId());
    return boost.Config()->GetSkills();
}

std::vector<CapabilityEffect> GetBoostEffects(const Config& config, const Boost& boost) {
    std::vector<CapabilityEffect> effects;
    for (const std::string_view id : GetSkillIds(boost)) {
        const CapabilityEffect effect = config.GetSkill(id)->Effect;
        // Effects keep the order in which the skills first name them: A, B, A gives A, B.
        if (std::ranges::find(effects, effect) == effects.end()) effects.push_back(effect);
    }
    return effects;
}

std::vector<CapabilityEffect> GetBoostEffects(const Config& config, const ConfigBoost& boost) {
    std::vector<CapabilityEffect> effects;
    for (const std::string_view id : boost.GetSkills()) effects.push_back(config.GetSkill(id)->Effect);
    return effects;
}

static std::ptrdiff_t CountSkills(const Config& config, const Boost& boost, CapabilityEffect effect,
                                  std::string_view detail) {
    const IdList ids = GetSkillIds(boost);
    // A skill of another type doesn't count even when its effect fits, so GetBoostEffects can name
    // an effect for which this gives 0. The skill's level plays no part.
    return std::count_if(ids.begin(), ids.end(), [&](std::string_view id) {
        const ConfigSkill& skill = *config.GetSkill(id);
        return skill.Effect == effect && skill.Type == SkillType::Boost && skill.HasEffectDetail(detail);
    });
}

const Boost* GetFirstBoostForEffect(const Config& config, const Player& player, CapabilityEffect effect,
                                    std::string_view detail) {
    return player.Boosts().Find([&](const Boost& boost) { return CountSkills(config, boost, effect, detail) > 0; });
}

std::vector<const Boost*> GetExpiringBoosts(const Config& config, const Player& player, CapabilityEffect effect,
                                            std::string_view detail, std::optional<std::int64_t> until) {
    std::vector<const Boost*> boosts;
    for (const Boost& boost : player.Boosts())
        if (!until || Expires(boost) < *until)
            boosts.insert(boosts.end(), CountSkills(config, boost, effect, detail), &boost);
    // The sort must be stable, so that boosts with equal ends keep the player's order and the
    // result is the same each time.
    std::ranges::stable_sort(boosts, {}, [](const Boost* boost) { return Expires(*boost); });
    return boosts;
}

std::vector<std::int64_t> RunningExpiries(const Config& config, const Player& player, CapabilityEffect effect,
                                          std::string_view detail, std::int64_t now) {
    std::vector<std::int64_t> ends;
    // Without `until` the ended boosts come too, and the test below drops them. Equal ends stay:
    // 50, 80, 80 with `now` 50 gives 80, 80.
    for (const Boost* boost : GetExpiringBoosts(config, player, effect, detail))
        if (Expires(*boost) > now) ends.push_back(Expires(*boost));
    return ends;
}

}  // namespace Korrin::Engine::Core::BoostOps
