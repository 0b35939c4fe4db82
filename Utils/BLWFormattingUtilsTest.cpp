/*
 * Checks the texts of numbers and times, above all at the values where their form changes, from
 * tables of input and expected output. The fixture puts its own lookup of unit words in place, so
 * the results depend on no language. For times gone by, the expected text is the key followed by
 * its numbers, which shows both the chosen form and what was passed to it.
 */
#include "Utils/BLWFormattingUtils.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "Utils/Upward.h"

namespace Brellow::Utils::BLWFormattingUtils {

namespace {

class BLWFormattingUtilsTest : public testing::Test {
protected:
    // "time.days" is "d", and so on.
    BLWFormattingUtilsTest() {
        // Five is the length of "time."; the four units differ in the letter after it, so one
        // letter is enough to tell them apart.
        Upward::Current().text = [](std::string_view key) { return std::string(key.substr(5, 1)); };
    }
    // Upward::Current() outlives the test, so the replaced lookup has to be undone for whatever
    // runs next.
    ~BLWFormattingUtilsTest() override { Upward::Current() = {}; }
};

TEST_F(BLWFormattingUtilsTest, ShortensLargeValues) {
    // With 4 digits the limit is 100,000, which makes 99999 the last value in full. 123456 gives
    // 123.4k because the remaining 56 is cut off, not rounded.
    const struct {
        std::int64_t value;
        int digits;
        const char* text;
    } cases[] = {{99999, 4, "99,999"},
                 {100000, 4, "100.0k"},
                 {123456, 4, "123.4k"},
                 {1000000, 4, "1.000M"},
                 {1234567, 4, "1.234M"},
                 {12345678, 4, "12.34M"},
                 {1500, 2, "1.5k"},
                 {500, 1, "500"},
                 {-1234567, 4, "-1,234,567"},
                 {std::numeric_limits<std::int32_t>::max(), 10, "2,147,483,647"},
                 {999'999'999'999'999'999, 4, "999.9P"},
                 {1'000'000'000'000'000'000, 4, "1000P"},  // there is no greater postfix
                 {1'000'000'000'000'000'000, 30, "1,000,000,000,000,000,000"}};
    for (const auto& [value, digits, text] : cases) EXPECT_EQ(FormatValueWithPostfix(value, digits), text);
    EXPECT_EQ(FormatLargeValue(-999), "-999");
}

TEST_F(BLWFormattingUtilsTest, WritesTimesInTheirGreatestUnits) {
    constexpr int day = 86400, hour = 3600;
    // 2 * hour + 61 is 7261: 2 hours, then 61 seconds as 1 minute and 1 second. One second short
    // of 30 days still gets three units; from 30 days on the request for three is ignored.
    const struct {
        int secs;
        bool three, noLastZero, noSecs;
        const char* text;
    } cases[] = {{0, false, false, false, "0s"},
                 {-5, false, false, false, "0s"},
                 {30, false, false, true, "0m"},
                 {90, false, false, true, "1m"},
                 {60, false, false, false, "1m 0s"},
                 {hour, false, true, false, "1h"},
                 {2 * hour + 61, true, false, false, "2h 1m 1s"},
                 {day, false, false, false, "1d 0h"},
                 {day + 60, true, true, false, "1d  1m"},
                 {30 * day - 1, true, false, false, "29d 23h 59m"},
                 {30 * day, true, false, false, "30d 0h"}};
    for (const auto& [secs, three, noLastZero, noSecs, text] : cases)
        EXPECT_EQ(TimerToString(secs, three, noLastZero, noSecs), text) << secs;
    EXPECT_EQ(DurationToString(90), "1m 30s");
    EXPECT_EQ(DurationToString(120), "2m");
}

TEST_F(BLWFormattingUtilsTest, WritesClocks) {
    EXPECT_EQ(TimeToHoursMinsSecs(3725), "1:02:05");
    // This clock has no days: the hours simply count on past 24.
    EXPECT_EQ(TimeToHoursMinsSecs(90000), "25:00:00");
    EXPECT_EQ(TimeToMinsSecs(65), "01:05");
    EXPECT_EQ(TimeToMinsSecs(-5), "00:00");
    EXPECT_EQ(TimeToMinsSecs(3600), "1:00:00");
}

TEST_F(BLWFormattingUtilsTest, TellsHowLongAgo) {
    // From 60 to 90000 each value is the last one of its form. 90001 leaves 3601 seconds after one
    // day, hence 1 and 1.
    const std::pair<int, const char*> cases[] = {{-1, ""},
                                                 {60, "time.past.seconds 60"},
                                                 {3600, "time.past.mins 60"},
                                                 {21600, "time.past.hours_and_mins 6 0"},
                                                 {90000, "time.past.hours 25"},
                                                 {90001, "time.past.days_and_hours 1 1"}};
    for (const auto& [secs, text] : cases) EXPECT_EQ(DeltaAsString(secs), text);
}

}  // namespace
}  // namespace Brellow::Utils::BLWFormattingUtils
