// A version number of two to four parts: "1.2", "1.2.3" or "1.2.3.4".
#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Korrin {

struct Version {
    std::int32_t Major = 0;
    std::int32_t Minor = 0;
    std::int32_t Build = -1;     // -1: not stated, which sorts before 0
    std::int32_t Revision = -1;  // stated only when Build is

    // Two to four decimal numbers joined by points, nothing around them.
    static std::optional<Version> TryParse(std::string_view text);
    static Version Parse(std::string_view text);  // raises FormatError

    friend constexpr auto operator<=>(const Version&, const Version&) = default;
};

// The stated parts, joined by points.
std::string ToText(const Version& version);

}  // namespace Korrin
