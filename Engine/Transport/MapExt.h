#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "Base/OrderedMap.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Engine::Core {
class Map;
}

namespace Korrin::Transport::MapExt {

Objects::Map ToTransport(const Core::Map& map);

// Without points of interest: messages carry them on their own.
std::shared_ptr<Core::Map> FromTransport(const Objects::Map& contract, const Core::Config& config);
// Guilds by territory. The later of two entries for one territory holds.
OrderedMap<std::int32_t, std::int64_t> FromTransport(const std::vector<Objects::TerritoryController>& contracts);

}  // namespace Korrin::Transport::MapExt
