// Combats: reports of them, and how those that run stand.
#pragma once
#include <vector>

#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatUpdate.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Combats.h"

namespace Korrin::Transport::CombatExt {

// Either part may be missing, but a result alone raises: it doesn't know its combat.
Core::CombatReport FromTransport(const Objects::CombatReport& contract, const Core::Config& config);
std::vector<Core::CombatReport> CombatsFromTransport(const std::vector<Objects::CombatReport>& contracts,
                                                     const Core::Config& config);
Objects::CombatReport ToTransport(const Core::CombatReport& report);

Core::CombatUpdate FromTransport(const Objects::CombatUpdate& contract);
Objects::CombatUpdate ToTransport(const Core::CombatUpdate& update);

}  // namespace Korrin::Transport::CombatExt
