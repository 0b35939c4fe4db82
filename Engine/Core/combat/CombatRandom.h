// The pseudo-random numbers that order a combat's kills: Knuth's subtractive generator. A seed gives the same numbers
// on every machine, for ever.
#pragma once
#include <array>
#include <cstdint>

#include "Base/Guid.h"

namespace Korrin::Engine::Core {

class CombatRandom {
public:
    explicit CombatRandom(std::int32_t seed);
    // The seed that every machine takes for this combat.
    static std::int32_t SeedOf(const Guid& combatId);

    std::int32_t Next();  // 0 to 2^31 - 2

private:
    std::array<std::int32_t, 56> m_numbers{};  // the first one is never used
    int m_next = 0;
    int m_nextPair = 21;
};

}  // namespace Korrin::Engine::Core
