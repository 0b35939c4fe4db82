#pragma once
#include <memory>
#include <vector>

#include "Engine/Core/world/POI.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/World.h"
#include "ObjectModel/ChildEntityDictionary.h"

namespace Korrin::Transport::POIExt {

// What a mine holds travels only for mines of one player, contests and shields only for outposts.
Objects::Poi ToTransport(const Core::POI& poi);
std::vector<Objects::Poi> ToTransport(const Core::POI& first, const Core::POI& second);
// Appends all points of a map.
void FillFrom(std::vector<Objects::Poi>& contracts,
              const ObjectModel::ChildEntityDictionary<Core::HexPos, Core::POI>& pois);

// Raises ArgumentError for a point that a player owns without a guild.
std::shared_ptr<Core::POI> FromTransport(const Objects::Poi& contract);
inline auto FromTransport(const std::vector<Objects::Poi>& contracts) {
    return std::views::transform(contracts, [](const Objects::Poi& contract) { return FromTransport(contract); });
}

}  // namespace Korrin::Transport::POIExt
