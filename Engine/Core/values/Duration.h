// A span of time in whole seconds. There is no negative one: what would produce it raises InvalidTimeException.
#pragma once
#include <algorithm>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "Base/Errors.h"

namespace Korrin::Engine::Core {

struct InvalidTimeException : ArgumentError {
    explicit InvalidTimeException(const std::string& message) : ArgumentError(message) {}
};
struct ArithmeticOverflow : Failure {
    ArithmeticOverflow() : Failure("Arithmetic operation resulted in an overflow.") {}
};

namespace TimeExt {

constexpr void CheckDuration(std::int64_t seconds) {
    if (seconds < 0) throw InvalidTimeException("Negative duration");
}

}  // namespace TimeExt

struct Duration {
    std::uint64_t Value = 0;

    static const Duration Zero;

    constexpr Duration() = default;
    constexpr explicit Duration(std::uint64_t seconds) : Value(seconds) {}

    // A signed number from elsewhere; a negative one raises.
    template <std::integral T>
    static constexpr Duration FromVal(T seconds) {
        if constexpr (std::signed_integral<T>) TimeExt::CheckDuration(seconds);
        return Duration(static_cast<std::uint64_t>(seconds));
    }
    // 0 and less mean that there is none.
    template <std::integral T>
    static constexpr std::optional<Duration> TryFromVal(T seconds) {
        if (seconds <= 0) return std::nullopt;
        return Duration(static_cast<std::uint64_t>(seconds));
    }

    static constexpr Duration Max(Duration a, Duration b) { return std::max(a, b); }
    static constexpr Duration Min(Duration a, Duration b) { return std::min(a, b); }

    constexpr auto operator<=>(const Duration&) const = default;
    constexpr std::int32_t GetHashCode() const {
        return static_cast<std::int32_t>(static_cast<std::uint32_t>(Value ^ Value >> 32) - 1937169414U);
    }

    friend constexpr Duration operator+(Duration a, Duration b) {
        std::uint64_t sum = 0;
        if (__builtin_add_overflow(a.Value, b.Value, &sum)) throw ArithmeticOverflow();
        return Duration(sum);
    }
    friend constexpr Duration operator-(Duration a, Duration b) {
        if (b > a) throw InvalidTimeException("Can't produce negative Duration.");
        return Duration(a.Value - b.Value);
    }
};
inline constexpr Duration Duration::Zero{0};

std::string ToText(Duration span);  // "30.s"

}  // namespace Korrin::Engine::Core

template <>
struct std::hash<Korrin::Engine::Core::Duration> {
    std::size_t operator()(Korrin::Engine::Core::Duration span) const noexcept {
        return static_cast<std::uint32_t>(span.GetHashCode());
    }
};
