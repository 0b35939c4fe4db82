// Korrin [--speed N] [--seed N] [--login URL] [--debug] [--tour]
//
// The game in a window, with a server and a world of its own; both end with the window. With --login it plays on a
// server that runs already. The time of day runs N times faster with --speed. With --tour, or where there is no
// display, the game plays by itself and leaves pictures.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <optional>
#include <string>

#include "Base/Errors.h"
#include "Base/Output.h"
#include "Client/Bootstrap.h"
#include "Client/Components.h"
#include "Client/core/DamagedFiles.h"
#include "Client/play/PlayedGame.h"
#include "Client/play/ServerThread.h"
#include "Client/play/Tour.h"
#include "LocalServer/Arguments.h"
#include "LocalServer/SpeedClock.h"
#include "Platform/device/Device.h"
#include "Platform/draw/Screen.h"
#include "Platform/orchestra/OrchestraSoundEngine.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/Stage.h"
#include "Platform/services/Services.h"

namespace Korrin::Client {
namespace {

struct Options {
    int speed;
    std::uint32_t seed;
    std::optional<std::string> login;
    bool debug;
    bool tour;
};

Options ReadOptions(char** arguments) {
    LocalServer::Arguments given(arguments);
    Options options{.speed = std::clamp(given.TakeNumber<int>("--speed").value_or(1), 1, 10'000),
                    .seed = given.TakeNumber<std::uint32_t>("--seed").value_or(1),
                    .login = given.TakeText("--login"),
                    .debug = given.Take("--debug"),
                    .tour = given.Take("--tour")};
    given.RefuseRest();
    return options;
}

void Explain(const std::string& dataFolder) {
    std::printf(
        "The mouse is a finger: press to tap, hold and move to drag. The wheel brings the map nearer. Escape leads\n"
        "back. The game keeps its things in %s.\n",
        dataFolder.c_str());
    std::fflush(stdout);
}

void Play(const Options& options) {
    const LocalServer::SpeedClock time(options.speed);
    const ClockReplacement replaced(time);
    std::optional<ServerThread> server;
    if (!options.login)
        server.emplace(LocalServer::GameServer::Settings{.Seed = options.seed, .ServesTesters = options.debug});
    Bootstrap::LoginAddress = options.login ? *options.login : server->LoginAddress();

    Platform::Device device(Platform::RealDevice());
    Platform::Screen screen({.title = "Korrin", .size = {1280, 720}});
    screen.Describe(device.Application().Device());
    if (options.debug) Platform::Services::Current().debugPanel = std::make_shared<Platform::DebugPanel>();
    Explain(device.Application().DataFolder());

    AddClientComponents();
    Platform::OrchestraSoundEngine sound;
    Platform::Stage stage({.renderer = &screen, .sound = &sound});
    const Subscription begun = stage.Scenes().Loaded.Subscribe([](const Platform::Scene&, Platform::LoadMode) {
        if (!Bootstrap::Instance()) DamagedFiles::Tell();  // nobody else would say anything
    });
    if (!stage.Scenes().Load("Boot")) throw Failure("The game can't begin");
    screen.Play(stage);
}

}  // namespace
}  // namespace Korrin::Client

int main(int, char** arguments) {
    using namespace Korrin;
    OutliveReaders();
    try {
        const Client::Options options = Client::ReadOptions(arguments);
        if (const char* const first = "Assets/Scenes/Boot.json"; !std::filesystem::exists(first))
            throw Failure(std::string("The game's files are not here: ") + first);
        if (!options.tour && Platform::Screen::HasDisplay()) {
            Client::Play(options);
        } else {
            if (options.login) throw Failure("--login needs a window: the tour plays on a server of its own");
            if (!options.tour) std::puts("There is no display here, so the game plays by itself and leaves pictures.");
            Client::PlayedGame game("build/tour", {.Seed = options.seed});
            Client::GiveTour(game);
        }
    } catch (...) {
        std::fprintf(stderr, "Korrin: %s\n", DescribeError(std::current_exception()).c_str());
        return 1;
    }
}
