// Whose land it is: the borders of territories and of the guilds that hold them, and the stripes over those that are
// contested. Map3D calls it.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "Client/core/Names.h"
#include "Client/core/state/ConfigHelper.h"
#include "Client/map/borders/GuildTerritory.h"
#include "Client/map/borders/TerritoryMeshBuilder.h"

namespace Korrin::Engine::Core {
struct ConfigMap;
}

namespace Korrin::Client {

class MapTerritories : public Component {
public:
    static void Describe(Description<MapTerritories>& is);

    void Create();                                  // for the map that the game has now
    void UpdateContest(const Rules::POI& outpost);  // each time that it has changed
    void UpdateGuilds();                            // once after that: land may have changed hands

    // By the colour index of a guild, whatever the number. White without a palette.
    Color GetGuildColor(std::int16_t colorIndex);
    Color GetSecondaryGuildColor(std::int16_t colorIndex);

private:
    void BuildGuildBorder(GuildTerritory& territory);
    void AddContestingEffect(const Rules::ConfigMapTerritory& territory);
    const Rules::ConfigMapParts* Land() const;  // none before Create
    const ConfigHelper::GuildColors& Palette();

    std::shared_ptr<const Template> m_territoryBorderPrefab;
    std::shared_ptr<const Template> m_guildTerritoryBorderPrefab;
    std::shared_ptr<const Template> m_territoryContestingEffectPrefab;
    Ref<Object> m_territoryRoot;

    std::shared_ptr<const Rules::ConfigMap> m_configMap;
    TerritoryMeshBuilder m_meshBuilder;
    std::vector<GuildTerritory> m_guildTerritories;
    std::map<std::int32_t, Ref<TerritoryContestingEffect3D>> m_territoryContestingEffects;  // by territory
    std::optional<ConfigHelper::GuildColors> m_guildColors;                                 // read when first asked for
};

}  // namespace Korrin::Client
