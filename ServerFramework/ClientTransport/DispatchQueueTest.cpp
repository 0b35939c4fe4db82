/*
 * Tries the ring and the queue on one thread, which plays both sides in turn, and then the queue
 * between two threads. What counts is that items come out once and in order, and that the ring
 * lets go of them.
 */
#include "ServerFramework/ClientTransport/DispatchQueue.h"

#include <memory>
#include <thread>

namespace Marlis::ClientTransport {

TEST(RingBuffer, HasRoomForAPowerOfTwo) {
    EXPECT_EQ(RingBuffer<int>(1000).Capacity(), 1024u);
    EXPECT_EQ(RingBuffer<int>(1).Capacity(), 2u);
    RingBuffer<std::shared_ptr<int>> ring(4);
    const auto item = std::make_shared<int>(7);
    for (int i = 0; i < 4; ++i) {
        auto copy = item;
        EXPECT_TRUE(ring.TryEnqueue(copy));
    }
    auto tooMuch = item;
    EXPECT_FALSE(ring.TryEnqueue(tooMuch));
    EXPECT_EQ(tooMuch, item);
    EXPECT_EQ(ring.Count(), 4u);
    // Otherwise this copy would count as well, and the use count below would be 2.
    tooMuch.reset();
    while (ring.TryDequeue()) {
    }
    EXPECT_EQ(item.use_count(), 1) << "the ring keeps an item alive";
}

TEST(DispatchQueue, KeepsTheOrderWhenItOverflows) {
    DispatchQueue<int> queue(2);
    int expected = 0;
    // The ring takes 0 and 1, and 2 to 9 overflow. Each Flush() below then brings over two more.
    for (int i = 0; i < 10; ++i) queue.Put(i);
    EXPECT_FALSE(queue.HasRoom());
    while (expected < 10) {
        while (const auto item = queue.Take()) EXPECT_EQ(*item, expected++);
        queue.Flush();
    }
    EXPECT_TRUE(queue.HasRoom());
}

TEST(DispatchQueue, CarriesEverythingFromThreadToThread) {
    constexpr int count = 200'000;
    DispatchQueue<std::unique_ptr<int>> queue(64);
    std::jthread producer([&] {
        for (int i = 0; i < count; ++i) {
            // Only this thread can empty the overflow. If it ended with items left there, the
            // consumer would wait for them forever.
            queue.Put(std::make_unique<int>(i));
            while (!queue.HasRoom()) queue.Flush();
        }
    });
    for (int expected = 0; expected < count;) {
        const auto item = queue.Take();
        if (item) {
            ASSERT_EQ(**item, expected++);
        }
    }
}

}  // namespace Marlis::ClientTransport
