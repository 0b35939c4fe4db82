#include "ServerFramework/ClientTransport/BLPConnection.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <condition_variable>
#include <exception>
#include <mutex>
#include <stop_token>
#include <thread>
#include <type_traits>
#include <utility>

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/ClientSession.h"
#include "ServerFramework/ClientTransport/FairMutex.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using ServerFramework::AnyMessage;

// The session behind a lock, and the thread that runs its rounds. The lock is held for one round or for one message,
// and never while others are called: what the session has to tell is told afterwards.
class BLPConnection::Network {
public:
    Network(BLPConnection& connection, const ServerFramework::OpcodeTable& protocol, int tickRate, int timeoutSeconds)
        : m_connection(connection), m_session(protocol, tickRate, timeoutSeconds) {}
    ~Network() {
        Stop();
        close(m_wake);
    }
    Network(const Network&) = delete;

    void Start() {
        m_thread = std::jthread([this](const std::stop_token& stop) { Run(stop); });
    }
    void Stop() {
        if (!m_thread.joinable()) return;
        m_thread.request_stop();
        m_thread.join();
    }
    void SetPaused(bool value) {
        {
            const std::scoped_lock hold(m_pauseLock);
            m_isPaused = value;
        }
        m_resumed.notify_all();
    }

    template <class Work>
    auto Locked(Work work) {
        const QuietTime quiet;
        const std::scoped_lock hold(m_lock);
        return work(m_session);
    }
    // What the current session says; nothing before the first one.
    template <class Answer>
    std::decay_t<Answer> Ask(Answer (ClientTransport::Session::*question)() const) {
        const std::scoped_lock hold(m_lock);
        const auto& session = m_session.Current();
        return session ? (*session.*question)() : std::decay_t<Answer>();
    }
    // For what any thread may ask without the lock.
    ClientSession& Session() { return m_session; }

    void ConnectSoon(ConnectParams connectParams) {
        Locked([&](auto&) { m_connectParams = std::move(connectParams); });
        Wake();
    }
    // A round has two halves, so that where no thread runs it, the answers of listeners can go between them: then they
    // carry the acknowledgement.
    void BeginRound() {
        Locked([this](ClientSession& session) {
            if (const auto connectParams = std::exchange(m_connectParams, std::nullopt))
                session.Connect(*connectParams);
            session.Receive();
        });
        TellStateChanges();
    }
    void EndRound() {
        Locked([](ClientSession& session) {
            session.Maintain();
            session.Flush();
        });
    }

    // Whether the server had been heard before the connection timed out; none unless that is new.
    std::optional<bool> TakeTimeout() {
        const Silence silence = m_silence.exchange(Silence::None);
        return silence == Silence::None ? std::nullopt : std::optional(silence == Silence::Later);
    }

private:
    enum class Silence { None, FromTheStart, Later };

    void Run(const std::stop_token& stop) {
        const std::stop_callback wake(stop, [this] { Wake(); });
        try {
            while (WaitUntilResumed(stop)) {
                BeginRound();
                EndRound();
                WaitForDatagram();
            }
        } catch (...) {
            Log::WriteException("NetworkThread", std::current_exception());
            Locked([](ClientSession& session) { session.Fail(); });
            TellStateChanges();
        }
    }
    bool WaitUntilResumed(const std::stop_token& stop) {
        std::unique_lock hold(m_pauseLock);
        m_resumed.wait(hold, stop, [this] { return !m_isPaused; });
        return !stop.stop_requested();
    }
    void WaitForDatagram() {
        // A closed session leaves its datagrams unread: they would end every wait at once.
        const int socket = m_session.AreChannelsOpen() ? m_session.Socket().Handle() : -1;
        std::array<pollfd, 2> sources{{{socket, POLLIN, 0}, {m_wake, POLLIN, 0}}};
        poll(sources.data(), sources.size(), socket < 0 ? -1 : 10);
        eventfd_t ignored = 0;
        if (sources[1].revents) eventfd_read(m_wake, &ignored);
    }
    void Wake() { eventfd_write(m_wake, 1); }

