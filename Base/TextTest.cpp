/*
 * Checks the text functions through tables of inputs and expected results, mostly at the borders
 * where a rule changes. The rounding of PlainDecimal is also compared with the C library on random
 * numbers. Where inputs must be refused, loops expect std::nullopt for each of them.
 */
#include "Base/Text.h"

#include <cmath>
#include <random>

using namespace Korrin;

namespace {

constexpr double Infinity = std::numeric_limits<double>::infinity();

struct Point {
    int x, y;
};
// Stands in the namespace of Point, where argument-dependent lookup finds it for TextArgument.
std::string ToText(const Point& point) { return NumberToText(point.x) + "," + NumberToText(point.y); }
// Has no ToText, so a pattern shows its number, 3.
enum class Plain { Third = 3 };

}  // namespace

TEST(Text, WritesTheShortestTextThatReadsBack) {
    // The pairs around 0.0001 and 1e15 mark where the exponent begins: 1e15 gets one, while
    // 1234567890123456 has no zeros to fill and does not.
    const std::pair<double, std::string> doubles[] = {
        {0, "0"},
        {-0.0, "-0"},
        {1.7, "1.7"},
        {-250, "-250"},
        {0.1 + 0.2, "0.30000000000000004"},
        {0.0001, "0.0001"},
        {0.00001, "1E-05"},
        {-1.5e-7, "-1.5E-07"},
        {123456789012345, "123456789012345"},
        {1e15, "1E+15"},
        {1234567890123456, "1234567890123456"},
        {1e20, "1E+20"},
        {1.7976931348623157e308, "1.7976931348623157E+308"},
        {5e-324, "5E-324"},
        {Infinity, "Infinity"},
        {-Infinity, "-Infinity"},
        {std::nan(""), "NaN"},
    };
    for (const auto& [value, text] : doubles) EXPECT_EQ(NumberToText(value), text);

    // 16777217 has no float of its own and becomes 16777216, whose 8 digits are all needed and so
    // stay plain beyond the limit of 7.
    const std::pair<float, std::string> floats[] = {
        {1.7f, "1.7"}, {0.1f, "0.1"}, {1.2e7f, "1.2E+07"}, {16777217, "16777216"}, {-3.4028235e38f, "-3.4028235E+38"}};
    for (const auto& [value, text] : floats) EXPECT_EQ(NumberToText(value), text);

    EXPECT_EQ(NumberToText(std::numeric_limits<std::int64_t>::min()), "-9223372036854775808");
    EXPECT_EQ(NumberToText(std::numeric_limits<std::uint64_t>::max()), "18446744073709551615");
    // An 8-bit value has to come out as a number, not as a character.
    EXPECT_EQ(NumberToText(std::uint8_t{200}), "200");
}

TEST(Text, WritesPlainDecimals) {
    // Covers both ways through AppendPlainDecimal: 12000000 is whole but above 10^7, so it is
    // rounded like a fraction, while 100 is written directly. 9.9999999 and 999999.96 carry into a
    // new digit, 2.5 and 25 are halves that go up, 1e22 is too large for the exact arithmetic, and
    // 40 digits are cut to 17.
    const struct {
        double value;
        int digits;
        std::string text;
    } cases[] = {
        {0, 7, "0"},
        {-0.0, 7, "0"},
        {0.1f, 7, "0.1"},
        {0.35f, 7, "0.35"},
        {12000000, 7, "12000000"},
        {16777216, 7, "16777220"},
        {-1.5e-6, 7, "-0.0000015"},
        {1.0 / 3, 15, "0.333333333333333"},
        {2.0 / 3, 15, "0.666666666666667"},
        {0.1 + 0.2, 15, "0.3"},
        {100, 15, "100"},
        {9.9999999, 7, "10"},
        {0.99999999, 7, "1"},
        {999999.96, 7, "1000000"},
        {2.5, 1, "3"},
        {25, 1, "30"},
        {1234566.5, 7, "1234567"},
        {1e22, 15, "10000000000000000000000"},
        {1.5e-20, 15, "0.000000000000000000015"},
        {123456789012345678.0, 17, "123456789012345680"},
        {0.1, 40, "0.10000000000000001"},
        {Infinity, 7, "Infinity"},
        {-Infinity, 7, "-Infinity"},
        {std::nan(""), 7, "NaN"},
    };
    for (const auto& row : cases) EXPECT_EQ(PlainDecimal(row.value, row.digits), row.text);
    // A 1 and 300 zeros: no exponent, however long the text gets.
    EXPECT_EQ(PlainDecimal(1e300, 15).size(), 301u);

    std::string text = "x=";
    // What already stands in the string must remain.
    AppendPlainDecimal(text, 0.25, 7);
    EXPECT_EQ(text, "x=0.25");
}

// The exact arithmetic of the fast path beside the C library, over all sizes of numbers.
TEST(Text, PlainDecimalsAgreeWithTheLibrary) {
    // Rounds by way of text: "%.*e" writes one digit before the point, hence digits - 1 behind it.
    const auto rounded = [](double value, int digits) {
        char text[64];
        std::snprintf(text, sizeof text, "%.*e", digits - 1, value);
        return std::strtod(text, nullptr);
    };
    // The fixed seed gives the same numbers on each run, so a failure can be repeated.
    std::mt19937_64 random(1);
    for (int i = 0; i < 100'000; ++i) {
        const int digits = 1 + static_cast<int>(random() % 17);
        // The shift leaves 53 bits, which a double holds exactly; ldexp then spreads them over
        // powers of two from -200 to 99.
        const double value = std::ldexp(static_cast<double>(random() >> 11), static_cast<int>(random() % 300) - 200);
        // A half has just one significant digit more than asked for, so rounding to digits + 1
        // leaves it unchanged. PlainDecimal rounds it up, so the two may differ there.
        if (rounded(value, digits + 1) == value) continue;  // perhaps a half, which the library rounds to even
        const std::string text = PlainDecimal(value, digits);
        // Compared as numbers, since the two texts differ in form.
        ASSERT_EQ(ParseNumber<double>(text), rounded(value, digits)) << text << " with " << digits << " digits";
    }
}

