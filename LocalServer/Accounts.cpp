#include "LocalServer/Accounts.h"

#include <algorithm>

#include "Base/Crypto.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/GameState.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

using namespace Protobuf::Login;
using Protobuf::Shared::SessionStatus;

namespace {

std::string NewToken() {
    std::string bytes(24, '\0');
    FillRandom(std::span(reinterpret_cast<std::uint8_t*>(bytes.data()), bytes.size()));
    return ToBase64(bytes);
}

std::string InstallationOf(const Identifier& identifier) {
    if (const auto* const legacy = std::get_if<std::string>(&identifier.verification)) return *legacy;
    const auto* const installation = std::get_if<InstallationIdRequest>(&identifier.verification);
    return installation ? installation->secret.value_or("") : "";
}

std::string NameFrom(const Records::Text& wanted) {
    const bool isUsable = wanted && !wanted->empty() && wanted->size() <= World::LongestName &&
                          Core::PlayerOps::IsValidPlayerName(*wanted);
    return isUsable ? *wanted : "Player";
}

OstrelLoginResponse CloudLogin() { return {.expires_in = 24 * 3600, .json_data = "{}"}; }

}  // namespace

// ---- identities ----

std::optional<Accounts::Key> Accounts::KeyOf(const Identifier& identifier) const {
    const bool isInstallation = identifier.provider_type == ProviderType::InstallationId;
    Key key{identifier.provider_type, isInstallation ? InstallationOf(identifier) : identifier.auth_id.value_or("")};
    if (Trim(key.Id).empty()) return std::nullopt;
    const auto known = m_identities.find(key);
    const bool hasProof = identifier.verification.index() != 0;
    const bool hasToken = known != m_identities.end() && known->second.Token == identifier.auth_token;
    return hasProof || hasToken ? std::optional(std::move(key)) : std::nullopt;
}

std::vector<Accounts::Key> Accounts::KeysOf(const std::vector<Identifier>& identifiers) const {
    std::vector<Key> keys;
    for (const Identifier& identifier : identifiers)
        if (auto key = KeyOf(identifier)) keys.push_back(std::move(*key));
    return keys;
}

std::vector<std::int64_t> Accounts::PlayersOf(const std::vector<Key>& keys) const {
    std::vector<std::int64_t> players;
    for (const Key& key : keys)
        if (const auto known = m_identities.find(key); known != m_identities.end())
            if (std::ranges::find(players, known->second.PlayerId) == players.end())
                players.push_back(known->second.PlayerId);
    return players;
}

Accounts::Identity& Accounts::Attach(const Key& key, std::int64_t playerId) {
    Identity& identity = m_identities[key];
    identity.PlayerId = playerId;
    if (identity.Token.empty()) identity.Token = NewToken();
    return identity;
}

AccountSummary Accounts::Summary(std::int64_t playerId) const {
    const Core::Player& player = *m_world.FindPlayer(playerId);
    AccountSummary summary{
        .player_id = static_cast<std::uint64_t>(playerId),
        .player_name = player.PlayerName().Name,
        .name_discriminant = player.PlayerName().Discriminant,
        .created_at = Protobuf::Timestamp::Of(DateTime::FromUnix(player.CreationTime())),
        .progress_level = static_cast<std::uint32_t>(Core::PlayerOps::GetPlayerBaseLevel(m_world.Config(), player))};
    if (player.LastSessionStart()) summary.last_login_at = Protobuf::Timestamp::Of(*player.LastSessionStart());
    return summary;
}

// ---- what is asked of the service ----

LoginResponse Accounts::Login(const LoginRequest& request) {
    LoginResponse response;
    const std::vector<Key> keys = KeysOf(request.identifiers);
    if (keys.empty()) {
        response.status = SessionStatus::NoValidIdentifiers;
        return response;
    }
    std::vector<std::int64_t> players = PlayersOf(keys);
    const auto preferred = static_cast<std::int64_t>(request.preferred_user_id.value_or(0));
    if (std::ranges::find(players, preferred) != players.end()) players = {preferred};
    if (players.size() > 1) {
        response.status = SessionStatus::AccountConflict;
        for (const std::int64_t id : players) response.conflicting_accounts.push_back(Summary(id));
        return response;
    }
    if (players.empty() && request.disable_create.value_or(false)) {
        response.status = SessionStatus::NoAccountFound;
        return response;
    }
    if (players.empty() && m_world.State().Players().Count() >= m_mostPlayers) {
        response.status = SessionStatus::NoCapacity;
        return response;
    }

    Core::Player& player =
        players.empty() ? m_world.AddPlayer(NameFrom(request.initial_user_name)) : *m_world.FindPlayer(players.front());
    player.SetLastSessionStart(Core::TimeExt::ToUnixDateTime(m_world.Now()));
    response.status = SessionStatus::Success;
    response.user_id = player.Id();
    response.ostrel = OstrelData{.login = CloudLogin(),
                                 .client_id = "local",
                                 .client_secret = "local",
                                 .refresh_request = OstrelRefreshRequest()};
    // After a conflict they all stand for the account that was chosen.
    for (const Key& key : keys) {
        IdentifierToken token{.provider_type = key.Provider, .auth_token = Attach(key, player.Id()).Token};
        if (key.Provider != ProviderType::InstallationId) token.auth_id = key.Id;  // that one is a secret
        response.linked_identifiers.push_back(std::move(token));
    }
    return response;
}

OstrelRefreshResponse Accounts::RefreshCloudAccess() { return {.response = CloudLogin()}; }

LinkResponse Accounts::Link(const LinkRequest& request) {
    const auto player = static_cast<std::int64_t>(request.player_id);
    const auto key = request.new_identifier ? KeyOf(*request.new_identifier) : std::nullopt;
    const bool isPlayer = PlayersOf(KeysOf(request.existing_identifiers)) == std::vector{player};
    if (!key || !isPlayer) return {.status = LinkStatus::BadIdentifier};

    const auto known = m_identities.find(*key);
    if (known != m_identities.end() && known->second.PlayerId != player)
        return {.status = LinkStatus::Conflict,
                .conflicting_accounts = {Summary(player), Summary(known->second.PlayerId)}};
    return {.status = LinkStatus::Success, .auth_token = Attach(*key, player).Token};
}

bool Accounts::Unlink(const UnlinkRequest& request) {
    const auto player = static_cast<std::int64_t>(request.player_id);
    const auto key = request.identifier ? KeyOf(*request.identifier) : std::nullopt;
    const auto known = key ? m_identities.find(*key) : m_identities.end();
    if (known == m_identities.end() || known->second.PlayerId != player) return false;
    const auto isPlayers = [&](const auto& entry) { return entry.second.PlayerId == player; };
    if (std::ranges::count_if(m_identities, isPlayers) == 1) return false;
    m_identities.erase(known);
    return true;
}

}  // namespace Korrin::LocalServer
