#include "Client/core/state/StateUpdates.h"

#include "Base/Text.h"
#include "Client/core/Core.h"
#include "Client/core/state/StateMap.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client::StateUpdates {

namespace {
std::set<Rules::HexPos> s_updatedPOIs;
std::set<Guid> s_updatedArmies;
int s_armiesResetCount = 0;
}  // namespace

const std::set<Rules::HexPos>& GetUpdatedPOIs() { return s_updatedPOIs; }
const std::set<Guid>& GetUpdatedArmies() { return s_updatedArmies; }
int ArmiesResetCount() { return s_armiesResetCount; }

void ClearUpdatedPOIs() { s_updatedPOIs.clear(); }
void ClearUpdatedArmies() { s_updatedArmies.clear(); }
void ResetUpdatedArmies() {
    ClearUpdatedArmies();
    ++s_armiesResetCount;
    StateMap::MarkMapAlertsDirty();
}

void AddUpdatedPOIs(std::span<const std::shared_ptr<Rules::POI>> pois) {
    using POIType = Rules::POI::POIType;
    const Rules::GameState& state = Core::GameState();
    for (const auto& poi : pois) {
        if (poi->Type() == POIType::Destroyed) continue;
        if (poi->PlayerId() && !state.Players().Contains(*poi->PlayerId()))
            return Core::Mismatch(FormatText("AddUpdatedPOIs: invalid player id: {0}", *poi->PlayerId()));
        if (poi->GuildId() && !state.Guilds().Contains(*poi->GuildId()))
            return Core::Mismatch(FormatText("AddUpdatedPOIs: invalid guild id: {0}", *poi->GuildId()));
    }
    for (const auto& poi : pois)
        if (poi->Type() == POIType::Reserved)
            s_updatedPOIs.erase(poi->HexPos());  // the map goes on showing what stood there
        else
            s_updatedPOIs.insert(poi->HexPos());
    StateMap::MarkMapAlertsDirty();
}

void AddUpdatedArmies(std::span<const std::shared_ptr<Rules::ArmyBase>> armies) {
    for (const auto& army : armies)
        if (dynamic_cast<const Rules::OutArmy*>(army.get()) && !Core::GameState().Players().Contains(army->PlayerId()))
            return Core::Mismatch(FormatText("AddUpdatedArmies: invalid player id: {0}", army->PlayerId()));
    for (const auto& army : armies) s_updatedArmies.insert(army->Id());
    StateMap::MarkMapAlertsDirty();
}

}  // namespace Korrin::Client::StateUpdates
