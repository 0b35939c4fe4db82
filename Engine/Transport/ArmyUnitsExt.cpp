/*
 * Converts stacks of units to messages and back; a message has just the id and the amount of a
 * stack, and the config supplies the unit behind the id.
 */
#include "Engine/Transport/ArmyUnitsExt.h"

#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Transport::ArmyUnitsExt {

Objects::ArmyUnits ToTransport(const Core::ArmyUnits& stack) {
    return {.config_id = stack.ConfigId(), .amount = stack.Amount()};
}

void FillFrom(std::vector<Objects::ArmyUnits>& contracts, const Core::UnitList& stacks) {
    // The list may already hold stacks, so the room is counted for old and new together: 2 there
    // and 3 to add reserve 5.
    contracts.reserve(contracts.size() + static_cast<std::size_t>(stacks.Count()));
    for (const Core::ArmyUnits& stack : stacks) contracts.push_back(ToTransport(stack));
}

std::shared_ptr<Core::ArmyUnits> FromTransport(const Objects::ArmyUnits& contract, const Core::Config& config) {
    return Core::ArmyOps::CreateArmyUnit(config.GetArmyUnit(contract.config_id.value_or("")), contract.amount);
}

Core::UnitList ArmyUnitsFromTransport(const std::vector<Objects::ArmyUnits>& contracts, const Core::Config& config) {
    Core::UnitList stacks;
    // Starts from an empty list, so the appending overload yields just these stacks.
    FillFrom(stacks, contracts, config);
    return stacks;
}

void FillFrom(Core::UnitList& stacks, const std::vector<Objects::ArmyUnits>& contracts, const Core::Config& config) {
    stacks.Reserve(contracts.size());
    for (const Objects::ArmyUnits& contract : contracts) stacks.Add(FromTransport(contract, config));
}

}  // namespace Korrin::Transport::ArmyUnitsExt
