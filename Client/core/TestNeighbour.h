// For tests of what others are told: a TestGame with a neighbour, who plays on the same server without a screen.
#pragma once
#include "Client/core/Components.h"
#include "Client/core/TestGame.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "LocalServer/player/GameLink.h"

namespace Korrin::Client {

class TestNeighbour : public TestGame {
protected:
    using GameLink = LocalServer::GameLink;

    TestNeighbour() : TestGame(AddCoreComponents) {
        EXPECT_TRUE(
            Until([&] { return neighbour.Connection().State() == GameLink::BLPConnection::ConnState::Established; }));
        const auto loading = neighbour.Call(Transport::CmdLoad{.language = "en"});
        EXPECT_TRUE(Until([&] { return loading.Done(); }));
    }
    template <class Condition>
    bool Until(Condition condition) {
        return TestGame::Until([&] {
            neighbour.Update();
            return condition();
        });
    }
    Rules::Player& NeighbourAtServer() { return *server.World().FindPlayer(*login.user_id); }

    const Protobuf::Login::LoginResponse login = server.Login({.identifiers = {{.verification = "another device"}}});
    GameLink neighbour{Login::Client::LoginExt::GetConnectParams(login)};
};

}  // namespace Korrin::Client
