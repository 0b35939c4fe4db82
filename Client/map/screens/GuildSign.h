// By what a player knows a guild.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "Client/core/Names.h"
#include "Platform/scene/values/Color.h"

namespace Korrin::Client {

struct GuildSign {
    std::string tag{};  // "(USM)"
    std::string name{};
    Color color{};
    bool isKnown = false;

    // Blank and of the neutral colour for none, and for one that the game's state doesn't have.
    static GuildSign Of(std::optional<std::int64_t> guildId);
};

}  // namespace Korrin::Client
