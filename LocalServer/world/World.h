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
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/Clock.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Core/player/PlayerSetting.h"
#include "Engine/Core/values/TimePoint.h"
#include "Engine/Core/world/GuildColorSelector.h"
#include "LocalServer/world/Changes.h"

namespace Korrin::Engine::Core {
class GameState;
class Guild;
class ItemCollection;
class Map;
class Player;
class PlayerArmy;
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
    // The rules know no limit for names, but everybody has to load and to read them.
    static constexpr std::size_t LongestName = 30;
    // With a base, in the guild that has most room.
    Core::Player& AddPlayer(const std::string& name);
    Core::Player& AddPlayer(const std::string& name, const Core::Guild& guild);
    Core::Guild& AddGuild();
    Core::Player* FindPlayer(std::int64_t id);  // null when there is none
    // Without a number the player keeps the old one, or gets the next with which the name is free.
    void Rename(Core::Player& player, Core::PlayerName name);
    bool IsFree(const Core::PlayerName& name, std::int64_t forPlayer);  // nobody else is called so
    // Neighbours are those whom the computer plays: nobody else gives them orders.
    Core::Player& AddNeighbour(Core::Player& player) { return *m_neighbours.emplace_back(&player); }
    const std::vector<Core::Player*>& Neighbours() const { return m_neighbours; }
    // Units and heroes come home, or are ready. They fight if there is a combat at the base.
    void JoinBaseArmy(Core::Player& player, const Core::UnitList& units,
                      const Core::HeroList& heroes = Core::HeroList());
    static Core::PlayerArmy& Hospital(Core::Player& player);  // the wounded, even if nobody was ever hurt

    // ---- what goes on ----
    // Whoever plays this world stops at once, without a word to anybody.
    void End() { m_hasEnded = true; }
    bool HasEnded() const { return m_hasEnded; }
    // Lives through every second up to the clock's. Each does first what is due in it, in the order of these.
    void Update();
    void OnSecond(std::function<void()> work) { m_work.push_back(std::move(work)); }

    std::int32_t Draw(std::int32_t end);  // from 0 to below `end`, by the seed
    auto Drawing() {                      // the same for the rules
        return [this](std::int32_t end) { return Draw(end); };
    }

    // ---- what players want to know ----
    struct PlayersText {
        std::int64_t PlayerId;
        std::string Text;
        bool IsPast = false;  // it stays true: whoever is away can be told later
    };
    Changes TakeChanges();
    // Tells a player about something, unless the player has switched that off. `name` is the key of what it is about.
    void Notify(const Core::Player& player, Core::PlayerSetting about, std::string_view name = {});
    // What has happened, and nobody can switch off: a plain text, or one with a figure. Those for none and for one are
    // others: "key.none", "key.one".
    void Notify(const Core::Player& player, const std::string& key) { Tell(player, key, {}, true); }
    void Notify(const Core::Player& player, const std::string& key, std::int32_t amount);
    void Notify(const Core::Player& player, const std::string& key, const Core::ItemCollection& items);
    std::vector<PlayersText> TakeNotifications() { return std::exchange(m_notifications, {}); }

    // A line in the chat of the map.
    void Say(const Core::Player& player, std::string text);
    std::vector<PlayersText> TakeLines() { return std::exchange(m_lines, {}); }

    void AddScoutReport(Core::Player& player, Core::ScoutReport report);
    const Core::ScoutReport* FindScoutReport(const Guid& id) const;  // null when there is none

private:
    Core::PlayerName FreeName(std::string name, std::uint32_t number, std::int64_t forPlayer);
    // Nothing when there is no such text.
    void Tell(const Core::Player& player, const std::string& key, const std::string& figure, bool isPast);

    const Core::Config m_config;
    const Clock& m_clock;
    std::mt19937 m_random;
    Core::GuildColorSelector m_colors;
    std::int64_t m_lastPlayerId = 1000;
    std::vector<Core::Player*> m_neighbours;
    bool m_hasEnded = false;
    Core::TimePoint m_now;
    const std::shared_ptr<Core::GameState> m_state;
    ChangeLog m_log;
    std::vector<std::function<void()>> m_work;
    std::set<std::int64_t> m_renamed;
    std::vector<PlayersText> m_notifications;
    std::vector<PlayersText> m_lines;
    std::map<Guid, Core::ScoutReport> m_scoutReports;
};

}  // namespace Korrin::LocalServer
