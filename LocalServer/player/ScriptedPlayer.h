// A player who needs nobody: spends an evening with the game over the real wire, and tells of it line by line. For
// testing a server, and for seeing one at work.
//
//     ScriptedPlayer ann({.LoginAddress = server.LoginAddress(), .Tell = Print});
//     const auto evening = ann.PlayEvening();
//     while (!evening.Done()) {
//         server.Update();
//         ann.Update();
//     }
//     evening.Result();
#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Base/Clock.h"
#include "Base/Task.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "LocalServer/player/GameLink.h"
#include "LocalServer/player/KnownWorld.h"

namespace Korrin::LocalServer {

class ScriptedPlayer {
public:
    struct Settings {
        std::string LoginAddress{};
        std::function<void(const std::string& line)> Tell{};
        const Clock& GameClock = Clock::Current();  // that of the world
        // The way to the game server leads there: to a bad network in between, for instance.
        std::optional<std::uint16_t> GamePort{};
    };
    explicit ScriptedPlayer(Settings settings) : m_settings(std::move(settings)) {}

    // Receives, and goes on with whatever waits for that.
    void Update();

    // Everything below, in this order. Fails with the first thing that goes wrong.
    Task<> PlayEvening();

    Task<> LogIn();
    Task<> Load();
    Task<> Move();
    Task<> Chat();
    Task<> TrainUnits();
    Task<> BuildHospital();
    Task<> Mine();
    Task<> Conquer();
    Task<> Scout();
    Task<> Attack();
    Task<> Heal();

    GameLink& Link() { return *m_link; }
    KnownWorld& Known() { return m_world; }
    std::int64_t PlayerId() const { return m_playerId; }

private:
    template <class... Messages>
    void LearnFrom();
    void OnChat(const Transport::MsgChatMessage& message);
    Task<> Until(std::function<bool()> condition);
    Task<> UntilHome(const std::string& armyId);
    Task<> Pass(std::chrono::seconds gameTime);
    template <class... Parts>
    void Tell(std::string_view pattern, const Parts&... parts) {
        m_settings.Tell(FormatText(pattern, parts...));
    }
    // As soon as nobody fights at the base. Answers the army's id.
    Task<std::string> Send(Objects::HexPos target, std::vector<Objects::ArmyUnits> units);

    const Settings m_settings;
    std::int64_t m_playerId = 0;
    std::unique_ptr<GameLink> m_link;
    KnownWorld m_world;
    Objects::Poi m_enemy;
    std::string m_lastLine;  // in the chat
    std::vector<std::pair<std::function<bool()>, TaskSource<>>> m_waiting;
};

}  // namespace Korrin::LocalServer
