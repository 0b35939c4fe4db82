/*
 * Estimates the size of a text by walking through it word by word and counting characters and
 * lines, unless another renderer has been set to measure instead.
 */
#include "Platform/scene/world/PlainRenderer.h"

#include <algorithm>

namespace Korrin::Platform {

namespace {
int CountCharacters(std::string_view utf8) {
    // Bytes of the form 10xxxxxx continue a character, so an é of two bytes counts once.
    return static_cast<int>(std::ranges::count_if(utf8, [](char c) { return (c & 0xC0) != 0x80; }));
}
}  // namespace

Vector2 PlainRenderer::MeasureText(std::string_view text, const TextStyle& style, float width) {
    if (m_measuring) return m_measuring->MeasureText(text, style, width);
    if (text.empty()) return {};
    const float letter = style.size / 2;
    const int room = style.wraps && width > 0 ? std::max(1, static_cast<int>(width / letter)) : 0;  // 0 = no end
    int lines = 1, column = 0, longest = 0;
    while (!text.empty()) {
        const std::size_t end = text.find_first_of(" \n");
        const int word = CountCharacters(text.substr(0, end));
        const int gap = column > 0 ? 1 : 0;
        // At size 20 and width 40 there is room for 4: "ab cd" would need 5, so it breaks and
        // measures 20 by 50. A word longer than the room is not split.
        if (room && column > 0 && column + gap + word > room) {
            ++lines;
            column = word;
        } else {
            column += gap + word;
        }
        longest = std::max(longest, column);
        if (end == std::string_view::npos) break;
        if (text[end] == '\n') {
            ++lines;
            column = 0;
        }
        text.remove_prefix(end + 1);
    }
    return {static_cast<float>(longest) * letter, static_cast<float>(lines) * style.size * 1.25f};
}

}  // namespace Korrin::Platform
