#include "LocalServer/world/ComputerPlayers.h"

#include <algorithm>
#include <array>

#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/world/Neighbours.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;

namespace {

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

bool HasUnitsWaiting(const Player& player, TimePoint now) {
    return std::ranges::any_of(player.Armies(), [&](const PlayerArmy& army) {
        return army.Type() == PlayerArmyType::Built && army.EffortEnded() && *army.EffortEnded() <= now;
    });
}

}  // namespace

ComputerPlayers::ComputerPlayers(World& world) : m_world(world), m_start(world.NowSeconds()) {
    for (const char* const name : {"Ben", "Cleo", "Dan", "Eva", "Finn", "Greta"})
        world.AddNeighbour(world.AddPlayer(name));
    // Their guilds hold the land around them.
    for (const Player* const player : world.Neighbours()) {
        const ConfigMapOutpost* const outpost = world.Map().Config()->Parts().GetOutpostForHexPos(player->BaseHexPos());
        POI* const held = outpost ? world.Map().TryGetPOI(outpost->HexPos) : nullptr;
        if (!held || held->GuildId()) continue;
        held->SetGuildId(player->GuildId());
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
    if (second == 600) m_founder = &m_world.AddNeighbour(m_world.AddPlayer("Newcomer", m_world.AddGuild()));
    if (second == 660) m_world.Rename(*m_founder, {.Name = "Hugo"});
}

Player& ComputerPlayers::Any() const {
    const auto count = static_cast<std::int32_t>(m_world.Neighbours().size());
    return *m_world.Neighbours()[static_cast<std::size_t>(m_world.Draw(count))];
}

void ComputerPlayers::Dig(Player& player) const {
    for (const auto [position, poi] : m_world.Map().POIs())
        if (poi.Type() == POI::POIType::MiningSpot && !poi.PlayerId() && m_world.Draw(20) == 0) {
            Neighbours::SendCarts(m_world, player, position);
            return;
        }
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
        if (std::ranges::find(m_world.Neighbours(), &player) == m_world.Neighbours().end()) newest = &player;
    return newest;
}

Player* ComputerPlayers::EnemyNear(const Player& victim) const {
    const auto neighbours = Neighbours::Near(m_world, victim.BaseHexPos());
    const auto isEnemy = [&](const Player* neighbour) { return neighbour->GuildId() != victim.GuildId(); };
    const auto nearest = std::ranges::find_if(neighbours, isEnemy);
    return nearest == neighbours.end() ? nullptr : *nearest;
}

void ComputerPlayers::Scout() const {
    const Player* const victim = Newest();
    if (Player* const enemy = victim ? EnemyNear(*victim) : nullptr)
        Neighbours::SendScout(m_world, *enemy, victim->BaseHexPos());
}

void ComputerPlayers::Raid(std::int32_t fighters) const {
    const Player* const victim = Newest();
    if (Player* const enemy = victim ? EnemyNear(*victim) : nullptr)
        Neighbours::SendFighters(m_world, *enemy, victim->BaseHexPos(), fighters);
}

}  // namespace Korrin::LocalServer
