// The letters and icons of the game: their widths, and their pictures at any size.
//
// A glyph is a character, or an icon that got a number from IconGlyph. Widths are parts of the font's size, so that a
// layout holds at every scale.
#pragma once
#include <memory>
#include <string_view>

#include "Platform/draw/Picture.h"
#include "Platform/scene/canvas/Label.h"

namespace Korrin::Platform {

using Glyph = char32_t;

class Fonts {
public:
    Fonts();  // raises IoError when a font is missing
    ~Fonts();

    static constexpr float LineHeight = 1.25f;  // of the letters' size

    Glyph IconGlyph(std::string_view name);
    // Figures are all equally wide, so that counters don't tremble.
    float Advance(TextFont font, Glyph glyph);
    float Kerning(TextFont font, Glyph left, Glyph right);

    struct Painted {
        Picture picture;   // white, as opaque as the glyph covers each pixel
        int left, bottom;  // of the picture, from the point on the line where the glyph begins
    };
    // `size` in pixels; `shift` from 0 to 1 is how far to the right of a whole pixel it begins.
    Painted Paint(TextFont font, Glyph glyph, float size, float shift);

private:
    struct Parts;
    std::unique_ptr<Parts> m_parts;
};

}  // namespace Korrin::Platform
