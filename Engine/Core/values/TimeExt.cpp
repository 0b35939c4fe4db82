#include "Engine/Core/values/TimeExt.h"

#include "Base/Text.h"

namespace Korrin::Engine::Core {

// How the texts of the two kinds end.
static constexpr std::string_view timePointPostfix = "epoch";
static constexpr std::string_view durationPostfix = "s";

std::string ToText(TimePoint instant) { return FormatText("{0}.{1}", instant.Value, timePointPostfix); }
std::string ToText(Duration span) { return FormatText("{0}.{1}", span.Value, durationPostfix); }

namespace TimeExt {

// What stands between the point and the postfix is not looked at.
static std::uint64_t Parse(std::string_view text, std::string_view postfix) {
    const std::size_t point = text.find('.');
    if (point != std::string_view::npos && Trim(text).ends_with(postfix))
        if (const auto seconds = ParseLooseNumber<std::uint64_t>(text.substr(0, point))) return *seconds;
    throw InvalidTimeException("Malformed time string: " + std::string(text) + ".");
}

TimePoint ParseTimePoint(std::string_view text) { return TimePoint(Parse(text, timePointPostfix)); }
Duration ParseDuration(std::string_view text) { return Duration(Parse(text, durationPostfix)); }

}  // namespace TimeExt

}  // namespace Korrin::Engine::Core
