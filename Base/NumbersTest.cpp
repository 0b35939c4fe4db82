/*
 * Checks the conversions, the saturating arithmetic, the floor division and the rounding, above
 * all at the edges of their ranges. Conversion, division and rounding are held against tables,
 * saturation against the same sum worked out in a wider type and then clamped. A failure in a
 * table names its row.
 */
#include "Base/Numbers.h"

#include <cmath>

using namespace Korrin;

namespace {

constexpr std::int32_t Min32 = std::numeric_limits<std::int32_t>::min(),
                       Max32 = std::numeric_limits<std::int32_t>::max();
constexpr std::int64_t Min64 = std::numeric_limits<std::int64_t>::min(),
                       Max64 = std::numeric_limits<std::int64_t>::max();

}  // namespace

TEST(Numbers, ConvertsWithinTheLimits) {
    // Max64 has no double of its own: the nearest is 0x1p63, one too large, which must saturate.
    // 9223372036854774784 is the greatest double below that and converts exactly.
    const struct {
        double value;
        std::int32_t narrow;
        std::int64_t wide;
    } cases[] = {
        {2.9, 2, 2},
        {-2.9, -2, -2},
        {2147483646.9, Max32 - 1, 2147483646},
        {2147483648.0, Max32, 2147483648},
        {-2147483648.9, Min32, -2147483648},
        {9223372036854774784.0, Max32, 9223372036854774784},
        {0x1p63, Max32, Max64},
        {-0x1p63, Min32, Min64},
        {1e300, Max32, Max64},
        {-INFINITY, Min32, Min64},
        {NAN, 0, 0},
    };
    for (const auto& row : cases) {
        EXPECT_EQ(ToInt32(row.value), row.narrow) << row.value;
        EXPECT_EQ(ToInt64(row.value), row.wide) << row.value;
    }
}

TEST(Numbers, SaturatesAtTheLimits) {
    // 65536 * 65536 is 2 to the power of 32, whose low 32 bits are all 0: a product that wrapped
    // would show as 0, not as the limit.
    const std::int32_t narrow[] = {Min32, Min32 + 1, -65536, -1, 0, 1, 2, 65536, Max32 - 1, Max32};
    for (const auto a : narrow) {
        for (const auto b : narrow) {
            // The exact result of two 32-bit numbers fits into 64 bits for all three operations,
            // so the expected value cannot overflow itself.
            EXPECT_EQ(SaturatingAdd(a, b), std::clamp<std::int64_t>(std::int64_t{a} + b, Min32, Max32));
            EXPECT_EQ(SaturatingSubtract(a, b), std::clamp<std::int64_t>(std::int64_t{a} - b, Min32, Max32));
            EXPECT_EQ(SaturatingMultiply(a, b), std::clamp<std::int64_t>(std::int64_t{a} * b, Min32, Max32));
        }
    }
    using Wide = __int128;
    // 128 bits hold even Min64 * Min64, which is 2 to the power of 126.
    const auto limited = [](Wide value) { return static_cast<std::int64_t>(std::clamp<Wide>(value, Min64, Max64)); };
    const std::int64_t wide[] = {Min64, Min64 + 1, -4294967296, -1, 0, 1, 2, 4294967296, Max64 - 1, Max64};
    for (const auto a : wide) {
        for (const auto b : wide) {
            EXPECT_EQ(SaturatingAdd(a, b), limited(Wide{a} + b)) << a << " " << b;
            EXPECT_EQ(SaturatingSubtract(a, b), limited(Wide{a} - b)) << a << " " << b;
            EXPECT_EQ(SaturatingMultiply(a, b), limited(Wide{a} * b)) << a << " " << b;
        }
    }
}

TEST(Numbers, DividesTowardsMinusInfinity) {
    // C++ division cuts towards zero, so -7 / 2 gives -3 with a remainder and needs one less,
    // while -6 / 2 has none and stays. Min64 / -1 would be one above Max64 and saturates.
    const struct {
        std::int64_t a, b, quotient;
    } cases[] = {{7, 2, 3},  {-7, 2, -4},  {7, -2, -4}, {-7, -2, 3},       {-6, 2, -3},
                 {0, -5, 0}, {-1, 64, -1}, {5, -1, -5}, {Min64, 1, Min64}, {Min64, -1, Max64}};
    for (const auto& row : cases) EXPECT_EQ(FloorDivide(row.a, row.b), row.quotient) << row.a << " / " << row.b;
}

TEST(Numbers, MakesRoundFigures) {
    // The values stand on both sides of each threshold and of the halves: 524 + 25 = 549 falls to
    // 500, 525 + 25 = 550 stays. For Max64 the sum saturates, so it is rounded down.
    const std::pair<std::int64_t, std::int64_t> cases[] = {
        {Min64, Min64}, {-1049, -1049}, {0, 0},       {23, 23},       {24, 25},
        {26, 25},       {27, 30},       {80, 80},     {81, 80},       {85, 90},
        {500, 500},     {501, 500},     {524, 500},   {525, 550},     {1000, 1000},
        {1001, 1000},   {1049, 1000},   {1050, 1100}, {12345, 12300}, {Max64, Max64 / 100 * 100}};
    for (const auto& [value, rounded] : cases) EXPECT_EQ(RoundToRounder(value), rounded) << value;
}
