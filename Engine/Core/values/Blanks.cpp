#include "Engine/Core/values/Blanks.h"

#include <algorithm>

namespace Korrin::Engine::Core {

// Each takes three bytes.
static constexpr std::string_view WideBlanks[] = {"\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004",
                                                  "\u2005", "\u2006", "\u2007", "\u2008", "\u2009", "\u200A",
                                                  "\u2028", "\u2029", "\u202F", "\u205F", "\u3000"};

std::size_t BlankLengthBeyondAscii(std::string_view utf8) {
    // Control characters and the blank that does not break a line.
    if (utf8.size() >= 2 && utf8[0] == '\xC2') {
        const auto second = static_cast<unsigned char>(utf8[1]);
        return second >= 0x80 && second <= 0xA0 ? 2 : 0;
    }
    return std::ranges::any_of(WideBlanks, [=](std::string_view blank) { return utf8.starts_with(blank); }) ? 3 : 0;
}

std::string WithoutBlanks(std::string_view utf8) {
    std::string text;
    while (!utf8.empty()) {
        const std::size_t blank = BlankLength(utf8);
        if (blank == 0) text += utf8[0];
        utf8.remove_prefix(std::max<std::size_t>(blank, 1));
    }
    return text;
}

}  // namespace Korrin::Engine::Core
