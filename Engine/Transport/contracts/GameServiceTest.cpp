// The services for players over one connection, with bytes between the two ends.
#include "Engine/Core/values/KernelError.h"
#include "Engine/Transport/contracts/ChatService.h"
#include "Engine/Transport/contracts/GameService.h"
#include "Engine/Transport/contracts/HacksService.h"
#include "ServerFramework/Base/TestConnection.h"

namespace Korrin::Transport {

using Engine::Core::KernelError;
using Engine::Core::Status;
using ServerFramework::DispatchResult;
using ServerFramework::EndOf;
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
    template <class Command>
    Task<GameOperations::ReplyTo<Command>> Answer(Command command, Player player, std::stop_token stop) {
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

class GameServiceTest : public testing::Test {
protected:
    GameServiceTest() { TestConnection::Join(near, far); }
    ~GameServiceTest() override { EXPECT_EQ(near.lockedBuffers + far.lockedBuffers, 0); }

    TestConnection near{1}, far{2};
};

TEST_F(GameServiceTest, ClientAndServerOfTheGame) {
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
    EXPECT_EQ(EndOf(refused), "query aborted");

    // Two armies march; one is given up on its way.
    std::stop_source stop;
    server->arrival.emplace();
    const auto first = client->Call(CmdSendArmy{.heroes = {"a"}});
    const auto second = client->Call(CmdSendArmy{.heroes = {"b"}}, stop.get_token());
    Exchange(near, far);
    stop.request_stop();
    Exchange(near, far);
    EXPECT_EQ(EndOf(second), "cancelled");
    EXPECT_FALSE(first.Done());
    server->arrival->Set(1);
    Exchange(near, far);
    EXPECT_EQ(EndOf(first), "done");

    // Bytes that are no command end their query and nothing else.
    EXPECT_EQ(far.Receive({CmdUpgrade::Opcode, ServerFramework::QueryID32{99}, "\xFF"}), DispatchResult::Dispatched);
    EXPECT_EQ(far.sent.back().opcode, TestConnection::Abort);
}

TEST_F(GameServiceTest, TheGameServiceKnowsItsOpcodes) {
    const ServerFramework::Method load{"Load", TypeOf<CmdLoad>(), TypeOf<ReplyLoad>()};
    const auto client = AddGameClient(near);
    EXPECT_EQ(client->GetMethodForRequest(0), load);
    EXPECT_EQ(client->GetMethodForResponse(1), load);
    EXPECT_EQ(client->GetMethodForRequest(62).name, "SpeedupArmy");
    const int behind = GameTable::operations.back().replyOpcode + 1;
    for (const int opcode : {1, 63, behind, 0xFF07})
        EXPECT_EQ(client->GetMethodForRequest(static_cast<std::uint16_t>(opcode)).name, "");
    for (const int opcode : {0, behind, behind + 1, 0xFF07})
        EXPECT_EQ(client->GetMethodForResponse(static_cast<std::uint16_t>(opcode)).name, "");
}

TEST_F(GameServiceTest, AServerMayBeItsOwnHandler) {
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
    EXPECT_EQ(EndOf(sending), "done");
    EXPECT_EQ(chat->lines, std::vector<std::string>{"hello"});

    const ServerFramework::Method send{"SendChat", TypeOf<CmdSendChat>(), &NoResponse};
    EXPECT_EQ(client->GetMethodForRequest(4001), send);
    EXPECT_EQ(client->GetMethodForResponse(4001).name, "");
    EXPECT_EQ(near.Receive({4001, {}, ""}), DispatchResult::Unrecognized);
}

TEST_F(GameServiceTest, OneWayHacksLieBetweenReplies) {
    const auto client = AddHacksClient(near);
    EXPECT_EQ(client->GetMethodForRequest(2003).name, "HackKickMe");
    EXPECT_EQ(client->GetMethodForRequest(2003).response, &NoResponse);
    EXPECT_EQ(client->GetMethodForResponse(2003).name, "");
    EXPECT_EQ(near.Receive({2003, {}, ""}), DispatchResult::Unrecognized);
    EXPECT_EQ(near.Receive({2005, {}, ""}), DispatchResult::Dispatched);
}

}  // namespace Korrin::Transport
