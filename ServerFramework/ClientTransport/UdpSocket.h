// A UDP socket that never waits. Datagrams that go or come together cost the system little more than one.
#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "Base/Bytes.h"
#include "ServerFramework/ClientTransport/IPEndPoint.h"

namespace Marlis::ClientTransport {

class UdpSocket {
public:
    UdpSocket() = default;
    ~UdpSocket();
    UdpSocket(const UdpSocket&) = delete;
    UdpSocket& operator=(const UdpSocket&) = delete;

    // A new socket takes the place of the old one under the same number, so that a thread may poll it meanwhile. Raises
    // IoError.
    void Open(int family);
    void Bind(const IPEndPoint& endPoint);  // raises IoError
    IPEndPoint LocalEndPoint() const;
    int Handle() const { return m_handle; }  // for poll(); -1 before Open

    // Sends a packet at the next Flush() or before. Does what it can: a datagram may always be lost.
    void Send(Korrin::ByteView packet, const IPEndPoint& to);
    void Flush();

    struct Datagram {
        std::span<std::uint8_t> bytes;  // may be written to; until the next call
        const IPEndPoint& from;
    };
    // None when no more has come.
    std::optional<Datagram> Receive();
    // Some that came together with the last one are still here. poll() no longer tells of them.
    bool HasRest() const { return !m_rest.empty(); }

private:
    // Several datagrams of one size, one after the other. Only the last one may be shorter.
    struct Run {
        std::size_t size = 0;  // of each
        IPEndPoint endPoint{};
    };
    bool TrySendRun() const;
    void SendAlone(Korrin::ByteView packet, const IPEndPoint& to);
    bool ReceiveRun();
    void Renew();  // after an error: changed networks leave sockets behind that no longer work

    std::atomic<int> m_handle = -1;
    int m_family = AF_UNSPEC;
    bool m_isBound = false;  // others know its port: it has to stay

    Run m_outgoing;
    std::vector<std::uint8_t> m_toSend;
    Run m_incoming;
    std::vector<std::uint8_t> m_received;
    std::span<std::uint8_t> m_rest;  // of m_received: not given out yet
};

}  // namespace Marlis::ClientTransport
