#include "ServerFramework/ClientTransport/UdpSocket.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <string>

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

static void RaiseUnless(bool succeeded, const char* what) {
    if (!succeeded) throw Korrin::IoError(std::string(what) + ": " + std::strerror(errno));
}

UdpSocket::~UdpSocket() {
    if (m_handle >= 0) close(m_handle);
}

void UdpSocket::Open(int family) {
    const int opened = socket(family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    RaiseUnless(opened >= 0, "socket()");
    m_family = family;
    if (m_handle < 0) {
        m_handle = opened;
        return;
    }
    const bool replaced = dup3(opened, m_handle, O_CLOEXEC) >= 0;
    close(opened);
    RaiseUnless(replaced, "dup3()");
}

void UdpSocket::Bind(const IPEndPoint& endPoint) {
    RaiseUnless(bind(m_handle, endPoint.Address(), endPoint.Length()) == 0, "bind()");
    m_isBound = true;
}
IPEndPoint UdpSocket::LocalEndPoint() const {
    IPEndPoint endPoint;
    socklen_t length = endPoint.Length();
    RaiseUnless(getsockname(m_handle, endPoint.Address(), &length) == 0, "getsockname()");
    return endPoint;
}

std::optional<std::span<std::uint8_t>> UdpSocket::Receive(std::span<std::uint8_t> buffer, IPEndPoint* from) {
    for (;;) {
        socklen_t length = from ? from->Length() : 0;
        const ssize_t received = recvfrom(m_handle, buffer.data(), buffer.size(), MSG_DONTWAIT | MSG_TRUNC,
                                          from ? from->Address() : nullptr, from ? &length : nullptr);
        if (received >= 0) {
            const auto size = static_cast<std::size_t>(received);
            return buffer.first(size <= buffer.size() ? size : 0);
        }
        if (errno == EINTR) continue;
        if (errno != EAGAIN && errno != ECONNRESET) {
            Log::Warning("recvfrom(): {0}", strerrorname_np(errno));
            Renew();
        }
        return std::nullopt;
    }
}

void UdpSocket::Send(Korrin::ByteView packet, const IPEndPoint& to) {
    for (int attempt = 0; attempt < 5; ++attempt) {
        if (sendto(m_handle, packet.data(), packet.size(), MSG_DONTWAIT, to.Address(), to.Length()) >= 0) return;
        const int error = errno;
        if (error == EINTR) continue;
        Log::Warning("sendto(): {0}", strerrorname_np(error));
        switch (error) {
            case ENETDOWN:
            case ENETRESET:
            case ENOTCONN:
            case ESHUTDOWN:
            case EHOSTUNREACH:
                Renew();
                break;
            case ENETUNREACH:
                Renew();
                return;
            default:
                return;
        }
    }
}

void UdpSocket::Renew() {
    if (!m_isBound) Open(m_family);
}

}  // namespace Marlis::ClientTransport
