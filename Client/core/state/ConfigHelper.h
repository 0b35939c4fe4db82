// What the client alone reads out of a map's configuration. Its land stands in ConfigMap::Parts().
#pragma once
#include <vector>

#include "Platform/scene/values/Color.h"

namespace Korrin::Engine::Core {
struct ConfigMap;
}

namespace Korrin::Client::ConfigHelper {

// By the color index of a guild: the line of its border, and what stands beside it.
struct GuildColors {
    std::vector<Platform::Color> colors{};
    std::vector<Platform::Color> secondary{};
};
// Entries that are no colours are logged and left out. Raises FormatError when the text is no JSON.
GuildColors GetGuildColors(const Engine::Core::ConfigMap& map);

}  // namespace Korrin::Client::ConfigHelper
