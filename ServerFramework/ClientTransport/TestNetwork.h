// For tests: a network in virtual time that loses, doubles, delays and reorders what is sent, the same way for the same
// seed.
//
//     TestClock clock;
//     TestNetwork network(clock, 7, {.lost = 0.05});
//     network.Send(packet, [&](std::span<std::uint8_t> arrived) { server.Receive(arrived); });
//     network.Step(10ms);
#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <random>
#include <span>
#include <utility>
#include <vector>

#include "Base/Bytes.h"
#include "Base/TestClock.h"

namespace Marlis::ClientTransport {

struct NetworkFaults {  // shares of all packets
    double lost = 0;
    double doubled = 0;
    double late = 0;  // others overtake them
};

class TestNetwork {
public:
    using Receiver = std::function<void(std::span<std::uint8_t> packet)>;

    TestNetwork(Korrin::TestClock& clock, std::uint32_t seed, const NetworkFaults& faults = {})
        : m_clock(clock), m_random(seed), m_faults(faults) {}

    void Send(Korrin::ByteView packet, const Receiver& receiver) {
        ++sent;
        if (Happens(m_faults.lost)) return;
        for (int copies = Happens(m_faults.doubled) ? 2 : 1; copies > 0; --copies) {
            std::chrono::microseconds arrival = m_clock.BootTime() + delay;
            if (Happens(m_faults.late)) arrival += delay * (1 + m_random() % 8) / 2;
            m_underWay.emplace(arrival, Packet{{packet.begin(), packet.end()}, receiver});
        }
    }

    // Time passes, and what is due in it arrives in order.
    void Step(std::chrono::microseconds span) {
        const std::chrono::microseconds end = m_clock.BootTime() + span;
        while (!m_underWay.empty() && m_underWay.begin()->first <= end) {
            auto next = m_underWay.extract(m_underWay.begin());
            if (next.key() > m_clock.BootTime()) m_clock.Step(next.key() - m_clock.BootTime());
            next.mapped().receiver(next.mapped().bytes);
        }
        m_clock.Step(end - m_clock.BootTime());
    }

    std::chrono::microseconds delay{5'000};  // one way
    std::size_t sent = 0;

private:
    struct Packet {
        std::vector<std::uint8_t> bytes;
        Receiver receiver;
    };
    bool Happens(double share) { return std::uniform_real_distribution<>(0, 1)(m_random) < share; }

    Korrin::TestClock& m_clock;
    std::mt19937 m_random;
    const NetworkFaults m_faults;
    std::multimap<std::chrono::microseconds, Packet> m_underWay;
};

}  // namespace Marlis::ClientTransport
