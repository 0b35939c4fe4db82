// The services and protocols of the game over one connection, with bytes between the two ends.
#include "Base/Log.h"
#include "Engine/Core/values/KernelError.h"
#include "Engine/Transport/stubs/AdminService.h"
#include "Engine/Transport/stubs/ChatService.h"
#include "Engine/Transport/stubs/GameService.h"
#include "Engine/Transport/stubs/HacksService.h"
#include "Engine/Transport/stubs/SysProtocol.h"
#include "Engine/Transport/stubs/TransportProtocol.h"
#include "ServerFramework/Base/TestConnection.h"

namespace Korrin::Transport {

using Engine::Core::KernelError;
using Engine::Core::Status;
using ServerFramework::DispatchResult;
using ServerFramework::Exchange;
using ServerFramework::NoResponse;
using ServerFramework::QueryContext;
using ServerFramework::TestConnection;
using ServerFramework::TypeOf;

struct Player {
    std::int64_t id;
};

// Answers what it has an Answer for.
class GameServer final : public GameOperations::Handling<GameServer, Player> {
public:
    template <class O>
    Task<typename O::Reply> Answer(typename O::Command command, Player player, std::stop_token stop) {
        if constexpr (requires { On(command, player, stop); })
            return On(std::move(command), player, std::move(stop));
        else
            throw NotSupported("not here");
    }

    std::optional<TaskSource<std::int64_t>> arrival;  // of the next army

private:
    Task<ReplyLoad> On(CmdLoad command, Player player, std::stop_token) {
        ReplyLoad reply{.server_timestamp = player.id};
        reply.players.resize(3);
        reply.config_url = command.language;
        co_return reply;
    }
    Task<ReplySendArmy> On(CmdSendArmy command, Player, std::stop_token stop) {
        if (command.heroes.empty()) throw KernelError(Status::ARMY_NOT_FOUND);
        if (arrival) {
            auto arriving = UntilStopped(arrival->Get(), stop);
            co_await arriving;
        }
        co_return ReplySendArmy{};
    }
};

class StubsTest : public testing::Test {
protected:
    StubsTest() { TestConnection::Join(near, far); }
    ~StubsTest() override { EXPECT_EQ(near.lockedBuffers + far.lockedBuffers, 0); }

