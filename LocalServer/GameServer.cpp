#include "LocalServer/GameServer.h"

#include "Base/records/Codec.h"
#include "Engine/Core/player/Player.h"
#include "LocalServer/GameConfig.h"
#include "LocalServer/world/Combats.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/News.h"
#include "LocalServer/world/Outposts.h"
#include "LocalServer/world/Speeds.h"

namespace Korrin::LocalServer {

using namespace Protobuf::Login;
using Protobuf::Shared::SessionStatus;

GameServer::GameServer(const Settings& settings, const Clock& worldClock, const Clock& networkClock)
    : m_world(GameConfig(), worldClock, settings.Seed),
      m_accounts(m_world),
      m_http(settings.Port),
      m_configs(m_world.Config(), m_http.Url() + "/config/"),
      m_sessions(m_world),
      m_services(m_world, m_sessions, m_configs, settings.ServesTesters),
      m_peer(settings.Port, networkClock) {
    m_world.OnSecond([this] { Speeds::Step(m_world); });
    m_world.OnSecond([this] { Marches::Step(m_world); });
    m_world.OnSecond([this] { Combats::Step(m_world); });
    m_world.OnSecond([this] { Outposts::Step(m_world); });
    m_world.OnSecond([this] { News::Step(m_world); });
    if (settings.HasComputerPlayers) {
        m_computerPlayers.emplace(m_world);
        m_world.OnSecond([this] { m_computerPlayers->Step(); });
    }
    m_peer.Connected.Add(Bind<&GameServer::OnConnected>(this));
    m_peer.Closed.Add(Bind<&GameServer::OnClosed>(this));
    m_http.Handle([this](const ServiceRequest& request) { return m_requests.Ask(request); });
}
GameServer::~GameServer() { m_requests.Close(); }

void GameServer::Update() {
    m_requests.AnswerAll([this](const ServiceRequest& request) { return Answer(request); });
    m_world.Update();
    m_peer.Update();
    m_sessions.TellNews();
}

// ---- the login service ----

ServiceAnswer GameServer::Answer(const ServiceRequest& request) {
    using Records::FromBytes;
    using Records::ToBytes;
    constexpr std::string_view configs = "/config/";
    if (request.path.starts_with(configs)) {
        const std::string* const file = m_configs.Find(std::string_view(request.path).substr(configs.size()));
        return file ? ServiceAnswer{.body = *file} : ServiceAnswer{.status = 404};
    }
    if (request.path == "/api/login") return {.body = ToBytes(Login(FromBytes<LoginRequest>(request.body)))};
    if (request.path == "/api/linkidentity")
        return {.body = ToBytes(m_accounts.Link(FromBytes<LinkRequest>(request.body)))};
    if (request.path == "/api/unlinkidentity")
        return {.status = m_accounts.Unlink(FromBytes<UnlinkRequest>(request.body)) ? 200 : 403};
    if (request.path == "/api/refresh") return {.body = ToBytes(Accounts::RefreshCloudAccess())};
    return {.status = 404};
}

LoginResponse GameServer::Login(const LoginRequest& request) {
    if (m_refusal) return {.status = m_refusal};
    LoginResponse response = m_accounts.Login(request);
    if (!response.user_id || request.disable_connect.value_or(false)) return response;

    EndSessionsOf(*response.user_id);
    const auto session = m_peer.AddSession();
    m_players[session.SessionID] = *response.user_id;
    response.connection_params =
        Protobuf::Shared::ConnectionParams{.ip_addresses = {std::string("\x7f\0\0\1", 4)},
                                           .port = m_clientsPort.value_or(session.IPEndPoint.Port()),
                                           .client_secret = session.ClientSecret,
                                           .server_secret = session.ServerSecret,
                                           .session_id = session.SessionID};
    return response;
}

// ---- the game server ----

void GameServer::EndSessionsOf(std::int64_t playerId) {
    for (const auto& [session, player] : m_players)
        if (const auto connection = player == playerId ? m_peer.Find(session) : nullptr;
            connection && !connection->IsOpen())
            connection->Close();
    m_sessions.Kick(playerId, SessionStatus::SimultaneousLogin);
}

void GameServer::SendHome(SessionStatus reason) {
    RefuseLogins(reason);
    for (const auto& [session, player] : m_players) m_sessions.Kick(player, reason);
}

void GameServer::OnConnected(PeerConnection& connection) {
    const std::int64_t player = m_players.at(connection.SessionID());
    m_services.AddTo(m_sessions.Open(connection, player));
    if (m_refusal) m_sessions.Kick(player, *m_refusal);  // who had logged in right before
}
void GameServer::OnClosed(PeerConnection& connection) {
    m_sessions.Close(connection);
    m_players.erase(connection.SessionID());
}

}  // namespace Korrin::LocalServer
