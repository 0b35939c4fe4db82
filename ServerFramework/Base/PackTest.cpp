#include "ServerFramework/Base/Pack.h"

namespace ServerFramework {

TEST(Pack, NumbersAreLittleEndian) {
    std::array<std::uint8_t, 12> bytes{};
    Pack::WriteUInt16(0xFF01, bytes);
    Pack::WriteInt16(-2, bytes, 2);
    Pack::WriteUInt64(0x0807060504030201, bytes, 4);
    EXPECT_EQ(bytes, (std::array<std::uint8_t, 12>{1, 0xFF, 0xFE, 0xFF, 1, 2, 3, 4, 5, 6, 7, 8}));
    EXPECT_EQ(Pack::ReadUInt16(bytes), 0xFF01);
    EXPECT_EQ(Pack::ReadInt16(bytes, 2), -2);
    EXPECT_EQ(Pack::ReadUInt64(bytes, 4), 0x0807060504030201u);
}

TEST(Pack, NothingLeavesTheBytes) {
    std::array<std::uint8_t, 4> bytes{};
    EXPECT_THROW(Pack::ReadUInt32(bytes, 1), Korrin::OutOfRange);
    EXPECT_THROW(Pack::ReadUInt16(bytes, ~std::size_t{0}), Korrin::OutOfRange);
    EXPECT_THROW(Pack::WriteInt64(1, bytes), Korrin::OutOfRange);
    EXPECT_THROW(Slice(std::span(bytes), 5), Korrin::OutOfRange);
    EXPECT_THROW(Slice(std::span(bytes), 2, 3), Korrin::OutOfRange);
    EXPECT_EQ(Slice(std::span(bytes), 4).size(), 0u);
    EXPECT_EQ(Slice(std::span(bytes), 1, 2).data(), bytes.data() + 1);
}

}  // namespace ServerFramework
