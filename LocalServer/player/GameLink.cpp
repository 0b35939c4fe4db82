/*
 * Matches answers with the commands that asked for them. Ask() files the completion under a new
 * query number, and OnAnswer() moves it to m_answered together with the message. Update()
 * completes it only after the connection has finished its round.
 */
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
    // Counts up before use, so the first query is number 1.
    m_waiting[++m_lastQuery] = std::move(completion);
    m_connection.Send(command, m_lastQuery);
}

void GameLink::OnAnswer(const AnyMessage& message, std::optional<Frame>, QueryId queryId) {
    // Extracting removes the entry, so a second answer to a number, or one to an unknown number,
    // is dropped.
    if (const auto waiting = m_waiting.extract(*queryId)) m_answered.emplace_back(waiting.mapped(), message);
}

// A caller takes the message away from everybody else.
void GameLink::Update() {
    m_connection.Update();
    // The list is swapped out first, so anything added while callers are being completed waits for
    // the next Update().
    for (const auto& [caller, message] : std::exchange(m_answered, {})) {
        if (const auto* const aborted = message.As<QueryAbortedMessage>()) {
            const auto unknown = std::make_exception_ptr(Failure("The server refuses, and gives no reason"));
            caller->TrySetException(aborted->error ? aborted->error : unknown);
        } else if (message.As<NoServiceMessage>()) {
            caller->TrySetException(std::make_exception_ptr(NotSupported("The server doesn't know the command")));
        } else {
            caller->TrySetResult(message);
        }
    }
}

}  // namespace Korrin::LocalServer
