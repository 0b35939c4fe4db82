// A client's end of the game service, for players without a screen.
//
//     GameLink link(Login::Client::LoginExt::GetConnectParams(reply));
//     auto loading = link.Call(command);
//     const ReplyLoad reply = co_await loading;
//
// Everything happens in Update(). Listeners of the connection hear of a reply before the caller has it.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <stop_token>
#include <utility>
#include <vector>

#include "Engine/Transport/contracts/GameService.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"

namespace Korrin::LocalServer {

class GameLink final : public Transport::IGameClient {
public:
    using BLPConnection = Marlis::ClientTransport::BLPConnection;

    explicit GameLink(const Marlis::ClientTransport::ConnectParams& server);
    ~GameLink() override;  // what still waits for an answer ends as cancelled

    // For messages that nobody answers, and for those that come without a question.
    BLPConnection& Connection() { return m_connection; }
    void Update();

private:
    using QueryId = Marlis::ClientTransport::QueryId;
    using Frame = Marlis::ClientTransport::Frame;

    void Ask(const ServerFramework::Operation& operation, const ServerFramework::AnyMessage& command,
             std::shared_ptr<ServerFramework::ICompletion> completion, std::stop_token cancel) override;
    void OnAnswer(const ServerFramework::AnyMessage& message, std::optional<Frame> frame, QueryId queryId);

    BLPConnection m_connection;
    std::uint32_t m_lastQuery = 0;
    std::map<std::uint32_t, std::shared_ptr<ServerFramework::ICompletion>> m_waiting;
    std::vector<std::pair<std::shared_ptr<ServerFramework::ICompletion>, ServerFramework::AnyMessage>> m_answered;
};

}  // namespace Korrin::LocalServer
