/*
 * Declares the conversion of a player's boosts to messages and back.
 */
#pragma once
#include <memory>
#include <vector>

#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Players.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {
class Boost;
}

namespace Korrin::Transport::BoostsExt {

// Writes the id in place of the boost's config, so FromTransport needs a config in which to look
// it up again.
Objects::Boost ToTransport(const Core::Boost& boost);
// Boosts that have ended are boosts like any other.
std::shared_ptr<Core::Boost> FromTransport(const Objects::Boost& contract, const Core::Config& config);
// Appends.
void FillFrom(ObjectModel::EntityList<Core::Boost>& boosts, const std::vector<Objects::Boost>& contracts,
              const Core::Config& config);

}  // namespace Korrin::Transport::BoostsExt
