#include "LocalServer/player/GameLink.h"

#include <utility>

#include "Base/Errors.h"
#include "Engine/Transport/contracts/GameProtocol.h"

namespace Korrin::LocalServer {

using namespace Marlis::ClientTransport;
using ServerFramework::AnyMessage;

GameLink::GameLink(const ConnectParams& server)
    : m_connection(Transport::GameProtocol(), false, 30, 15, LogLevel::Error) {
    m_connection.OnQuery.Add(Bind<&GameLink::OnAnswer>(this));
    m_connection.BeginConnect(server);
}
GameLink::~GameLink() = default;

void GameLink::Ask(const ServerFramework::Operation&, const AnyMessage& command,
                   std::shared_ptr<ServerFramework::ICompletion> completion, std::stop_token) {
    m_waiting[++m_lastQuery] = std::move(completion);
    m_connection.Send(command, m_lastQuery);
}

void GameLink::OnAnswer(const AnyMessage& message, std::optional<Frame>, QueryId queryId) {
    const auto waiting = m_waiting.extract(*queryId);
    if (!waiting) return;
    if (const auto* const aborted = message.As<QueryAbortedMessage>()) {
        const auto unknown = std::make_exception_ptr(Failure("The server refuses, and gives no reason"));
        waiting.mapped()->TrySetException(aborted->error ? aborted->error : unknown);
    } else if (message.As<NoServiceMessage>()) {
        waiting.mapped()->TrySetException(std::make_exception_ptr(NotSupported("The server doesn't know the command")));
    } else {
        waiting.mapped()->TrySetResult(message);
    }
}

}  // namespace Korrin::LocalServer
