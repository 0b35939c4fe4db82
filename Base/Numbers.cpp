/*
 * Rounds whole numbers, in coarser steps the larger they are.
 */
#include "Base/Numbers.h"

namespace Korrin {

static std::int64_t RoundToStep(std::int64_t value, std::int64_t step) {
    // Half a step makes halves go up: 1050 + 50 gives 1100. Near the highest number the sum
    // saturates instead of overflowing.
    return SaturatingAdd(value, step / 2) / step * step;
}

std::int64_t RoundToRounder(std::int64_t value) {
    if (value > 1000) return RoundToStep(value, 100);
    if (value > 500) return RoundToStep(value, 50);
    if (value > 80) return RoundToStep(value, 10);
    if (value < 24) return value;
    return (value + 3) / 5 * 5;  // 27 gives 30, but 26 gives 25
}

}  // namespace Korrin
