#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "Base/OrderedMap.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Core/player/PlayerSetting.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Players.h"
#include "ObjectModel/ChildEntityDictionary.h"

namespace Korrin::Engine::Core {
class Player;
}

namespace Korrin::Transport::PlayerExt {

// Stock, structures, skills and armies travel on their own, in both directions.
Objects::Player ToTransportFull(const Core::Player& player);     // for the player
Objects::Player ToTransportPartial(const Core::Player& player);  // for all others
// Appends what others see of all players but one.
void FillFrom(std::vector<Objects::Player>& contracts,
              const ObjectModel::ChildEntityDictionary<std::int64_t, Core::Player>& players,
              std::optional<std::int64_t> excludedPlayerId = {});

std::shared_ptr<Core::Player> FromTransport(const Objects::Player& contract, const Core::Config& config);
inline auto PlayersFromTransport(const std::vector<Objects::Player>& contracts, const Core::Config& config) {
    return std::views::transform(
        contracts, [&config](const Objects::Player& contract) { return FromTransport(contract, config); });
}

// The later of two values for one setting holds.
OrderedMap<Core::PlayerSetting, std::int32_t> FromTransport(const std::vector<Objects::PlayerSetting>& contracts);

Objects::PlayerName ToTransport(const Core::PlayerName& name);
Core::PlayerName FromTransport(const Objects::PlayerName& contract);

}  // namespace Korrin::Transport::PlayerExt
