#include "Platform/scene/values/Random.h"

#include <random>

namespace Korrin::Platform::Random {

namespace {
std::mt19937_64& Source() {
    static std::mt19937_64 source{std::random_device{}()};
    return source;
}
}  // namespace

// By hand: the distributions of the standard library give other numbers on other machines.
float Between(float least, float greatest) {
    constexpr std::uint32_t Steps = (1u << 24) - 1;  // what a float tells apart
    const auto step = static_cast<std::uint32_t>(Source()() >> 40);
    return step == Steps ? greatest : least + (greatest - least) * (static_cast<float>(step) / Steps);
}

std::int32_t Below(std::int32_t end) {
    if (end <= 0) return 0;
    return static_cast<std::int32_t>((Source()() >> 32) * static_cast<std::uint64_t>(end) >> 32);
}

void Seed(std::uint64_t seed) { Source().seed(seed); }

}  // namespace Korrin::Platform::Random
