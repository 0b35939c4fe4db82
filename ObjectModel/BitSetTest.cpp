#include "ObjectModel/BitSet.h"

#include <gtest/gtest.h>

#include <random>

namespace Korrin::ObjectModel {
namespace {

TEST(BitSetTest, KnownTextsAndHashes) {
    BitSet set(8);
    set.Set(0);
    set.Set(5);
    EXPECT_EQ(set.ToString(), "12");
    EXPECT_EQ(static_cast<std::uint32_t>(BitSet().GetHashCode()), 0xce6e899a);
    BitSet ten(10);
    ten.SetPattern64(~0ull);
    EXPECT_EQ(ten.RawBits(0), 0x3FFu);
    EXPECT_EQ(static_cast<std::uint32_t>(ten.GetHashCode()), 0x65857a8b);
    EXPECT_EQ(ten.Allocate(), 10);
    ten.Unset(3);
    EXPECT_EQ(ten.Allocate(), 3);
    EXPECT_EQ(ten.Count(), 11);
    ten.SetAlignedPair(2, 2);
    EXPECT_EQ(ten.GetAlignedPair(2), 2);
}

TEST(BitSetTest, InsertsAndRemovesAsAListOfBitsDoes) {
    std::mt19937 random(7);
    std::vector<bool> expected;
    BitSet set;
    for (int step = 0; step < 5000; ++step) {
        const auto size = static_cast<std::uint32_t>(expected.size());
        if (size == 0 || random() % 5 < 3) {
            const std::uint32_t at = random() % (size + 1);
            const bool bit = random() % 2;
            expected.insert(expected.begin() + at, bit);
            set.Insert(static_cast<std::int32_t>(at), bit);
        } else {
            const std::uint32_t at = random() % size;
            expected.erase(expected.begin() + at);
            set.RemoveAt(static_cast<std::int32_t>(at));
        }
    }
    BitSet rebuilt;
    for (const bool bit : expected) rebuilt.Add(bit);
    EXPECT_GT(set.Count(), 64 * 3);
    EXPECT_EQ(set, rebuilt);
}

}  // namespace
}  // namespace Korrin::ObjectModel
