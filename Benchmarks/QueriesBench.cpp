#include <memory>

#include "Base/records/Codec.h"
#include "Benchmarks/Bench.h"
#include "Engine/Transport/contracts/GameService.h"
#include "ServerFramework/Base/TestConnection.h"

namespace Korrin::Benchmarks {
namespace {

using ServerFramework::QueryContext;
using ServerFramework::TestConnection;
using Transport::CmdSendArmy, Transport::ReplySendArmy;

const CmdSendArmy command{
    .target_hex_pos = Objects::HexPos{.x = 12, .y = -7},
    .army_units = {{.config_id = "u_infantry.1", .amount = 500}, {.config_id = "u_tank.2", .amount = 40}},
    .heroes = {"h_ada"}};

ReplySendArmy Serve(const CmdSendArmy& sent) {
    Objects::Army army{.army_id = "0f8fad5b-d9cb-469f-a165-70867728950e", .player_id = 7, .travel_time = 600};
    army.target_hex_pos = sent.target_hex_pos;
    army.army_units = sent.army_units;
    return {.armies = {army}};
}

class Server final : public Transport::GameOperations::Handling<Server, QueryContext> {
public:
    template <class Command>
    Task<Transport::GameOperations::ReplyTo<Command>> Answer(const Command& sent, QueryContext, std::stop_token) {
        if constexpr (std::is_same_v<Command, CmdSendArmy>)
            co_return Serve(sent);
        else
            throw NotSupported("not measured");
    }
};

struct Exchange {
    Exchange() { TestConnection::Join(near, far); }

    std::size_t Run() {
        const auto sending = client->Call(command);
        near.Deliver();
        far.Deliver();
        return sending.Result().armies.size();
    }

    TestConnection near{1}, far{2};
    std::shared_ptr<Transport::GameClient> client = Transport::AddGameClient(near);
    std::shared_ptr<Transport::GameService<QueryContext>> service =
        Transport::AddGameService(far, std::make_shared<Server>());
};

// What it costs to match answers with requests, to find the handler, and to let both wait.
const Bench queries("queries: request and reply through both stubs", "their codecs alone", [] {
    const auto exchange = std::make_shared<Exchange>();
    return Sides([=] { return exchange->Run(); },
                 [] {
                     const auto sent = Records::FromBytes<CmdSendArmy>(Records::ToBytes(command));
                     const auto reply = Records::FromBytes<ReplySendArmy>(Records::ToBytes(Serve(sent)));
                     return reply.armies.size();
                 });
});

}  // namespace
}  // namespace Korrin::Benchmarks
