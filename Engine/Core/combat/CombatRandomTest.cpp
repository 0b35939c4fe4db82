/*
 * Pins the generator to fixed numbers and the seed to fixed bytes of the combat's id. A failure
 * here means that recorded combats would replay differently.
 */
#include "Engine/Core/combat/CombatRandom.h"

namespace Korrin::Engine::Core {

// Computed apart from this code, in numbers without a limit that were wrapped by hand.
TEST(CombatRandomTest, ASeedGivesItsNumbersForEver) {
    // A seed and its negative give the same numbers, and the lowest value counts as the highest.
    // The highest differs from seed 0 only from the third number on.
    const struct {
        std::int32_t seed, first, second, third, thousandth;
    } cases[] = {
        {0, 1559595546, 1755192844, 1649316166, 1297201354},
        {1, 534011718, 237820880, 1002897798, 88617824},
        {-1, 534011718, 237820880, 1002897798, 88617824},
        {42, 1434747710, 302596119, 269548474, 2076300622},
        {2147483647, 1559595546, 1755192844, 1649316172, 1295831522},
        {-2147483647 - 1, 1559595546, 1755192844, 1649316172, 1295831522},
        {1999999999, 1250015411, 1511885116, 51968186, 1813777927},
        {-1234567890, 1175335310, 906672726, 659861013, 317823233},
    };
    for (const auto& [seed, first, second, third, thousandth] : cases) {
        CombatRandom random(seed);
        EXPECT_EQ(random.Next(), first) << seed;
        EXPECT_EQ(random.Next(), second) << seed;
        EXPECT_EQ(random.Next(), third) << seed;
        // Three numbers are drawn already; these 996 make 999.
        for (int i = 4; i < 1000; ++i) random.Next();
        EXPECT_EQ(random.Next(), thousandth) << seed;
    }
}

TEST(CombatRandomTest, TheCombatGivesTheSeed) {
    // 0x01020304 ^ 0x05060708 ^ 0x0B000010.
    EXPECT_EQ(CombatRandom::SeedOf(Guid::Parse("01020304-0506-0708-090a-0b0c0d0e0f10")), 0x0F04041C);
    // The bytes set to ff don't enter the seed.
    EXPECT_EQ(CombatRandom::SeedOf(Guid::Parse("80000000-0000-0000-ffff-00ffffffff00")), std::int32_t{-2147483647 - 1});
}

}  // namespace Korrin::Engine::Core
