/*
 * Takes what the server tells into the client's game state. Each Take converts its message with
 * the help of the transport classes and then updates what is already held or adds what is new; an
 * empty optional changes nothing. Points and armies are also noted in StateUpdates, after they
 * have been merged. Points are put into the map, so a map has to be there before them, and most
 * conversions need the configuration.
 */
#include "Client/core/state/StateUpdate.h"

#include "Client/core/Core.h"
#include "Client/core/state/StateUpdates.h"
#include "Client/core/state/WritableState.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/GuildExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/MapExt.h"
#include "Engine/Transport/POIExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/UpgradableExt.h"

namespace Korrin::Client::StateUpdate {

using namespace Transport;

namespace {

// A message that can't be read changes nothing: all of a list is converted before any of it is taken over.
template <class View>
auto AllOf(const View& view) {
    // A view may convert each entry only when it is read. Copying reads it to the end, so an entry
    // that can't be converted raises its error here and not halfway through a merge.
    return std::vector(view.begin(), view.end());
}

// Those that are there take the newer values.
template <class Entities, class Newer>
void Merge(Entities& held, const Newer& newer) {
    // Known entities are updated in place, so references to them stay good; a new one is held as
    // the very object that was converted. Entities that the list doesn't mention stay as they are.
    for (const auto& entity : newer)
        if (auto* const known = held.Find(entity->Id()))
            known->Update(*entity);
        else
            held.Set(entity->Id(), entity);
}

// The type of the converted army decides: a PlayerArmy goes to the player's own, an OutArmy to
// those out in the world, and anything else means that the army with this id is gone.
void Merge(const std::shared_ptr<Rules::ArmyBase>& newer) {
    auto& out = Core::Writable::GameState().Armies();
    Rules::Player& self = Core::Writable::Player();
    if (const auto army = std::dynamic_pointer_cast<Rules::PlayerArmy>(newer)) {
        self.UpdateArmy(army);
    } else if (const auto army = std::dynamic_pointer_cast<Rules::OutArmy>(newer)) {
        if (Rules::OutArmy* const known = out.Find(army->Id()))
            Rules::ArmyExt::Update(*known, *army);
        else
            out.Set(army->Id(), army);
    } else if (!out.Remove(newer->Id())) {
        // Reached only when no army out in the world had this id. If there is none at home either,
        // nothing happens.
        if (const Rules::PlayerArmy* const home = self.GetArmyWithId(newer->Id())) self.Armies().Remove(*home);
    }
}

void Merge(const std::shared_ptr<Rules::POI>& newer) {
    Rules::Map& map = Core::Writable::Map();
    const bool isEmpty = newer->Type() == Rules::POI::POIType::Empty;
    if (Rules::POI* const known = map.TryGetPOI(newer->HexPos())) {
        // Has to come before the removal, after which the pointer may no longer be valid.
        known->Update(*newer);
        if (isEmpty) map.POIs().Remove(newer->HexPos());
    } else if (!isEmpty) {
        // An empty point that isn't known needs no entry, so it is passed over.
        map.PutPOI(newer);
    }
}

}  // namespace

// ---- the player's own ----

void Take(const std::optional<Objects::Player>& self) {
    if (self) Core::Writable::Player().Update(*PlayerExt::FromTransport(*self, Core::Config()));
}
void Take(const std::optional<Objects::Inventory>& inventory) {
    if (inventory) Core::Writable::Player().Inventory().Update(InventoryExt::FromTransport(*inventory));
}
void Take(const std::vector<Objects::Structure>& structures) {
    Core::Writable::Player().UpdateStructures(AllOf(StructureExt::StructuresFromTransport(structures, Core::Config())));
}
void Take(const std::vector<Objects::Skill>& skills) {
    Core::Writable::Player().UpdateSkills(SkillExt::SkillsFromTransport(skills, Core::Config()));
}
void Take(const std::vector<Objects::ArmyUnitSkill>& skills) {
    Core::Writable::Player().UpdateArmyUnitSkills(
        ArmyUnitSkillExt::ArmyUnitSkillsFromTransport(skills, Core::Config()));
}

// ---- the world's ----

void Take(const std::optional<Objects::Map>& map) {
    if (!map) return;
    const auto newer = MapExt::FromTransport(*map, Core::Config());
    // Only the first map is put in as a whole. Later ones update it, and the object that others
    // may refer to stays the same.
    if (Rules::Map* const known = Core::Writable::GameState().Map())
        known->Update(*newer);
    else
        Core::Writable::GameState().SetMap(newer);
}
void Take(const std::vector<Objects::Player>& players) {
    Merge(Core::Writable::GameState().Players(), AllOf(PlayerExt::PlayersFromTransport(players, Core::Config())));
}
void Take(const std::vector<Objects::Guild>& guilds) {
    Merge(Core::Writable::GameState().Guilds(), GuildExt::GuildsFromTransport(guilds));
}
void Take(const std::vector<Objects::Poi>& pois) {
    const auto newer = AllOf(POIExt::FromTransport(pois));
    for (const auto& poi : newer) Merge(poi);
    // The whole list is noted, with points that were just removed as empty, so that whoever shows
    // them can learn of that too.
    StateUpdates::AddUpdatedPOIs(newer);
}
void Take(const std::vector<Objects::Army>& armies) {
    const auto newer = AllOf(ArmyExt::ArmiesFromTransport(armies, Core::Config()));
    for (const auto& army : newer) Merge(army);
    StateUpdates::AddUpdatedArmies(newer);
}
void Take(const std::optional<Objects::Army>& army) {
    // Goes through the list version, so that a single army is merged and noted in the same way.
    if (army) Take(std::vector{*army});
}

}  // namespace Korrin::Client::StateUpdate
