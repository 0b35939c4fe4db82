#include "ServerFramework/ClientTransport/TransportLog.h"

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/TestEnds.h"

namespace Marlis::ClientTransport {

using testing::ElementsAre;

TEST(TransportLog, WritesFromItsLevelOn) {
    std::vector<std::string> lines;
    const auto hook = Korrin::HookLog([&](const Korrin::LogRecord& record) { lines.emplace_back(record.text); });
    const auto write = [&](std::optional<Korrin::LogLevel> level) {
        lines.clear();
        Log::SetLogLevel(level);
        Log::Info("to {0}", 1);
        Log::Warning("to {0}", 2);
        Log::WriteException("NetworkThread", std::make_exception_ptr(Korrin::IoError("socket(): no")));
        return lines;
    };
    EXPECT_THAT(write(Korrin::LogLevel::Warning), ElementsAre("to 2", "NetworkThread: IoError: socket(): no"));
    EXPECT_TRUE(write(std::nullopt).empty());
    EXPECT_EQ(write(Korrin::LogLevel::Information).size(), 3u);
}

struct TraceTest : testing::Test {
    TraceTest() { ClientUtil::MessageTransmit.Add(Korrin::Bind<&TraceTest::Note>(this)); }
    ~TraceTest() override { ClientUtil::MessageTransmit.Remove(Korrin::Bind<&TraceTest::Note>(this)); }
    void Note(const MessageLogItem& item) {
        items.push_back(Korrin::FormatText("{0} {1}:{2} opcode {3}, {4} bytes of {5}",
                                           item.Event == PacketEvent::Send ? "sent" : "received", item.Channel,
                                           item.FullSequence, item.Code, item.Size, item.Message.type->name));
        if (const auto* const bundle = item.Message.As<MessageBundleMessage>())
            bundled += bundle->messages.at(0).data.Text();
    }
    std::vector<std::string> items;
    std::string bundled;
};

TEST_F(TraceTest, ReportsEveryMessage) {
    Korrin::TestClock time;
    TestEnd client(ProtocolMode::Client, time), server(ProtocolMode::Server, time);
    server.session.Send(MessageBundleMessage{{{5, 8, "ab"}}});
    client.Receive(server.sent.at(0));
    EXPECT_THAT(items, ElementsAre("sent CH0:1 opcode 65284, 28 bytes of MessageBundleMessage",
                                   "received CH0:1 opcode 65284, 10 bytes of MessageBundleMessage"));
}

// Neither the message nor the packet is there any more.
TEST_F(TraceTest, ReportsLaterWhatItCouldNotReportAtOnce) {
    Korrin::TestClock time;
    TestEnd client(ProtocolMode::Client, time), server(ProtocolMode::Server, time);
    {
        const QuietTime quiet;
        server.session.Send(MessageBundleMessage{{{5, 8, "ab"}}});
        client.Receive(server.sent.at(0));
        EXPECT_EQ(bundled, "");
    }
    EXPECT_EQ(bundled, "abab");
}

TEST_F(TraceTest, ReportsWhatHadToWaitForRoom) {
    Korrin::TestClock time;
    TestEnd client(ProtocolMode::Client, time), server(ProtocolMode::Server, time);
    for (int i = 0; i < 32; ++i) server.session.Send(SequenceUpdateMessage{});
    server.session.Send(MessageBundleMessage{{{5, 8, std::string("ab")}}});
    EXPECT_EQ(items.size(), 32u);
    client.Receive(server.sent.at(0));
    client.session.Update();
    server.Receive(client.sent.at(0));
    EXPECT_EQ(items.back(), "sent CH0:33 opcode 65284, 28 bytes of MessageBundleMessage");
    EXPECT_EQ(bundled, "ab");
}

TEST_F(TraceTest, ReportsWhatTheConnectionSaysByItself) {
    Korrin::TestClock time;
    TestEnd client(ProtocolMode::Client, time);
    for (int i = 0; i < 129; ++i) client.session.Acknowledge();
    ASSERT_EQ(items.size(), 4u) << "one for each reliable channel";
    EXPECT_EQ(items[0], "sent CH0:1 opcode 65281, 22 bytes of SequenceUpdateMessage");
}

}  // namespace Marlis::ClientTransport
