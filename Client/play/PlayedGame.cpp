#include "Client/play/PlayedGame.h"

#include <cstdlib>
#include <filesystem>

#include "Base/Errors.h"
#include "Client/Bootstrap.h"
#include "Client/Components.h"
#include "Client/core/Core.h"
#include "Engine/Core/player/Player.h"
#include "Platform/scene/SceneList.h"

namespace Korrin::Client {

PlayedGame::PlayedGame(std::string pictures, const LocalServer::GameServer::Settings& settings)
    : m_pictures(std::move(pictures)) {
    server.emplace(settings);
    setenv("NIMBOSDK_HOME", (device.folder / "cloud").c_str(), true);  // an account of its own
    device.playGames->answers.assign(100, {false, "The player has no account there"});
    std::filesystem::remove_all(m_pictures);
    AddClientComponents();
}
PlayedGame::~PlayedGame() { Close(); }

// ---- the game ----

void PlayedGame::Open() {
    Close();
    Bootstrap::LoginAddress = server->LoginAddress();
    m_screen.emplace(false);
    if (!m_screen->stage.Scenes().Load("Boot")) throw Failure("There is no scene to begin with");
}
void PlayedGame::Close() { m_screen.reset(); }

void PlayedGame::Start() {
    Open();
    UntilInBase();
}

void PlayedGame::UntilInBase() {
    Until([&] {
        return Core::Ready() && m_screen->stage.Scenes().Find("Base") &&
               !BLWScreenManager::GetOpenScreen(ScreenID::Loading);
    });
}

void PlayedGame::Step() {
    if (server) {
        server->Wait(std::chrono::milliseconds(1));
        server->Update();
    }
    m_screen->Step();
}

void PlayedGame::Until(const std::function<bool()>& condition, std::chrono::seconds patience) {
    const auto end = std::chrono::steady_clock::now() + patience;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            throw Failure("It did not happen in time. What can be tapped: " + hand.Choices());
        Step();
    }
}

void PlayedGame::Pass(std::chrono::seconds span) {
    for (; span.count() > 0; --span) {
        clock.Step(std::chrono::seconds(1));
        Step();
    }
}

void PlayedGame::See(const std::string& name) {
    for (int i = 0; i < 10; ++i) Step();  // what comes softly is there by then
    std::filesystem::create_directories(m_pictures);
    const std::string file = NumberToText(++m_pictureCount) + "-" + name + ".png";
    m_screen->screen.TakePicture(m_screen->stage).SavePng(m_pictures + "/" + file);
}

// ---- the server ----

Rules::Player& PlayedGame::Me() { return *World().FindPlayer(Core::Player().Id()); }

}  // namespace Korrin::Client
