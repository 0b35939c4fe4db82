/*
 * Runs the admin client and service against each other over two joined test connections, and
 * checks the numbers under which messages travel. A second test leaves the service out and shows
 * what a SysProtocol alone makes of the same numbers.
 */
#include "Engine/Transport/contracts/AdminService.h"

#include "Base/Log.h"
#include "Engine/Transport/contracts/SysProtocol.h"
#include "ServerFramework/Base/TestConnection.h"

namespace Korrin::Transport::Sys {

using ServerFramework::DispatchResult;
using ServerFramework::EndOf;
using ServerFramework::Exchange;
using ServerFramework::QueryContext;
using ServerFramework::TestConnection;

class AdminServiceTest : public testing::Test {
protected:
    AdminServiceTest() { TestConnection::Join(near, far); }
    // Runs after every test: both connections must have given back all the buffers they locked.
    ~AdminServiceTest() override { EXPECT_EQ(near.lockedBuffers + far.lockedBuffers, 0); }

    TestConnection near{1}, far{2};
};

// Answers each command with an empty reply of the matching type, so one template serves the whole
// table.
class AdminServer final : public AdminOperations::Handling<AdminServer, QueryContext> {
public:
    template <class Command>
    Task<AdminOperations::ReplyTo<Command>> Answer(Command, QueryContext, std::stop_token) {
        co_return AdminOperations::ReplyTo<Command>{};
    }
};

TEST_F(AdminServiceTest, MapsAreCreatedUnderANumberOfTheServicesOwn) {
    const auto client = AddAdminClient(near);
    const auto service = AddAdminService(far, std::make_shared<AdminServer>());
    const auto creating = client->Call(CreateMapRequest{});
    const auto blocking = client->Call(BlockClientsRequest{});
    const auto donating = client->Call(DonationNotice{});
    // The request and the reply of CreateMap share 3013, while BlockClients goes out as 3012 and
    // is answered as 3003.
    EXPECT_EQ(near.sent[0].opcode, 3013);
    EXPECT_EQ(near.sent[1].opcode, 3012);
    // Hands over only the requests. The replies now wait in far.sent, and the calls end after the
    // Exchange below.
    near.Deliver();
    EXPECT_EQ(far.sent[0].opcode, 3013);
    EXPECT_EQ(far.sent[1].opcode, 3003);
    Exchange(near, far);
    EXPECT_EQ(EndOf(creating), "done");
    EXPECT_EQ(EndOf(blocking), "done");
    EXPECT_EQ(EndOf(donating), "done");  // the receipt has no bytes
    // These numbers are no requests in the table, so the service leaves them alone.
    for (const std::uint16_t opcode : {3001, 3002, 3023})
        EXPECT_EQ(far.Receive({opcode, {}, ""}), DispatchResult::Unrecognized);
}

TEST_F(AdminServiceTest, NothingIsReadWithoutAnyoneWhoListens) {
    // Declared before the hook, which refers to it and must be gone first.
    std::string logged;
    const auto hook = HookLog([&](const LogRecord& record) { logged.append(record.text) += '\n'; });
    AddSysProtocol(far);
    // The message can't be parsed, yet it counts as dispatched: the number was known, and the
    // failure only goes to the log.
    EXPECT_EQ(far.Receive({3003, {}, "\x0F"}), DispatchResult::Dispatched);
    EXPECT_EQ(logged, "[query C0] failed to parse 'Korrin.Transport.Sys.MapOpResp'\n");
    // Includes 3013 and 3014, which only the admin table gives to its operations.
    for (const std::uint16_t opcode : {2999, 3013, 3014, 3024, 0xFF07})
        EXPECT_EQ(far.Receive({opcode, {}, ""}), DispatchResult::Unrecognized);
}

}  // namespace Korrin::Transport::Sys
