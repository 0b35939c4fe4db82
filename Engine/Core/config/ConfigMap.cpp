/*
 * Derives values from a map's record when they are asked for: the Kept members run the given
 * lambda to build the item collection and the parts, and hold the results.
 */
#include "Engine/Core/config/ConfigMap.h"

#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {

const ImmutableItemCollection& ConfigMap::MineAmounts() const {
    return m_mines.Get([this] { return ImmutableItemCollection(Mines); });
}

std::vector<std::string> ConfigMap::GetMineTypes() const {
    std::vector<std::string> types;
    for (const auto& [type, amount] : MineAmounts()) types.push_back(type);
    return types;
}

std::int32_t ConfigMap::NumMinesOfType(std::string_view mineType) const { return MineAmounts().Num(mineType); }

// The whole record is passed because reading needs its radius, and its ID for errors.
const ConfigMapParts& ConfigMap::Parts() const {
    return m_parts.Get([this] { return ConfigMapParts(*this); });
}

}  // namespace Korrin::Engine::Core
