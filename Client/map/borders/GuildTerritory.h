// Territories that are connected and held by one guild.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Engine::Core {
class ConfigMapParts;
}

namespace Korrin::Client {

struct GuildTerritory {
    std::int64_t guildId = 0;
    std::vector<std::int32_t> territories{};
    std::vector<std::int32_t> neighbours{};  // next to them, and not the guild's
    Ref<Object> border3D{};

    // Held by the same guild, and of the same territories in any order.
    bool IsSameLand(const GuildTerritory& other) const;
};

// All of a map. `holderOf` names the guild that holds a territory, if any does.
std::vector<GuildTerritory> FindGuildTerritories(
    const Rules::ConfigMapParts& land, const std::function<std::optional<std::int64_t>(std::int32_t)>& holderOf);

}  // namespace Korrin::Client
