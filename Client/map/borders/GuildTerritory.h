// Territories that are connected and held by one guild.
#pragma once
#include <cstdint>
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Client {

struct GuildTerritory {
    std::int64_t guildId = 0;
    std::vector<std::int32_t> territories;
    std::vector<std::int32_t> neighbours;  // next to them, and not the guild's
    Ref<Object> border3D;
};

}  // namespace Korrin::Client
