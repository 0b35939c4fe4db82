/*
 * Checks the spread, the limits and the repeatability of the random numbers. The generator is
 * shared, so the test seeds it first to get the same draws in each run.
 */
#include "Platform/scene/values/Random.h"

namespace Korrin::Platform {

namespace {

TEST(RandomTest, StaysInItsRangeAndRepeatsAfterASeed) {
    Random::Seed(7);
    std::vector<int> counts(5);
    for (int i = 0; i < 5000; ++i) ++counts.at(static_cast<std::size_t>(Random::Below(5)));
    // Chance alone strays by about 28 from 1000, so 150 leaves ample room.
    for (const int count : counts) EXPECT_NEAR(count, 1000, 150);
    float least = 9, greatest = -9;
    for (int i = 0; i < 5000; ++i) {
        const float value = Random::Between(-2, 3);
        least = std::min(least, value);
        greatest = std::max(greatest, value);
    }
    EXPECT_GE(least, -2);
    EXPECT_LE(greatest, 3);
    EXPECT_GT(greatest - least, 4.9f);
    EXPECT_EQ(Random::Below(0), 0);
    EXPECT_EQ(Random::Between(4, 4), 4);

    Random::Seed(7);
    // A wide range, so that equal numbers hardly come about by chance.
    const int first = Random::Below(1 << 30);
    Random::Seed(7);
    EXPECT_EQ(Random::Below(1 << 30), first);
}

}  // namespace
}  // namespace Korrin::Platform
