// Who is who at the login service: the identities that stand for a player.
//
// It believes every proof, since it can't ask the services that could confirm one. In place of a proof it takes the
// token that it gave for the identity before.
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Engine/Transport/contracts/LoginMessages.h"

namespace Korrin::LocalServer {

class World;

class Accounts {
public:
    // A client that loads gets all players in one message, which has room for about twice as many.
    static constexpr std::int32_t MostPlayers = 3000;

    explicit Accounts(World& world, std::int32_t mostPlayers = MostPlayers)
        : m_world(world), m_mostPlayers(mostPlayers) {}

    // With everything but the way to the game server. The player is `user_id`, when there is one.
    Protobuf::Login::LoginResponse Login(const Protobuf::Login::LoginRequest& request);
    Protobuf::Login::LinkResponse Link(const Protobuf::Login::LinkRequest& request);
    // False when it is not the player's identity, or the last one.
    bool Unlink(const Protobuf::Login::UnlinkRequest& request);

    // The cloud services that stand behind the client's library are not here. This keeps the library content.
    static Protobuf::Login::OstrelRefreshResponse RefreshCloudAccess();

private:
    using Identifier = Protobuf::Login::Identifier;
    struct Key {
        Protobuf::Login::ProviderType Provider;
        std::string Id;
        auto operator<=>(const Key&) const = default;
    };
    struct Identity {
        std::int64_t PlayerId;
        std::string Token;
    };

    // None for an identifier that proves nothing.
    std::optional<Key> KeyOf(const Identifier& identifier) const;
    std::vector<Key> KeysOf(const std::vector<Identifier>& identifiers) const;
    std::vector<std::int64_t> PlayersOf(const std::vector<Key>& keys) const;
    Identity& Attach(const Key& key, std::int64_t playerId);
    Protobuf::Login::AccountSummary Summary(std::int64_t playerId) const;

    World& m_world;
    const std::int32_t m_mostPlayers;
    std::map<Key, Identity> m_identities;
};

}  // namespace Korrin::LocalServer