TEST(Text, ReadsWholeNumbersOnly) {
    EXPECT_EQ(ParseNumber<std::int32_t>("-2147483648"), std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ(ParseNumber<std::uint64_t>("18446744073709551615"), std::numeric_limits<std::uint64_t>::max());
    EXPECT_EQ(ParseNumber<double>("-1.5E+3"), -1500);
    EXPECT_EQ(ParseNumber<float>("0.1"), 0.1f);
    EXPECT_EQ(ParseNumber<double>("5E-324"), 5e-324);
    EXPECT_EQ(ParseNumber<double>("-Infinity"), -Infinity);
    // NaN is unequal to itself, so EXPECT_EQ cannot check it.
    EXPECT_TRUE(std::isnan(ParseNumber<float>("NaN").value()));

    for (const auto* text : {"", " ", "-", "+1", " 1", "1 ", "1.0", "0x1", "1e3", "2147483648"})
        EXPECT_EQ(ParseNumber<std::int32_t>(text), std::nullopt) << text;
    // std::from_chars would take "inf", "infinity" and "nan"; only the exact spellings of
    // NumberToText are allowed. "1e999" is beyond the range.
    for (const auto* text : {"", ".", "+1", " 1", "1 ", "1,5", "0x1", "inf", "infinity", "nan", "-nan", "1e999"})
        EXPECT_EQ(ParseNumber<double>(text), std::nullopt) << text;
    EXPECT_EQ(ParseNumber<std::uint8_t>("256"), std::nullopt);
    // Refused, not wrapped around to 4294967295.
    EXPECT_EQ(ParseNumber<std::uint32_t>("-1"), std::nullopt);

    EXPECT_EQ(ParseLooseNumber<std::int32_t>(" +12\n"), 12);
    EXPECT_EQ(ParseLooseNumber<double>("\t-1.5 "), -1.5);
    // Only one plus is taken off, and none before a minus.
    for (const auto* text : {"", "+", "+-1", "++1", "1 2"}) EXPECT_EQ(ParseLooseNumber<double>(text), std::nullopt);
}

TEST(Text, FillsPatterns) {
    const std::string name = "Ada";
    // The width counts characters: the word with two accents has 5 bytes but 3 characters, so a
    // width of 4 adds one blank. "{{0:N0}}" is no field and comes out in single braces.
    const std::pair<std::optional<std::string>, std::string> cases[] = {
        {TryFormatText("nothing"), "nothing"},
        {TryFormatText("{1} {0} {1}", 1, name), "Ada 1 Ada"},
        {TryFormatText("{{{0}}}", 7), "{7}"},
        {TryFormatText("[{0,5}|{0,-5}|{0, 2}]", name), "[  Ada|Ada  |Ada]"},
        {TryFormatText("{0,4}", "\xC3\xA9t\xC3\xA9"), " \xC3\xA9t\xC3\xA9"},
        {TryFormatText("{0:N0} {0,6:0.00} {{0:N0}}", 1200), "1200   1200 {0:N0}"},
        {TryFormatText("{0} {1} {2} {3} {4}", true, 'c', 1.5f, Point{1, -2}, Plain::Third), "true c 1.5 1,-2 3"},
        {TryFormatText("{0}", "{1}"), "{1}"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);

    // There is one argument, so "{1}" is already out of reach. "{{0}" and "{0}}" each leave a lone
    // closing brace, and 4294967296 does not fit the index type.
    for (const auto* pattern : {"{", "}", "{0", "0}", "{}", "{1}", "{-1}", "{ 0}", "{:N0}", "{0,}", "{0,x}", "{a}",
                                "{0,1001}", "{0,-2147483648}", "{4294967296}", "{{0}", "{0}}"})
        EXPECT_EQ(TryFormatText(pattern, 1), std::nullopt) << pattern;
    EXPECT_EQ(FormatText("{1}", 1), "{1}");
}

TEST(Text, CutsAndJoins) {
    using Parts = std::vector<std::string>;
    EXPECT_EQ(Split("a,,b,", ','), (Parts{"a", "", "b", ""}));
    EXPECT_EQ(Split("", ','), Parts{""});
    EXPECT_EQ(Join(Parts{"", "a", "b"}, "; "), "; a; b");
    EXPECT_EQ(Join({}, ","), "");
    // The new text contains the old one, which must not be replaced again.
    EXPECT_EQ(ReplaceAll("$a$$a", "$a", "$aa"), "$aa$$aa");
    EXPECT_EQ(ReplaceAll("abc", "", "x"), "abc");
    EXPECT_EQ(Trim("\t a b\r\n"), "a b");
    EXPECT_EQ(Trim(" \n"), "");
    // "[" follows "Z" directly, and the last two bytes are one letter outside ASCII: both must
    // stay.
    EXPECT_EQ(ToLower("AZ[\xC3\x84"), "az[\xC3\x84");
    EXPECT_TRUE(EqualsIgnoreCase("Guild", "gUILD"));
    EXPECT_FALSE(EqualsIgnoreCase("a", "ab"));
    // These two differ by 32, just like a capital and its small letter, yet are no letters.
    EXPECT_FALSE(EqualsIgnoreCase("[", "{"));
}
