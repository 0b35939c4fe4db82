#include "Client/map/screens/GuildSign.h"

#include "Client/core/Core.h"
#include "Client/map/Map3D.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Client {

GuildSign GuildSign::Of(std::optional<std::int64_t> guildId) {
    const Rules::Guild* const guild = guildId ? Core::GameState().Guilds().Find(*guildId) : nullptr;
    const Map3D* const map = Map3D::Instance();
    if (!guild || !map) return {.color = Platform::Resources::FindColor("neutral").value_or(Color())};
    return {"(" + guild->GuildShortName() + ")", guild->GuildName(), map->GetGuildColor(guild->Color()), true};
}

}  // namespace Korrin::Client
