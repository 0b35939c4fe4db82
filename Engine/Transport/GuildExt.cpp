#include "Engine/Transport/GuildExt.h"

#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"

namespace Korrin::Transport::GuildExt {

Objects::Guild ToTransport(const Core::Guild& guild) {
    return {.guild_id = guild.Id(),
            .guild_name = guild.GuildName(),
            .guild_short_name = guild.GuildShortName(),
            .name_discriminant = guild.NameDiscriminant(),
            .guild_type = static_cast<std::int32_t>(guild.GuildType()),
            .color = guild.Color(),
            .max_members = guild.MaxMembers()};
}

std::vector<Objects::Guild> GuildsToTransport(const Core::GameState& state) {
    std::vector<Objects::Guild> contracts;
    for (const auto [id, guild] : state.Guilds()) contracts.push_back(ToTransport(guild));
    return contracts;
}

std::vector<Objects::Guild> GuildsToTransport(std::span<const std::shared_ptr<Core::Guild>> guilds) {
    std::vector<Objects::Guild> contracts;
    for (const auto& guild : guilds) contracts.push_back(ToTransport(*guild));
    return contracts;
}

std::shared_ptr<Core::Guild> FromTransport(const Objects::Guild& contract) {
    return std::make_shared<Core::Guild>(
        contract.guild_id, Core::Guild::Values{.GuildName = contract.guild_name.value_or(""),
                                               .NameDiscriminant = contract.name_discriminant,
                                               .GuildShortName = contract.guild_short_name.value_or(""),
                                               .GuildType = static_cast<Core::GuildType>(contract.guild_type),
                                               .Color = static_cast<std::int16_t>(contract.color),
                                               .MaxMembers = contract.max_members});
}

std::vector<std::shared_ptr<Core::Guild>> GuildsFromTransport(const std::vector<Objects::Guild>& contracts) {
    std::vector<std::shared_ptr<Core::Guild>> guilds;
    guilds.reserve(contracts.size());
    for (const Objects::Guild& contract : contracts) guilds.push_back(FromTransport(contract));
    return guilds;
}

}  // namespace Korrin::Transport::GuildExt
