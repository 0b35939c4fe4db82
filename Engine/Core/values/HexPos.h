// A cell of the hexagonal map in doubled coordinates: its six neighbours are (0, ±2) and (±1, ±1) away, so only cells
// whose X + Y is even exist. Positions come from the network and from files: any pair of numbers has to be expected.
#pragma once
#include <algorithm>
#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "Base/Numbers.h"

namespace Korrin::Engine::Core {

struct HexPos {
    std::int32_t X = 0;
    std::int32_t Y = 0;

    static const HexPos Bad;  // stands for "no position"
    static const HexPos Center;

    constexpr HexPos() = default;
    constexpr HexPos(std::int32_t x, std::int32_t y) : X(x), Y(y) {}

    constexpr bool Valid() const { return ((X ^ Y) & 1) == 0; }

    // By X, then by Y.
    constexpr auto operator<=>(const HexPos&) const = default;
    constexpr std::int32_t GetHashCode() const {
        return static_cast<std::int32_t>(static_cast<std::uint32_t>(Y) << 16 |
                                         (static_cast<std::uint32_t>(X) & 0xFFFF));
    }

    // Each coordinate wraps at 32 bits.
    friend constexpr HexPos operator+(HexPos a, HexPos b) {
        return {Wrap(std::int64_t{a.X} + b.X), Wrap(std::int64_t{a.Y} + b.Y)};
    }
    friend constexpr HexPos operator-(HexPos a, HexPos b) {
        return {Wrap(std::int64_t{a.X} - b.X), Wrap(std::int64_t{a.Y} - b.Y)};
    }

private:
    static constexpr std::int32_t Wrap(std::int64_t value) { return static_cast<std::int32_t>(value); }
};
inline constexpr HexPos HexPos::Bad{0, 1};
inline constexpr HexPos HexPos::Center{0, 0};

std::string ToText(HexPos position);         // "4,-2"
std::string ToDebugString(HexPos position);  // "[4,-2]"

// Reads "4,-2". Bad when there are not exactly two parts; a part that is no number counts as 0. Whoever needs a real
// cell asks Valid().
HexPos HexPosFromString(std::string_view text);

// The rules' other operations on the map stand with the map; the distance is needed wherever there are positions.
namespace MapOps {

// Steps between two cells. Beyond the range of the result it is the largest number, so that a position from nowhere is
// far away from everything.
constexpr std::int32_t Distance(HexPos from, HexPos to) {
    const auto apart = [](std::int64_t a, std::int64_t b) { return a < b ? b - a : a - b; };
    const std::int64_t dx = apart(from.X, to.X);
    const std::int64_t dy = apart(from.Y, to.Y);
    return ClampToInt32(dx + std::max<std::int64_t>(0, (dy - dx) / 2));
}

}  // namespace MapOps

}  // namespace Korrin::Engine::Core

template <>
struct std::hash<Korrin::Engine::Core::HexPos> {
    std::size_t operator()(Korrin::Engine::Core::HexPos position) const noexcept {
        return static_cast<std::uint32_t>(position.GetHashCode());
    }
};
