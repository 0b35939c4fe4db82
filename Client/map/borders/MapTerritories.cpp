#include "Client/map/borders/MapTerritories.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Client/core/Core.h"
#include "Client/map/Map3D.h"
#include "Client/map/borders/GuildTerritoryBorder3D.h"
#include "Client/map/borders/TerritoryBorder3D.h"
#include "Client/map/borders/TerritoryContestingEffect3D.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client {

namespace {

Color ColorAt(const std::vector<Color>& palette, std::int16_t index) {
    if (palette.empty()) return {};
    const int count = static_cast<int>(palette.size());
    return palette[static_cast<std::size_t>((index % count + count) % count)];
}

}  // namespace

void MapTerritories::Describe(Description<MapTerritories>& is) {
    is.Field("m_territoryBorderPrefab", &MapTerritories::m_territoryBorderPrefab);
    is.Field("m_guildTerritoryBorderPrefab", &MapTerritories::m_guildTerritoryBorderPrefab);
    is.Field("m_territoryContestingEffectPrefab", &MapTerritories::m_territoryContestingEffectPrefab);
    is.Field("m_territoryRoot", &MapTerritories::m_territoryRoot);
}

void MapTerritories::Create() {
    m_territoryRoot->DestroyChildren();
    m_guildTerritories.clear();
    m_territoryContestingEffects.clear();
    m_configMap.reset();
    const auto& map = Core::Map().Config();
    if (!map || !Guarded("The land of the map", [&] { map->Parts(); })) return;
    m_configMap = map;

    // The stripes lie within the line that was built last, so all lines come before them.
    for (const Rules::ConfigMapTerritory& territory : Land()->Territories()) {
        auto* const border = Object::Create<TerritoryBorder3D>(m_territoryBorderPrefab, m_territoryRoot.Get());
        if (!border) break;
        m_meshBuilder.Init();
        m_meshBuilder.AddTerritory(territory);
        m_meshBuilder.Build(*border);
    }
    UpdateGuilds();
    for (const Rules::ConfigMapTerritory& territory : Land()->Territories()) AddContestingEffect(territory);
}

const Rules::ConfigMapParts* MapTerritories::Land() const { return m_configMap ? &m_configMap->Parts() : nullptr; }

// ---- contests ----

void MapTerritories::AddContestingEffect(const Rules::ConfigMapTerritory& territory) {
    auto* const effect =
        Object::Create<TerritoryContestingEffect3D>(m_territoryContestingEffectPrefab, m_territoryRoot.Get());
    if (!effect) return;
    m_meshBuilder.Init();
    m_meshBuilder.AddTerritory(territory);
    m_meshBuilder.BuildContestingEffect(*effect);
    effect->Owner().SetActive(false);
    m_territoryContestingEffects[territory.id] = effect;
}

void MapTerritories::UpdateContest(const Rules::POI& outpost) {
    const auto id = Land() ? Land()->GetTerritoryIdForOutpost(outpost.HexPos()) : std::nullopt;
    const auto found = id ? m_territoryContestingEffects.find(*id) : m_territoryContestingEffects.end();
    if (found == m_territoryContestingEffects.end()) return;
    TerritoryContestingEffect3D& effect = *found->second;
    effect.Owner().SetActive(outpost.IsContested());
    effect.SetColor(Map3D::Instance()->GetGuildColor(outpost.GuildId()));
}

// ---- guilds ----

void MapTerritories::UpdateGuilds() {
    if (!Land()) return;
    const auto holderOf = [&](std::int32_t territory) -> std::optional<std::int64_t> {
        const Rules::ConfigMapOutpost* const outpost = Land()->GetOutpostForTerritory(territory);
        const Rules::POI* const poi = outpost ? Core::Map().TryGetPOI(outpost->HexPos) : nullptr;
        return poi ? poi->GuildId() : std::nullopt;
    };
    std::vector<GuildTerritory> before = std::exchange(m_guildTerritories, FindGuildTerritories(*Land(), holderOf));
    for (GuildTerritory& territory : m_guildTerritories) {
        const auto same = std::ranges::find_if(before, [&](const auto& old) { return old.IsSameLand(territory); });
        if (same == before.end()) {
            BuildGuildBorder(territory);
        } else {
            territory.border3D = same->border3D;
            before.erase(same);
        }
    }
    for (const GuildTerritory& gone : before)
        if (gone.border3D) gone.border3D->Destroy();
}

void MapTerritories::BuildGuildBorder(GuildTerritory& territory) {
    auto* const border = Object::Create<GuildTerritoryBorder3D>(m_guildTerritoryBorderPrefab, m_territoryRoot.Get());
    if (!border) return;
    territory.border3D = &border->Owner();
    m_meshBuilder.Init();
    for (const std::int32_t id : territory.territories)
        if (const auto* const own = Land()->FindTerritory(id)) m_meshBuilder.AddTerritory(*own);
    for (const std::int32_t id : territory.neighbours)
        if (const auto* const neighbour = Land()->FindTerritory(id)) m_meshBuilder.AddNeighbour(*neighbour);
    const Rules::Guild* const guild = Core::GameState().Guilds().Find(territory.guildId);
    m_meshBuilder.Build(*border, guild ? GetGuildColor(guild->Color()) : Color(),
                        guild ? GetSecondaryGuildColor(guild->Color()) : Color());
}

// ---- colours ----

const ConfigHelper::GuildColors& MapTerritories::Palette() {
    const auto& map = Core::Map().Config();
    if (!m_guildColors && map) {
        m_guildColors.emplace();  // also for a text that can't be read: that is told once
        Guarded("The colours of guilds", [&] { m_guildColors = ConfigHelper::GetGuildColors(*map); });
    }
    static const ConfigHelper::GuildColors none;
    return m_guildColors ? *m_guildColors : none;
}
Color MapTerritories::GetGuildColor(std::int16_t colorIndex) { return ColorAt(Palette().colors, colorIndex); }
Color MapTerritories::GetSecondaryGuildColor(std::int16_t colorIndex) {
    return ColorAt(Palette().secondary, colorIndex);
}

}  // namespace Korrin::Client
