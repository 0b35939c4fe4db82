// Where a datagram goes to or comes from.
#pragma once
#include <netinet/in.h>
#include <sys/socket.h>

#include <cstdint>
#include <string>

#include "Base/Bytes.h"

namespace Marlis::ClientTransport {

class IPEndPoint {
public:
    IPEndPoint() = default;  // nowhere
    // 4 bytes are an IPv4 address and 16 an IPv6 address, in the order in which they are written. Any other length is
    // an ArgumentError.
    IPEndPoint(Korrin::ByteView address, std::uint16_t port);
    static IPEndPoint Loopback(std::uint16_t port);

    std::uint16_t Port() const;
    bool operator==(const IPEndPoint& other) const;
    friend std::string ToText(const IPEndPoint& endPoint);  // "127.0.0.1:4000", "[::1]:4000"

    // For the system's calls.
    int Family() const { return m_address.any.sa_family; }
    const sockaddr* Address() const { return &m_address.any; }
    sockaddr* Address() { return &m_address.any; }
    socklen_t Length() const { return sizeof m_address; }

private:
    Korrin::ByteView AddressBytes() const;

    union {
        sockaddr_in6 v6;
        sockaddr_in v4;
        sockaddr any;
    } m_address{};
};

}  // namespace Marlis::ClientTransport
