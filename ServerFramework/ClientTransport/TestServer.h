// For tests: messages, and a server on this machine that answers them.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "Base/Event.h"
#include "Base/records/Record.h"
#include "LocalServer/peer/GamePeer.h"

namespace Marlis::ClientTransport {

// Their tables of fields stand in BLPConnectionTest.cpp.
struct Ask {
    static constexpr std::uint16_t Opcode = 1;
    std::uint32_t number{};
    Korrin::Records::Text text{};
};
KORRIN_RECORD(Ask);

struct Answer {
    static constexpr std::uint16_t Opcode = 0xFEFF;  // the last one that a protocol may use
    std::uint32_t number{};
    Korrin::Records::Text text{};
};
KORRIN_RECORD(Answer);

inline const ServerFramework::OpcodeTable& TestProtocol() {
    static const auto protocol = ServerFramework::CreateProtocol(ServerFramework::rowsOf<Ask, Answer>);
    return protocol;
}

// Hands every client's questions to one function.
class TestServer {
public:
    using Connection = Korrin::LocalServer::PeerConnection;
    using Handler = std::function<void(Connection& client, const Ask& question, QueryId queryId)>;

    TestServer() { peer.Connected.Add(Korrin::Bind<&TestServer::OnConnected>(this)); }

    Korrin::LocalServer::GamePeer peer;
    // Gives back what it was asked.
    Handler handler = [](Connection& client, const Ask& question, QueryId queryId) {
        client.Send(Answer{question.number, question.text}, queryId);
    };

private:
    struct Dispatcher final : ServerFramework::IDispatch {
        Dispatcher(TestServer& owner, Connection& from) : server(owner), client(from) {}
        ServerFramework::DispatchResult Dispatch(const ServerFramework::QueryContext& context, std::uint16_t opcode,
                                                 Korrin::ByteView payload) override {
            if (opcode != Ask::Opcode) return ServerFramework::DispatchResult::Unrecognized;
            ServerFramework::AnyMessage question;
            ServerFramework::TypeOf<Ask>()->codec->Decode(question, payload);
            const auto id = context->TryGetQueryId();
            server.handler(client, *question.As<Ask>(), id ? QueryId(static_cast<std::uint32_t>(id->wire)) : QueryId());
            return ServerFramework::DispatchResult::Dispatched;
        }
        ServerFramework::Method GetMethodForRequest(std::uint16_t) const override { return {}; }
        ServerFramework::Method GetMethodForResponse(std::uint16_t) const override { return {}; }

        TestServer& server;
        Connection& client;
    };
    void OnConnected(Connection& client) { client.AddDispatcher(std::make_shared<Dispatcher>(*this, client)); }
};

}  // namespace Marlis::ClientTransport