    TestConnection near{1}, far{2};
};

template <class T>
std::string Failure(const Task<T>& task) {
    try {
        task.Result();
        return "none";
    } catch (const std::exception& error) {
        return error.what();
    }
}

// ---- requests ----

TEST_F(StubsTest, ClientAndServerOfTheGame) {
    const auto server = std::make_shared<GameServer>();
    const auto client = AddGameClient(near);
    const auto service = AddGameService(
        far, server, [](const QueryContext& query) { return Player{std::int64_t(query->ConnectionId())}; });

    const auto loading = client->Call(CmdLoad{.player_id = 7, .language = "de"});
    Exchange(near, far);
    EXPECT_EQ(loading.Result().server_timestamp, 2);
    EXPECT_EQ(loading.Result().players.size(), 3u);
    EXPECT_EQ(loading.Result().config_url, "de");

    // What breaks a rule is answered with its status.
    const auto refused = client->Call(CmdSendArmy{});
    near.Deliver();
    std::exception_ptr reason;
    ASSERT_TRUE(ServerFramework::ExceptionCodec::Read(far.sent.front().payload, reason));
    try {
        std::rethrow_exception(reason);
    } catch (const KernelError& error) {
        EXPECT_EQ(error.Status, Status::ARMY_NOT_FOUND);
    }
    Exchange(near, far);
    EXPECT_EQ(Failure(refused), "query aborted");

    // Two armies march; one is given up on its way.
    std::stop_source stop;
    server->arrival.emplace();
    const auto first = client->Call(CmdSendArmy{.heroes = {"a"}});
    const auto second = client->Call(CmdSendArmy{.heroes = {"b"}}, stop.get_token());
    Exchange(near, far);
    stop.request_stop();
    Exchange(near, far);
    EXPECT_EQ(Failure(second), "cancelled");
    EXPECT_FALSE(first.Done());
    server->arrival->Set(1);
    Exchange(near, far);
    EXPECT_EQ(Failure(first), "none");

    // Bytes that are no command end their query and nothing else.
    EXPECT_EQ(far.Receive({CmdUpgrade::Opcode, ServerFramework::QueryID32{99}, "\xFF"}), DispatchResult::Dispatched);
    EXPECT_EQ(far.sent.back().opcode, TestConnection::Abort);
}

TEST_F(StubsTest, TheGameServiceKnowsItsOpcodes) {
    const ServerFramework::Method load{"Load", TypeOf<CmdLoad>(), TypeOf<ReplyLoad>()};
    const auto client = AddGameClient(near);
    EXPECT_EQ(client->GetMethodForRequest(0), load);
    EXPECT_EQ(client->GetMethodForResponse(1), load);
    EXPECT_EQ(client->GetMethodForRequest(62).name, "SpeedupArmy");
    for (const std::uint16_t opcode : {1, 63, 64, 0xFF07}) EXPECT_EQ(client->GetMethodForRequest(opcode).name, "");
    for (const std::uint16_t opcode : {0, 64, 65, 0xFF07}) EXPECT_EQ(client->GetMethodForResponse(opcode).name, "");
}

TEST_F(StubsTest, AServerMayBeItsOwnHandler) {
    struct Chat final : ChatServiceBase<QueryContext> {
        Chat() : ServiceBase(std::identity()) {}
        Task<> Handle(CmdSendChat command, QueryContext, std::stop_token) override {
            lines.push_back(command.text.value_or(""));
            co_return;
        }
        std::vector<std::string> lines;
    };
    const auto chat = std::make_shared<Chat>();
    far.AddDispatcher(chat);
    const auto client = AddChatClient(near);
    const auto sending = client->Call(CmdSendChat{.text = "hello"});
    Exchange(near, far);
    EXPECT_EQ(Failure(sending), "none");
    EXPECT_EQ(chat->lines, std::vector<std::string>{"hello"});

    const ServerFramework::Method send{"SendChat", TypeOf<CmdSendChat>(), &NoResponse};
    EXPECT_EQ(client->GetMethodForRequest(4001), send);
    EXPECT_EQ(client->GetMethodForResponse(4001).name, "");
    EXPECT_EQ(near.Receive({4001, {}, ""}), DispatchResult::Unrecognized);
}

TEST_F(StubsTest, OneWayHacksLieBetweenReplies) {
    const auto client = AddHacksClient(near);
    EXPECT_EQ(client->GetMethodForRequest(2003).name, "HackKickMe");
    EXPECT_EQ(client->GetMethodForRequest(2003).response, &NoResponse);
    EXPECT_EQ(client->GetMethodForResponse(2003).name, "");
    EXPECT_EQ(near.Receive({2003, {}, ""}), DispatchResult::Unrecognized);
    EXPECT_EQ(near.Receive({2005, {}, ""}), DispatchResult::Dispatched);
}

class AdminServer final : public Sys::AdminOperations::Handling<AdminServer, QueryContext> {
public:
    template <class O>
    Task<typename O::Reply> Answer(typename O::Command, QueryContext, std::stop_token) {
        co_return typename O::Reply{};
    }
};

TEST_F(StubsTest, MapsAreCreatedUnderANumberOfTheServicesOwn) {
    const auto client = Sys::AddAdminClient(near);
    const auto service = Sys::AddAdminService(far, std::make_shared<AdminServer>());
    const auto creating = client->Call(Sys::CreateMapRequest{});
    const auto blocking = client->Call(Sys::BlockClientsRequest{});
    EXPECT_EQ(near.sent[0].opcode, 3013);
    EXPECT_EQ(near.sent[1].opcode, 3012);
    near.Deliver();
    EXPECT_EQ(far.sent[0].opcode, 3013);
    EXPECT_EQ(far.sent[1].opcode, 3003);
    Exchange(near, far);
    EXPECT_EQ(Failure(creating), "none");
    EXPECT_EQ(Failure(blocking), "none");
    for (const std::uint16_t opcode : {3001, 3002, 3023})
        EXPECT_EQ(far.Receive({opcode, {}, ""}), DispatchResult::Unrecognized);
}

// ---- messages without an answer ----

struct Heard {
    std::vector<std::string> all;
    void OnReload(const MsgReload& message, const QueryContext&) {
        all.push_back("event " + std::to_string(static_cast<int>(*message.reason)));
    }
};

class PushHandler final : public ITransportProtocol<QueryContext> {
public:
    explicit PushHandler(Heard& heard) : m_heard(heard) {}

private:
    void Handle(const MsgReload&, const QueryContext&) override { m_heard.all.push_back("handler"); }
    void Handle(const MsgChatMessage&, const QueryContext&) override { throw NotSupported("no chat"); }
    void Handle(const MsgCombatUpdate&, const QueryContext&) override {}
    void Handle(const MsgUpdatePlayerName&, const QueryContext&) override {}
    void Handle(const MsgPushMessage&, const QueryContext&) override {}
    void Handle(const MsgUpdateArmies&, const QueryContext&) override {}
    void Handle(const MsgUpdatePOIs&, const QueryContext&) override {}
    void Handle(const MsgUpdateGuilds&, const QueryContext&) override {}
    void Handle(const MsgUpdateMap&, const QueryContext&) override {}
    void Handle(const MsgUpdateInventory&, const QueryContext&) override {}
    void Handle(const MsgUpdatePlayer&, const QueryContext&) override {}
    void Handle(const Error&, const QueryContext&) override {}

