#include "Client/map/borders/GuildTerritory.h"

#include <algorithm>
#include <set>

#include "Engine/Core/config/ConfigMapParts.h"

namespace Korrin::Client {

bool GuildTerritory::IsSameLand(const GuildTerritory& other) const {
    return guildId == other.guildId && std::ranges::is_permutation(territories, other.territories);
}

std::vector<GuildTerritory> FindGuildTerritories(
    const Rules::ConfigMapParts& land, const std::function<std::optional<std::int64_t>(std::int32_t)>& holderOf) {
    std::vector<GuildTerritory> found;
    std::set<std::int32_t> added;
    const std::function<void(GuildTerritory&, std::int32_t)> grow = [&](GuildTerritory& group, std::int32_t id) {
        added.insert(id);
        group.territories.push_back(id);
        const auto* const neighbours = land.Neighbours().Find(id);
        if (!neighbours) return;
        for (const std::int32_t neighbour : *neighbours) {
            if (holderOf(neighbour) != group.guildId) {
                if (!std::ranges::count(group.neighbours, neighbour)) group.neighbours.push_back(neighbour);
            } else if (!added.contains(neighbour)) {
                grow(group, neighbour);
            }
        }
    };
    for (const Rules::ConfigMapTerritory& territory : land.Territories()) {
        const std::optional<std::int64_t> holder = holderOf(territory.id);
        if (holder && !added.contains(territory.id))
            grow(found.emplace_back(GuildTerritory{.guildId = *holder}), territory.id);
    }
    return found;
}

}  // namespace Korrin::Client
