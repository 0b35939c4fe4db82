#include "Engine/Core/values/Blanks.h"

#include <algorithm>
#include <cstdint>

namespace Korrin::Engine::Core {

// Those that take three bytes in UTF-8.
static bool IsWideBlank(int character) {
    return character == 0x1680 || (character >= 0x2000 && character <= 0x200A) || character == 0x2028 ||
           character == 0x2029 || character == 0x202F || character == 0x205F || character == 0x3000;
}

std::size_t BlankLengthBeyondAscii(std::string_view utf8) {
    const auto byte = [utf8](std::size_t i) { return static_cast<std::uint8_t>(utf8[i]); };
    if (utf8.size() >= 2 && byte(0) == 0xC2) return byte(1) <= 0xA0 ? 2 : 0;
    if (utf8.size() < 3 || byte(0) >> 4 != 0xE) return 0;
    return IsWideBlank((byte(0) & 0xF) << 12 | (byte(1) & 0x3F) << 6 | (byte(2) & 0x3F)) ? 3 : 0;
}

void AppendWithoutBlanks(std::string& out, std::string_view utf8) {
    while (!utf8.empty()) {
        const std::size_t blank = BlankLength(utf8);
        if (blank == 0) out += utf8[0];
        utf8.remove_prefix(std::max<std::size_t>(blank, 1));
    }
}

}  // namespace Korrin::Engine::Core
