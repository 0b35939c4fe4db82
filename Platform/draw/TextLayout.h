// Breaks a text into lines and says where each of its glyphs stands. All lengths are in the units of the text's size.
#pragma once
#include <string_view>
#include <vector>

#include "Platform/draw/Fonts.h"

namespace Korrin::Platform {

struct PlacedGlyph {
    Glyph glyph;
    float x;  // from the line's beginning
};

struct TextLine {
    std::vector<PlacedGlyph> glyphs;
    float width = 0;
};

struct TextLayout {
    std::vector<TextLine> lines;
    float size = 0;  // of the font; smaller than asked for when the text had to shrink

    Vector2 Extent() const;
};

// Without an end: a text is only as wide and high as it is.
inline constexpr Vector2 NoEnd{0, 0};

// `room` matters to a style that wraps, cuts off or shrinks; each part that is 0 has no end.
TextLayout ArrangeText(Fonts& fonts, std::string_view text, const TextStyle& style, Vector2 room = NoEnd);

}  // namespace Korrin::Platform
