/*
 * Turns numbers and durations into short texts for the player. The time functions cut seconds into
 * units by whole division and remainder, so a started unit does not count, and fetch the words for
 * the units through Upward by key at each call. The clock forms need no words, only zeros in
 * front. Shortened numbers are cut off in the same way and not rounded.
 */
#include "Utils/BLWFormattingUtils.h"

#include <algorithm>
#include <string_view>

#include "Base/GroupDigits.h"
#include "Base/Text.h"
#include "Platform/scene/Culture.h"
#include "Utils/Upward.h"

namespace Brellow::Utils::BLWFormattingUtils {

using Korrin::NumberToText;

namespace {

constexpr int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

// The min keeps the unsigned subtraction from wrapping when the text is already long enough: 125
// with 2 digits stays 125.
std::string Padded(std::int64_t value, std::size_t digits) {
    std::string text = NumberToText(value);
    return std::string(digits - std::min(digits, text.size()), '0') + text;
}

std::string InUnits(int number, std::string_view key) { return NumberToText(number) + Upward::Text(key); }

}  // namespace

// ---- numbers ----

std::string NumberToString(std::int64_t value) { return NumberToText(value); }

std::string FormatLargeValue(std::int64_t value) { return Korrin::GroupDigits(value); }

std::string FormatValueWithPostfix(std::int64_t value, int maximumDigits) {
    static constexpr std::string_view Postfixes[] = {"", "k", "M", "G", "T", "P"};
    // Ends as 10 to the power of maximumDigits + 1, so 100,000 for 4. The multiplication stays at
    // the greatest value instead of overflowing, and with 30 digits even 10^18 is still written in
    // full.
    std::int64_t limit = 10;
    for (int i = 0; i < maximumDigits; ++i) limit = Korrin::SaturatingMultiply(limit, std::int64_t{10});
    // Negative values are below any limit and so are never shortened.
    if (value < limit) return FormatLargeValue(value);
    // Reached only with fewer than 2 digits: 500 with 1 is over the limit of 100 but has no
    // thousands to shorten to.
    if (value < 1000) return NumberToText(value);

    std::size_t thousands = 1;
    // Leaves the last three digits in place for the decimals: 12345678 becomes 12345 with "M",
    // then "12" and the first two digits of "345", so 12.34M. The check on the postfixes stops at
    // "P", where the number may grow past 999.
    for (; value > 999'999 && thousands + 1 < std::size(Postfixes); ++thousands) value /= 1000;
    std::string text = NumberToText(value / 1000);
    const int digitsLeft = std::clamp(maximumDigits - static_cast<int>(text.size()), 0, 3);
    if (digitsLeft > 0) text += "." + Padded(value % 1000, 3).substr(0, static_cast<std::size_t>(digitsLeft));
    return text.append(Postfixes[thousands]);
}

// ---- times ----

std::string TimerToString(int secs, bool useThreeFields, bool noLastZero, bool noSecs) {
    struct Field {
        int number;
        std::string_view key;
    };
    const int s = std::max(0, secs);
    const Field days{s / Day, "time.days"}, seconds{s % Minute, "time.seconds"};
    const auto write = [&](const Field& first, const Field& second, const Field* third) {
        std::string text = InUnits(first.number, first.key) + " ";
        if (second.number != 0 || !noLastZero) text += InUnits(second.number, second.key);
        if (third) text += " " + InUnits(third->number, third->key);
        // Removes the space behind the first unit when nothing came after it.
        if (text.ends_with(' ')) text.pop_back();
        return text;
    };

    if (s >= Day) {
        const Field minutes{s / Minute % 60, "time.minutes"};
        const bool three = useThreeFields && s < 30 * Day;
        return write(days, {s / Hour % 24, "time.hours"}, three ? &minutes : nullptr);
    }
    if (s >= Hour)
        return write({s / Hour, "time.hours"}, {s / Minute % 60, "time.minutes"}, useThreeFields ? &seconds : nullptr);
    if (noSecs) return InUnits(s / Minute, "time.minutes");
    if (s >= Minute) return write({s / Minute, "time.minutes"}, seconds, nullptr);
    return InUnits(s, "time.seconds");
}

std::string DurationToString(int secs) { return TimerToString(secs, false, true, false); }

std::string TimeToHoursMinsSecs(int secs) {
    const int s = std::max(0, secs);
    return NumberToText(s / Hour) + ":" + Padded(s / Minute % 60, 2) + ":" + Padded(s % Minute, 2);
}

std::string TimeToMinsSecs(int secs) {
    if (secs >= Hour) return TimeToHoursMinsSecs(secs);
    const int s = std::max(0, secs);
    return Padded(s / Minute, 2) + ":" + Padded(s % Minute, 2);
}

std::string DeltaAsString(int secs) {
    using Upward::FormattedText;
    // The upper bounds belong to the finer form: 3600 is still 60 minutes and 90000 still 25
    // hours, while 90001 is 1 day and 1 hour.
    if (secs < 0) return "";
    if (secs <= Minute) return FormattedText("time.past.seconds", secs);
    if (secs <= Hour) return FormattedText("time.past.mins", secs / Minute);
    if (secs <= 6 * Hour) return FormattedText("time.past.hours_and_mins", secs / Hour, secs / Minute % 60);
    if (secs <= 25 * Hour) return FormattedText("time.past.hours", secs / Hour);
    return FormattedText("time.past.days_and_hours", secs / Day, secs / Hour % 24);
}

std::string DateToString(const std::optional<Korrin::DateTime>& date) {
    return date ? Korrin::Platform::Culture::Current().FormatDateTime(*date) : "";
}

}  // namespace Brellow::Utils::BLWFormattingUtils
