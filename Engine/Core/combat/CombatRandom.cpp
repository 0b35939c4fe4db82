/*
 * Fills a table of 55 numbers from the seed and then draws by subtracting one entry from another,
 * writing each result back into the table. The order of steps is part of the result: any change
 * gives other numbers for the same seed.
 */
#include "Engine/Core/combat/CombatRandom.h"

#include <limits>

namespace Korrin::Engine::Core {

static constexpr std::int32_t Modulus = std::numeric_limits<std::int32_t>::max();

// About half of all seeds overflow on the way: the difference has to wrap at 32 bits.
static std::int32_t Difference(std::int32_t a, std::int32_t b) {
    const auto difference = static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
    return difference < 0 ? difference + Modulus : difference;
}

CombatRandom::CombatRandom(std::int32_t seed) {
    // The lowest value has no positive counterpart in 32 bits.
    const std::int32_t start = seed == std::numeric_limits<std::int32_t>::min() ? Modulus : seed < 0 ? -seed : seed;
    std::int32_t previous = 161803398 - start;
    std::int32_t current = 1;
    m_numbers[55] = previous;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so the steps 21, 42, 8 and so on reach each slot from 1 to 54
        // once.
        std::int32_t& number = m_numbers[21 * i % 55];
        number = current;
        current = Difference(previous, current);
        previous = number;
    }
    for (int round = 0; round < 4; ++round)
        for (int i = 1; i < 56; ++i) m_numbers[i] = Difference(m_numbers[i], m_numbers[1 + (i + 30) % 55]);
}

std::int32_t CombatRandom::SeedOf(const Guid& combatId) {
    const std::uint32_t middle = std::uint32_t{combatId.SecondGroup()} << 16 | combatId.ThirdGroup();
    const std::uint32_t ends = std::uint32_t{combatId.Byte(10)} << 24 | combatId.Byte(15);
    return static_cast<std::int32_t>(combatId.FirstGroup() ^ middle ^ ends);
}

std::int32_t CombatRandom::Next() {
    m_next = m_next % 55 + 1;
    // Stays 21 slots ahead: the first call pairs 1 with 22, the 35th pairs 35 with 1.
    m_nextPair = m_nextPair % 55 + 1;
    std::int32_t& number = m_numbers[m_next];
    number = Difference(number, m_numbers[m_nextPair]);
    if (number == Modulus) --number;
    return number;
}

}  // namespace Korrin::Engine::Core
