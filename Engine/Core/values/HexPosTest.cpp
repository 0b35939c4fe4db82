#include "Engine/Core/values/HexPos.h"

namespace Korrin::Engine::Core {

constexpr std::int32_t lowest = std::numeric_limits<std::int32_t>::min();
constexpr std::int32_t highest = std::numeric_limits<std::int32_t>::max();

TEST(HexPosTest, DistanceCountsSteps) {
    const struct {
        HexPos to;
        std::int32_t distance;
    } cases[] = {{{0, 0}, 0}, {{0, 2}, 1}, {{1, 1}, 1}, {{1, -1}, 1},    {{-1, -1}, 1}, {{0, 4}, 2},
                 {{2, 0}, 2}, {{3, 1}, 3}, {{1, 5}, 3}, {{-40, 20}, 40}, {{0, -8}, 4},  {{-3, -9}, 6}};
    for (const auto& [to, distance] : cases) {
        EXPECT_EQ(MapOps::Distance(HexPos::Center, to), distance) << ToText(to);
        EXPECT_EQ(MapOps::Distance(to, HexPos::Center), distance) << ToText(to);
    }
}

// Positions come from the network: one out of nowhere must not look near.
TEST(HexPosTest, FarPositionsAreFar) {
    EXPECT_EQ(MapOps::Distance({lowest, 0}, HexPos::Center), highest);
    EXPECT_EQ(MapOps::Distance({lowest, lowest}, {highest, highest}), highest);
    EXPECT_EQ(MapOps::Distance({0, lowest}, HexPos::Center), 1 << 30);
}

TEST(HexPosTest, ArithmeticWraps) {
    EXPECT_EQ(HexPos(1, 1) + HexPos(-1, 1), HexPos(0, 2));
    EXPECT_EQ(HexPos::Center - HexPos(1, 1), HexPos(-1, -1));
    EXPECT_EQ(HexPos(highest, lowest) + HexPos(1, -1), HexPos(lowest, highest));
}

TEST(HexPosTest, OnlyEvenSumsExist) {
    EXPECT_TRUE(HexPos::Center.Valid());
    EXPECT_TRUE(HexPos(-3, 5).Valid());
    EXPECT_FALSE(HexPos::Bad.Valid());
    EXPECT_FALSE(HexPos(highest, lowest).Valid());
}

TEST(HexPosTest, TextsReadBack) {
    EXPECT_EQ(ToText(HexPos(-2, 4)), "-2,4");
    EXPECT_EQ(ToDebugString(HexPos(-2, 4)), "[-2,4]");
    EXPECT_EQ(HexPosFromString("-2,4"), HexPos(-2, 4));
    EXPECT_EQ(HexPosFromString(" 3 , +5"), HexPos(3, 5));
    EXPECT_EQ(HexPosFromString("a,4"), HexPos(0, 4));
    EXPECT_EQ(HexPosFromString("2147483648,4"), HexPos(0, 4));
    EXPECT_EQ(HexPosFromString(""), HexPos::Bad);
    EXPECT_EQ(HexPosFromString("3"), HexPos::Bad);
    EXPECT_EQ(HexPosFromString("3,5,"), HexPos::Bad);
}

TEST(HexPosTest, OrderAndHash) {
    EXPECT_LT(HexPos(1, 9), HexPos(2, 0));
    EXPECT_LT(HexPos(1, -9), HexPos(1, 0));
    EXPECT_EQ(HexPos(-1, 0).GetHashCode(), 0x0000FFFF);
    EXPECT_EQ(HexPos(0, 1).GetHashCode(), 0x00010000);
}

}  // namespace Korrin::Engine::Core
