// A signed number with 32 fractional bits, for all that decides a combat: every machine gets the same bits.
//
// An int32 may stand wherever a FixedPoint is asked for and means the whole number. Sums and products wrap; divisions
// and FromFloat saturate.
#pragma once
#include <compare>
#include <concepts>
#include <cstdint>
#include <limits>

#include "Base/Numbers.h"

namespace Korrin::Engine::Core {

class FixedPoint {
public:
    static const FixedPoint MAX;

    constexpr FixedPoint() = default;
    // Only int32: a float would lose its fraction unnoticed.
    template <std::same_as<std::int32_t> Int>
    constexpr FixedPoint(Int value) : m_raw(std::int64_t{value} << 32) {}

    static constexpr FixedPoint FromRaw(std::int64_t raw) {
        FixedPoint value;
        value.m_raw = raw;
        return value;
    }
    static constexpr FixedPoint FromInt(std::int32_t value) { return value; }
    // Cut towards zero; beyond the range the nearest limit.
    static constexpr FixedPoint FromFloat(float value) { return FromRaw(ToInt64(double{value} * 4294967296.0)); }

    constexpr std::int64_t Raw() const { return m_raw; }
    constexpr std::int32_t FloorToInt() const { return static_cast<std::int32_t>(m_raw >> 32); }
    constexpr std::int32_t RoundToInt() const { return (*this + FromRaw(std::int64_t{1} << 31)).FloorToInt(); }

    constexpr auto operator<=>(const FixedPoint&) const = default;

    friend constexpr FixedPoint operator+(FixedPoint a, FixedPoint b) { return FromBits(a.Bits() + b.Bits()); }
    friend constexpr FixedPoint operator-(FixedPoint a, FixedPoint b) { return FromBits(a.Bits() - b.Bits()); }
    friend constexpr FixedPoint operator*(FixedPoint a, FixedPoint b) {
        // Shifted in halves: a shift across the words is what takes most of the time.
        const Wide product = static_cast<Wide>(a.m_raw) * b.m_raw;
        return FromBits(static_cast<std::uint64_t>(product >> 64) << 32 | static_cast<std::uint64_t>(product) >> 32);
    }
    // MAX for a quotient that is far too large, also for a negative one, and for every division by 0.
    friend constexpr FixedPoint operator/(FixedPoint a, FixedPoint b) {
        const std::uint64_t dividend = a.Magnitude();
        const std::uint64_t divisor = b.Magnitude();
        if (dividend >> 32 >= divisor) return FromRaw(std::numeric_limits<std::int64_t>::max());
        const auto quotient = static_cast<std::uint64_t>((static_cast<UnsignedWide>(dividend) << 32) / divisor);
        return FromBits((a.m_raw < 0) != (b.m_raw < 0) ? 0 - quotient : quotient);
    }
    // The same result as the division by FromInt(b), without the wide arithmetic.
    template <std::same_as<std::int32_t> Int>
    friend constexpr FixedPoint operator/(FixedPoint a, Int b) {
        if (b == 0) return FromRaw(std::numeric_limits<std::int64_t>::max());
        if (b == -1) return FixedPoint() - a;
        return FromRaw(a.m_raw / b);
    }
    constexpr FixedPoint& operator+=(FixedPoint other) { return *this = *this + other; }
    constexpr FixedPoint& operator-=(FixedPoint other) { return *this = *this - other; }

private:
    __extension__ using Wide = __int128;
    __extension__ using UnsignedWide = unsigned __int128;

    static constexpr FixedPoint FromBits(std::uint64_t bits) { return FromRaw(static_cast<std::int64_t>(bits)); }
    constexpr std::uint64_t Bits() const { return static_cast<std::uint64_t>(m_raw); }
    constexpr std::uint64_t Magnitude() const { return m_raw < 0 ? 0 - Bits() : Bits(); }

    std::int64_t m_raw = 0;
};
inline constexpr FixedPoint FixedPoint::MAX = FixedPoint::FromRaw(std::numeric_limits<std::int64_t>::max());

constexpr FixedPoint Max(FixedPoint a, FixedPoint b) { return a > b ? a : b; }
// `high` wins where the limits cross.
constexpr FixedPoint Clamp(FixedPoint value, FixedPoint low, FixedPoint high) {
    if (value > high) return high;
    return value < low ? low : value;
}

// x raised to the power e: 0 for an x that is not above 0, MAX beyond the range.
FixedPoint Pow(FixedPoint x, FixedPoint e);

}  // namespace Korrin::Engine::Core
