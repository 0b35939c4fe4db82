/*
 * Makes heroes from configuration records and works out what they are worth. CreateHero does the
 * building and GetHeroes calls it for each id; power and stars are read back from the record that
 * the hero then carries.
 */
#include "Engine/Core/army/HeroOps.h"

#include <algorithm>

#include "Engine/Core/army/Hero.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core::HeroOps {

std::shared_ptr<Hero> CreateHero(const Config& config, std::string_view configId) {
    const auto& record = config.GetHero(configId);
    std::vector<HeroSkill> skills;
    // size() is taken before the new skill goes in, so the orders run 0, 1, 2 as in the record.
    for (const std::string_view id : IdList(record->InitialSkills))
        skills.emplace_back(config.GetHeroSkill(id), static_cast<std::int32_t>(skills.size()));
    return std::make_shared<Hero>(record, std::move(skills));
}

std::optional<HeroList> GetHeroes(const Config& config, std::span<const std::string> configIds) {
    HeroList heroes;
    for (const std::string& id : configIds) {
        // Asked first because CreateHero raises for an unknown id; heroes made so far are dropped.
        if (!config.HasHero(id)) return std::nullopt;
        heroes.Add(CreateHero(config, id));
    }
    return heroes;
}

std::vector<std::string> GetHeroIds(const HeroList& heroes) {
    std::vector<std::string> ids;
    for (const Hero& hero : heroes) ids.push_back(hero.ConfigId());
    return ids;
}

std::int32_t HeroPower(const Hero& hero) { return hero.Config()->Power; }
std::int32_t HeroPower(const HeroList& heroes) {
    std::int32_t power = 0;
    for (const Hero& hero : heroes) power += HeroPower(hero);
    return power;
}
// Level 39 gives 39 / 10 + 1 = 4; level 50 gives 6, cut to 5.
std::int32_t HeroStars(const Hero& hero) { return std::clamp(hero.Config()->Level() / 10 + 1, 1, 5); }

}  // namespace Korrin::Engine::Core::HeroOps
