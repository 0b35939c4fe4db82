// What a player upgrades: structures, skills and the levels of unit types.
#pragma once
#include <memory>
#include <vector>

#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Players.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {
// Declarations are enough here, as the functions take these types by reference and return them in
// shared pointers. Code that uses their members must include their own headers.
class ArmyUnitSkill;
class Player;
class Skill;
class Structure;
}  // namespace Korrin::Engine::Core

namespace Korrin::Transport {

namespace StructureExt {

Objects::Structure ToTransport(const Core::Structure& structure);
// Adds to the end of contracts and keeps what is already there.
void FillFrom(std::vector<Objects::Structure>& contracts, const ObjectModel::EntityList<Core::Structure>& structures);

std::shared_ptr<Core::Structure> FromTransport(const Objects::Structure& contract, const Core::Config& config);
// Defined in the header because callers need the body to deduce the return type.
inline auto StructuresFromTransport(const std::vector<Objects::Structure>& contracts, const Core::Config& config) {
    // The view is lazy: each read of an element makes a new structure, so going through it twice
    // gives two sets of objects. It refers to contracts and config without copying them, so both
    // must outlive it.
    return std::views::transform(
        contracts, [&config](const Objects::Structure& contract) { return FromTransport(contract, config); });
}

}  // namespace StructureExt

namespace SkillExt {

Objects::Skill ToTransport(const Core::Skill& skill);
std::vector<Objects::Skill> SkillsToTransport(const Core::Player& player);

std::shared_ptr<Core::Skill> FromTransport(const Objects::Skill& contract, const Core::Config& config);
std::vector<std::shared_ptr<Core::Skill>> SkillsFromTransport(const std::vector<Objects::Skill>& contracts,
                                                              const Core::Config& config);

}  // namespace SkillExt

namespace ArmyUnitSkillExt {

Objects::ArmyUnitSkill ToTransport(const Core::ArmyUnitSkill& skill);
// Without the unit types at level 0 that are not being upgraded.
std::vector<Objects::ArmyUnitSkill> ArmyUnitSkillsToTransport(const Core::Player& player);

// The config_id has to name a unit type, not a skill.
std::shared_ptr<Core::ArmyUnitSkill> FromTransport(const Objects::ArmyUnitSkill& contract, const Core::Config& config);
std::vector<std::shared_ptr<Core::ArmyUnitSkill>> ArmyUnitSkillsFromTransport(
    const std::vector<Objects::ArmyUnitSkill>& contracts, const Core::Config& config);

}  // namespace ArmyUnitSkillExt

}  // namespace Korrin::Transport
