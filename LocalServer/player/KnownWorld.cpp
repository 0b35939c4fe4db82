/*
 * Folds the server's messages into one picture of the world and answers questions about it.
 * Inventories replace what was held, while points and armies are updated one by one under their
 * position or id. An entry reported as empty or destroyed is erased, so absence from the map means
 * that it is gone.
 */
#include "LocalServer/player/KnownWorld.h"

#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/HexPosExt.h"

namespace Korrin::LocalServer {

using namespace Transport;
using Core::POI;

void KnownWorld::Take(const Objects::Inventory& inventory) {
    // An inventory comes whole: an item that it doesn't list is no longer held.
    Items.clear();
    for (const Objects::Item& item : inventory.items) Items[item.item_id.value_or("")] = item.amount;
}
void KnownWorld::Take(const Objects::Poi& poi) {
    if (poi.poi_type == static_cast<std::int32_t>(POI::POIType::Empty))
        Points.erase(PositionOf(poi.hex_pos.value()));
    else
        Points[PositionOf(poi.hex_pos.value())] = poi;
}
void KnownWorld::Take(const Objects::Army& army) {
    if (army.army_type == Core::ArmyExt::DestroyedArmyType)
        Armies.erase(army.army_id.value());
    else
        Armies[army.army_id.value()] = army;
}

std::int32_t KnownWorld::Resources() const {
    std::int32_t sum = 0;
    // Kinds not held add nothing: 30 of one and 12 of another make 42.
    for (const std::string_view resource : Core::Strings::ITEM_ALL_RESOURCES)
        if (const auto held = Items.find(std::string(resource)); held != Items.end()) sum += held->second;
    return sum;
}

// ---- looking things up ----

const Objects::Structure* KnownWorld::FindStructure(std::string_view configId) const {
    for (const Objects::Structure& structure : Structures)
        if (structure.config_id == configId) return &structure;
    return nullptr;
}
const Objects::Army* KnownWorld::FindArmy(const std::string& id) const {
    const auto found = Armies.find(id);
    return found == Armies.end() ? nullptr : &found->second;
}
const Objects::Army* KnownWorld::FindOwnArmy(std::int32_t type) const {
    // Goes by order of id, so the first match is returned if several fit.
    for (const auto& [id, army] : Armies)
        if (army.player_id == Self.player_id && army.army_type == type) return &army;
    return nullptr;
}

std::int32_t KnownWorld::DistanceTo(const Objects::Poi& poi) const {
    // Both positions must be known, or value() throws.
    return Core::MapOps::Distance(HexPosExt::FromTransport(poi.hex_pos.value()),
                                  HexPosExt::FromTransport(Self.base_hex_pos.value()));
}

}  // namespace Korrin::LocalServer
