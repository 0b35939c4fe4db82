// White space and control characters of every script, which texts written by people may hold anywhere.
#pragma once
#include <cstddef>
#include <string>
#include <string_view>

namespace Korrin::Engine::Core {

std::size_t BlankLengthBeyondAscii(std::string_view utf8);

// How many bytes the white space or control character in front takes; 0 when there is none.
inline std::size_t BlankLength(std::string_view utf8) {
    if (utf8.empty()) return 0;
    const auto first = static_cast<unsigned char>(utf8[0]);
    if (first >= 0x80) return BlankLengthBeyondAscii(utf8);
    return first <= ' ' || first == 0x7F ? 1 : 0;
}

std::string WithoutBlanks(std::string_view utf8);

}  // namespace Korrin::Engine::Core
