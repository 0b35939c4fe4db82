#include "LocalServer/peer/GamePeer.h"

#include <poll.h>

#include <span>
#include <string>
#include <utility>

#include "Base/Crypto.h"
#include "Base/MainLoop.h"
#include "ServerFramework/Base/Pack.h"

namespace Korrin::LocalServer {

using namespace Marlis::ClientTransport;

namespace {

constexpr int MaxDatagramsPerUpdate = 1024;
// How often connections are seen to that have nothing new: some packet may be due again.
constexpr std::chrono::milliseconds RoundLength(10);

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    FillRandom(std::span(reinterpret_cast<std::uint8_t*>(bytes.data()), bytes.size()));
    return bytes;
}

}  // namespace

GamePeer::GamePeer(std::uint16_t port, const Clock& clock) : m_clock(clock) {
    m_socket.Open(AF_INET);
    m_socket.Bind(IPEndPoint::Loopback(port));
}
GamePeer::~GamePeer() {
    for (const auto& [id, connection] : m_connections) connection->Close();
}

ConnectParams GamePeer::AddSession() {
    ConnectParams session;
    do {
        session.SessionID = ServerFramework::Pack::ReadUInt32(RandomBytes(4));
    } while (m_connections.contains(session.SessionID));
    session.ClientSecret = RandomBytes(32);
    session.ServerSecret = RandomBytes(32);
    session.IPEndPoint = m_socket.LocalEndPoint();
    m_connections[session.SessionID] = std::make_shared<PeerConnection>(
        session, m_clock, [this](ByteView packet, const IPEndPoint& to) { m_socket.Send(packet, to); },
        [this, id = session.SessionID] { m_awake.push_back(id); });
    return session;
}
std::shared_ptr<PeerConnection> GamePeer::Find(std::uint32_t sessionId) const {
    const auto found = m_connections.find(sessionId);
    return found == m_connections.end() ? nullptr : found->second;
}

void GamePeer::Update() {
    MainLoop::Current()->Pump();
    ReceiveDatagrams();
    for (const auto& connection : TakeDue()) {
        connection->Update();
        if (!connection->IsClosed()) continue;
        m_connections.erase(connection->SessionID());
        Closed.Raise(*connection);
    }
    m_socket.Flush();
}

// A handler may add sessions, or wake others.
std::vector<std::shared_ptr<PeerConnection>> GamePeer::TakeDue() {
    std::vector<std::shared_ptr<PeerConnection>> due;
    const std::vector<std::uint32_t> awake = std::exchange(m_awake, {});
    if (m_clock.BootTime() < m_nextRound) {
        for (const std::uint32_t id : awake)
            if (auto connection = Find(id)) due.push_back(std::move(connection));
        return due;
    }
    m_nextRound = m_clock.BootTime() + RoundLength;
    for (const auto& [id, connection] : m_connections) due.push_back(connection);
    return due;
}

void GamePeer::ReceiveDatagrams() {
    for (int i = 0; i < MaxDatagramsPerUpdate || m_socket.HasRest(); ++i) {
        const auto datagram = m_socket.Receive();
        if (!datagram) return;
        if (datagram->bytes.size() < 4) continue;
        const auto connection = Find(ServerFramework::Pack::ReadUInt32(datagram->bytes));
        if (!connection) continue;
        const bool wasOpen = connection->IsOpen();
        connection->Receive(datagram->bytes, datagram->from);
        if (!wasOpen && connection->IsOpen()) OnOpened(*connection);
    }
}

void GamePeer::OnOpened(PeerConnection& connection) {
    // Who had this address before has gone, and what is still said to him would only disturb the new one.
    for (const auto& [id, other] : m_connections)
        if (other.get() != &connection && other->EndPoint() == connection.EndPoint()) other->Close();
    Connected.Raise(connection);
}

void GamePeer::Wait(std::chrono::milliseconds patience) const {
    pollfd source{m_socket.Handle(), POLLIN, 0};
    poll(&source, 1, static_cast<int>(patience.count()));
}

}  // namespace Korrin::LocalServer
