#include "LocalServer/peer/GamePeer.h"

#include "Base/Errors.h"
#include "Base/TestClock.h"
#include "Base/records/RecordTable.h"
#include "ServerFramework/Base/Exceptions.h"
#include "ServerFramework/Base/Service.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"
#include "ServerFramework/ClientTransport/TestEnds.h"

namespace Korrin::LocalServer {

using namespace Marlis::ClientTransport;
using namespace std::chrono_literals;
using ServerFramework::AnyMessage;
using testing::ElementsAre;

struct CmdAdd {
    static constexpr std::uint16_t Opcode = 10;
    std::vector<std::int32_t> numbers{};
};
struct ReplyAdd {
    static constexpr std::uint16_t Opcode = 11;
    std::int64_t sum{};
    Records::Text note{};
};
KORRIN_RECORD(CmdAdd);
KORRIN_RECORD(ReplyAdd);
KORRIN_TABLE(CmdAdd, FIELD(1, numbers))
KORRIN_TABLE(ReplyAdd, FIELD(1, sum), FIELD(2, note))

namespace {

struct SumsTable : ServerFramework::OperationTable<ServerFramework::Op<"Add", CmdAdd, ReplyAdd>> {};
using Sums = ServerFramework::Service<SumsTable>;

struct Handler final : Sums::IHandler<std::uint64_t> {
    Task<ReplyAdd> Handle(CmdAdd command, std::uint64_t client, std::stop_token stop) override {
        clients.insert(client);
        ++commands;
        if (waiting) {
            auto waits = UntilStopped(waiting->Get(), stop);
            co_await waits;
        }
        if (command.numbers.empty()) throw InvalidOperation("nothing to add");
        if (command.numbers.front() == 13)
            throw ServerFramework::TransportedError("a long story", "Story", std::string(600'000, '!'));
        ReplyAdd reply;
        for (const std::int32_t number : command.numbers) reply.sum += number;
        if (reply.sum == 0) reply.note = std::string(200'000, 'x');
        co_return reply;
    }
    std::set<std::uint64_t> clients;
    int commands = 0;
    std::optional<TaskSource<>> waiting;  // an addition ends when this does
};

// One player's end.
struct Client {
    explicit Client(const ConnectParams& session) : id(session.SessionID) {
        connection.AddListener(Bind<&Client::OnReply>(this));
        connection.AddListener(Bind<&Client::OnAborted>(this));
        connection.AddListener(Bind<&Client::OnNoService>(this));
        connection.BeginConnect(session);
    }
    void OnReply(const ReplyAdd& reply, QueryId queryId) {
        heard.push_back(NumberToText(*queryId) + ": " + NumberToText(reply.sum));
        noteLength = reply.note.value_or("").size();
    }
    void OnAborted(const QueryAbortedMessage& message, QueryId queryId) {
        heard.push_back(NumberToText(*queryId) + ": " + DescribeError(message.error));
    }
    void OnNoService(const NoServiceMessage& message) {
        heard.push_back("nobody takes " + NumberToText(message.opcode));
    }

    const std::uint32_t id;
    BLPConnection connection{ServerFramework::CreateProtocol(ServerFramework::rowsOf<CmdAdd, ReplyAdd>), false, 30, 15,
                             std::nullopt};
    std::vector<std::string> heard;
    std::size_t noteLength = 0;
};

}  // namespace

struct GamePeerTest : testing::Test {
    GamePeerTest() {
        peer.Connected.Add(Bind<&GamePeerTest::OnConnected>(this));
        peer.Closed.Add(Bind<&GamePeerTest::OnClosed>(this));
    }
    void OnConnected(PeerConnection& client) {
        Sums::AddService(client, handler,
                         [](const ServerFramework::QueryContext& context) { return context->ConnectionId(); });
    }
    void OnClosed(PeerConnection& client) { closed.push_back(client.SessionID()); }

    void Run(std::chrono::milliseconds span, std::initializer_list<Client*> clients) {
        for (; span > 0ms; span -= 10ms) {
            time.Step(10ms);
            for (Client* client : clients) client->connection.Update();
            peer.Update();
        }
        for (Client* client : clients) client->connection.Update();
    }

    TestClock time;
    ClockReplacement replaced{time};
    std::shared_ptr<Handler> handler = std::make_shared<Handler>();
    GamePeer peer;
    std::vector<std::uint32_t> closed;
};

TEST_F(GamePeerTest, ServesSeveralClients) {
    Client one(peer.AddSession()), other(peer.AddSession());
    Run(100ms, {&one, &other});
    one.connection.Send(CmdAdd{{1, 2, 3}}, 5);
    other.connection.Send(CmdAdd{}, 5);
    other.connection.Send(CmdAdd{{1, -1}}, 6);
    other.connection.Send(ReplyAdd{}, 7);
    one.connection.Send(CmdAdd{{13}}, 8);
    Run(200ms, {&one, &other});
    EXPECT_THAT(one.heard, ElementsAre("5: 6", "8: " + DescribeError(nullptr)));
    EXPECT_THAT(other.heard, ElementsAre("5: nothing to add", "6: 0", "nobody takes 11"));
    EXPECT_EQ(other.noteLength, 200'000u);
    EXPECT_THAT(handler->clients, testing::UnorderedElementsAre(one.id, other.id));
}

// Or their answers would fill the memory.
TEST_F(GamePeerTest, ServesNobodyFasterThanTheyListen) {
    Client one(peer.AddSession());
    Run(100ms, {&one});
    for (std::uint32_t query = 1; query <= 30; ++query) one.connection.Send(CmdAdd{{1, -1}}, query);
    Run(100ms, {});
    EXPECT_LT(handler->commands, 15);
    Run(10s, {&one});
    EXPECT_EQ(one.heard.size(), 30u);
}

TEST_F(GamePeerTest, ClosesWhoFallsSilent) {
    Client one(peer.AddSession()), other(peer.AddSession());
    Run(100ms, {&one, &other});
    Run(14s, {&one});
    EXPECT_TRUE(peer.Find(other.id));
    Run(2s, {&one});
    EXPECT_THAT(closed, ElementsAre(other.id));
    EXPECT_FALSE(peer.Find(other.id));
    EXPECT_TRUE(peer.Find(one.id)->IsOpen());

    peer.Find(one.id)->EndSession();
    Run(2s, {});  // no answer: it waits a second
    EXPECT_THAT(closed, ElementsAre(other.id, one.id));
}

// Its client has gone, and another one has got the port: after a new login that is the same player.
TEST_F(GamePeerTest, IsSilentToWhoHadTheAddressBefore) {
    UdpSocket socket;
    socket.Open(AF_INET);
    const auto connect = [&](const ConnectParams& session) {
        TestEnd client(ProtocolMode::Client, time, {session.SessionID, session.ClientSecret, session.ServerSecret});
        client.network = [&](ByteView packet) { socket.Send(packet, session.IPEndPoint); };
        client.Send(CmdAdd::Opcode, {}, "");
        socket.Flush();
        Run(50ms, {});
        return session.SessionID;
    };
    const std::uint32_t before = connect(peer.AddSession());
    peer.Find(before)->EndSession();  // which would be repeated for a second
    const std::uint32_t now = connect(peer.AddSession());
    EXPECT_THAT(closed, ElementsAre(before));
    EXPECT_TRUE(peer.Find(now)->IsOpen());
}

// Whoever asks may have a say in the text of an error.
TEST_F(GamePeerTest, HandlersMayWaitBeforeTheyAnswerOrFail) {
    Client one(peer.AddSession());
    Run(100ms, {&one});
    handler->waiting.emplace();
    one.connection.Send(CmdAdd{{1, 2}}, 5);
    one.connection.Send(CmdAdd{{13}}, 6);
    Run(100ms, {&one});
    EXPECT_TRUE(one.heard.empty());
    handler->waiting->Set();
    Run(100ms, {&one});
    EXPECT_THAT(one.heard, ElementsAre("5: 3", "6: " + DescribeError(nullptr)));
}

TEST_F(GamePeerTest, StopsQueriesForWhichNobodyWaits) {
    Client one(peer.AddSession());
    Run(100ms, {&one});
    handler->waiting.emplace();
    one.connection.Send(CmdAdd{{1, 2, 3}}, 5);
    one.connection.Send(CancelQueryMessage{}, 5);
    one.connection.Send(CancelQueryMessage{}, 5);  // comes too late, and that is no fault
    Run(100ms, {&one});
    handler->waiting.reset();
    one.connection.Send(CmdAdd{{4}}, 5);
    Run(100ms, {&one});
    EXPECT_THAT(one.heard, ElementsAre("5: 4"));
}

TEST_F(GamePeerTest, ForgetsAConnectionWhoseAnswerComesTooLate) {
    Client one(peer.AddSession());
    Run(100ms, {&one});
    handler->waiting.emplace();
    one.connection.Send(CmdAdd{{1, 2, 3}}, 5);
    Run(100ms, {&one});
    const std::weak_ptr<PeerConnection> connection = peer.Find(one.id);
    Run(16s, {});
    EXPECT_THAT(closed, ElementsAre(one.id));
    EXPECT_FALSE(connection.expired()) << "the answer would have nowhere to go";
    handler->waiting->Set();
    Run(10ms, {});
    EXPECT_TRUE(connection.expired());
}

TEST_F(GamePeerTest, MovesAClientToAnotherInstance) {
    Client one(peer.AddSession());
    Run(3s, {&one});
    peer.Find(one.id)->Transfer(-1h);
    Run(10s, {&one});  // the clocks are compared on
    EXPECT_EQ(one.connection.State(), BLPConnection::ConnState::Established);
    EXPECT_EQ(one.connection.InstanceCounter(), 1u);
    EXPECT_NEAR(one.connection.Clock().FrameId(), 30 * 3613, 3);
}

// Its packets are the identity of a client, not its address. But whoever listens on the way can send an old one again.
TEST_F(GamePeerTest, FollowsOnlyTheClientItself) {
    std::vector<std::uint16_t> answeredTo;
    TestEnd client(ProtocolMode::Client, time);
    const auto server = std::make_shared<PeerConnection>(
        ConnectParams{.SessionID = 0x11223344, .ClientSecret = TestEnd::Key(0x00), .ServerSecret = TestEnd::Key(0x20)},
        time, [&](ByteView, const IPEndPoint& to) { answeredTo.push_back(to.Port()); });
    const auto receive = [&](std::string packet, std::uint16_t port) {
        server->Receive(std::span(reinterpret_cast<std::uint8_t*>(packet.data()), packet.size()),
                        IPEndPoint::Loopback(port));
        server->Update();
    };
    for (const std::uint16_t port : {1, 2}) {
        client.Send(7, {}, "hello");
        receive(client.sent.back(), port);
    }
    for (int second = 0; second < 16; ++second) {
        receive(client.sent.front(), 666);
        time.Step(1s);
    }
    EXPECT_THAT(answeredTo, testing::Not(testing::Contains(666)));
    server->Update();
    EXPECT_TRUE(server->IsClosed());
}

// The server's end alone, over a network that loses, doubles and reorders.
TEST_F(GamePeerTest, SendsMessagesOfAnySizeOverABadNetwork) {
    TestNetwork network(time, 7, {.lost = 0.05, .doubled = 0.02, .late = 0.05});
    ConnectParams session{
        .SessionID = 0x11223344, .ClientSecret = TestEnd::Key(0x00), .ServerSecret = TestEnd::Key(0x20)};
    TestEnd client(ProtocolMode::Client, time);
    const auto server = std::make_shared<PeerConnection>(session, time, [&](ByteView packet, const auto&) {
        network.Send(packet, [&](auto arrived) { client.Receive(arrived); });
    });
    client.network = [&](ByteView packet) {
        network.Send(packet, [&](auto arrived) { server->Receive(arrived, {}); });
    };
    const auto run = [&](auto until) {
        for (int i = 0; i < 20'000 && !until(); ++i) {
            client.session.Update();
            client.Send(CmdAdd::Opcode, {}, "");
            network.Step(10ms);
            server->Update();
        }
    };
    run([&] { return server->IsOpen(); });

    std::vector<TestEnd::Message> sent;
    for (const std::size_t size : {0, 10, 990, 100, 5'000, 1'478, 1'479, 100'000, 1, 2, 3, 524'288, 1'000}) {
        const auto queryId = size % 2 ? QueryId(size) : QueryId();
        sent.push_back({7, queryId, std::string(size, static_cast<char>('a' + size % 26))});
        server->Send(7, queryId, sent.back().payload);
    }
    EXPECT_THROW(server->Send(7, {}, std::string(524'289, 'x')), ArgumentError);
    run([&] { return client.received.size() == sent.size(); });
    EXPECT_TRUE(client.received == sent);
}

}  // namespace Korrin::LocalServer
