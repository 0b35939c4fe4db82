// Whole numbers as people write them.
#pragma once
#include <cstdint>
#include <string>

namespace Korrin {

std::string GroupDigits(std::int64_t value);  // 1,234,567

}  // namespace Korrin
