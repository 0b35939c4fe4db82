/*
 * Turns colours into hexadecimal text and back, two digits for each part.
 */
#include "Platform/scene/values/Color.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Korrin::Platform {

std::optional<Color> Color::FromHtml(std::string_view text) {
    if (text.size() != 7 && text.size() != 9) return std::nullopt;
    if (text.front() != '#') return std::nullopt;
    std::uint8_t parts[4] = {0, 0, 0, 255};
    for (std::size_t i = 0; 2 * i + 1 < text.size(); ++i) {
        const char* const first = text.data() + 2 * i + 1;
        // Both digits must be read: "1G" stops after one and is refused. Two digits reach at most
        // 255, so a part can't overflow.
        if (std::from_chars(first, first + 2, parts[i], 16).ptr != first + 2) return std::nullopt;
    }
    return FromBytes(parts[0], parts[1], parts[2], parts[3]);
}

std::string Color::ToHtml() const {
    std::string text = "#";
    for (const float part : {r, g, b, a}) {
        // Parts outside 0 to 1 are clamped to keep two digits. 0.5 gives 127.5, rounds to 128 and
        // is written "80".
        const int byte = static_cast<int>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
        text += "0123456789ABCDEF"[byte / 16];
        text += "0123456789ABCDEF"[byte % 16];
    }
    return text;
}

}  // namespace Korrin::Platform
