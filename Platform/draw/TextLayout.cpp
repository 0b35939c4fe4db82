#include "Platform/draw/TextLayout.h"

#include <algorithm>
#include <bit>

namespace Korrin::Platform {

namespace {

constexpr Glyph Ellipsis = 0x2026;
// A text fits into the very size that it was measured to have, however the numbers were rounded on the way.
constexpr float Slack = 0.05f;

// The next character, taken from the front; what is no UTF-8 becomes the sign for that.
Glyph TakeCharacter(std::string_view& utf8) {
    constexpr Glyph broken = 0xFFFD;
    const auto first = static_cast<unsigned char>(utf8.front());
    const auto ones = static_cast<std::size_t>(std::countl_one(first));
    const std::size_t length = std::max<std::size_t>(ones, 1);
    utf8.remove_prefix(1);
    if (ones == 0) return first;
    if (ones == 1 || ones > 4) return broken;
    Glyph character = first & (0x7FU >> ones);
    for (std::size_t i = 1; i < length; ++i) {
        if (utf8.empty() || (utf8.front() & 0xC0) != 0x80) return broken;
        character = character << 6 | (static_cast<unsigned char>(utf8.front()) & 0x3F);
        utf8.remove_prefix(1);
    }
    const bool isHalfOfPair = character >= 0xD800 && character < 0xE000;
    return character < 0x80 || character > 0x10FFFF || isHalfOfPair ? broken : character;
}

std::vector<Glyph> GlyphsOf(Fonts& fonts, std::string_view text, TextFont font) {
    std::vector<Glyph> glyphs;
    if (font != TextFont::Icons) {
        while (!text.empty()) glyphs.push_back(TakeCharacter(text));
        return glyphs;
    }
    while (!text.empty()) {  // each word is one icon
        const std::size_t end = std::min(text.find(' '), text.size());
        if (end > 0) glyphs.push_back(fonts.IconGlyph(text.substr(0, end)));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return glyphs;
}

class Arranger {
public:
    Arranger(Fonts& fonts, const TextStyle& style) : m_fonts(fonts), m_style(style) {}

    // Breaks at each line end of the text, and where a word would pass `width`.
    std::vector<TextLine> Break(const std::vector<Glyph>& text, float width) {
        std::vector<TextLine> lines(1);
        std::size_t gap = 0;  // the last space of the line: where it can be broken
        for (const Glyph glyph : text) {
            if (glyph == '\n') {
                lines.emplace_back();
                gap = 0;
                continue;
            }
            Append(lines.back(), glyph);
            if (width > 0 && glyph != ' ' && lines.back().width > width + Slack && lines.back().glyphs.size() > 1)
                BreakLast(lines, gap);
            else if (glyph == ' ')
                gap = lines.back().glyphs.size();
        }
        return lines;
    }

    void CutOff(TextLine& line, float width) {
        while (!line.glyphs.empty() && line.width + m_fonts.Advance(m_style.font, Ellipsis) * m_style.size > width)
            DropLast(line);
        while (!line.glyphs.empty() && line.glyphs.back().glyph == ' ') DropLast(line);
        Append(line, Ellipsis);
    }

private:
    void Append(TextLine& line, Glyph glyph) {
        float x = line.width;
        if (!line.glyphs.empty()) x += m_fonts.Kerning(m_style.font, line.glyphs.back().glyph, glyph) * m_style.size;
        line.glyphs.push_back({glyph, x});
        line.width = x + m_fonts.Advance(m_style.font, glyph) * m_style.size;
    }

    static void DropLast(TextLine& line) {
        line.width = line.glyphs.back().x;
        line.glyphs.pop_back();
    }

    // What lies behind the gap goes to a new line; a word that is longer than the line is broken at its last letter.
    void BreakLast(std::vector<TextLine>& lines, std::size_t& gap) {
        const std::size_t keep = gap > 0 ? gap : lines.back().glyphs.size() - 1;
        std::vector<PlacedGlyph> rest(lines.back().glyphs.begin() + static_cast<std::ptrdiff_t>(keep),
                                      lines.back().glyphs.end());
        while (lines.back().glyphs.size() > keep) DropLast(lines.back());
        while (!lines.back().glyphs.empty() && lines.back().glyphs.back().glyph == ' ') DropLast(lines.back());
        lines.emplace_back();
        for (const PlacedGlyph& placed : rest) Append(lines.back(), placed.glyph);
        gap = 0;
    }

    Fonts& m_fonts;
    const TextStyle& m_style;
};

}  // namespace

Vector2 TextLayout::Extent() const {
    float width = 0;
    for (const TextLine& line : lines) width = std::max(width, line.width);
    return {width, static_cast<float>(lines.size()) * size * Fonts::LineHeight};
}

TextLayout ArrangeText(Fonts& fonts, std::string_view text, const TextStyle& style, Vector2 room) {
    TextLayout layout{{}, style.size};
    if (text.empty() || !(style.size > 0)) return layout;
    Arranger arranger(fonts, style);
    const auto glyphs = GlyphsOf(fonts, text, style.font);
    layout.lines = arranger.Break(glyphs, style.wraps ? room.x : 0);

    if (style.overflow == TextOverflow::Shrink) {
        constexpr float step = 0.94f, smallest = 0.4f;  // below that nobody could read it
        TextStyle smaller = style;
        const auto isTooLarge = [&](Vector2 extent) {
            return (room.x > 0 && extent.x > room.x + Slack) || (room.y > 0 && extent.y > room.y + Slack);
        };
        while (isTooLarge(layout.Extent()) && smaller.size > style.size * smallest) {
            smaller.size *= step;
            layout = {Arranger(fonts, smaller).Break(glyphs, style.wraps ? room.x : 0), smaller.size};
        }
    } else if (style.overflow == TextOverflow::Ellipsis) {
        const auto fitting = static_cast<std::size_t>(
            room.y > 0 ? std::max(1.0f, (room.y + Slack) / (style.size * Fonts::LineHeight)) : 1e6f);
        const bool isCut = layout.lines.size() > fitting;
        if (isCut) layout.lines.resize(fitting);
        for (TextLine& line : layout.lines)
            if (room.x > 0 && (line.width > room.x + Slack || (isCut && &line == &layout.lines.back())))
                arranger.CutOff(line, room.x);
    }
    return layout;
}

}  // namespace Korrin::Platform
