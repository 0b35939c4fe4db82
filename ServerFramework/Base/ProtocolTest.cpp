#include "ServerFramework/Base/Protocol.h"

#include <thread>

#include "Base/records/RecordTable.h"
#include "ServerFramework/Base/TestConnection.h"

namespace ServerFramework::Sample {

struct MsgNews {
    static constexpr std::uint16_t Opcode = 20;
    std::int32_t number{};
};
KORRIN_RECORD(MsgNews);
KORRIN_TABLE(MsgNews, FIELD(1, number))

struct Reader {
    void OnNews(const MsgNews&, const QueryContext&) { ++count; }
    int count = 0;
};

TEST(ProtocolTest, SubscribersComeAndGoWhileMessagesArrive) {
    constexpr int messages = 20'000;
    TestConnection connection(1);
    const auto news = Protocol<MsgNews>::Add(connection);
    Reader reader, others;
    news->On<MsgNews>().Add(Korrin::Bind<&Reader::OnNews>(&reader));
    {
        const std::jthread elsewhere([&](const std::stop_token& end) {
            while (!end.stop_requested()) {
                news->On<MsgNews>().Add(Korrin::Bind<&Reader::OnNews>(&others));
                news->On<MsgNews>().Remove(Korrin::Bind<&Reader::OnNews>(&others));
            }
        });
        for (int i = 0; i < messages; ++i) connection.Receive({MsgNews::Opcode, {}, ""});
    }
    EXPECT_EQ(reader.count, messages);
}

}  // namespace ServerFramework::Sample