    void TellStateChanges() {
        const auto changes = Locked([](ClientSession& session) { return session.TakeStateChanges(); });
        for (const auto& [from, to, cause] : changes) {
            if (to == ConnState::TimedOut)
                m_silence = from == ConnState::Established ? Silence::Later : Silence::FromTheStart;
            Korrin::Guarded("StateChanged", [&] { m_connection.StateChanged.Raise(m_connection, from, to, cause); });
            Log::Info("RTC State: {0} -> {1} ({2})", from, to, cause);
        }
    }

    BLPConnection& m_connection;
    FairMutex m_lock;  // guards the two below
    ClientSession m_session;
    std::optional<ConnectParams> m_connectParams;  // for the next round

    std::atomic<Silence> m_silence = Silence::None;
    std::mutex m_pauseLock;
    std::condition_variable_any m_resumed;
    bool m_isPaused = false;
    const int m_wake = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    std::jthread m_thread;
};

BLPConnection::BLPConnection(const ServerFramework::OpcodeTable& protocol, bool multiThreaded, int tickRate,
                             int timeoutSeconds, std::optional<Korrin::LogLevel> logLevel)
    : IsMultiThreaded(multiThreaded) {
    Log::SetLogLevel(logLevel);
    m_network = std::make_unique<Network>(*this, protocol, tickRate, timeoutSeconds);
    for (const auto& [opcode, type] : m_network->Session().MessageTypes()) m_listeners.AddType(type);
    Log::Info("Running networking in {0} thread", multiThreaded ? "background" : "main");
    if (multiThreaded) m_network->Start();
}
BLPConnection::~BLPConnection() = default;

void BLPConnection::BeginConnect(ConnectParams connectParams, AnyMessage handshakeMessage) {
    if (handshakeMessage.object) connectParams.HandshakeMessage = std::move(handshakeMessage);
    m_network->Session().Check(connectParams);
    m_network->ConnectSoon(std::move(connectParams));
    if (IsMultiThreaded) return;
    m_network->BeginRound();
    m_network->EndRound();
}
void BLPConnection::Dispose() { m_network->Stop(); }
void BLPConnection::PauseNetworkThread() { m_network->SetPaused(true); }
void BLPConnection::ResumeNetworkThread() { m_network->SetPaused(false); }

// ---- the application's thread ----

// While it lasts, what is sent waits, to leave together at the end.
class BLPConnection::Gathering {
public:
    explicit Gathering(BLPConnection& connection)
        : m_connection(connection), m_isNested(std::exchange(connection.m_isGathering, true)) {}
    ~Gathering() {
        m_connection.m_isGathering = m_isNested;
        Korrin::Guarded("EndRound", [this] {
            if (!m_connection.IsMultiThreaded)
                m_connection.m_network->EndRound();
            else if (std::exchange(m_connection.m_hasGathered, false))
                m_connection.m_network->Locked([](ClientSession& session) { session.Flush(); });
        });
    }
    Gathering(const Gathering&) = delete;

private:
    BLPConnection& m_connection;
    const bool m_isNested;
};

void BLPConnection::RequireClientThread() {
    const std::thread::id here = std::this_thread::get_id();
    std::thread::id known = m_clientThread;
    if (known == here) return;
    known = {};
    if (!m_clientThread.compare_exchange_strong(known, here) && known != here)
        throw Korrin::InvalidOperation("BLPConnection.Update and .Send must always be called from the same thread");
}

void BLPConnection::Update() {
    RequireClientThread();
    UpdateTime();
    if (const auto hadHeard = m_network->TakeTimeout()) ConnectionTimeout.Raise(*hadHeard);
    if (!IsMultiThreaded) m_network->BeginRound();
    const Gathering gathering(*this);
    m_isStopped = false;
    while (!m_isStopped) {
        const auto job = m_network->Session().TakeJob();
        if (!job) break;
        Dispatch(*job);
    }
}

