#include "LocalServer/world/ComputerPlayers.h"

#include <algorithm>
#include <array>
#include <span>

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;

namespace {

constexpr std::string_view Fighters = "u_test.1", Trucks = "u_truck.1";
const std::array<std::string, 1> Raider{"u_rambo.1"}, Trader{"u_trader.1"};

// What a newcomer hears in the chat first, and how many seconds after the arrival.
constexpr std::pair<std::int64_t, std::string_view> Hints[]{
    {10, "Tap the bubbles to collect, then upgrade your town hall."},
    {60, "Send carts to a mine. It fills your stores."},
    {150, "Outposts are free. Take one."},
};
// And when the first units that they have trained are ready.
constexpr std::string_view UnitsHint = "Units wait above the barracks. Tap them.";
// What is said later, in turn.
constexpr std::array<std::string_view, 7> Lines{
    "Build a hospital before you fight!",  "I saw scouts. Guard your base!",
    "My carts are back. What a load!",     "Nobody holds the outposts here. Yet.",
    "Scout first, then attack. Trust me.", "They won't be back at my walls soon.",
    "One more mine, then I go to bed.",
};

UnitList Units(const World& world, std::string_view id, std::int32_t amount) {
    UnitList units;
    units.Emplace(world.Config().GetArmyUnit(id), amount);
    return units;
}

// What the computer loses comes back by itself.
void Refill(World& world, Player& player, std::string_view unit, std::int32_t amount) {
    const std::int32_t missing = amount - ArmyExt::CountUnits(player.GetBaseArmy()->Units(), unit);
    if (missing > 0) world.JoinBaseArmy(player, Units(world, unit, missing));
}

void TrySend(World& world, Player& player, HexPos target, std::string_view unit, std::int32_t amount,
             std::span<const std::string> leader) {
    Refill(world, player, unit, amount);
    const UnitList units = Units(world, unit, amount);
    if (ArmyOps::TestSendArmy(world.State(), world.Config(), player, target, units, leader) == Status::OK)
        Marches::Send(world, player, target, units, leader);
}

bool HasUnitsWaiting(const Player& player, TimePoint now) {
    return std::ranges::any_of(player.Armies(), [&](const PlayerArmy& army) {
        return army.Type() == PlayerArmyType::Built && army.EffortEnded() && *army.EffortEnded() <= now;
    });
}

}  // namespace

ComputerPlayers::ComputerPlayers(World& world) : m_world(world), m_start(world.NowSeconds()) {
    for (const char* const name : {"Ben", "Cleo", "Dan", "Eva", "Finn", "Greta"})
        m_players.push_back(world.AddPlayer(name).Id());
    // Their guilds hold the land around them.
    for (const std::int64_t id : m_players) {
        const Player& player = *world.FindPlayer(id);
        const ConfigMapOutpost* const outpost = world.Map().Config()->Parts().GetOutpostForHexPos(player.BaseHexPos());
        POI* const held = outpost ? world.Map().TryGetPOI(outpost->HexPos) : nullptr;
        if (!held || held->GuildId()) continue;
        held->SetGuildId(player.GuildId());
        world.Map().UpdateTerritoryController(*held);
    }
}

void ComputerPlayers::Step() {
    const std::int64_t second = m_world.NowSeconds() - m_start;
    if (second % 60 == 30) Dig(Any());
    if (second % 300 == 0)
        m_world.Say(Any(), std::string(Lines[static_cast<std::size_t>(second / 300 - 1) % Lines.size()]));
    Help();
    if (second % 1200 == 480) Scout();
    if (second % 1200 == 780) Raid(static_cast<std::int32_t>(std::min<std::int64_t>(8 + 6 * (second / 1200), 50)));

    // Somebody new comes with a guild of their own, and soon finds a better name.
    if (second == 600) m_players.push_back(m_world.AddPlayer("Newcomer", m_world.AddGuild()).Id());
    if (second == 660) m_world.Rename(*m_world.FindPlayer(m_players.back()), {.Name = "Hugo"});
}

Player& ComputerPlayers::Any() const {
    const auto count = static_cast<std::int32_t>(m_players.size());
    return *m_world.FindPlayer(m_players[static_cast<std::size_t>(m_world.Draw(count))]);
}

void ComputerPlayers::Dig(Player& player) const {
    for (const auto [position, poi] : m_world.Map().POIs())
        if (poi.Type() == POI::POIType::MiningSpot && !poi.PlayerId() && m_world.Draw(20) == 0)
            return TrySend(m_world, player, position, Trucks, 5, Trader);
}

void ComputerPlayers::Help() {
    const Player* const newcomer = Newest();
    if (!newcomer) return;
    for (const auto& [after, hint] : Hints)
        if (m_world.NowSeconds() == newcomer->CreationTime() + after) m_world.Say(Any(), std::string(hint));
    if (HasUnitsWaiting(*newcomer, m_world.Now()) && m_knowTheBarracks.insert(newcomer->Id()).second)
        m_world.Say(Any(), std::string(UnitsHint));
}

const Player* ComputerPlayers::Newest() const {
    const Player* newest = nullptr;
    for (const auto [id, player] : m_world.State().Players())
        if (std::ranges::find(m_players, id) == m_players.end()) newest = &player;
    return newest;
}

Player* ComputerPlayers::EnemyNear(const Player& victim) const {
    Player* nearest = nullptr;
    const auto distance = [&](const Player& to) { return MapOps::Distance(victim.BaseHexPos(), to.BaseHexPos()); };
    for (const std::int64_t id : m_players) {
        Player& player = *m_world.FindPlayer(id);
        if (player.GuildId() == victim.GuildId()) continue;
        if (!nearest || distance(player) < distance(*nearest)) nearest = &player;
    }
    return nearest;
}

void ComputerPlayers::Scout() const {
    const Player* const victim = Newest();
    Player* const enemy = victim ? EnemyNear(*victim) : nullptr;
    if (enemy && ArmyOps::TestSendScout(m_world.State(), m_world.Config(), *enemy, victim->BaseHexPos()) == Status::OK)
        Marches::SendScout(m_world, *enemy, victim->BaseHexPos());
}

void ComputerPlayers::Raid(std::int32_t fighters) const {
    const Player* const victim = Newest();
    if (Player* const enemy = victim ? EnemyNear(*victim) : nullptr)
        TrySend(m_world, *enemy, victim->BaseHexPos(), Fighters, fighters, Raider);
}

}  // namespace Korrin::LocalServer
