// An instant in UTC, in ticks of 100 ns since the start of year 1. It knows no time zone: a text with an offset is read
// as the instant that it means.
//
// Every operation saturates at Earliest() and Latest(): a time from outside never wraps into another century.
#pragma once
#include <algorithm>
#include <chrono>
#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>
#include <ratio>
#include <string>
#include <string_view>
#include <utility>

#include "Base/Numbers.h"

namespace Korrin {

class DateTime {
public:
    using Span = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

    constexpr DateTime() = default;  // the earliest instant
    static constexpr DateTime Earliest() { return {}; }
    static constexpr DateTime Latest() { return DateTime(LastTick); }  // the last tick of year 9999

    static constexpr DateTime FromTicks(std::int64_t ticks) {
        return DateTime(std::clamp<std::int64_t>(ticks, 0, LastTick));
    }
    // Seconds of any integer type since 1970, and the nanoseconds beyond them.
    template <std::integral Seconds>
    static constexpr DateTime FromUnix(Seconds seconds, std::int32_t nanoseconds = 0) {
        if (std::cmp_less(seconds, -UnixEpoch)) return Earliest();
        if (std::cmp_greater(seconds, LastTick / TicksPerSecond - UnixEpoch)) return Latest();
        const auto whole = (static_cast<std::int64_t>(seconds) + UnixEpoch) * TicksPerSecond;
        return FromTicks(whole + FloorDivide(nanoseconds, 100));
    }

    constexpr std::int64_t Ticks() const { return m_ticks; }
    constexpr std::int64_t UnixSeconds() const { return m_ticks / TicksPerSecond - UnixEpoch; }  // rounded down
    constexpr std::int32_t Nanoseconds() const {  // those beyond UnixSeconds()
        return static_cast<std::int32_t>(m_ticks % TicksPerSecond * 100);
    }

    // "2024-05-06T07:08:09.1234567Z" and its shorter forms: the fraction may have any length or be missing, an offset
    // such as "+02:00" may stand in place of the "Z", and without either the text means UTC.
    static std::optional<DateTime> TryParse(std::string_view text);
    static DateTime Parse(std::string_view text);  // raises FormatError

    friend constexpr auto operator<=>(const DateTime&, const DateTime&) = default;
    friend constexpr DateTime operator+(DateTime time, Span span) {
        return FromTicks(SaturatingAdd(time.m_ticks, span.count()));
    }
    friend constexpr DateTime operator-(DateTime time, Span span) {
        return FromTicks(SaturatingSubtract(time.m_ticks, span.count()));
    }
    friend constexpr Span operator-(DateTime a, DateTime b) { return Span(a.m_ticks - b.m_ticks); }

private:
    static constexpr std::int64_t TicksPerSecond = 10'000'000;
    static constexpr std::int64_t UnixEpoch = 62'135'596'800;  // in seconds since year 1
    static constexpr std::int64_t LastTick = 3'155'378'975'999'999'999;

    explicit constexpr DateTime(std::int64_t ticks) : m_ticks(ticks) {}
    std::int64_t m_ticks = 0;
};

// The round-trip form, always with seven digits behind the point: "2024-05-06T07:08:09.1234567Z".
std::string ToText(DateTime time);

}  // namespace Korrin
