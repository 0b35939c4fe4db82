// Arithmetic on numbers from outside: nothing here overflows, traps or is undefined.
#pragma once
#include <cstdint>
#include <limits>

namespace Korrin {

// Towards zero; beyond the range the nearest limit; NaN gives 0. A bare cast of a value from outside is undefined.
constexpr std::int32_t ToInt32(double value) {
    if (value != value) return 0;
    if (value >= 2147483647.0) return std::numeric_limits<std::int32_t>::max();
    if (value <= -2147483648.0) return std::numeric_limits<std::int32_t>::min();
    return static_cast<std::int32_t>(value);
}
constexpr std::int64_t ToInt64(double value) {
    if (value != value) return 0;
    if (value >= 9223372036854775808.0) return std::numeric_limits<std::int64_t>::max();
    if (value <= -9223372036854775808.0) return std::numeric_limits<std::int64_t>::min();
    return static_cast<std::int64_t>(value);
}
constexpr std::int32_t ClampToInt32(std::int64_t value) {
    if (value > std::numeric_limits<std::int32_t>::max()) return std::numeric_limits<std::int32_t>::max();
    if (value < std::numeric_limits<std::int32_t>::min()) return std::numeric_limits<std::int32_t>::min();
    return static_cast<std::int32_t>(value);
}

constexpr std::int32_t SaturatingAdd(std::int32_t a, std::int32_t b) { return ClampToInt32(std::int64_t{a} + b); }
constexpr std::int32_t SaturatingSubtract(std::int32_t a, std::int32_t b) { return ClampToInt32(std::int64_t{a} - b); }
constexpr std::int32_t SaturatingMultiply(std::int32_t a, std::int32_t b) { return ClampToInt32(std::int64_t{a} * b); }
constexpr std::int64_t SaturatingAdd(std::int64_t a, std::int64_t b) {
    std::int64_t sum = 0;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b > 0 ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
}
constexpr std::int64_t SaturatingSubtract(std::int64_t a, std::int64_t b) {
    std::int64_t difference = 0;
    if (!__builtin_sub_overflow(a, b, &difference)) return difference;
    return b < 0 ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
}
constexpr std::int64_t SaturatingMultiply(std::int64_t a, std::int64_t b) {
    std::int64_t product = 0;
    if (!__builtin_mul_overflow(a, b, &product)) return product;
    return (a < 0) == (b < 0) ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
}

// Rounds towards minus infinity. The divisor is not 0.
constexpr std::int64_t FloorDivide(std::int64_t a, std::int64_t b) {
    if (b == -1) return SaturatingSubtract(std::int64_t{0}, a);  // the machine traps at the lowest number
    return a / b - (a % b != 0 && (a < 0) != (b < 0));
}

// Makes a figure round: to 5 from 24 on, to 10 above 80, to 50 above 500, to 100 above 1000. Smaller and negative ones
// stay. Formulas and the counters of the screens share it.
std::int64_t RoundToRounder(std::int64_t value);

}  // namespace Korrin
