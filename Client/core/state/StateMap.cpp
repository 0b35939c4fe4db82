/*
 * Works out the list of map alerts from the armies under way. UpdateMapAlerts builds it anew from
 * the game's state; MarkMapAlertsDirty only raises a counter and leaves the list as it is, so
 * somebody has to notice the new count and call for the update.
 */
#include "Client/core/state/StateMap.h"

#include <algorithm>
#include <unordered_set>

#include "Client/core/Core.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client {

using AlertType = StateMapAlert::AlertType;

namespace StateMap {

namespace {

std::vector<StateMapAlert> s_mapAlerts;
std::int64_t s_mapAlertsTemperTime = 0;

// Scouts don't count, as only armies of the type Traveling are taken.
std::unordered_set<Rules::HexPos> WherePlayersArmiesStand() {
    std::unordered_set<Rules::HexPos> positions;
    for (const auto& [id, army] : Core::GameState().Armies())
        if (army.PlayerId() == Core::Player().Id() && army.Type() == Rules::OutArmyType::Traveling && army.IsInPoi())
            positions.insert(army.TargetHexPos());
    return positions;
}

// Where it marches. Null when that is no danger to anybody.
const Rules::POI* FindThreatened(const Rules::OutArmy& army) {
    if (!army.IsGoingOut() || !Core::GameState().Map()) return nullptr;
    const Rules::Player* const owner = Core::GameState().Players().Find(army.PlayerId());
    // Two players without a guild have equal, empty ids and so count as mates. An army whose owner
    // isn't known is no threat either.
    if (!owner || owner->GuildId() == Core::Player().GuildId()) return nullptr;
    return Core::Map().TryGetPOI(army.TargetHexPos());
}

}  // namespace

// Refers to the shared list, which the next UpdateMapAlerts clears and refills.
const std::vector<StateMapAlert>& MapAlerts() { return s_mapAlerts; }
void MarkMapAlertsDirty() { ++s_mapAlertsTemperTime; }
std::int64_t MapAlertsTemperTime() { return s_mapAlertsTemperTime; }

void UpdateMapAlerts() {
    s_mapAlerts.clear();
    const Rules::Player& self = Core::Player();
    const auto ours = WherePlayersArmiesStand();
    for (const auto& [id, army] : Core::GameState().Armies()) {
        const Rules::POI* const poi = FindThreatened(army);
        if (!poi) continue;
        // Asked before the guild, so that a point that belongs to both gives one alert, as the
        // player's. Two armies on the same way still give two.
        if (poi->PlayerId() == self.Id() || ours.contains(poi->HexPos()))
            s_mapAlerts.push_back({AlertType::Player, poi->HexPos()});
        else if (poi->GuildId() == self.GuildId())
            s_mapAlerts.push_back({AlertType::Guild, poi->HexPos()});
    }
    // The way home is added last, unless an attack on the base already leads there; thus the list
    // isn't empty after an update.
    const StateMapAlert baseAttacked{AlertType::Player, self.BaseHexPos()};
    if (std::ranges::find(s_mapAlerts, baseAttacked) == s_mapAlerts.end())
        s_mapAlerts.push_back({AlertType::PlayerBase, self.BaseHexPos()});
}

}  // namespace StateMap
}  // namespace Korrin::Client
