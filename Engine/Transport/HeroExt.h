// Heroes with their skills.
#pragma once
#include <memory>
#include <vector>

#include "Engine/Core/army/HeroSkill.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Armies.h"

namespace Korrin::Transport {

namespace HeroExt {

void FillFrom(std::vector<Objects::Hero>& contracts, const Core::HeroList& heroes);  // appends

std::shared_ptr<Core::Hero> FromTransport(const Objects::Hero& contract, const Core::Config& config);
Core::HeroList HeroesFromTransport(const std::vector<Objects::Hero>& contracts, const Core::Config& config);
void HeroesFromTransport(Core::HeroList& heroes, const std::vector<Objects::Hero>& contracts,
                         const Core::Config& config);  // appends

}  // namespace HeroExt

namespace HeroSkillExt {

Objects::HeroSkill ToTransport(const Core::HeroSkill& skill);
Core::HeroSkill FromTransport(const Objects::HeroSkill& contract, const Core::Config& config);

}  // namespace HeroSkillExt

}  // namespace Korrin::Transport
