#include "Engine/Core/values/FixedPoint.h"

namespace Korrin::Engine::Core {

constexpr std::int64_t unit = std::int64_t{1} << 32;
constexpr std::int64_t lowest = std::numeric_limits<std::int64_t>::min();

static FixedPoint Raw(std::int64_t raw) { return FixedPoint::FromRaw(raw); }

TEST(FixedPointTest, SumsAndProductsWrap) {
    EXPECT_EQ(FixedPoint::MAX + Raw(1), Raw(lowest));
    EXPECT_EQ(Raw(lowest) - Raw(1), FixedPoint::MAX);
    EXPECT_EQ(3 - Raw(unit / 2), Raw(unit * 5 / 2));
    EXPECT_EQ(FixedPoint(-3) * Raw(unit / 2), Raw(-unit * 3 / 2));
    EXPECT_EQ(Raw(-1) * Raw(1), Raw(-1)) << "products are cut towards minus infinity";
    EXPECT_EQ(FixedPoint(1 << 20) * FixedPoint(1 << 20), 0);
}

TEST(FixedPointTest, QuotientsAreCutTowardsZeroOrSaturate) {
    const struct {
        FixedPoint a, b, quotient;
    } cases[] = {
        {1, 3, Raw(1431655765)},
        {-1, 3, Raw(-1431655765)},
        {-1, -3, Raw(1431655765)},
        {1, 0, FixedPoint::MAX},
        {-1, 0, FixedPoint::MAX},
        {0, 0, FixedPoint::MAX},
        {4, Raw(1), FixedPoint::MAX},
        {-4, Raw(1), FixedPoint::MAX},
        {Raw(lowest), -1, Raw(lowest)},
        {Raw(unit - 1), Raw(1), Raw(-unit)},  // fits in 64 bits, but not in 63: its sign is lost
    };
    for (const auto& [a, b, quotient] : cases) EXPECT_EQ(a / b, quotient) << a.Raw() << " / " << b.Raw();
}

TEST(FixedPointTest, DivisionByAnIntegerIsTheSameDivision) {
    for (const std::int64_t raw : {lowest, -unit - 7, std::int64_t{-1}, std::int64_t{0}, 5 * unit + 3, -(lowest + 1)})
        for (const std::int32_t divisor : {-2147483647 - 1, -7, -1, 0, 1, 12, 2147483647})
            EXPECT_EQ(Raw(raw) / divisor, Raw(raw) / FixedPoint::FromInt(divisor)) << raw << " / " << divisor;
}

TEST(FixedPointTest, ConvertsFromAndToNumbers) {
    EXPECT_EQ(FixedPoint::FromFloat(1.5F), Raw(unit * 3 / 2));
    EXPECT_EQ(FixedPoint::FromFloat(-0.25F), Raw(-1073741824));
    EXPECT_EQ(FixedPoint::FromFloat(-1e-10F), 0);
    EXPECT_EQ(FixedPoint::FromFloat(3e9F), FixedPoint::MAX);
    EXPECT_EQ(FixedPoint::FromFloat(-3e9F), Raw(lowest));

    EXPECT_EQ(Raw(-1).FloorToInt(), -1);
    EXPECT_EQ(Raw(unit * 5 / 2).RoundToInt(), 3);
    EXPECT_EQ(Raw(-unit * 5 / 2).RoundToInt(), -2) << "halves go upwards";
    EXPECT_EQ(Raw(-unit * 5 / 2 - 1).RoundToInt(), -3);
}

TEST(FixedPointTest, ClampPrefersTheUpperLimit) {
    EXPECT_EQ(Clamp(5, 0, 1), 1);
    EXPECT_EQ(Clamp(-5, 0, 1), 0);
    EXPECT_EQ(Clamp(2, 3, 1), 1);
    EXPECT_EQ(Max(FixedPoint(2), -3), 2);
}

// The powers were computed with 300 bits and rounded to the nearest raw value.
TEST(FixedPointTest, PowIsExactToTheLastBit) {
    const struct {
        std::int64_t x, e, power;
    } cases[] = {
        {2 * unit, unit / 2, 6074001000},
        {9 * unit, unit / 2, 3 * unit},
        {12345 * unit, unit / 2, 477205464753},
        {10 * unit, -unit, 429496730},
        {3 * unit, 3 * unit, 27 * unit},
        {1431655765, 10737418240, 275522280},
        {7 * unit, 3006477107, 16769823403},
        {9223372036854775807, unit / 2, 199032864766430},
        {9223372036854775807, unit - 1, 9223371990710586609},
        {1, unit / 2, 65536},
        {1, -unit / 2, 65536 * unit},
        // Next to 1 a large exponent shows every bit of the logarithm.
        {unit + 1, 9223372036854775807, 7081203937},
        {unit - 1, 9223372036854775807, 2605029347},
        {unit + 1000, -12345 * unit, 4282640022},
        {1000003 * unit, unit * 3 / 2, 4294986623367327507},
        // The ends of the range.
        {2 * unit, 31 * unit - 1, 9223372035366253572},
        {2 * unit, -32 * unit + 1, 1},
    };
    for (const auto& [x, e, power] : cases) EXPECT_EQ(Pow(Raw(x), Raw(e)), Raw(power)) << x << " ^ " << e;
}

TEST(FixedPointTest, PowBeyondTheRange) {
    EXPECT_EQ(Pow(0, 1), 0);
    EXPECT_EQ(Pow(0, 0), 0);
    EXPECT_EQ(Pow(-2, 2), 0);
    EXPECT_EQ(Pow(5, 0), 1);
    EXPECT_EQ(Pow(2, 31), FixedPoint::MAX);
    EXPECT_EQ(Pow(2, -32), 0);
    EXPECT_EQ(Pow(FixedPoint::MAX, FixedPoint::MAX), FixedPoint::MAX);
    EXPECT_EQ(Pow(FixedPoint::MAX, Raw(lowest)), 0);
    EXPECT_EQ(Pow(Raw(1), Raw(lowest)), FixedPoint::MAX);
}

}  // namespace Korrin::Engine::Core
