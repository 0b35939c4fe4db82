// A colour of four parts from 0 to 1, not multiplied by its alpha.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Korrin::Platform {

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color FromBytes(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255) {
        return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
    }
    // "#RRGGBB" or "#RRGGBBAA", in either case. None for anything else.
    static std::optional<Color> FromHtml(std::string_view text);
    std::string ToHtml() const;  // eight digits behind the "#"

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    friend constexpr bool operator==(const Color&, const Color&) = default;
    friend constexpr Color operator*(const Color& c, const Color& d) {
        return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a};
    }
    friend constexpr Color Lerp(const Color& c, const Color& d, float t) {
        return {c.r + (d.r - c.r) * t, c.g + (d.g - c.g) * t, c.b + (d.b - c.b) * t, c.a + (d.a - c.a) * t};
    }
};

}  // namespace Korrin::Platform
