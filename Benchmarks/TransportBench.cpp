// The game connection beside a reliable channel that encrypts nothing, and beside plain datagrams, which are the floor.
// A client sends requests of 64 bytes, and a server on another thread sends each back.
#include <enet/enet.h>
#include <poll.h>
#include <sched.h>
#include <sys/socket.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <memory>
#include <random>
#include <thread>
#include <vector>

#include "Benchmarks/Bench.h"
#include "LocalServer/LossyRelay.h"
#include "LocalServer/peer/GamePeer.h"
#include "ServerFramework/Base/MessageCodecs.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"

namespace Korrin::Benchmarks {
namespace {

using namespace std::chrono_literals;
using namespace Marlis::ClientTransport;
using Seconds = std::chrono::duration<double>;

constexpr std::size_t RequestSize = 64;
constexpr std::array<std::uint8_t, RequestSize> request{};

// Waits until the socket has something to read, for 10 ms at most.
void WaitFor(int socket) {
    pollfd source{socket, POLLIN, 0};
    poll(&source, 1, 10);
}

// Runs until it goes.
class ServerThread {
public:
    explicit ServerThread(std::function<void()> step)
        : m_thread([step = std::move(step)](const std::stop_token& stop) {
              while (!stop.stop_requested()) step();
          }) {}

private:
    std::jthread m_thread;
};

// Loses one datagram in twenty.
class LossyWay {
public:
    explicit LossyWay(std::uint16_t server) : m_relay(server, {.Lost = 20, .Doubled = 0, .Late = 0}) {}
    std::uint16_t Port() const { return m_relay.Port(); }

private:
    LocalServer::LossyRelay m_relay;
    ServerThread m_thread{[this] {
        m_relay.Wait(10ms);
        m_relay.Pass();
    }};
};

// ---- ours ----

struct Request {
    static constexpr std::uint16_t Opcode = 7;
    ByteView bytes = request;

    struct Coder {
        static std::int64_t Encode(const Request& message, std::span<std::uint8_t> window) {
            return ServerFramework::ByteSegment::Coder::Encode({message.bytes}, window);
        }
        static std::int64_t Decode(Request&, ByteView bytes) { return std::ssize(bytes); }
        static std::int64_t Size(const Request&) { return RequestSize; }
    };
    using Codec = ServerFramework::ErasedCodec<Request, Coder>;
};

class Connection {
public:
    explicit Connection(bool isLossy) {
        m_peer.Connected.Add(Bind<&Connection::OnConnected>(this));
        m_client.AddListener(Bind<&Connection::OnReply>(this));
        ConnectParams session = m_peer.AddSession();
        m_server = std::make_unique<ServerThread>([this] {
            m_peer.Wait(10ms);
            m_peer.Update();
        });
        if (isLossy) {
            m_way = std::make_unique<LossyWay>(session.IPEndPoint.Port());
            session.IPEndPoint = IPEndPoint::Loopback(m_way->Port());
        }
        m_client.BeginConnect(session);
        while (m_client.State() != BLPConnection::ConnState::Established) Update();
    }

    // The first reply sets the others off, so that they leave together as those of the opponent do.
    void Exchange(int count, int inFlight) {
        m_toSend = m_toReceive = count;
        m_burst = inFlight;
        Send();
        while (m_toReceive > 0) Update();
    }

private:
    struct Echo final : ServerFramework::IDispatch {
        ServerFramework::DispatchResult Dispatch(const ServerFramework::QueryContext& context, std::uint16_t opcode,
                                                 ByteView payload) override {
            context->Reply(opcode, payload);
            return ServerFramework::DispatchResult::Dispatched;
        }
        ServerFramework::Method GetMethodForRequest(std::uint16_t) const override { return {}; }
        ServerFramework::Method GetMethodForResponse(std::uint16_t) const override { return {}; }
    };
    void OnConnected(LocalServer::PeerConnection& client) { client.AddDispatcher(std::make_shared<Echo>()); }
    void OnReply(const Request&) {
        --m_toReceive;
        for (int i = std::exchange(m_burst, 1); i > 0 && m_toSend > 0; --i) Send();
    }
    void Send() {
        --m_toSend;
        m_client.Send(Request{});
    }
    void Update() {
        WaitFor(m_client.Socket());
        m_client.Update();
    }

    LocalServer::GamePeer m_peer;
    std::unique_ptr<ServerThread> m_server;
    std::unique_ptr<LossyWay> m_way;
    BLPConnection m_client{ServerFramework::CreateProtocol(ServerFramework::rowsOf<Request>), false, 30, 15,
                           std::nullopt};
    int m_toSend = 0;
    int m_toReceive = 0;
    int m_burst = 0;  // how many the next reply sets off
};

// ---- ENet, used as its documentation shows ----

class ENetConnection {
public:
    explicit ENetConnection(bool isLossy) {
        ENetAddress address{};
        enet_address_set_host(&address, "127.0.0.1");
        m_serverHost.reset(enet_host_create(&address, 1, 1, 0, 0));
        m_clientHost.reset(enet_host_create(nullptr, 1, 1, 0, 0));
        address.port = m_serverHost->address.port;
        m_server = std::make_unique<ServerThread>([this] {
            ENetEvent event;
            while (enet_host_service(m_serverHost.get(), &event, 10) > 0) {
                if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
                Send(event.peer, event.packet->data);
                enet_packet_destroy(event.packet);
            }
        });
        if (isLossy) {
            m_way = std::make_unique<LossyWay>(address.port);
            address.port = m_way->Port();
        }
        m_peer = enet_host_connect(m_clientHost.get(), &address, 1, 0);
        ENetEvent event;
        while (enet_host_service(m_clientHost.get(), &event, 10) <= 0 || event.type != ENET_EVENT_TYPE_CONNECT) {
        }
    }

