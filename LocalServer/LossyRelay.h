// For tests: a bad network between one client and a server on this machine. It loses datagrams, doubles them, and lets
// some be overtaken by the next one.
//
//     LossyRelay relay(server.GamePort());         // the client connects to relay.Port()
//     while (running) relay.Pass();
#pragma once
#include <poll.h>

#include <array>
#include <chrono>
#include <cstdint>
#include <random>
#include <string>
#include <utility>

#include "ServerFramework/ClientTransport/UdpSocket.h"

namespace Korrin::LocalServer {

class LossyRelay {
public:
    using IPEndPoint = Marlis::ClientTransport::IPEndPoint;
    using UdpSocket = Marlis::ClientTransport::UdpSocket;
    // One in so many; 0 = none.
    struct Faults {
        unsigned Lost = 20, Doubled = 50, Late = 20;
    };

    explicit LossyRelay(std::uint16_t server) : LossyRelay(server, Faults()) {}
    LossyRelay(std::uint16_t server, const Faults& faults) : m_server(IPEndPoint::Loopback(server)), m_faults(faults) {
        for (UdpSocket* const socket : {&m_front, &m_back}) {
            socket->Open(AF_INET);
            socket->Bind(IPEndPoint::Loopback(0));
        }
    }
    std::uint16_t Port() const { return m_front.LocalEndPoint().Port(); }

    // Until a datagram comes, but no longer than this.
    void Wait(std::chrono::milliseconds patience) const {
        std::array<pollfd, 2> sources{{{m_front.Handle(), POLLIN, 0}, {m_back.Handle(), POLLIN, 0}}};
        poll(sources.data(), sources.size(), static_cast<int>(patience.count()));
    }
    // Passes on, in both directions, what has come.
    void Pass() {
        while (const auto datagram = m_front.Receive()) {
            m_client = datagram->from;
            Send(datagram->bytes, m_back, m_server, m_lateForServer);
        }
        while (const auto datagram = m_back.Receive()) Send(datagram->bytes, m_front, m_client, m_lateForClient);
    }

    int lost = 0, doubled = 0, late = 0;  // datagrams so far

private:
    bool Happens(unsigned oneIn, int& count) { return oneIn != 0 && m_random() % oneIn == 0 && ++count > 0; }

    void Send(ByteView bytes, UdpSocket& through, const IPEndPoint& to, std::string& overtaken) {
        if (Happens(m_faults.Lost, lost)) return;
        if (overtaken.empty() && Happens(m_faults.Late, late)) {
            overtaken = bytes.Text();
            return;
        }
        through.Send(bytes, to);
        if (Happens(m_faults.Doubled, doubled)) through.Send(bytes, to);
        if (const std::string before = std::exchange(overtaken, {}); !before.empty()) through.Send(before, to);
        through.Flush();
    }

    const IPEndPoint m_server;
    const Faults m_faults;
    IPEndPoint m_client;
    UdpSocket m_front, m_back;
    std::string m_lateForServer, m_lateForClient;  // none, or the one that waits to be overtaken
    std::mt19937 m_random{7};
};

}  // namespace Korrin::LocalServer
