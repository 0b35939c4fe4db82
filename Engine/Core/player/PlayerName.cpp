/*
 * Splits at the last "#", so that a name may contain one itself: "A#B#7" gives "A#B" and 7.
 */
#include "Engine/Core/player/PlayerName.h"

#include "Base/Text.h"

namespace Korrin::Engine::Core {

std::optional<PlayerName> PlayerName::TryParse(std::string_view text) {
    const std::size_t mark = text.rfind('#');
    if (mark == std::string_view::npos) return PlayerName{.Name = std::string(text)};

    const auto discriminant = ParseLooseNumber<std::uint32_t>(text.substr(mark + 1));
    if (!discriminant) return std::nullopt;
    return PlayerName{.Name = std::string(text.substr(0, mark)), .Discriminant = discriminant};
}

std::string ToText(const PlayerName& name) {
    // None and 0 look alike here, so a 0 does not survive being written and read again.
    if (name.Discriminant.value_or(0) == 0) return name.Name;
    return name.Name + '#' + NumberToText(*name.Discriminant);
}

}  // namespace Korrin::Engine::Core
