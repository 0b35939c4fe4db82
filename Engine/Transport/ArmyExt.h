// Armies of every kind.
//
// What a message tells of an army depends on who reads it: its owner, a member of the same guild, or anyone else.
#pragma once
#include <memory>
#include <vector>

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/values/Alg.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Armies.h"

namespace Korrin::Transport::ArmyExt {

// A PlayerArmy, an OutArmy or a DestroyedArmy. Raises ArgumentError for a kind of army that there isn't.
std::shared_ptr<Core::ArmyBase> FromTransport(const Objects::Army& contract, const Core::Config& config);
inline auto ArmiesFromTransport(const std::vector<Objects::Army>& contracts, const Core::Config& config) {
    return std::views::transform(contracts,
                                 [&config](const Objects::Army& contract) { return FromTransport(contract, config); });
}

std::shared_ptr<Core::OutArmy> OutArmyFromTransport(const Objects::Army& contract, const Core::Config& config);
// Skips armies of other kinds.
inline auto OutArmiesFromTransport(const std::vector<Objects::Army>& contracts, const Core::Config& config) {
    return std::views::transform(
        std::views::filter(
            contracts, [](const Objects::Army& contract) { return Core::ArmyExt::IsOutArmyType(contract.army_type); }),
        [&config](const Objects::Army& contract) { return OutArmyFromTransport(contract, config); });
}

Objects::Army ArmyToTransportFull(const Core::ArmyBase& army);     // for the owner
Objects::Army ArmyToTransportGuild(const Core::ArmyBase& army);    // for the owner's guild
Objects::Army ArmyToTransportPartial(const Core::ArmyBase& army);  // for all others
// The same for each army of a list.
template <class Armies>
void ArmiesToTransportFull(std::vector<Objects::Army>& contracts, const Armies& armies) {
    Core::Alg::AppendMapFrom(contracts, armies, ArmyToTransportFull);
}
template <class Armies>
void ArmiesToTransportGuild(std::vector<Objects::Army>& contracts, const Armies& armies) {
    Core::Alg::AppendMapFrom(contracts, armies, ArmyToTransportGuild);
}
template <class Armies>
void ArmiesToTransportPartial(std::vector<Objects::Army>& contracts, const Armies& armies) {
    Core::Alg::AppendMapFrom(contracts, armies, ArmyToTransportPartial);
}
// Says that the army is no more, whatever kind it was.
Objects::Army ArmyToTransportAsDestroyed(const Core::ArmyBase& army);

}  // namespace Korrin::Transport::ArmyExt