    Heard& m_heard;
};

TEST_F(StubsTest, PushesReachSubscribersThenTheHandler) {
    Heard heard;
    const auto server = AddTransportProtocol(far);
    const auto client = AddTransportProtocol(near, std::make_shared<PushHandler>(heard));
    client->On<MsgReload>().Add(Bind<&Heard::OnReload>(&heard));

    ITransportProtocolSend& pushes = *server;
    pushes.Send(MsgReload{.reason = static_cast<Protobuf::Shared::SessionStatus>(13)});
    EXPECT_EQ(far.sent.front().opcode, 1007);
    EXPECT_FALSE(far.sent.front().queryId);
    Exchange(near, far);
    EXPECT_EQ(heard.all, (std::vector<std::string>{"event 13", "handler"}));

    far.bufferSize = 1;
    try {
        pushes.Send(MsgReload{.reason = Protobuf::Shared::SessionStatus::Success});
        FAIL() << "sent";
    } catch (const Korrin::Failure& error) {
        EXPECT_STREQ(error.what(), "failed to serialize Korrin.Transport.MsgReload");
    }
    const ServerFramework::Method reload{"Korrin.Transport.MsgReload", TypeOf<MsgReload>(), &NoResponse};
    EXPECT_EQ(client->GetMethodForRequest(1007), reload);
    EXPECT_EQ(client->GetMethodForResponse(1007).name, "");
}

TEST_F(StubsTest, APushThatFailsIsLoggedAndNoMore) {
    std::string logged;
    const auto hook = HookLog([&](const LogRecord& record) { logged.append(record.text) += '\n'; });
    Heard heard;
    AddTransportProtocol(near, std::make_shared<PushHandler>(heard));
    const struct {
        std::uint16_t opcode;
        std::string payload, expected;
    } cases[] = {
        {4000, "",
         "[query C0] the request handler for 'Korrin.Transport.MsgChatMessage' threw an exception: "
         "NotSupported: no chat\n"},
        {1007, "\x10", "[query C0] failed to parse 'Korrin.Transport.MsgReload'\n"},
        {1007, "\x0B",
         "[query C0] the request handler for 'Korrin.Transport.MsgReload' threw an exception: "
         "FormatError: "},
    };
    for (const auto& [opcode, payload, expected] : cases) {
        logged.clear();
        EXPECT_EQ(near.Receive({opcode, {}, payload}), DispatchResult::Dispatched);
        EXPECT_EQ(logged.substr(0, expected.size()), expected);
    }
    EXPECT_TRUE(heard.all.empty());

    // Without anyone who listens, nothing is read at all.
    logged.clear();
    Sys::AddSysProtocol(far);
    EXPECT_EQ(far.Receive({3003, {}, "\x0B"}), DispatchResult::Dispatched);
    EXPECT_EQ(logged, "[query C0] failed to parse 'Korrin.Transport.Sys.MapOpResp'\n");
    for (const std::uint16_t opcode : {2999, 3013, 3014, 3024, 0xFF07})
        EXPECT_EQ(far.Receive({opcode, {}, ""}), DispatchResult::Unrecognized);
}

}  // namespace Korrin::Transport
