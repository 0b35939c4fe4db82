// KorrinServer [--port N] [--seed N] [--speed N] [--play]
//
// Serves the game on this machine until it is interrupted. With --speed the world lives so many times faster. With
// --play a player comes, spends an evening with the game, and the server ends with it.
#include <algorithm>
#include <csignal>
#include <cstdio>
#include <string>

#include "Base/Errors.h"
#include "LocalServer/GameServer.h"
#include "LocalServer/SpeedClock.h"
#include "LocalServer/player/ScriptedPlayer.h"

namespace Korrin::LocalServer {
namespace {

volatile std::sig_atomic_t isInterrupted = 0;

struct Options {
    std::uint16_t port = 0;
    std::uint32_t seed = 1;
    int speed = 1;
    bool play = false;
};

template <class T>
T NumberFrom(const std::string& option, const char* text) {
    const auto number = text ? ParseNumber<T>(text) : std::nullopt;
    if (!number) throw ArgumentError(option + " needs a number");
    return *number;
}

Options ReadOptions(char** arguments) {
    Options options;
    while (*++arguments) {
        const std::string option = *arguments;
        if (option == "--play")
            options.play = true;
        else if (option == "--port")
            options.port = NumberFrom<std::uint16_t>(option, *++arguments);
        else if (option == "--seed")
            options.seed = NumberFrom<std::uint32_t>(option, *++arguments);
        else if (option == "--speed")
            options.speed = std::clamp(NumberFrom<int>(option, *++arguments), 1, 10'000);
        else
            throw ArgumentError("There is no option " + option);
    }
    return options;
}

void Print(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}

void Play(GameServer& server, const Clock& time) {
    ScriptedPlayer ann({.LoginAddress = server.LoginAddress(), .Tell = Print, .GameClock = time});
    const Task<> evening = ann.PlayEvening();
    while (!evening.Done() && !isInterrupted) {
        server.Wait(std::chrono::milliseconds(2));
        server.Update();
        ann.Update();
    }
    if (evening.Done()) evening.Result();
}

void Run(const Options& options) {
    const SpeedClock time(options.speed);
    GameServer server({.Port = options.port, .Seed = options.seed}, time);
    Print("The server is at " + server.LoginAddress());
    if (options.play) return Play(server, time);
    while (!isInterrupted) {
        server.Wait(std::chrono::milliseconds(10));
        server.Update();
    }
}

}  // namespace
}  // namespace Korrin::LocalServer

int main(int, char** arguments) {
    using namespace Korrin;
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { LocalServer::isInterrupted = 1; });
    try {
        LocalServer::Run(LocalServer::ReadOptions(arguments));
    } catch (...) {
        std::fprintf(stderr, "KorrinServer: %s\n", DescribeError(std::current_exception()).c_str());
        return 1;
    }
}
