#include "Engine/Transport/contracts/TransportProtocol.h"

#include "Base/Log.h"
#include "ServerFramework/Base/TestConnection.h"

namespace Korrin::Transport {

using ServerFramework::DispatchResult;
using ServerFramework::Exchange;
using ServerFramework::NoResponse;
using ServerFramework::QueryContext;
using ServerFramework::TestConnection;
using ServerFramework::TypeOf;

class TransportProtocolTest : public testing::Test {
protected:
    TransportProtocolTest() { TestConnection::Join(near, far); }
    ~TransportProtocolTest() override { EXPECT_EQ(near.lockedBuffers + far.lockedBuffers, 0); }

    TestConnection near{1}, far{2};
};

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

TEST_F(TransportProtocolTest, PushesReachSubscribersThenTheHandler) {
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

TEST_F(TransportProtocolTest, APushThatFailsIsLoggedAndNoMore) {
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
        {1007, "\x0F",
         "[query C0] the request handler for 'Korrin.Transport.MsgReload' threw an exception: "
         "FormatError: "},
    };
    for (const auto& [opcode, payload, expected] : cases) {
        logged.clear();
        EXPECT_EQ(near.Receive({opcode, {}, payload}), DispatchResult::Dispatched);
        EXPECT_EQ(logged.substr(0, expected.size()), expected);
    }
    EXPECT_TRUE(heard.all.empty());
}

}  // namespace Korrin::Transport
