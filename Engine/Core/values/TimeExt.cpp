/*
 * Writes instants and spans as text, reads them back, and converts them to and from the kinds of
 * DateTime, refusing what the target can't hold. Both parsers share Parse and differ only in the
 * postfix they demand.
 */
#include "Engine/Core/values/TimeExt.h"

#include "Base/Text.h"

namespace Korrin::Engine::Core {

// How the texts of the two kinds end.
static constexpr std::string_view TimePointPostfix = "epoch";
static constexpr std::string_view DurationPostfix = "s";

std::string ToText(TimePoint instant) { return FormatText("{0}.{1}", instant.Value, TimePointPostfix); }
std::string ToText(Duration span) { return FormatText("{0}.{1}", span.Value, DurationPostfix); }

namespace TimeExt {

DateTime::Span ToTimeSpan(Duration span) {
    // Compared in whole seconds before converting, since the count of ticks would overflow:
    // 922,337,203,685 s still fits, one more raises.
    if (span.Value >
        static_cast<std::uint64_t>(std::chrono::floor<std::chrono::seconds>(DateTime::Span::max()).count()))
        throw ArithmeticOverflow();
    return std::chrono::seconds(span.Value);
}

Duration ToDuration(DateTime::Span span) {
    if (span.count() < 0) throw InvalidTimeException("Negative time span can't be converted to duration.");
    // Rounds down, so 1.9 s becomes 1.
    return Secs(std::chrono::floor<std::chrono::seconds>(span).count());
}

TimePoint ToUnixTimePoint(DateTime time) {
    if (time < UnixEpoch) throw InvalidTimeException("DateTime represents a time point before Unix Epoch.");
    return TimePoint::FromVal(time.UnixSeconds());
}

// What stands between the point and the postfix is not looked at.
static std::uint64_t Parse(std::string_view text, std::string_view postfix) {
    const std::size_t point = text.find('.');
    // A number that is missing, negative or too large falls through to the same error as a wrong
    // postfix.
    if (point != std::string_view::npos && Trim(text).ends_with(postfix))
        if (const auto seconds = ParseLooseNumber<std::uint64_t>(text.substr(0, point))) return *seconds;
    throw InvalidTimeException("Malformed time string: " + std::string(text) + ".");
}

TimePoint ParseTimePoint(std::string_view text) { return TimePoint(Parse(text, TimePointPostfix)); }
Duration ParseDuration(std::string_view text) { return Duration(Parse(text, DurationPostfix)); }

}  // namespace TimeExt

}  // namespace Korrin::Engine::Core
