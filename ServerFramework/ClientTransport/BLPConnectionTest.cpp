#include "ServerFramework/ClientTransport/BLPConnection.h"

#include <poll.h>

#include <chrono>
#include <functional>
#include <thread>

#include "Base/Errors.h"
#include "Base/TestClock.h"
#include "Base/records/RecordTable.h"
#include "ServerFramework/ClientTransport/TestEnds.h"
#include "ServerFramework/ClientTransport/TestServer.h"
#include "ServerFramework/ClientTransport/TransportLog.h"
#include "ServerFramework/ClientTransport/UdpSocket.h"

namespace Marlis::ClientTransport {

KORRIN_TABLE(Ask, FIELD(1, number), FIELD(2, text))
KORRIN_TABLE(Answer, FIELD(1, number), FIELD(2, text))

using namespace std::chrono_literals;
using Korrin::Bind;
using testing::ElementsAre;
using enum BLPConnection::ConnState;

// A connection whose rounds run in Update(), in virtual time, and a server on this machine.
struct ConnectionTest : testing::Test {
    ConnectionTest() {
        connection.StateChanged.Add(Bind<&ConnectionTest::OnStateChanged>(this));
        connection.ConnectionTimeout.Add(Bind<&ConnectionTest::OnTimeout>(this));
        connection.AddListener(Bind<&ConnectionTest::OnAnswer>(this));
        connection.AddListener(Bind<&ConnectionTest::OnAborted>(this));
        connection.AddListener(Bind<&ConnectionTest::OnEnded>(this));
    }
    void OnStateChanged(BLPConnection&, BLPConnection::ConnState, BLPConnection::ConnState to,
                        BLPConnection::ConnEvent cause) {
        changes.push_back(ToText(to) + " by " + ToText(cause));
    }
    void OnTimeout(bool hasReceivedUdpPackets) { timeouts.push_back(hasReceivedUdpPackets); }
    void OnAnswer(const Answer& answer, QueryId queryId) {
        heard.push_back(std::to_string(queryId.value_or(0)) + ": " + std::to_string(answer.number));
        if (onAnswer) onAnswer(answer);
    }
    void OnAborted(const QueryAbortedMessage& aborted, QueryId queryId) {
        heard.push_back(std::to_string(queryId.value_or(0)) + ": " + Korrin::DescribeError(aborted.error));
    }
    void OnEnded(const SessionEndedMessage& ended) { heard.push_back("ended: " + ended.reason_string.value_or("")); }

    void Connect() {
        session = server.peer.AddSession();
        connection.BeginConnect(session);
        Run(100ms);
        ASSERT_EQ(connection.State(), Established);
    }
    void Run(std::chrono::microseconds span) {
        for (; span > 0s; span -= 10ms) {
            time.Step(10ms);
            connection.Update();
            server.peer.Update();
        }
        connection.Update();
    }
    IPEndPoint ClientEndPoint() {
        sockaddr_in bound{};
        socklen_t length = sizeof bound;
        EXPECT_EQ(getsockname(connection.Socket(), reinterpret_cast<sockaddr*>(&bound), &length), 0);
        return IPEndPoint::Loopback(ntohs(bound.sin_port));
    }
    TestServer::Connection& Client() { return *server.peer.Find(session.SessionID); }

