#include "Client/play/ServerThread.h"

#include <gtest/gtest.h>

#include "Engine/Transport/contracts/HackMessages.h"
#include "LocalServer/player/ScriptedPlayer.h"

namespace Korrin::Client {
namespace {

// Whoever comes later comes into a new world, where the first player has the first number again.
TEST(ServerThread, BeginsAnewWhereItsServerWasKilled) {
    ServerThread server({.HasComputerPlayers = false, .ServesTesters = true});
    const std::string address = server.LoginAddress();
    const auto logIn = [&] {
        auto player = std::make_unique<LocalServer::ScriptedPlayer>(
            LocalServer::ScriptedPlayer::Settings{.LoginAddress = address, .Tell = [](const std::string&) {}});
        for (const Task<> login = player->LogIn(); !login.Done(); player->Update()) std::this_thread::yield();
        return player;
    };
    const auto ann = logIn(), ben = logIn();
    EXPECT_NE(ann->PlayerId(), ben->PlayerId());
    ann->Link().Connection().Send(Transport::CmdHackKillServer{});
    for (int i = 0; i < 100 && logIn()->PlayerId() != ann->PlayerId(); ++i) ann->Update();
    EXPECT_EQ(logIn()->PlayerId(), ben->PlayerId());
}

}  // namespace
}  // namespace Korrin::Client
