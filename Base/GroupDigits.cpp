#include "Base/GroupDigits.h"

#include "Base/Text.h"

namespace Korrin {

std::string GroupDigits(std::int64_t value) {
    std::string text = NumberToText(value);
    const int first = value < 0 ? 1 : 0;
    for (int place = static_cast<int>(text.size()) - 3; place > first; place -= 3)
        text.insert(static_cast<std::size_t>(place), 1, ',');
    return text;
}

}  // namespace Korrin
