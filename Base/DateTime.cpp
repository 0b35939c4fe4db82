#include "Base/DateTime.h"

#include "Base/Errors.h"

namespace Korrin {

namespace {

using Days = std::chrono::duration<std::int64_t, std::ratio<86'400>>;
constexpr std::chrono::sys_days FirstDay = std::chrono::year(1) / 1 / 1;

// Takes a text apart from the front. What does not fit makes it bad for good.
class Reader {
public:
    explicit Reader(std::string_view text) : m_rest(text) {}

    int Number(std::size_t digits) {
        int number = 0;
        for (std::size_t i = 0; i < digits; ++i) number = 10 * number + Digit();
        return number;
    }
    void Expect(char character) { m_good = Take(character) && m_good; }
    bool Take(char character) {
        if (m_rest.empty() || m_rest.front() != character) return false;
        m_rest.remove_prefix(1);
        return true;
    }
    bool DigitFollows() const { return !m_rest.empty() && m_rest.front() >= '0' && m_rest.front() <= '9'; }
    bool Ended() const { return m_rest.empty(); }
    bool Good() const { return m_good; }

private:
    int Digit() {
        m_good = m_good && DigitFollows();
        if (!m_good) return 0;
        const int digit = m_rest.front() - '0';
        m_rest.remove_prefix(1);
        return digit;
    }
    std::string_view m_rest;
    bool m_good = true;
};

// The ticks of a fraction of a second. Digits beyond the seventh are dropped.
std::int64_t ReadFraction(Reader& reader) {
    std::int64_t ticks = 0;
    std::int64_t unit = 1'000'000;
    do {
        ticks += reader.Number(1) * unit;
        unit /= 10;
    } while (reader.Good() && reader.DigitFollows());
    return ticks;
}

// How far the written time is ahead of UTC.
std::optional<std::chrono::minutes> ReadOffset(Reader& reader) {
    if (reader.Ended() || reader.Take('Z')) return std::chrono::minutes(0);
    const bool behind = reader.Take('-');
    if (!behind) reader.Expect('+');
    const int hours = reader.Number(2);
    reader.Expect(':');
    const int minutes = reader.Number(2);
    if (hours > 14 || minutes > 59) return std::nullopt;
    const std::chrono::minutes offset(60 * hours + minutes);
    return behind ? -offset : offset;
}

void AppendNumber(std::string& out, std::int64_t number, std::size_t digits) {
    const auto text = std::to_string(number);
    out.append(digits - text.size(), '0').append(text);
}

}  // namespace

std::optional<DateTime> DateTime::TryParse(std::string_view text) {
    Reader reader(text);
    const int year = reader.Number(4);
    reader.Expect('-');
    const int month = reader.Number(2);
    reader.Expect('-');
    const int day = reader.Number(2);
    reader.Expect('T');
    const int hour = reader.Number(2);
    reader.Expect(':');
    const int minute = reader.Number(2);
    reader.Expect(':');
    const int second = reader.Number(2);
    const std::int64_t fraction = reader.Take('.') ? ReadFraction(reader) : 0;
    const auto offset = ReadOffset(reader);

    const std::chrono::year_month_day date(std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day)));
    if (!reader.Good() || !reader.Ended() || !offset || year == 0 || !date.ok() || hour > 23 || minute > 59 ||
        second > 59)
        return std::nullopt;
    const Span span = Days(std::chrono::sys_days(date) - FirstDay) + std::chrono::hours(hour) +
                      std::chrono::minutes(minute) + std::chrono::seconds(second) + Span(fraction) - *offset;
    return FromTicks(span.count());
}

DateTime DateTime::Parse(std::string_view text) {
    if (const auto time = TryParse(text)) return *time;
    throw FormatError("Not a date and time: \"" + std::string(text) + '"');
}

std::string ToText(DateTime time) {
    const DateTime::Span sinceFirstDay(time.Ticks());
    const auto days = std::chrono::duration_cast<Days>(sinceFirstDay);
    const std::chrono::year_month_day date(FirstDay + std::chrono::days(days.count()));
    const std::chrono::hh_mm_ss clock(sinceFirstDay - days);

    std::string text;
    AppendNumber(text, static_cast<int>(date.year()), 4);
    AppendNumber(text += '-', static_cast<unsigned>(date.month()), 2);
    AppendNumber(text += '-', static_cast<unsigned>(date.day()), 2);
    AppendNumber(text += 'T', clock.hours().count(), 2);
    AppendNumber(text += ':', clock.minutes().count(), 2);
    AppendNumber(text += ':', clock.seconds().count(), 2);
    AppendNumber(text += '.', clock.subseconds().count(), 7);
    return text += 'Z';
}

}  // namespace Korrin
