// The name of a player as others see it: a text, and a number that tells apart players who chose the same text.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Korrin::Engine::Core {

struct PlayerName {
    std::string Name{};
    std::optional<std::uint32_t> Discriminant{};

    // Reads what ToText writes, and a name without a number. None when the last "#" is not followed by a number.
    static std::optional<PlayerName> TryParse(std::string_view text);

    bool operator==(const PlayerName&) const = default;
};

// "Ann#12". A discriminant of 0 is not shown.
std::string ToText(const PlayerName& name);

}  // namespace Korrin::Engine::Core
