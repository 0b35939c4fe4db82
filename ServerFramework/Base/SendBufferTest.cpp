#include "ServerFramework/Base/SendBuffer.h"

namespace ServerFramework {

struct OneBuffer final : IBufferProvider {
    BufferHandle LockSendBuffer() override { return {bytes, this}; }
    void UnlockSendBuffer(BufferHandle& handle) noexcept override {
        ++given_back;
        handle.Consume();
    }
    std::array<std::uint8_t, 4> bytes{};
    int given_back = 0;
};

TEST(BufferHandle, GivesItsBufferBackOnce) {
    OneBuffer owner;
    {
        BufferHandle handle = owner.LockSendBuffer();
        BufferHandle moved = std::move(handle);
        EXPECT_EQ(moved.buffer.size(), 4u);
        EXPECT_EQ(owner.given_back, 0);
        moved.Dispose();
        EXPECT_EQ(owner.given_back, 1);
        EXPECT_TRUE(moved.buffer.empty());
    }
    EXPECT_EQ(owner.given_back, 1);

    { const BufferHandle forgotten = owner.LockSendBuffer(); }
    EXPECT_EQ(owner.given_back, 2);

    owner.LockSendBuffer().Consume();
    EXPECT_EQ(owner.given_back, 2);
}

}  // namespace ServerFramework
