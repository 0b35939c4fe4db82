#include "Client/core/server/NetworkManager.h"

#include <utility>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Client/core/Core.h"
#include "Client/core/server/SessionEnd.h"
#include "Engine/Transport/contracts/GameProtocol.h"
#include "Engine/Transport/contracts/HackMessages.h"

namespace Korrin::Client {

namespace {
NetworkManager* s_current = nullptr;

// TellEnd reads it off the connection. It comes also when nobody listens to the game any more.
void OnSessionEnded(const Marlis::ClientTransport::SessionEndedMessage&) {}
}  // namespace

NetworkManager::NetworkManager() { s_current = this; }
NetworkManager::~NetworkManager() { s_current = nullptr; }
NetworkManager& NetworkManager::Current() {
    if (!s_current) throw InvalidOperation("There is no network manager");
    return *s_current;
}
bool NetworkManager::HasConnection() {
    if (!s_current || !s_current->m_connection) return false;
    const ConnState state = s_current->m_connection->State();
    return state == ConnState::Created || state == ConnState::Connecting || state == ConnState::Established;
}

// ---- the connection ----

void NetworkManager::ConnectToMapServer(const Marlis::ClientTransport::ConnectParams& connectParams) {
    Disconnect();
    constexpr bool multiThreaded = true;
    constexpr int tickRate = 30, timeoutSeconds = 15;
    m_connection = std::make_shared<BLPConnection>(Transport::GameProtocol(), multiThreaded, tickRate, timeoutSeconds,
                                                   LogLevel::Information);
    m_connection->AddListener(Bind<&OnSessionEnded>());
    m_connection->SetNoTimeout(m_suppressTimeouts);
    m_connection->BeginConnect(connectParams);
}

void NetworkManager::Disconnect() {
    m_pauseDispatching = false;
    m_currentConnectionState = ConnState::None;
    m_isEndTold = false;
    if (const auto connection = std::exchange(m_connection, nullptr)) {
        connection->StopUpdate();
        connection->Dispose();
    }
}

void NetworkManager::SetPauseDispatching(bool pause) {
    m_pauseDispatching = pause;
    if (pause && m_connection) m_connection->StopUpdate();
}

void NetworkManager::SetPaused(bool pause) {
    if (!m_connection) return;
    if (pause)
        m_connection->PauseNetworkThread();
    else
        m_connection->ResumeNetworkThread();
}

// ---- each frame ----

void NetworkManager::Update() {
    const auto connection = m_connection;  // a listener may replace it
    if (connection && !m_pauseDispatching) Guarded("a message of the game server", [&] { connection->Update(); });
    const ConnState state = m_connection ? m_connection->State() : ConnState::None;
    const ConnState before = std::exchange(m_currentConnectionState, state);
    if (before != state) {
        Log(LogLevel::Information, "Connection changed from {from} to {to}", before, state);
        OnStateChanged();
    }
    TellEnd();
}

// Not before the last messages have been heard.
void NetworkManager::TellEnd() {
    if (IsSessionEnded() && !m_pauseDispatching && !std::exchange(m_isEndTold, true)) SessionEnd::TellUnlessTold();
}

void NetworkManager::OnStateChanged() {
    switch (m_currentConnectionState) {
        case ConnState::Established:
            OnConnectionEstablished.Raise();
            return ApplySuppressTimeouts();
        case ConnState::TimedOut:
            return OnConnectionTimeout.Raise();
        default:
            return;
    }
}

void NetworkManager::SendMessage(const ServerFramework::AnyMessage& message, QueryId queryId) {
    if (m_connection) m_connection->Send(message, queryId);
}

void NetworkManager::SetSuppressTimeouts(bool suppress) {
    if (std::exchange(m_suppressTimeouts, suppress) != suppress) ApplySuppressTimeouts();
}
void NetworkManager::ApplySuppressTimeouts() {
    if (!m_connection) return;
    m_connection->SetNoTimeout(m_suppressTimeouts);
    m_connection->Send(Transport::CmdHackConfigureTimeouts{.suppress = m_suppressTimeouts});
}

}  // namespace Korrin::Client
