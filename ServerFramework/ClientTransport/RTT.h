// How long the way to the peer and back takes, and how much that varies. In microseconds.
#pragma once
#include <cstdint>

namespace Marlis::ClientTransport {

class RTT {
public:
    void Update(std::int64_t sample);

    std::int64_t Roundtrip() const { return m_approx; }
    // Whoever has heard nothing for so long won't any more.
    std::int64_t Timeout() const { return m_approx + 4 * m_dev; }

private:
    static constexpr double GAIN = 0.125, DGAIN = 0.25;

    std::int64_t m_approx = 0;
    std::int64_t m_dev = 2'000'000;
};

}  // namespace Marlis::ClientTransport
