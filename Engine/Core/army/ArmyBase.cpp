/*
 * Passes work on to the stacks, the heroes and ArmyExt, so that it is the same for all kinds of
 * army.
 */
#include "Engine/Core/army/ArmyBase.h"

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"

namespace Korrin::Engine::Core {

ArmyBase::ArmyBase(const Guid& id, std::int64_t playerId) : m_id(id), m_playerId(playerId) {}

void ArmyBase::ResolveConfig(const Config& config) {
    for (ArmyUnits& stack : m_units) stack.ResolveConfig(config);
    for (Hero& hero : m_heroes) hero.ResolveConfig(config);
}

// ArmyExt::ToString must not call this method, or the two would recurse.
std::string ArmyBase::ToString() const { return ArmyExt::ToString(*this); }

}  // namespace Korrin::Engine::Core
