// For tests: a network that loses some of the datagrams between one client and a server on this machine.
//
//     LossyRelay relay(server.GamePort(), 20);     // one in twenty; the client connects to relay.Port()
//     while (running) relay.Pass();
#pragma once
#include <poll.h>

#include <array>
#include <chrono>
#include <cstdint>
#include <random>

#include "ServerFramework/ClientTransport/UdpSocket.h"

namespace Korrin::LocalServer {

class LossyRelay {
public:
    using IPEndPoint = Marlis::ClientTransport::IPEndPoint;
    using UdpSocket = Marlis::ClientTransport::UdpSocket;

    LossyRelay(std::uint16_t server, unsigned lostOneIn)
        : m_server(IPEndPoint::Loopback(server)), m_lostOneIn(lostOneIn) {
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
            Send(datagram->bytes, m_back, m_server);
        }
        while (const auto datagram = m_back.Receive()) Send(datagram->bytes, m_front, m_client);
    }

    int lost = 0;  // datagrams so far

private:
    void Send(ByteView bytes, UdpSocket& through, const IPEndPoint& to) {
        if (m_random() % m_lostOneIn == 0) {
            ++lost;
            return;
        }
        through.Send(bytes, to);
        through.Flush();
    }

    const IPEndPoint m_server;
    const unsigned m_lostOneIn;
    IPEndPoint m_client;
    UdpSocket m_front, m_back;
    std::mt19937 m_random{7};
};

}  // namespace Korrin::LocalServer
