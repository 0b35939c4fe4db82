// Stacks of units.
#pragma once
#include <memory>
#include <vector>

#include "Engine/Core/army/UnitList.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Armies.h"

namespace Korrin::Transport::ArmyUnitsExt {

// Only the id and the amount travel.
Objects::ArmyUnits ToTransport(const Core::ArmyUnits& stack);
void FillFrom(std::vector<Objects::ArmyUnits>& contracts, const Core::UnitList& stacks);  // appends

// Takes the unit from `config` by its id, so read with the config that the ids belong to.
std::shared_ptr<Core::ArmyUnits> FromTransport(const Objects::ArmyUnits& contract, const Core::Config& config);
// Builds a list of its own; FillFrom below serves lists that already exist, such as those an army
// owns.
Core::UnitList ArmyUnitsFromTransport(const std::vector<Objects::ArmyUnits>& contracts, const Core::Config& config);
void FillFrom(Core::UnitList& stacks, const std::vector<Objects::ArmyUnits>& contracts,
              const Core::Config& config);  // appends

}  // namespace Korrin::Transport::ArmyUnitsExt
