#include "Engine/Transport/HeroExt.h"

#include "Engine/Core/army/Hero.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Transport {

namespace HeroExt {

void FillFrom(std::vector<Objects::Hero>& contracts, const Core::HeroList& heroes) {
    for (const Core::Hero& hero : heroes) {
        Objects::Hero& contract = contracts.emplace_back(Objects::Hero{.config_id = hero.ConfigId()});
        for (const Core::HeroSkill& skill : hero.Skills()) contract.skills.push_back(HeroSkillExt::ToTransport(skill));
    }
}

std::shared_ptr<Core::Hero> FromTransport(const Objects::Hero& contract, const Core::Config& config) {
    std::vector<Core::HeroSkill> skills;
    skills.reserve(contract.skills.size());
    for (const Objects::HeroSkill& skill : contract.skills)
        skills.push_back(HeroSkillExt::FromTransport(skill, config));
    return std::make_shared<Core::Hero>(config.GetHero(contract.config_id.value_or("")), std::move(skills));
}

Core::HeroList HeroesFromTransport(const std::vector<Objects::Hero>& contracts, const Core::Config& config) {
    Core::HeroList heroes;
    HeroesFromTransport(heroes, contracts, config);
    return heroes;
}

void HeroesFromTransport(Core::HeroList& heroes, const std::vector<Objects::Hero>& contracts,
                         const Core::Config& config) {
    for (const Objects::Hero& contract : contracts) heroes.Add(FromTransport(contract, config));
}

}  // namespace HeroExt

namespace HeroSkillExt {

Objects::HeroSkill ToTransport(const Core::HeroSkill& skill) {
    return {.config_id = skill.ConfigId, .order = skill.Order};
}

Core::HeroSkill FromTransport(const Objects::HeroSkill& contract, const Core::Config& config) {
    return {config.GetHeroSkill(contract.config_id.value_or("")), contract.order};
}

}  // namespace HeroSkillExt

}  // namespace Korrin::Transport
