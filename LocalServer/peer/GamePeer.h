// The server's side of the game connection: any number of clients on one UDP port.
//
//     GamePeer peer;
//     peer.Connected.Add(Bind<&GameServer::OnConnected>(this));  // adds its services to the connection
//     const ConnectParams session = peer.AddSession();           // what the login tells the client
//     while (running) {
//         peer.Wait(10ms);
//         peer.Update();
//     }
//
// Everything happens on the thread that calls Update().
#pragma once
#include <chrono>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "Base/Clock.h"
#include "Base/Event.h"
#include "LocalServer/peer/PeerConnection.h"
#include "ServerFramework/ClientTransport/ConnectParams.h"
#include "ServerFramework/ClientTransport/UdpSocket.h"

namespace Korrin::LocalServer {

class GamePeer {
public:
    // Port 0 is any free one. Time-outs and repetitions follow the clock: give one that runs as the network does.
    explicit GamePeer(std::uint16_t port = 0, const Clock& clock = Clock::Current());
    ~GamePeer();

    std::uint16_t Port() const { return m_socket.LocalEndPoint().Port(); }
    // A session with keys of its own, for one client that has not connected yet.
    Marlis::ClientTransport::ConnectParams AddSession();
    // None when there is no such session, or no more.
    std::shared_ptr<PeerConnection> Find(std::uint32_t sessionId) const;

    Event<PeerConnection&> Connected;  // with the client's first packet
    Event<PeerConnection&> Closed;     // it fell silent, or its session ended

    // Receives, has messages handled, and sends. Pumps the thread's MainLoop, so that handlers may wait for something.
    void Update();
    // Until a datagram comes, but no longer than this.
    void Wait(std::chrono::milliseconds patience) const;

private:
    void ReceiveDatagrams();
    void OnOpened(PeerConnection& connection);
    std::vector<std::shared_ptr<PeerConnection>> TakeDue();

    const Clock& m_clock;
    std::chrono::microseconds m_nextRound{};
    std::vector<std::uint32_t> m_awake;  // the sessions with something to do
    Marlis::ClientTransport::UdpSocket m_socket;
    std::unordered_map<std::uint32_t, std::shared_ptr<PeerConnection>> m_connections;
};

}  // namespace Korrin::LocalServer
