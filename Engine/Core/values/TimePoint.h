// An instant: whole seconds since 1970-01-01 00:00:00 UTC. There is none before that.
#pragma once
#include <algorithm>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>

#include "Engine/Core/values/Duration.h"

namespace Korrin::Engine::Core {

struct TimePoint {
    std::uint64_t Value = 0;

    static const TimePoint BeginingOfTime;  // spelled like this wherever it is known
    static const TimePoint EndOfTime;

    constexpr TimePoint() = default;
    constexpr explicit TimePoint(std::uint64_t seconds) : Value(seconds) {}

    // A signed number from elsewhere, as most fields and every "now" are; a negative one raises.
    template <std::integral T>
    static constexpr TimePoint FromVal(T seconds) {
        return TimePoint(Duration::FromVal(seconds).Value);
    }
    // 0 and less mean that there is none.
    template <std::integral T>
    static constexpr std::optional<TimePoint> TryFromVal(T seconds) {
        if (seconds <= 0) return std::nullopt;
        return TimePoint(static_cast<std::uint64_t>(seconds));
    }

    static constexpr TimePoint Max(TimePoint a, TimePoint b) { return std::max(a, b); }

    constexpr auto operator<=>(const TimePoint&) const = default;
    constexpr std::int32_t GetHashCode() const { return Duration(Value).GetHashCode(); }

    friend constexpr TimePoint operator+(TimePoint instant, Duration span) {
        return TimePoint((Duration(instant.Value) + span).Value);
    }
    friend constexpr TimePoint operator-(TimePoint instant, Duration span) {
        if (span.Value > instant.Value) throw InvalidTimeException("Duration larger than timepoint.");
        return TimePoint(instant.Value - span.Value);
    }
    friend constexpr Duration operator-(TimePoint later, TimePoint earlier) {
        if (earlier > later) throw InvalidTimeException("Can't result in negative duration.");
        return Duration(later.Value - earlier.Value);
    }
};
inline constexpr TimePoint TimePoint::BeginingOfTime{0};
inline constexpr TimePoint TimePoint::EndOfTime{std::numeric_limits<std::uint64_t>::max()};

std::string ToText(TimePoint instant);  // "1700000000.epoch"

}  // namespace Korrin::Engine::Core

template <>
struct std::hash<Korrin::Engine::Core::TimePoint> {
    std::size_t operator()(Korrin::Engine::Core::TimePoint instant) const noexcept {
        return static_cast<std::uint32_t>(instant.GetHashCode());
    }
};
