#include "Client/play/PlayedGame.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "Base/Errors.h"
#include "Client/Bootstrap.h"
#include "Client/Components.h"
#include "Client/base/Base3D.h"
#include "Client/base/BaseStructure.h"
#include "Client/core/Core.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/map/Map3D.h"
#include "Client/screens/TouchListener.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/Map.h"
#include "Platform/input/PointerEvents.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/canvas/Graphic.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Client {

PlayedGame::PlayedGame(std::string pictures, const LocalServer::GameServer::Settings& settings)
    : m_pictures(std::move(pictures)) {
    server.emplace(settings, clock, frameClock);
    setenv("NIMBOSDK_HOME", (device.folder / "cloud").c_str(), true);  // an account of its own
    device.playGames->answers.assign(100, {false, "The player has no account there"});
    std::filesystem::remove_all(m_pictures);
    AddClientComponents();
}
PlayedGame::~PlayedGame() { Close(); }

// ---- the game ----

void PlayedGame::Open(std::string_view scene) {
    Close();
    Bootstrap::LoginAddress = server->LoginAddress();
    m_screen.emplace(false);
    if (!m_screen->stage.Scenes().Load(scene)) throw Failure("There is no scene to begin with");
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

void PlayedGame::Step(int frames) {
    for (; frames > 0; --frames) {
        frameClock.Step();
        if (between) between();
        if (server) {
            server->Wait(std::chrono::milliseconds(1));
            server->Update();
            if (server->World().HasEnded()) server.reset();
        }
        m_screen->Step();
    }
}

void PlayedGame::Until(const std::function<bool()>& condition, std::chrono::seconds patience) {
    const auto end = frameClock.BootTime() + patience;
    while (!condition()) {
        if (frameClock.BootTime() > end)
            throw Failure("It did not happen in time. What can be tapped: " + hand.Choices());
        Step();
    }
}

// What is there may be about to change, and what was ordered begins with the order.
void PlayedGame::UntilAnswered() {
    Until([] { return !ServerCmds::IsAnyCommandPending(); });
}

void PlayedGame::Pass(std::chrono::seconds span) {
    UntilAnswered();
    for (; span.count() > 0; --span) {
        clock.Step(std::chrono::seconds(1));
        Step();
    }
}

void PlayedGame::PassUntil(const std::function<bool()>& condition) {
    for (int seconds = 0; !condition(); ++seconds) {
        if (seconds == 3600) throw Failure("It has not happened within an hour. What can be tapped: " + hand.Choices());
        Pass(std::chrono::seconds(1));
    }
}

std::string PlayedGame::See(const std::string& name) {
    Step(10);  // what comes softly is there by then
    std::filesystem::create_directories(m_pictures);
    const std::string file = m_pictures + "/" + NumberToText(++m_pictureCount) + "-" + name + ".png";
    m_screen->screen.TakePicture(m_screen->stage).SavePng(file);
    return file;
}

// ---- a finger in the world ----

namespace {

// Whether a finger there meets the view itself.
bool IsFree(Vector2 screen) {
    const auto* const met = Platform::PointerEvents::GraphicAt(screen);
    return met && met->Owner().FindAbove<TouchListener>();
}

Vector2 FreeNear(Vector2 place) {
    constexpr float step = 60;
    for (const float x : {0.0f, step, -step, 2 * step, -2 * step, 4 * step, -4 * step})
        for (const float y : {0.0f, step, -step, 2 * step, -2 * step})
            if (IsFree(place + Vector2{x, y})) return place + Vector2{x, y};
    return place;
}

}  // namespace

void PlayedGame::Tap(Rules::HexPos position) { TapWorld(Map3D::HexPosToWorldPos(position)); }
void PlayedGame::Tap(const Rules::Structure& structure) {
    const BaseStructure* const view = Base3D::Find(structure.Id());
    if (!view) throw Failure("This building can't be seen");
    TapWorld(view->Owner().Position());
}
void PlayedGame::Tap(std::string_view building) {
    const auto* const structure = Core::Player().GetFirstStructureWithRootId(building);
    if (!structure) throw Failure("The player has no " + std::string(building));
    Tap(*structure);
}

void PlayedGame::March(Rules::HexPos target) {
    Tap(target);
    hand.Tap("March");  // in the menu of the place
    hand.Tap("March");  // in the popup, which sends them
    Until([&] { return ArmiesOut() == 1; });
}

void PlayedGame::TapWorld(const Vector3& place) {
    constexpr int mostPulls = 100, rest = 15;
    UntilAnswered();
    const Vector2 size = m_screen->stage.ScreenSize(), center = size / 2;
    for (int i = 0; i < mostPulls; ++i) {
        Step(rest);
        const auto* const camera = Platform::Camera::Main();
        if (!camera) break;
        const Vector3 seen = camera->WorldToScreen(place);
        const Vector2 screen{seen.x, seen.y}, missing = center - screen;
        if (IsFree(screen) && std::abs(missing.x) < size.x * 0.35f && std::abs(missing.y) < size.y * 0.3f)
            return hand.TapAt(screen);
        const Vector2 most = size * 0.3f;
        const Vector2 way{std::clamp(missing.x, -most.x, most.x), std::clamp(missing.y, -most.y, most.y)};
        const Vector2 hold = FreeNear(center - way / 2);
        hand.Drag(hold, hold + way);
    }
    throw Failure("No finger gets there. What can be tapped: " + hand.Choices());
}

// ---- the server ----

Rules::Player& PlayedGame::Me() { return *World().FindPlayer(Core::Player().Id()); }

int PlayedGame::ArmiesOut() {
    return static_cast<int>(Rules::ArmyOps::GetPlayerArmiesOut(World().State(), Me().Id()).size());
}

void PlayedGame::UntilHome() {
    PassUntil([&] { return ArmiesOut() == 0; });
    Until([&] { return Rules::ArmyOps::GetPlayerArmiesOut(Core::GameState(), Me().Id()).empty(); });
}

Rules::HexPos PlayedGame::Nearest(Rules::POI::POIType type) {
    const auto distance = [home = Me().BaseHexPos()](Rules::HexPos position) {
        return Rules::MapOps::Distance(position, home);
    };
    Rules::HexPos nearest = Rules::HexPos::Bad;
    for (const auto [position, poi] : World().Map().POIs()) {
        if (poi.Type() != type || poi.GuildId() == Me().GuildId()) continue;
        if (nearest == Rules::HexPos::Bad || distance(position) < distance(nearest)) nearest = position;
    }
    if (nearest == Rules::HexPos::Bad) throw Failure("There is no such place: " + ToText(type));
    return nearest;
}

}  // namespace Korrin::Client
