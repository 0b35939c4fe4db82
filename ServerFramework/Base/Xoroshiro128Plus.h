// A small and fast source of random numbers that gives the same ones on every machine. Anyone who sees a few of them
// can tell the rest: never make a key or a token from it.
#pragma once
#include <bit>
#include <cstdint>

namespace ServerFramework {

class Xoroshiro128Plus {
public:
    explicit Xoroshiro128Plus(std::uint64_t seed) { Seed(seed); }

    // The same seed gives the same numbers again.
    void Seed(std::uint64_t value) {
        m_state_0 = SplitMix64(value);
        m_state_1 = SplitMix64(value);
    }
    std::uint64_t Next() {
        const std::uint64_t result = m_state_0 + m_state_1;
        const std::uint64_t mixed = m_state_0 ^ m_state_1;
        m_state_0 = std::rotl(m_state_0, 55) ^ mixed ^ mixed << 14;
        m_state_1 = std::rotl(mixed, 36);
        return result;
    }

private:
    static std::uint64_t SplitMix64(std::uint64_t& state) {
        std::uint64_t value = state += 0x9E3779B97F4A7C15;
        value = (value ^ value >> 30) * 0xBF58476D1CE4E5B9;
        value = (value ^ value >> 27) * 0x94D049BB133111EB;
        return value ^ value >> 31;
    }

    std::uint64_t m_state_0 = 0, m_state_1 = 0;
};

}  // namespace ServerFramework
