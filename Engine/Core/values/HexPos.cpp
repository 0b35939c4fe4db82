#include "Engine/Core/values/HexPos.h"

#include "Base/Text.h"

namespace Korrin::Engine::Core {

std::string ToText(HexPos position) { return FormatText("{0},{1}", position.X, position.Y); }
std::string ToDebugString(HexPos position) { return "[" + ToText(position) + "]"; }

HexPos HexPosFromString(std::string_view text) {
    const std::size_t comma = text.find(',');
    if (comma == std::string_view::npos || text.find(',', comma + 1) != std::string_view::npos) return HexPos::Bad;
    const auto read = [](std::string_view part) { return ParseLooseNumber<std::int32_t>(part).value_or(0); };
    return {read(text.substr(0, comma)), read(text.substr(comma + 1))};
}

}  // namespace Korrin::Engine::Core
