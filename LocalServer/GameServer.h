// The servers that the client needs, on this machine: the login service, the download of the configuration and the game
// server, with a world that lives in memory.
//
//     GameServer server({.Port = 4000});
//     while (running) {
//         server.Wait(10ms);
//         server.Update();
//     }
//
// It listens on loopback only. Everything happens in Update(), so a client can live on the same thread.
#pragma once
#include <chrono>
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "Base/Clock.h"
#include "LocalServer/Accounts.h"
#include "LocalServer/LoginService.h"
#include "LocalServer/RequestQueue.h"
#include "LocalServer/game/ConfigShelf.h"
#include "LocalServer/game/Services.h"
#include "LocalServer/game/Sessions.h"
#include "LocalServer/peer/GamePeer.h"
#include "LocalServer/world/ComputerPlayers.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

class GameServer {
public:
    struct Settings {
        std::uint16_t Port = 0;  // of the login service by TCP, and of the game by UDP; 0 is any free one for each
        std::uint32_t Seed = 1;
        bool HasComputerPlayers = true;
        bool ServesTesters = false;  // obeys the debug commands, whoever sends them
    };
    // The world lives by the first clock, which may run faster than the network's.
    explicit GameServer(const Settings& settings, const Clock& worldClock = Clock::Current(),
                        const Clock& networkClock = Clock::Current());
    ~GameServer();

    std::string LoginAddress() const { return m_http.Url() + "/api/login"; }
    std::uint16_t LoginPort() const { return m_http.Port(); }
    std::uint16_t GamePort() const { return m_peer.Port(); }
    LocalServer::World& World() { return m_world; }

    void Update();
    // Until there may be something to do, but no longer than this.
    void Wait(std::chrono::milliseconds patience) const { m_peer.Wait(patience); }

    // What the login service answers.
    Protobuf::Login::LoginResponse Login(const Protobuf::Login::LoginRequest& request);
    // Every login gets this answer, also one that has not led into the game yet. None lets players in again.
    void RefuseLogins(std::optional<Protobuf::Shared::SessionStatus> reason) { m_refusal = reason; }

    // For tests: answers put into its queues go first, and what was asked can be read.
    LoginService& Http() { return m_http; }
    // Who logs in is sent to this port, behind which there is another way to the game.
    void SendClientsTo(std::uint16_t port) { m_clientsPort = port; }
    // Says to a player whatever a test wants to be heard.
    void Say(std::int64_t playerId, std::uint16_t opcode, const ServerFramework::AnyMessage& message,
             PeerConnection::QueryId queryId = {}) {
        m_sessions.Send(playerId, opcode, message, queryId);
    }
    // Says why, and ends the player's session.
    void Kick(std::int64_t playerId, Protobuf::Shared::SessionStatus reason) { m_sessions.Kick(playerId, reason); }
    // The same for everybody, and for all who would log in. They have heard it when nobody is left.
    void SendHome(Protobuf::Shared::SessionStatus reason);
    bool HasPlayers() const { return !m_sessions.IsEmpty(); }

private:
    ServiceAnswer Answer(const ServiceRequest& request);
    void EndSessionsOf(std::int64_t playerId);
    void OnConnected(PeerConnection& connection);
    void OnClosed(PeerConnection& connection);

    LocalServer::World m_world;
    std::optional<ComputerPlayers> m_computerPlayers;
    Accounts m_accounts;
    RequestQueue m_requests;
    LoginService m_http;
    ConfigShelf m_configs;
    Sessions m_sessions;
    Services m_services;
    std::map<std::uint32_t, std::int64_t> m_players;  // by session, from the login on
    std::optional<Protobuf::Shared::SessionStatus> m_refusal;
    std::optional<std::uint16_t> m_clientsPort;
    GamePeer m_peer;
};

}  // namespace Korrin::LocalServer
