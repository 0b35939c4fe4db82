/*
 * Checks Culture against the texts ICU gives for three locales, and against names that stand for
 * no region at all.
 */
#include "Platform/scene/Culture.h"

namespace Korrin::Platform {

namespace {

TEST(CultureTest, WritesAsItsRegionDoes) {
    struct Case {
        const char *locale, *language, *languageName, *region, *date, *number, *upper;
    };
    const DateTime time = DateTime::Parse("2024-05-06T17:08:09Z");
    for (const Case& c : {Case{"en_GB", "en", "English", "United Kingdom", "06/05/2024, 17:08:09", "1,234.5", "I"},
                          Case{"de_AT.UTF-8", "de", "German", "Austria", "06.05.24, 17:08:09", "1\u00a0234,5", "I"},
                          Case{"tr", "tr", "Turkish", "", "6.05.2024 17:08:09", "1.234,5", "İ"}}) {
        const Culture culture(c.locale);
        EXPECT_EQ(culture.Language(), c.language);
        EXPECT_EQ(culture.LanguageName(), c.languageName);
        EXPECT_EQ(culture.RegionName(), c.region);
        EXPECT_EQ(culture.FormatDateTime(time), c.date);
        EXPECT_EQ(culture.FormatNumber(1234.46, 1), c.number);
        EXPECT_EQ(culture.ToUpper("i"), c.upper);
    }
}

TEST(CultureTest, NoRegionIsACultureToo) {
    // "C.UTF-8" matches "C" once its encoding is cut off.
    for (const char* locale : {"", "C", "POSIX", "C.UTF-8"}) {
        const Culture culture(locale);
        EXPECT_EQ(culture.Language(), "iv");
        EXPECT_EQ(culture.RegionName(), "");
        EXPECT_EQ(culture.ToUpper("straße"), "STRASSE");
    }
}

}  // namespace
}  // namespace Korrin::Platform