    Korrin::TestClock time;
    Korrin::ClockReplacement replaced{time};
    TestServer server;
    BLPConnection connection{TestProtocol(), false, 30, 15, std::nullopt};
    ConnectParams session;
    std::vector<std::string> changes, heard;
    std::vector<bool> timeouts;
    std::function<void(const Answer&)> onAnswer;
};

TEST_F(ConnectionTest, AsksAndIsAnswered) {
    connection.Send(Ask{0}, 1);  // nowhere yet
    EXPECT_EQ(connection.SessionID(), 0u);
    Connect();
    EXPECT_EQ(connection.SessionID(), session.SessionID);
    EXPECT_EQ(connection.EndPoint(), session.IPEndPoint);
    EXPECT_THAT(changes, ElementsAre("Connecting by Connect", "Established by ReceiveFirst"));
    connection.Send(Ask{5}, 12);
    connection.Send(Ask{6});
    Run(20ms);
    EXPECT_THAT(heard, ElementsAre("12: 5", "0: 6"));

    // A listener may send.
    onAnswer = [this](const Answer& answer) {
        if (answer.number < 10) connection.Send(Ask{answer.number + 1});
    };
    heard.clear();
    connection.Send(Ask{7});
    Run(100ms);
    EXPECT_THAT(heard, ElementsAre("0: 7", "0: 8", "0: 9", "0: 10"));
    EXPECT_EQ(connection.Unconfirmed(), 0u);
}

TEST_F(ConnectionTest, TakesMessagesOfAnySizeFromTheServer) {
    Connect();
    const std::string large(500'000, 'l'), medium(1'300, 'm');
    std::vector<std::string> texts;
    onAnswer = [&](const Answer& answer) { texts.push_back(answer.text.value_or("")); };
    Client().Send(Answer{1, "small"});
    Client().Send(Answer{2, large}, 5);
    for (int i = 0; i < 100; ++i) Client().Send(Answer{3, "small"});
    Client().Send(Answer{4, medium});
    Run(2s);
    std::vector<std::string> expected(100, "small");
    expected.insert(expected.begin(), {"small", large});
    expected.push_back(medium);
    EXPECT_EQ(texts, expected);
    EXPECT_EQ(heard.at(1), "5: 2");
    EXPECT_GT(connection.GetReceivedPayloadBytes(), 500'000);
    EXPECT_GT(connection.GetReceivedBytes(), connection.GetReceivedPayloadBytes());
}

TEST_F(ConnectionTest, HearsThatAQueryFailed) {
    server.handler = [](TestServer::Connection& client, const Ask& question, QueryId queryId) {
        if (question.number == 1)
            client.Send(QueryAbortedMessage{std::make_exception_ptr(Korrin::Failure("no units"))}, queryId);
        else if (question.number == 4)
            client.Send(999, queryId, "");  // of a newer server
        else
            client.Send(Answer::Opcode, queryId, question.number == 2 ? "\x08" : "\x0F");  // cut short, or nonsense
    };
    Connect();
    connection.Send(Ask{1}, 11);
    connection.Send(Ask{2}, 12);
    connection.Send(Ask{3}, 13);
    connection.Send(Ask{3});
    connection.Send(Ask{4}, 14);
    Run(50ms);
    EXPECT_THAT(heard, ElementsAre("11: no units", "12: could not parse response", "13: could not parse response",
                                   "14: could not parse response"));
}

TEST_F(ConnectionTest, EndsWithTheSession) {
    Connect();
    Client().EndSession(0, "maintenance");
    Run(50ms);
    EXPECT_EQ(connection.State(), SessionEnded);
    EXPECT_THAT(heard, ElementsAre("ended: maintenance"));
    EXPECT_FALSE(server.peer.Find(session.SessionID)) << "the server has heard that the client knows";

    Connect();  // the same object, with a new session
    connection.Send(Ask{5});
    Run(20ms);
    EXPECT_EQ(heard.back(), "0: 5");
}

TEST_F(ConnectionTest, MayChangeItsSession) {
    Connect();
    session = server.peer.AddSession();
    connection.BeginConnect(session);
    server.peer.Update();
    EXPECT_TRUE(Client().IsOpen()) << "the new server hears of it at once";
    connection.Send(Ask{5});
    Run(50ms);
    EXPECT_THAT(heard, ElementsAre("0: 5"));
    EXPECT_EQ(changes.size(), 2u);
}

TEST_F(ConnectionTest, TimesOut) {
    session = server.peer.AddSession();
    session.ServerSecret = std::string(32, 'x');  // so nothing that the server sends is genuine
    connection.BeginConnect(session);
    Run(14900ms);
    EXPECT_EQ(connection.State(), Connecting);
    Run(200ms);
    EXPECT_EQ(connection.State(), TimedOut);
    EXPECT_THAT(timeouts, ElementsAre(false));

    Connect();
    const auto keepSilent = [this](std::chrono::seconds span) {
        time.Step(span);
        connection.Update();
        connection.Update();
    };
    connection.SetNoTimeout(true);
    keepSilent(60s);
    EXPECT_EQ(connection.State(), Established);
    EXPECT_TRUE(connection.ConnectionHasTimedOut());
    connection.SetNoTimeout(false);
    keepSilent(1s);
    EXPECT_EQ(connection.State(), TimedOut);
    EXPECT_THAT(timeouts, ElementsAre(false, true));
}

// Whoever waits for the socket wakes up as long as there is anything to do.
TEST_F(ConnectionTest, TakesAllThatItsSocketNoLongerTellsOf) {
    Connect();
    UdpSocket stranger;
    stranger.Open(AF_INET);
    stranger.Send(std::string(200, 'x'), ClientEndPoint());
    for (int i = 0; i < 64; ++i) stranger.Send(std::string(100, 'x'), ClientEndPoint());
    stranger.Flush();
    connection.ResetReceivedBytes();
    for (pollfd source{connection.Socket(), POLLIN, 0}; poll(&source, 1, 0) > 0;) connection.Update();
    EXPECT_EQ(connection.GetReceivedBytes(), 228 + 64 * 128);
}

// A round holds the lock that sending needs.
TEST_F(ConnectionTest, WorksOffAFloodInPortions) {
    Connect();
    UdpSocket stranger;
    stranger.Open(AF_INET);
    for (std::size_t i = 0; i < 100; ++i) {
        stranger.Send(std::string(100 + i % 2, 'x'), ClientEndPoint());
        stranger.Flush();
    }
    connection.ResetReceivedBytes();
    connection.Update();
    EXPECT_LT(connection.GetReceivedBytes(), 70 * 129);
    connection.Update();
    EXPECT_EQ(connection.GetReceivedBytes(), 50 * (128 + 129));
}

// Datagrams from anybody neither establish a connection nor keep it, nor do they stop it from hearing the server.
TEST_F(ConnectionTest, MindsNoStranger) {
    session = server.peer.AddSession();
    connection.BeginConnect(session);
    UdpSocket stranger;
    stranger.Open(AF_INET);
    connection.Send(Ask{1});  // binds the socket
    const IPEndPoint client = ClientEndPoint();
    const auto bother = [&] {
        const std::string bytes(3000, '\0');
        for (const std::size_t size : {0, 1, 9, 10, 18, 200, 1500, 3000})
            EXPECT_GE(sendto(stranger.Handle(), bytes.data(), size, 0, client.Address(), client.Length()), 0);
    };
    const auto begin = connection.LastReceived();
    for (int i = 0; i < 10; ++i) {
        bother();
        time.Step(10ms);
        connection.Update();
    }
    EXPECT_EQ(connection.State(), Connecting);
    EXPECT_EQ(connection.LastReceived(), begin);

    bother();
    Run(50ms);
    EXPECT_EQ(connection.State(), Established);
    const auto heardAt = connection.LastReceived();
    for (int i = 0; i < 16; ++i) {
        bother();
        time.Step(1s);
        connection.Update();
    }
    EXPECT_EQ(connection.LastReceived(), heardAt);
    EXPECT_EQ(connection.State(), TimedOut);
}

// The server is gone, but somebody has listened and sends its last packets again.
TEST_F(ConnectionTest, IsNotKeptByRepetitions) {
    TestEnd gone(ProtocolMode::Server, time);
    UdpSocket socket;
    socket.Open(AF_INET);
    socket.Bind(IPEndPoint::Loopback(0));
    connection.BeginConnect({0x11223344, TestEnd::Key(0x00), TestEnd::Key(0x20), socket.LocalEndPoint()});
    for (int second = 0; second < 20; ++second) {
        time.Step(1s);
        connection.Update();
        while (const auto datagram = socket.Receive())
            if (second < 3) gone.Receive(datagram->bytes);
        for (const std::string& packet : gone.sent) socket.Send(packet, ClientEndPoint());
        socket.Flush();
    }
    EXPECT_THAT(changes, ElementsAre("Connecting by Connect", "Established by ReceiveFirst", "TimedOut by Timeout"));
}

TEST_F(ConnectionTest, SendsAHandshakeFirst) {
    std::vector<std::uint32_t> asked;
    server.handler = [&](auto&, const Ask& question, auto) { asked.push_back(question.number); };
    session = server.peer.AddSession();
    session.HandshakeMessage = ServerFramework::AnyMessage::Of(Ask{1});
    connection.BeginConnect(session);
    connection.Send(Ask{2});
    Run(50ms);
    EXPECT_THAT(asked, ElementsAre(1, 2));
    connection.BeginConnect(server.peer.AddSession(), ServerFramework::AnyMessage::Of(Ask{3}));
}

TEST_F(ConnectionTest, RefusesWhatItCannotUse) {
    const auto make = [](const ServerFramework::OpcodeTable& protocol) {
        BLPConnection(protocol, false, 30, 15, std::nullopt);
    };
    using ServerFramework::TypeOf;
    EXPECT_THROW(make({{0xFF00, TypeOf<Ask>()}}), Korrin::ArgumentError);
    EXPECT_THROW(make({{1, TypeOf<Ask>()}, {2, TypeOf<Ask>()}}), Korrin::ArgumentError);

    session = server.peer.AddSession();
    ConnectParams shortKey = session;
    shortKey.ClientSecret.pop_back();
    EXPECT_THROW(connection.BeginConnect(shortKey), Korrin::ArgumentError);
    ConnectParams oldProtocol = session;
    oldProtocol.ProtocolVersion = ProtocolVersion::V1;
    EXPECT_THROW(connection.BeginConnect(oldProtocol), Korrin::ArgumentError);
    EXPECT_THROW(connection.BeginConnect(session, ServerFramework::AnyMessage::Of(ServerFramework::ByteSegment{})),
                 Korrin::ArgumentError);
    EXPECT_EQ(connection.State(), Created);

    connection.Update();
    std::jthread([&] { EXPECT_THROW(connection.Send(Ask{1}), Korrin::InvalidOperation); });
}

// ---- with a thread of its own ----

struct ThreadedConnectionTest : testing::Test {
    ThreadedConnectionTest() {
        connection.StateChanged.Add(Bind<&ThreadedConnectionTest::OnStateChanged>(this));
        connection.AddListener(Bind<&ThreadedConnectionTest::OnAnswer>(this));
        ClientUtil::MessageTransmit.Add(Bind<&ThreadedConnectionTest::OnTransmit>(this));
    }
    ~ThreadedConnectionTest() override {
        connection.Dispose();
        ClientUtil::MessageTransmit.Remove(Bind<&ThreadedConnectionTest::OnTransmit>(this));
    }
    void OnTransmit(const MessageLogItem&) { connection.RTT(); }  // nor here
    void OnStateChanged(BLPConnection& of, BLPConnection::ConnState, BLPConnection::ConnState,
                        BLPConnection::ConnEvent) {
        of.Unconfirmed();  // no lock is held
        throw Korrin::Failure("a handler that can't");
    }
    void OnAnswer(const Answer& answer) { heard.push_back(answer.number); }

    bool Until(const std::function<bool()>& condition) {
        const auto end = std::chrono::steady_clock::now() + 10s;
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            server.peer.Wait(1ms);
            server.peer.Update();
            connection.Update();
        }
        return true;
    }

    TestServer server;
    BLPConnection connection{TestProtocol(), true, 30, 15, std::nullopt};
    std::vector<std::uint32_t> heard;
};

TEST_F(ThreadedConnectionTest, PausesAndResumes) {
    connection.BeginConnect(server.peer.AddSession());
    ASSERT_TRUE(Until([&] { return connection.State() == Established; }));
    connection.Send(Ask{1});
    ASSERT_TRUE(Until([&] { return heard.size() == 1; }));

    connection.PauseNetworkThread();
    connection.PauseNetworkThread();
    std::this_thread::sleep_for(30ms);
    connection.Send(Ask{2});
    for (int i = 0; i < 5; ++i) {
        server.peer.Wait(5ms);
        server.peer.Update();
        connection.Update();
    }
    EXPECT_EQ(heard.size(), 1u);
    connection.ResumeNetworkThread();
    connection.ResumeNetworkThread();
    EXPECT_TRUE(Until([&] { return heard.size() == 2; }));

    connection.PauseNetworkThread();
    connection.Dispose();
    connection.Dispose();
}

TEST_F(ThreadedConnectionTest, ReportsThatItCannotGoOn) {
    ConnectParams nowhere = server.peer.AddSession();
    nowhere.IPEndPoint = {};
    std::vector<bool> timeouts;
    const auto subscription =
        connection.ConnectionTimeout.Subscribe([&](bool heardBefore) { timeouts.push_back(heardBefore); });
    connection.BeginConnect(nowhere);
    EXPECT_TRUE(Until([&] { return !timeouts.empty(); }));
    EXPECT_EQ(connection.State(), TimedOut);
    EXPECT_THAT(timeouts, ElementsAre(false));
}

}  // namespace Marlis::ClientTransport
