// A UDP socket that never waits.
#pragma once
#include <cstdint>
#include <optional>
#include <span>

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

    // The next datagram, in the buffer. None when no more has come. Empty ones and those that are longer than the
    // buffer come as empty ones: whoever sent them is no peer.
    std::optional<std::span<std::uint8_t>> Receive(std::span<std::uint8_t> buffer, IPEndPoint* from = nullptr);
    // Does what it can: a datagram may always be lost.
    void Send(Korrin::ByteView packet, const IPEndPoint& to);

private:
    void Renew();  // after an error: changed networks leave sockets behind that no longer work

    int m_handle = -1;
    int m_family = AF_UNSPEC;
    bool m_isBound = false;  // others know its port: it has to stay
};

}  // namespace Marlis::ClientTransport
