#include "Base/Text.h"

#include <cstdio>
#include <cstdlib>
#include <random>

#include "Benchmarks/Bench.h"

namespace Korrin::Benchmarks {
namespace {

std::vector<double> Numbers() {
    std::mt19937 random(7);
    std::uniform_real_distribution<double> amount(-1000, 1'000'000);
    std::vector<double> numbers(1000);
    for (double& number : numbers) number = amount(random);
    return numbers;
}

const Bench read("numbers: read", "strtod", [] {
    std::vector<std::string> texts;
    for (double number : Numbers()) texts.push_back(NumberToText(number));
    return Sides(
        [texts] {
            double sum = 0;
            for (const std::string& text : texts) sum += *ParseNumber<double>(text);
            return sum;
        },
        [texts] {
            double sum = 0;
            for (const std::string& text : texts) sum += std::strtod(text.c_str(), nullptr);
            return sum;
        });
});

const Bench write("numbers: write", "snprintf %.17g", [] {
    return Sides(
        [numbers = Numbers()] {
            for (double number : numbers) Keep(NumberToText(number));
        },
        [numbers = Numbers()] {
            std::array<char, 32> text{};
            for (double number : numbers) {
                std::snprintf(text.data(), text.size(), "%.17g", number);
                Keep(std::string(text.data()));
            }
        });
});

}  // namespace
}  // namespace Korrin::Benchmarks