void BLPConnection::UpdateTime() {
    ConnectionClock& clock = m_network->Session().Clock();
    const std::int64_t now = clock.ConnectionLocalClock();
    clock.UpdateDelta(now - std::exchange(m_frameFixedNow, now));
    m_currentUpdateFrame = clock.MakeFrame(clock.FrameId(clock.ConnectionClockToInstanceClock(now)));
}

void BLPConnection::Dispatch(const DispatchJob& job) {
    if (job.QueryId)
        OnQuery.Raise(job.Message, job.Frame, job.QueryId);
    else
        OnMessage.Raise(job.Message, job.Frame);
    if (!m_listeners.Dispatch(job)) Log::Warning("Unhandled message: {0}", job.Message.type->FullName());
}

template <class Work>
void BLPConnection::SendWith(Work work) {
    RequireClientThread();
    m_network->Locked([&](ClientSession& session) {
        if (!session.AreChannelsOpen()) return;
        work(session);
        if (m_isGathering)
            m_hasGathered = true;
        else
            session.Flush();
    });
}

void BLPConnection::Send(const AnyMessage& message, QueryId queryId, Semantic channel) {
    SendWith([&](ClientSession& session) { session.Send(message, queryId, channel); });
}
void BLPConnection::Send(std::uint16_t opcode, QueryId queryId, const AnyMessage& message,
                         const ServerFramework::IMessageCodec& coder, Semantic channel) {
    SendWith([&](ClientSession& session) {
        if (!session.Current()->Send(opcode, queryId, message, coder, channel))
            Log::Error("Message of type {0} would overflow buffer.", message.type->FullName());
    });
}
void BLPConnection::RawSend(std::uint16_t opcode, Korrin::ByteView bytes, Semantic channel) {
    SendWith([&](ClientSession& session) {
        if (!session.Current()->Send(opcode, {}, bytes, channel))
            Log::Error("Raw message with opcode {0} would overflow buffer.", opcode);
    });
}

// ---- state ----

BLPConnection::ConnState BLPConnection::State() const { return m_network->Session().State(); }
bool BLPConnection::AreChannelsOpen() const { return m_network->Session().AreChannelsOpen(); }
bool BLPConnection::ConnectionHasTimedOut() const { return m_network->Session().ConnectionHasTimedOut(); }
bool BLPConnection::NoTimeout() const { return m_network->Session().NoTimeout(); }
void BLPConnection::SetNoTimeout(bool value) { m_network->Session().SetNoTimeout(value); }

std::uint32_t BLPConnection::SessionID() const { return m_network->Ask(&Session::SessionID); }
IPEndPoint BLPConnection::EndPoint() const {
    return m_network->Locked([](ClientSession& session) { return session.EndPoint(); });
}
std::uint32_t BLPConnection::InstanceCounter() const { return m_network->Ask(&Session::InstanceCounter); }

const ConnectionClock& BLPConnection::Clock() const { return m_network->Session().Clock(); }
int BLPConnection::Socket() const { return m_network->Session().Socket().Handle(); }
RTT BLPConnection::RTT() const { return m_network->Ask(&Session::RTT); }
std::size_t BLPConnection::Unconfirmed() const { return m_network->Ask(&Session::Unconfirmed); }
std::int64_t BLPConnection::LastReceived() const { return m_network->Session().LastReceived(); }
float BLPConnection::TimeSinceLastPacket() const {
    return static_cast<float>(Clock().Now() - LastReceived()) / 1'000'000;
}
std::int64_t BLPConnection::GetReceivedBytes() const { return m_network->Session().Counters().bytes; }
std::int64_t BLPConnection::GetReceivedPayloadBytes() const { return m_network->Session().Counters().payloadBytes; }
void BLPConnection::ResetReceivedBytes() { m_network->Session().Counters().Reset(); }

}  // namespace Marlis::ClientTransport
