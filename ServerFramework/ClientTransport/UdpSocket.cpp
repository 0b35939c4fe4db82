#include "ServerFramework/ClientTransport/UdpSocket.h"

#include <fcntl.h>
#include <netinet/udp.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <string>

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

namespace {

// What the system takes and gives in one call.
constexpr std::size_t MaxRunBytes = 65'000;
constexpr std::size_t MaxRunLength = 64;
constexpr std::size_t LargestRun = 65'536;
// Bytes that may wait to be received. The system's own measure is full after some milliseconds of a flood, and what it
// then drops is everybody's. It gives less where it allows no more.
constexpr int WaitingRoom = 2'000'000;

void RaiseUnless(bool succeeded, const char* what) {
    if (!succeeded) throw Korrin::IoError(std::string(what) + ": " + std::strerror(errno));
}

// A run for the system's calls. The size of its datagrams stands beside the bytes.
class RunMessage {
public:
    RunMessage(std::span<std::uint8_t> bytes, IPEndPoint& endPoint) : m_bytes{bytes.data(), bytes.size()} {
        header.msg_name = endPoint.Address();
        header.msg_namelen = endPoint.Length();
        header.msg_iov = &m_bytes;
        header.msg_iovlen = 1;
        header.msg_control = m_control;
        header.msg_controllen = sizeof m_control;
    }
    RunMessage(const RunMessage&) = delete;

    void SetSize(std::size_t size) {
        const auto number = static_cast<std::uint16_t>(size);
        cmsghdr* control = CMSG_FIRSTHDR(&header);
        control->cmsg_level = SOL_UDP;
        control->cmsg_type = UDP_SEGMENT;
        control->cmsg_len = CMSG_LEN(sizeof number);
        header.msg_controllen = CMSG_SPACE(sizeof number);
        std::memcpy(CMSG_DATA(control), &number, sizeof number);
    }
    // None when a single datagram has come.
    std::optional<std::size_t> Size() {
        const cmsghdr* control = CMSG_FIRSTHDR(&header);
        if (!control || control->cmsg_level != SOL_UDP || control->cmsg_type != UDP_GRO) return std::nullopt;
        int number = 0;
        std::memcpy(&number, CMSG_DATA(control), sizeof number);
        return static_cast<std::size_t>(number);
    }

    msghdr header{};

private:
    iovec m_bytes;
    alignas(cmsghdr) std::uint8_t m_control[CMSG_SPACE(sizeof(int))]{};
};

}  // namespace

UdpSocket::~UdpSocket() {
    if (m_handle >= 0) close(m_handle);
}

void UdpSocket::Open(int family) {
    const int opened = socket(family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    RaiseUnless(opened >= 0, "socket()");
    const int joinRuns = 1;  // an old system refuses, and gives datagrams one by one
    setsockopt(opened, SOL_UDP, UDP_GRO, &joinRuns, sizeof joinRuns);
    setsockopt(opened, SOL_SOCKET, SO_RCVBUF, &WaitingRoom, sizeof WaitingRoom);
    m_family = family;
    m_rest = {};
    if (m_handle < 0) {
        m_handle = opened;
        return;
    }
    const bool replaced = dup3(opened, m_handle, O_CLOEXEC) >= 0;
    close(opened);
    RaiseUnless(replaced, "dup3()");
}

void UdpSocket::Bind(const IPEndPoint& endPoint) {
    RaiseUnless(::bind(m_handle, endPoint.Address(), endPoint.Length()) == 0, "bind()");
    m_isBound = true;
}
IPEndPoint UdpSocket::LocalEndPoint() const {
    IPEndPoint endPoint;
    socklen_t length = endPoint.Length();
    RaiseUnless(::getsockname(m_handle, endPoint.Address(), &length) == 0, "getsockname()");
    return endPoint;
}

// ---- sending ----

void UdpSocket::Send(Korrin::ByteView packet, const IPEndPoint& to) {
    const std::size_t size = m_outgoing.size;
    const bool fits = !m_toSend.empty() && m_toSend.size() % size == 0 && packet.size() <= size &&
                      m_toSend.size() / size < MaxRunLength && m_toSend.size() + packet.size() <= MaxRunBytes;
    if (!fits || to != m_outgoing.endPoint) {
        Flush();
        m_outgoing = {packet.size(), to};
    }
    m_toSend.insert(m_toSend.end(), packet.begin(), packet.end());
}

void UdpSocket::Flush() {
    const std::size_t size = m_outgoing.size;
    // Not every way takes runs. Their datagrams then go one by one.
    if (m_toSend.size() <= size || !TrySendRun())
        for (std::size_t at = 0; at < m_toSend.size(); at += size)
            SendAlone(std::span(m_toSend).subspan(at, std::min(size, m_toSend.size() - at)), m_outgoing.endPoint);
    m_toSend.clear();
}

bool UdpSocket::TrySendRun() const {
    RunMessage message({const_cast<std::uint8_t*>(m_toSend.data()), m_toSend.size()},
                       const_cast<IPEndPoint&>(m_outgoing.endPoint));
    message.SetSize(m_outgoing.size);
    return sendmsg(m_handle, &message.header, MSG_DONTWAIT) >= 0;
}

void UdpSocket::SendAlone(Korrin::ByteView packet, const IPEndPoint& to) {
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

// ---- receiving ----

std::optional<UdpSocket::Datagram> UdpSocket::Receive() {
    if (m_rest.empty() && !ReceiveRun()) return std::nullopt;
    const auto datagram = m_rest.first(std::min(m_incoming.size, m_rest.size()));
    m_rest = m_rest.subspan(datagram.size());
    return Datagram{datagram, m_incoming.endPoint};
}

bool UdpSocket::ReceiveRun() {
    m_received.resize(LargestRun);
    for (;;) {
        RunMessage message({m_received.data(), m_received.size()}, m_incoming.endPoint);
        const ssize_t received = recvmsg(m_handle, &message.header, MSG_DONTWAIT);
        if (received >= 0) {
            m_rest = std::span(m_received).first(static_cast<std::size_t>(received));
            m_incoming.size = message.Size().value_or(m_rest.size());
            return true;
        }
        if (errno == EINTR) continue;
        if (errno != EAGAIN && errno != ECONNRESET) {
            Log::Warning("recvmsg(): {0}", strerrorname_np(errno));
            Renew();
        }
        return false;
    }
}

}  // namespace Marlis::ClientTransport
