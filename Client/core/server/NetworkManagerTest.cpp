#include "Client/core/server/NetworkManager.h"

#include "Client/core/Components.h"
#include "Client/core/TestGame.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"

namespace Korrin::Client {
namespace {

struct NetworkManagerTest : TestGame {
    NetworkManagerTest() : TestGame(AddCoreComponents) {}

    void LogInAgain(const Marlis::ClientTransport::QueryAbortedMessage&, NetworkManager::QueryId) { LogIn(); }
};

TEST_F(NetworkManagerTest, AListenerMayLogInAgain) {
    network.AddConnectionListener(Bind<&NetworkManagerTest::LogInAgain>(this));
    ServerCmds::RecallArmy(Guid::Random(), "", false);
    EXPECT_TRUE(Until([&] { return !network.IsConnected(); }));
    EXPECT_TRUE(Until([&] { return network.IsConnected(); }));
}

}  // namespace
}  // namespace Korrin::Client
