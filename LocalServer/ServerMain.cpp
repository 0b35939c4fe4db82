// KorrinServer [--port N] [--seed N] [--speed N] [--debug] [--play]
//
// Serves the game on this machine until it is interrupted. With --speed the world lives so many times faster. With
// --debug it obeys the developers' panel. With --play a player comes, spends an evening with the game, and the server
// ends with it.
#include <algorithm>
#include <csignal>
#include <cstdio>
#include <string>

#include "Base/Errors.h"
#include "Base/Output.h"
#include "LocalServer/Arguments.h"
#include "LocalServer/GameServer.h"
#include "LocalServer/SpeedClock.h"
#include "LocalServer/player/ScriptedPlayer.h"

namespace Korrin::LocalServer {
namespace {

volatile std::sig_atomic_t isInterrupted = 0;

struct Options {
    std::uint16_t port;
    std::uint32_t seed;
    int speed;
    bool debug;
    bool play;
};

Options ReadOptions(char** arguments) {
    Arguments given(arguments);
    const Options options{.port = given.TakeNumber<std::uint16_t>("--port").value_or(0),
                          .seed = given.TakeNumber<std::uint32_t>("--seed").value_or(1),
                          .speed = std::clamp(given.TakeNumber<int>("--speed").value_or(1), 1, 10'000),
                          .debug = given.Take("--debug"),
                          .play = given.Take("--play")};
    given.RefuseRest();
    return options;
}

void Print(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}

bool GoesOn(GameServer& server) { return !isInterrupted && !server.World().HasEnded(); }

void Play(GameServer& server, const Clock& time) {
    ScriptedPlayer ann({.LoginAddress = server.LoginAddress(), .Tell = Print, .GameClock = time});
    const Task<> evening = ann.PlayEvening();
    while (!evening.Done() && GoesOn(server)) {
        server.Wait(std::chrono::milliseconds(2));
        server.Update();
        ann.Update();
    }
    if (evening.Done()) evening.Result();
}

void Run(const Options& options) {
    const SpeedClock time(options.speed);
    GameServer server({.Port = options.port, .Seed = options.seed, .ServesTesters = options.debug}, time);
    Print("The server is at " + server.LoginAddress());
    if (options.play) return Play(server, time);
    const auto serveWhile = [&server](const auto& condition) {
        while (condition()) {
            server.Wait(std::chrono::milliseconds(10));
            server.Update();
        }
    };
    serveWhile([&server] { return GoesOn(server); });
    if (server.World().HasEnded()) return;
    server.SendHome(Protobuf::Shared::SessionStatus::Maintenance);
    serveWhile([&server] { return server.HasPlayers(); });
}

}  // namespace
}  // namespace Korrin::LocalServer

int main(int, char** arguments) {
    using namespace Korrin;
    OutliveReaders();
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { LocalServer::isInterrupted = 1; });
    try {
        LocalServer::Run(LocalServer::ReadOptions(arguments));
    } catch (...) {
        std::fprintf(stderr, "KorrinServer: %s\n", DescribeError(std::current_exception()).c_str());
        return 1;
    }
}
