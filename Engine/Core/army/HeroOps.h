// Making heroes, and what they are worth.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/army/UnitList.h"

namespace Korrin::Engine::Core {

class Config;

namespace HeroOps {

// With the skills that its record grants. Raises CoreError for an unknown hero or skill.
std::shared_ptr<Hero> CreateHero(const Config& config, std::string_view configId);
// Such a hero for each id, or none at all when one of them is unknown.
std::optional<HeroList> GetHeroes(const Config& config, std::span<const std::string> configIds);
std::vector<std::string> GetHeroIds(const HeroList& heroes);

std::int32_t HeroPower(const Hero& hero);
std::int32_t HeroPower(const HeroList& heroes);
std::int32_t HeroStars(const Hero& hero);  // 1 to 5, one more for every ten levels

}  // namespace HeroOps

}  // namespace Korrin::Engine::Core
