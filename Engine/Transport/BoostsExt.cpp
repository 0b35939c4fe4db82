/*
 * Converts boosts to messages and back, with the config looking up the id of each.
 */
#include "Engine/Transport/BoostsExt.h"

#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Boost.h"

namespace Korrin::Transport::BoostsExt {

Objects::Boost ToTransport(const Core::Boost& boost) {
    return {.config_id = boost.ConfigId(), .start_time = boost.StartTime(), .duration = boost.Duration()};
}

std::shared_ptr<Core::Boost> FromTransport(const Objects::Boost& contract, const Core::Config& config) {
    // Start and duration are handed on unchanged: a 0 stays a 0 and doesn't turn into an unset
    // time, as it does for armies.
    return std::make_shared<Core::Boost>(config.GetBoost(contract.config_id.value_or("")), contract.start_time,
                                         contract.duration);
}

void FillFrom(ObjectModel::EntityList<Core::Boost>& boosts, const std::vector<Objects::Boost>& contracts,
              const Core::Config& config) {
    for (const Objects::Boost& contract : contracts) boosts.Add(FromTransport(contract, config));
}

}  // namespace Korrin::Transport::BoostsExt
