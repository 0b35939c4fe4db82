// The world that the local server plays: its state, its configuration and its time. It knows neither connections nor
// messages; whoever plays in it changes it through the rules.
//
//     World world(GameConfig(), Clock::Current(), 7);
//     Core::Player& ann = world.AddPlayer("Ann");
//     ...
//     world.Update();                              // the time that has passed happens
//     const Changes changes = world.TakeChanges();
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/Clock.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/PlayerSetting.h"
#include "Engine/Core/values/TimePoint.h"
#include "Engine/Core/world/GuildColorSelector.h"
#include "LocalServer/world/Changes.h"

namespace Korrin::Engine::Core {
class GameState;
class Guild;
class Map;
class Player;
class POI;
}  // namespace Korrin::Engine::Core

namespace Korrin::LocalServer {

namespace Core = Engine::Core;

class World {
public:
    // The same seed begins with the same map and the same places for bases. The clock outlives the world.
    World(Core::Config config, const Clock& clock, std::uint32_t seed);
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    const Core::Config& Config() const { return m_config; }
    Core::GameState& State() { return *m_state; }
    Core::Map& Map();
    // It stands still between two updates.
    Core::TimePoint Now() const { return m_now; }
    std::int64_t NowSeconds() const { return static_cast<std::int64_t>(m_now.Value); }

    // ---- who lives here ----
    // With a base, in the guild that has most room.
    Core::Player& AddPlayer(const std::string& name);
    Core::Player& AddPlayer(const std::string& name, const Core::Guild& guild);
    Core::Guild& AddGuild();
    Core::Player* FindPlayer(std::int64_t id);
    // Units and heroes come home, or are ready. They fight if there is a combat at the base.
    void JoinBaseArmy(Core::Player& player, const Core::UnitList& units,
                      const Core::HeroList& heroes = Core::HeroList());

    // ---- what goes on ----
    // Lives through every second up to the clock's. Each does first what is due in it, in the order of these.
    void Update();
    void OnSecond(std::function<void()> work) { m_work.push_back(std::move(work)); }

    std::int32_t Draw(std::int32_t end);  // from 0 to below `end`, by the seed

    // ---- what players want to know ----
    Changes TakeChanges() { return m_log.Take(*m_state); }
    // Tells a player about something, unless the player has switched that off.
    void Notify(const Core::Player& player, Core::PlayerSetting about);
    struct Notification {
        std::int64_t PlayerId;
        std::string Text;
    };
    std::vector<Notification> TakeNotifications() { return std::exchange(m_notifications, {}); }

    void AddScoutReport(Core::Player& player, Core::ScoutReport report);
    const Core::ScoutReport* FindScoutReport(const Guid& id) const;  // null when there is none

private:
    Core::HexPos DrawFreeHex(const std::function<bool(Core::HexPos)>& fits);
    void ShuffleMines();

    const Core::Config m_config;
    const Clock& m_clock;
    std::mt19937 m_random;
    Core::GuildColorSelector m_colors;
    std::int64_t m_lastPlayerId = 1000;
    Core::TimePoint m_now;
    const std::shared_ptr<Core::GameState> m_state;
    ChangeLog m_log;
    std::vector<std::function<void()>> m_work;
    std::vector<Notification> m_notifications;
    std::map<Guid, Core::ScoutReport> m_scoutReports;
};

}  // namespace Korrin::LocalServer
