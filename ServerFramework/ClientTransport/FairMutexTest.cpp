/*
 * Lets one thread take the mutex again and again, about 50 microseconds each time, while another
 * comes by now and then and counts how often it was passed over.
 */
#include "ServerFramework/ClientTransport/FairMutex.h"

#include <atomic>
#include <chrono>
#include <thread>

namespace Marlis::ClientTransport {

using namespace std::chrono_literals;

TEST(FairMutex, GivesTheNextTurnToWhoeverWaits) {
    FairMutex mutex;
    std::atomic<int> turns = 0;
    const std::jthread greedy([&](const std::stop_token& stop) {
        while (!stop.stop_requested()) {
            const std::scoped_lock hold(mutex);
            ++turns;
            for (const auto end = std::chrono::steady_clock::now() + 50us; std::chrono::steady_clock::now() < end;) {
            }
        }
    });
    int passedOver = 0;
    for (int i = 0; i < 1000; ++i) {
        std::this_thread::sleep_for(100us);
        const int before = turns;
        const std::scoped_lock hold(mutex);
        // The greedy thread counts only while it owns the mutex, so turns stands still here.
        passedOver += turns - before > 3;
    }
    EXPECT_LE(passedOver, 3) << "more often than a busy machine stops this thread before it waits";
}

}  // namespace Marlis::ClientTransport
