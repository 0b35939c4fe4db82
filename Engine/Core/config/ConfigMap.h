// The record of a map kind: how large it is, how many mines it keeps, and where everything else stands.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Base/records/Record.h"
#include "Engine/Core/config/Kept.h"

namespace Korrin::Engine::Core {

class ConfigMapParts;
class ImmutableItemCollection;

struct ConfigMap {
    std::string ID{};
    std::int32_t Radius{};  // of the hexes around the centre
    std::string Mines{};    // how many mines of each kind the map keeps, as a list of items
    std::int32_t Tier{};
    std::string MapPrefab{};
    // The parts. They are JSON, and an empty text is an empty part. ConfigMapParts reads them.
    std::string HQs{};
    std::string GroupMines{};
    std::string ReservedA{};
    std::string ReservedB{};
    std::string OtherPOIs{};
    std::string Territories{};
    std::int32_t MaxZoom{};
    std::string GuildColors{};  // {"colors": ["a0b1c2", ...], "secondary": [...]}
    std::int32_t Version{};
    std::int32_t Capacity{};
    Kept<const ImmutableItemCollection> m_mines{};
    Kept<const ConfigMapParts> m_parts{};

    const ImmutableItemCollection& MineAmounts() const;  // Mines
    std::vector<std::string> GetMineTypes() const;
    std::int32_t NumMinesOfType(std::string_view mineType) const;
    // Territories, outposts and whose land a hex is. Reads them when it is first asked; raises CoreError when they are
    // malformed.
    const ConfigMapParts& Parts() const;
};
KORRIN_RECORD(ConfigMap);
KORRIN_JSON_RECORD(ConfigMap);

}  // namespace Korrin::Engine::Core
