#include "LocalServer/GameServer.h"

#include <gmock/gmock.h>

#include "Base/TestClock.h"
#include "LocalServer/LossyRelay.h"
#include "LocalServer/player/ScriptedPlayer.h"

namespace Korrin::LocalServer {
namespace {

using namespace std::chrono_literals;

// A whole evening over a network that loses one packet in twenty.
TEST(GameServer, CarriesAnEveningOverABadNetwork) {
    TestClock time;
    GameServer server({.HasComputerPlayers = false}, time);
    for (const char* name : {"Ben", "Cleo", "Dan"}) server.World().AddPlayer(name);
    LossyRelay relay(server.GamePort(), 20);

    std::vector<std::string> story;
    ScriptedPlayer ann({.LoginAddress = server.LoginAddress(),
                        .Tell = [&](const std::string& line) { story.push_back(line); },
                        .GameClock = time,
                        .GamePort = relay.Port()});
    const auto evening = ann.PlayEvening();
    const auto end = std::chrono::steady_clock::now() + 60s;
    while (!evening.Done() && std::chrono::steady_clock::now() < end) {
        server.Wait(1ms);
        server.Update();
        relay.Pass();
        ann.Update();
        time.Step(200ms);
    }
    ASSERT_TRUE(evening.Done()) << testing::PrintToString(story);
    EXPECT_NO_THROW(evening.Result()) << testing::PrintToString(story);
    EXPECT_EQ(story.back(), "Good night.");
    EXPECT_GT(relay.lost, 0);
}

}  // namespace
}  // namespace Korrin::LocalServer
