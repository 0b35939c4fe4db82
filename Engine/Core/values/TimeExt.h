// Conversions of instants and spans, and their texts.
#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <string_view>

#include "Base/DateTime.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core::TimeExt {

inline constexpr DateTime UnixEpoch = DateTime::FromUnix(0);

// These stop at 0 instead of raising.
constexpr Duration DeltaOrZero(TimePoint later, TimePoint earlier) {
    return later < earlier ? Duration::Zero : later - earlier;
}
constexpr Duration DeltaOrZero(std::optional<TimePoint> later, TimePoint earlier) {
    return later ? DeltaOrZero(*later, earlier) : Duration::Zero;
}
constexpr Duration TryDecrement(Duration span, Duration by) { return by > span ? Duration::Zero : span - by; }
constexpr Duration TryDecrement(std::optional<Duration> span, Duration by) {
    return span ? TryDecrement(*span, by) : Duration::Zero;
}
constexpr TimePoint TryDecrement(TimePoint instant, Duration by) {
    return instant.Value < by.Value ? TimePoint::BeginingOfTime : instant - by;
}

// A negative number raises. Very large ones wrap.
template <std::integral T>
constexpr Duration Secs(T seconds) {
    return Duration::FromVal(seconds);
}
template <std::integral T>
constexpr Duration Mins(T minutes) {
    return Duration(Duration::FromVal(minutes).Value * 60);
}
template <std::integral T>
constexpr Duration Hours(T hours) {
    return Duration(Duration::FromVal(hours).Value * 3600);
}

struct Units {
    std::uint64_t hours, minutes, seconds;
    bool operator==(const Units&) const = default;
};
constexpr Units ToUnits(Duration span) { return {span.Value / 3600, span.Value % 3600 / 60, span.Value % 60}; }

// The platform's kinds of time. A span beyond its range raises ArithmeticOverflow, a negative one and an instant before
// 1970 raise InvalidTimeException. Fractions of a second are dropped.
DateTime::Span ToTimeSpan(Duration span);
Duration ToDuration(DateTime::Span span);
constexpr DateTime ToUnixDateTime(TimePoint instant) { return DateTime::FromUnix(instant.Value); }
TimePoint ToUnixTimePoint(DateTime time);

// Read what ToText writes; anything else raises InvalidTimeException and names the text.
TimePoint ParseTimePoint(std::string_view text);
Duration ParseDuration(std::string_view text);

}  // namespace Korrin::Engine::Core::TimeExt
