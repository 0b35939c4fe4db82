#include "ServerFramework/ClientTransport/IPEndPoint.h"

#include <arpa/inet.h>

#include <algorithm>
#include <array>
#include <cstring>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Marlis::ClientTransport {

IPEndPoint::IPEndPoint(Korrin::ByteView address, std::uint16_t port) {
    if (address.size() == sizeof(in_addr)) {
        m_address.v4.sin_family = AF_INET;
        std::memcpy(&m_address.v4.sin_addr, address.data(), address.size());
    } else if (address.size() == sizeof(in6_addr)) {
        m_address.v6.sin6_family = AF_INET6;
        std::memcpy(&m_address.v6.sin6_addr, address.data(), address.size());
    } else {
        throw Korrin::ArgumentError("An IP address has 4 or 16 bytes", "address");
    }
    m_address.v4.sin_port = htons(port);  // stands in the same place in both
}

IPEndPoint IPEndPoint::Loopback(std::uint16_t port) { return {std::array<std::uint8_t, 4>{127, 0, 0, 1}, port}; }

Korrin::ByteView IPEndPoint::AddressBytes() const {
    if (Family() == AF_INET6) return std::span(m_address.v6.sin6_addr.s6_addr);
    return std::span(reinterpret_cast<const std::uint8_t*>(&m_address.v4.sin_addr), sizeof(in_addr));
}

std::uint16_t IPEndPoint::Port() const { return ntohs(m_address.v4.sin_port); }

bool IPEndPoint::operator==(const IPEndPoint& other) const {
    return Family() == other.Family() && Port() == other.Port() &&
           std::ranges::equal(AddressBytes(), other.AddressBytes());
}

std::string ToText(const IPEndPoint& endPoint) {
    std::array<char, INET6_ADDRSTRLEN> text{};
    inet_ntop(endPoint.Family(), endPoint.AddressBytes().data(), text.data(), text.size());
    return Korrin::FormatText(endPoint.Family() == AF_INET6 ? "[{0}]:{1}" : "{0}:{1}", text.data(), endPoint.Port());
}

}  // namespace Marlis::ClientTransport
