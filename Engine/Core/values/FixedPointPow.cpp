// x^e = 2^(e * log2 x) in integers alone, so that every machine gets the same bits. The method is the table-driven one
// that P. T. P. Tang published for logarithms and exponentials: a table brings the argument close to where a short
// series is exact. The tables are computed while this file is compiled.
//
// The numbers in between carry so many bits that the result is the FixedPoint nearest to the true power, except where
// that lies within a millionth of the last bit from the middle of two. A server whose function is less exact can differ
// in the last bits, and then in the deaths of a combat: both sides have to use the same one.
#include <array>
#include <bit>

#include "Engine/Core/values/FixedPoint.h"

namespace Korrin::Engine::Core {

namespace {

__extension__ using Number = __int128;  // 7 bits before the point, 120 behind it

constexpr int FractionBits = 120;
constexpr Number One = Number{1} << FractionBits;
constexpr Number LogOf2 = Number{0x00B17217F7D1CF79} << 64 | Number{0xABC9E3B39803F2F6};  // natural
constexpr Number Log2OfE = Number{0x0171547652B82FE1} << 64 | Number{0x777D0FFDA0D23A7D};

constexpr Number Multiply(Number a, Number b) {
    __extension__ using Unsigned = unsigned __int128;
    const Number aHigh = a >> 64, aLow = static_cast<std::uint64_t>(a);
    const Number bHigh = b >> 64, bLow = static_cast<std::uint64_t>(b);
    const auto lowest = static_cast<Number>(static_cast<Unsigned>(aLow) * static_cast<Unsigned>(bLow) >> 64);
    return aHigh * bHigh * 256 + ((aHigh * bLow + aLow * bHigh + lowest) >> 56);
}

template <std::size_t Count>
constexpr Number Polynomial(const std::array<Number, Count>& coefficients, Number x) {
    Number sum = coefficients[Count - 1];
    for (std::size_t i = Count - 1; i-- > 0;) sum = Multiply(sum, x) + coefficients[i];
    return sum;
}

// log2(1 + t) = t/ln 2 - t^2/(2 ln 2) + t^3/(3 ln 2) ...
constexpr auto LogSeries = [] {
    std::array<Number, 13> coefficients{};
    for (int i = 1; i < 13; ++i) coefficients[i] = (i % 2 == 1 ? Log2OfE : -Log2OfE) / i;
    return coefficients;
}();

// 2^g = 1 + g ln 2 + (g ln 2)^2/2! ...
template <std::size_t Count>
constexpr auto PowerSeries = [] {
    std::array<Number, Count> coefficients{One};
    for (std::size_t i = 1; i < Count; ++i)
        coefficients[i] = Multiply(coefficients[i - 1], LogOf2) / static_cast<int>(i);
    return coefficients;
}();

constexpr int StepBits = 7;
constexpr int Steps = 1 << StepBits;

// 2^(i/128)
constexpr auto Powers = [] {
    std::array<Number, Steps> table{};
    for (int i = 0; i < Steps; ++i) table[i] = Polynomial(PowerSeries<32>, One / Steps * i);
    return table;
}();

// The inverse of 1 + i/128 in few bits, so that a product with it is exact, and minus its logarithm.
struct Inverse {
    std::uint32_t value;  // 16 bits behind the point
    Number log;
};

// One bit for each squaring.
constexpr Number Log2(Number x) {
    if (x >= 2 * One) return One;
    Number log = 0;
    for (Number bit = One / 2; bit != 0; bit /= 2) {
        x = Multiply(x, x);
        if (x < 2 * One) continue;
        x /= 2;
        log += bit;
    }
    return log;
}

constexpr auto Inverses = [] {
    std::array<Inverse, Steps + 1> table{};
    for (int i = 0; i <= Steps; ++i) {
        const std::uint32_t divisor = Steps + i;
        table[i].value = ((Steps << 16) + divisor / 2) / divisor;
        table[i].log = One - Log2(Number{table[i].value} << (FractionBits - 15));
    }
    return table;
}();

// The binary logarithm of a raw value above 0, taken as a FixedPoint.
Number Log2OfRaw(std::uint64_t raw) {
    const int shift = std::countl_zero(raw);
    const std::uint64_t mantissa = raw << shift;  // 1 to 2, 63 bits behind the point
    // The nearest step, not the one below: both sides of 1 then have a logarithm without a table's error.
    const std::uint64_t step = ((mantissa >> (62 - StepBits)) + 1) / 2 - Steps;
    const Number rest = (Number{mantissa} * Inverses[step].value << (FractionBits - 79)) - One;
    return (31 - shift) * One + Inverses[step].log + Polynomial(LogSeries, rest);
}

}  // namespace

FixedPoint Pow(FixedPoint x, FixedPoint e) {
    if (x <= 0) return 0;

    constexpr int exponentBits = 88;  // behind the point of the exponent of 2
    const Number log = Log2OfRaw(static_cast<std::uint64_t>(x.Raw()));
    const Number exponent = (log >> 64) * e.Raw() + (Number{static_cast<std::uint64_t>(log)} * e.Raw() >> 64);
    if (exponent >= Number{31} << exponentBits) return FixedPoint::MAX;
    if (exponent <= -(Number{32} << exponentBits)) return 0;

    const int whole = static_cast<int>(exponent >> exponentBits);
    const Number part = (exponent - (Number{whole} << exponentBits)) << (FractionBits - exponentBits);
    const int step = static_cast<int>(part >> (FractionBits - StepBits));
    const Number power = Multiply(Powers[step], Polynomial(PowerSeries<9>, part - One / Steps * step));

    const int surplus = FractionBits - 32 - whole;
    const Number rounded = ((power >> (surplus - 1)) + 1) / 2;
    return rounded > FixedPoint::MAX.Raw() ? FixedPoint::MAX : FixedPoint::FromRaw(static_cast<std::int64_t>(rounded));
}

}  // namespace Korrin::Engine::Core
