// Chance on the stage: where items fly, which icon, whether to measure. Nothing that the rules decide.
#pragma once
#include <cstdint>

namespace Korrin::Platform::Random {

float Between(float least, float greatest);  // evenly, both included
std::int32_t Below(std::int32_t end);        // 0 to end - 1, evenly; 0 when there is nothing below

// The same numbers from here on, for tests and for pictures that come out the same each time.
void Seed(std::uint64_t seed);

}  // namespace Korrin::Platform::Random