    void Exchange(int count, int inFlight) {
        for (int i = 0; i < inFlight; ++i) Send(m_peer, request.data());
        int toSend = count - inFlight;
        for (int toReceive = count; toReceive > 0;) {
            ENetEvent event;
            if (enet_host_service(m_clientHost.get(), &event, 10) <= 0 || event.type != ENET_EVENT_TYPE_RECEIVE)
                continue;
            enet_packet_destroy(event.packet);
            --toReceive;
            if (toSend-- > 0) Send(m_peer, request.data());
        }
    }

private:
    struct Destroy {
        void operator()(ENetHost* host) const { enet_host_destroy(host); }
    };
    static void Send(ENetPeer* to, const void* bytes) {
        enet_peer_send(to, 0, enet_packet_create(bytes, RequestSize, ENET_PACKET_FLAG_RELIABLE));
    }

    std::unique_ptr<ENetHost, Destroy> m_serverHost, m_clientHost;
    ENetPeer* m_peer;
    std::unique_ptr<ServerThread> m_server;
    std::unique_ptr<LossyWay> m_way;
};

// ---- plain datagrams, one call each ----

class Datagrams {
public:
    explicit Datagrams(bool) {
        const timeval patience{0, 10'000};
        for (UdpSocket* socket : {&m_client, &m_serverSocket}) {
            socket->Open(AF_INET);
            socket->Bind(IPEndPoint::Loopback(0));
            setsockopt(socket->Handle(), SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        }
        m_server = std::make_unique<ServerThread>([this, client = m_client.LocalEndPoint()] {
            if (Receive(m_serverSocket)) Send(m_serverSocket, client);
        });
    }

    void Exchange(int count, int inFlight) {
        const IPEndPoint server = m_serverSocket.LocalEndPoint();
        int toSend = count - inFlight;
        for (int i = 0; i < inFlight; ++i) Send(m_client, server);
        while (count > 0) {
            if (!Receive(m_client)) continue;
            --count;
            if (toSend-- > 0) Send(m_client, server);
        }
    }

private:
    static void Send(const UdpSocket& socket, const IPEndPoint& to) {
        sendto(socket.Handle(), request.data(), request.size(), 0, to.Address(), to.Length());
    }
    static bool Receive(const UdpSocket& socket) {
        std::array<std::uint8_t, RequestSize> bytes;
        return recv(socket.Handle(), bytes.data(), bytes.size(), 0) > 0;
    }

    UdpSocket m_client, m_serverSocket;
    std::unique_ptr<ServerThread> m_server;
};

// ---- what is measured ----

// Keeps this thread, and those that it starts, on one core until it goes. Where the system wakes the other end makes
// more of a difference than all that is measured here. So each time is also the processor time of both ends.
class OneCore {
public:
    OneCore() {
        sched_getaffinity(0, sizeof m_former, &m_former);
        cpu_set_t here;
        CPU_ZERO(&here);
        CPU_SET(static_cast<std::size_t>(sched_getcpu()), &here);
        sched_setaffinity(0, sizeof here, &here);
    }
    ~OneCore() { sched_setaffinity(0, sizeof m_former, &m_former); }
    OneCore(const OneCore&) = delete;

private:
    cpu_set_t m_former;
};

Seconds Now() { return std::chrono::steady_clock::now().time_since_epoch(); }

// The time of one request and its reply.
template <class Way>
auto Exchanges(int inFlight) {
    return [way = std::make_shared<Way>(false), inFlight] {
        const int count = 20 * inFlight;
        const Seconds start = Now();
        way->Exchange(count, inFlight);
        Report((Now() - start) / count);
    };
}
template <class Opponent>
auto CompareExchanges(int inFlight) {
    return [inFlight] {
        const auto core = std::make_shared<OneCore>();
        return Sides([core, ours = Exchanges<Connection>(inFlight)] { ours(); }, Exchanges<Opponent>(inFlight));
    };
}

// The time until a reply is there, one request after the other, when one datagram in twenty is lost: the median or the
// worst of 30.
template <class Way>
auto Losses(bool isWorst) {
    return [way = std::make_shared<Way>(true), isWorst] {
        std::vector<Seconds> times(30);
        for (Seconds& time : times) {
            const Seconds start = Now();
            way->Exchange(1, 1);
            time = Now() - start;
        }
        std::ranges::sort(times);
        Report(isWorst ? times.back() : times[times.size() / 2]);
    };
}

auto CompareLosses(bool isWorst) {
    return [=] { return Sides(Losses<Connection>(isWorst), Losses<ENetConnection>(isWorst)); };
}

const Bench paths[] = {
    {"connection: 1 in flight", "ENet", CompareExchanges<ENetConnection>(1)},
    {"connection: 1 in flight, floor", "plain datagrams", CompareExchanges<Datagrams>(1)},
    {"connection: 32 in flight", "ENet", CompareExchanges<ENetConnection>(32)},
    {"connection: 32 in flight, floor", "plain datagrams", CompareExchanges<Datagrams>(32)},
    {"connection: 5 % lost, median", "ENet", CompareLosses(false)},
    {"connection: 5 % lost, worst of 30", "ENet", CompareLosses(true)},
};

}  // namespace
}  // namespace Korrin::Benchmarks
