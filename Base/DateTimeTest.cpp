#include "Base/DateTime.h"

#include "Base/Errors.h"

namespace Korrin {
namespace {

using namespace std::chrono_literals;

TEST(DateTime, TextsGoThereAndBack) {
    const struct {
        DateTime time;
        std::string_view text;
    } cases[] = {
        {DateTime::Earliest(), "0001-01-01T00:00:00.0000000Z"},
        {DateTime::Latest(), "9999-12-31T23:59:59.9999999Z"},
        {DateTime::FromUnix(0), "1970-01-01T00:00:00.0000000Z"},
        {DateTime::FromUnix(951'782'400), "2000-02-29T00:00:00.0000000Z"},
        {DateTime::FromUnix(1'714'979'289, 123'456'789), "2024-05-06T07:08:09.1234567Z"},
        {DateTime::FromUnix(-1, 999'999'900), "1969-12-31T23:59:59.9999999Z"},
    };
    for (const auto& [time, text] : cases) {
        EXPECT_EQ(ToText(time), text);
        EXPECT_EQ(DateTime::Parse(text), time) << text;
    }
}

TEST(DateTime, ReadsShorterFormsAndOffsets) {
    const struct {
        std::string_view text, same;
    } cases[] = {
        {"2024-05-06T07:08:09Z", "2024-05-06T07:08:09.0000000Z"},
        {"2024-05-06T07:08:09", "2024-05-06T07:08:09.0000000Z"},
        {"2024-05-06T07:08:09.5", "2024-05-06T07:08:09.5000000Z"},
        {"2024-05-06T07:08:09.123456789Z", "2024-05-06T07:08:09.1234567Z"},
        {"2024-05-06T01:08:09+02:00", "2024-05-05T23:08:09.0000000Z"},
        {"2024-05-06T07:08:09.25-05:30", "2024-05-06T12:38:09.2500000Z"},
        {"0001-01-01T00:00:00+02:00", "0001-01-01T00:00:00.0000000Z"},  // no time is earlier
    };
    for (const auto& [text, same] : cases) EXPECT_EQ(ToText(DateTime::Parse(text)), same) << text;
}

TEST(DateTime, RefusesWhatIsNoTime) {
    for (const std::string_view text :
         {"", "2024-05-06", "2024-05-06 07:08:09Z", "2023-02-29T00:00:00Z", "2024-13-01T00:00:00Z",
          "2024-00-01T00:00:00Z", "2024-05-06T24:00:00Z", "2024-05-06T23:60:00Z", "2024-05-06T23:59:60Z",
          "0000-01-01T00:00:00Z", "2024-05-06T07:08:09.Z", "2024-05-06T07:08:09Zulu", "2024-05-06T07:08:09+0200",
          "2024-05-06T07:08:09+99:00", "2024-5-6T7:8:9Z", "-024-05-06T07:08:09Z", "2024-05-06 07:08:09.5Z"})
        EXPECT_EQ(DateTime::TryParse(text), std::nullopt) << text;
    EXPECT_THROW(DateTime::Parse("today"), FormatError);
}

TEST(DateTime, UnixTimesSaturate) {
    constexpr auto least = std::numeric_limits<std::int64_t>::min();
    constexpr auto most = std::numeric_limits<std::int64_t>::max();
    EXPECT_EQ(DateTime::FromUnix(least), DateTime::Earliest());
    EXPECT_EQ(DateTime::FromUnix(most), DateTime::Latest());
    EXPECT_EQ(DateTime::FromUnix(std::numeric_limits<std::uint64_t>::max()), DateTime::Latest());
    EXPECT_EQ(DateTime::FromUnix(-62'135'596'800, -1), DateTime::Earliest());
    EXPECT_EQ(DateTime::FromUnix(253'402'300'799, 2'000'000'000), DateTime::Latest());
    EXPECT_EQ(DateTime::FromTicks(least), DateTime::Earliest());

    EXPECT_EQ(DateTime::Earliest().UnixSeconds(), -62'135'596'800);
    EXPECT_EQ(DateTime::Latest().UnixSeconds(), 253'402'300'799);
    EXPECT_EQ(DateTime::FromUnix(-1, 500).UnixSeconds(), -1);
    EXPECT_EQ(DateTime::FromUnix(-1, 500).Nanoseconds(), 500);
}

TEST(DateTime, SpansAddUpAndSaturate) {
    const DateTime time = DateTime::FromUnix(100);
    EXPECT_EQ(time + 1500ms, DateTime::FromUnix(101, 500'000'000));
    EXPECT_EQ(time - 2s, DateTime::FromUnix(98));
    EXPECT_EQ((time + 3us) - time, 3us);
    EXPECT_EQ(DateTime::Latest() + 1us, DateTime::Latest());
    EXPECT_EQ(DateTime::Latest() + DateTime::Span::max(), DateTime::Latest());
    EXPECT_EQ(time - DateTime::Span::max(), DateTime::Earliest());
    EXPECT_EQ(time - DateTime::Span::min(), DateTime::Latest());
}

}  // namespace
}  // namespace Korrin
