#include "Engine/Transport/PlayerExt.h"

#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Transport/BoostsExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ScoutReportExt.h"

namespace Korrin::Transport::PlayerExt {

namespace {

constexpr std::int64_t NoGuild = -1;

}  // namespace

Objects::Player ToTransportPartial(const Core::Player& player) {
    return {.player_id = player.Id(),
            .base_hex_pos = HexPosExt::ToTransport(player.BaseHexPos()),
            .guild_id = player.GuildId().value_or(NoGuild),
            .tier = player.Tier(),
            .creation_time = player.CreationTime(),
            .player_name = ToTransport(player.PlayerName())};
}

Objects::Player ToTransportFull(const Core::Player& player) {
    Objects::Player contract = ToTransportPartial(player);
    contract.has_set_name = player.HasSetName();
    contract.defence_hero = player.DefenceHero();
    if (!player.CustomData().empty()) contract.custom_player_data = player.CustomData();
    for (const Core::Boost& boost : player.Boosts()) contract.boosts.push_back(BoostsExt::ToTransport(boost));
    for (const auto& [setting, value] : player.Settings())
        contract.settings.push_back({.setting = static_cast<std::int32_t>(setting), .value = value});
    for (const Core::ScoutReportInfo& info : player.ScoutReportInfos())
        contract.scout_report_infos.push_back(ScoutReportExt::ToTransport(info));
    return contract;
}

void FillFrom(std::vector<Objects::Player>& contracts,
              const ObjectModel::ChildEntityDictionary<std::int64_t, Core::Player>& players,
              std::optional<std::int64_t> excludedPlayerId) {
    contracts.reserve(contracts.size() + static_cast<std::size_t>(players.Count()));
    for (const auto [id, player] : players)
        if (id != excludedPlayerId) contracts.push_back(ToTransportPartial(player));
}

std::shared_ptr<Core::Player> FromTransport(const Objects::Player& contract, const Core::Config& config) {
    auto player = std::make_shared<Core::Player>(
        contract.player_id,
        Core::Player::Values{
            .PlayerName = contract.player_name ? FromTransport(*contract.player_name) : Core::PlayerName(),
            .BaseHexPos = HexPosExt::FromTransport(Need(contract.base_hex_pos, "base_hex_pos")),
            .GuildId = contract.guild_id != NoGuild ? std::optional(contract.guild_id) : std::nullopt,
            .DefenceHero = contract.defence_hero.value_or(""),
            .State = Core::PlayerState::ACTIVE,
            .Tier = contract.tier,
            .CustomData = contract.custom_player_data.value_or(""),
            .HasSetName = contract.has_set_name,
            .CreationTime = contract.creation_time});
    player->Settings().Assign(FromTransport(contract.settings));
    BoostsExt::FillFrom(player->Boosts(), contract.boosts, config);
    for (const Objects::ScoutReportInfo& info : contract.scout_report_infos)
        player->ScoutReportInfos().Add(ScoutReportExt::FromTransport(info));
    return player;
}

OrderedMap<Core::PlayerSetting, std::int32_t> FromTransport(const std::vector<Objects::PlayerSetting>& contracts) {
    OrderedMap<Core::PlayerSetting, std::int32_t> settings;
    settings.Reserve(contracts.size());
    for (const Objects::PlayerSetting& contract : contracts)
        settings.Set(static_cast<Core::PlayerSetting>(contract.setting), contract.value);
    return settings;
}

Objects::PlayerName ToTransport(const Core::PlayerName& name) {
    return {.name = name.Name, .discriminant = name.Discriminant};
}

Core::PlayerName FromTransport(const Objects::PlayerName& contract) {
    return {.Name = contract.name.value_or(""), .Discriminant = contract.discriminant};
}

}  // namespace Korrin::Transport::PlayerExt
