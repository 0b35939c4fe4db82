#include "Engine/Transport/MapExt.h"

#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/world/Map.h"

namespace Korrin::Transport::MapExt {

Objects::Map ToTransport(const Core::Map& map) {
    Objects::Map contract{.id = map.Id(), .tier = map.Tier()};
    if (map.Config()) contract.config_id = map.Config()->ID;
    for (const auto& [territoryId, guildId] : map.TerritoryControllers())
        contract.territory_controllers.push_back({.id = territoryId, .guild_id = guildId});
    return contract;
}

std::shared_ptr<Core::Map> FromTransport(const Objects::Map& contract, const Core::Config& config) {
    auto map = std::make_shared<Core::Map>(contract.id, DateTime::Earliest(), contract.tier,
                                           config.GetMap(contract.config_id.value_or("")));
    map->TerritoryControllers().Assign(FromTransport(contract.territory_controllers));
    return map;
}

OrderedMap<std::int32_t, std::int64_t> FromTransport(const std::vector<Objects::TerritoryController>& contracts) {
    OrderedMap<std::int32_t, std::int64_t> guilds;
    guilds.Reserve(contracts.size());
    for (const Objects::TerritoryController& contract : contracts) guilds.Set(contract.id, contract.guild_id);
    return guilds;
}

}  // namespace Korrin::Transport::MapExt
