#include "ServerFramework/Base/Xoroshiro128Plus.h"

namespace ServerFramework {

// From the published algorithms, written down a second time in another language.
TEST(Xoroshiro128Plus, GivesThePublishedNumbers) {
    Xoroshiro128Plus random(0);
    for (const std::uint64_t expected : {0x509946a41cd733a3, 0x00885667b1934bfa, 0x1061f9ad258fd5d5})
        EXPECT_EQ(random.Next(), expected);
    random.Seed(0);
    EXPECT_EQ(random.Next(), 0x509946a41cd733a3u);
}

}  // namespace ServerFramework
