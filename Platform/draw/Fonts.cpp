#include "Platform/draw/Fonts.h"

#include <SDL2/SDL_ttf.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "Base/Errors.h"
#include "Base/Utf8.h"

namespace Korrin::Platform {

namespace {

constexpr Glyph FirstIcon = 0x110000;  // behind all characters
constexpr int MeasuringSize = 1000;
constexpr int Oversampling = 4;  // how many columns make one of the picture

constexpr std::string_view InterFolder = "/usr/share/fonts/opentype/inter/Inter-";
constexpr std::string_view IconFile =
    "/usr/share/fonts/truetype/material-design-icons-iconfont/MaterialIcons-Regular.ttf";

std::string FileOf(TextFont font) {
    switch (font) {
        case TextFont::Regular:
            return std::string(InterFolder) + "Regular.otf";
        case TextFont::Medium:
            return std::string(InterFolder) + "Medium.otf";
        case TextFont::Bold:
            return std::string(InterFolder) + "Bold.otf";
        case TextFont::Icons:
            return std::string(IconFile);
    }
    return {};
}

struct CloseFont {
    void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using FontFile = std::unique_ptr<TTF_Font, CloseFont>;

FontFile Open(TextFont font, int size) {
    const std::string file = FileOf(font);
    FontFile opened(TTF_OpenFont(file.c_str(), size));
    if (!opened) throw IoError("A font is missing: " + file + ": " + TTF_GetError());
    return opened;
}

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};

bool IsFigure(Glyph c) { return c >= '0' && c <= '9'; }

// Small letters are sharpest when the tops of those without a stem, and of the others, lie between two pixels. So a
// glyph is stretched upwards by less than half a pixel.
float SharpHeight(Glyph c, float size) {
    constexpr float smallLetter = 0.5455f, capital = 0.7273f, largest = 60;
    if (c >= FirstIcon || size > largest) return size;
    const float top =
        c >= 'a' && c <= 'z' && std::string_view("bdfhklt").find(static_cast<char>(c)) == std::string_view::npos
            ? smallLetter
            : capital;
    return std::max(1.0f, std::round(size * top)) / top;
}

}  // namespace

struct Fonts::Parts {
    std::array<FontFile, 4> measuring, painting;  // by TextFont
    std::vector<std::string> icons;
    std::map<std::pair<TextFont, Glyph>, float> advances;
    std::map<std::tuple<TextFont, Glyph, Glyph>, float> kernings;

    std::string TextOf(Glyph glyph) const { return glyph >= FirstIcon ? icons.at(glyph - FirstIcon) : ToUtf8(glyph); }
    float WidthOf(TextFont font, const std::string& text) const {
        int width = 0;
        TTF_SizeUTF8(measuring[static_cast<std::size_t>(font)].get(), text.c_str(), &width, nullptr);
        return static_cast<float>(width) / MeasuringSize;
    }
};

Fonts::Fonts() : m_parts(std::make_unique<Parts>()) {
    if (TTF_Init() != 0) throw IoError(std::string("There are no fonts: ") + TTF_GetError());
    for (const TextFont font : {TextFont::Regular, TextFont::Medium, TextFont::Bold, TextFont::Icons}) {
        m_parts->measuring[static_cast<std::size_t>(font)] = Open(font, MeasuringSize);
        FontFile& painting = m_parts->painting[static_cast<std::size_t>(font)] = Open(font, 20);
        TTF_SetFontHinting(painting.get(), TTF_HINTING_NONE);
    }
}

Fonts::~Fonts() {
    m_parts.reset();
    TTF_Quit();
}

Glyph Fonts::IconGlyph(std::string_view name) {
    auto& icons = m_parts->icons;
    const auto known = std::ranges::find(icons, name);
    const auto place = known - icons.begin();
    if (known == icons.end()) icons.emplace_back(name);
    return FirstIcon + static_cast<Glyph>(place);
}

float Fonts::Advance(TextFont font, Glyph glyph) {
    const auto [known, isNew] = m_parts->advances.try_emplace({font, glyph});
    if (!isNew) return known->second;
    float width = m_parts->WidthOf(font, m_parts->TextOf(glyph));
    if (IsFigure(glyph))
        for (Glyph figure = '0'; figure <= '9'; ++figure)
            width = std::max(width, m_parts->WidthOf(font, m_parts->TextOf(figure)));
    return known->second = width;
}

float Fonts::Kerning(TextFont font, Glyph left, Glyph right) {
    if (font == TextFont::Icons || IsFigure(left) || IsFigure(right)) return 0;
    const auto [known, isNew] = m_parts->kernings.try_emplace({font, left, right});
    if (isNew)
        known->second = m_parts->WidthOf(font, m_parts->TextOf(left) + m_parts->TextOf(right)) - Advance(font, left) -
                        Advance(font, right);
    return known->second;
}

Fonts::Painted Fonts::Paint(TextFont font, Glyph glyph, float size, float shift) {
    constexpr float inch = 72;  // points
    TTF_Font* const file = m_parts->painting[static_cast<std::size_t>(font)].get();
    TTF_SetFontSizeDPI(file, 1, static_cast<unsigned>(std::lround(size * inch * Oversampling)),
                       static_cast<unsigned>(std::lround(SharpHeight(glyph, size) * inch)));
    const std::string text = m_parts->TextOf(glyph);
    const std::unique_ptr<SDL_Surface, FreeSurface> wide(
        TTF_RenderUTF8_Blended(file, text.c_str(), {255, 255, 255, 255}));
    if (!wide) return {};  // a space

    // A figure that is narrower than the others stands in the middle of its place.
    float begin = shift;
    if (IsFigure(glyph)) begin += (Advance(font, glyph) - m_parts->WidthOf(font, text)) / 2 * size;
    int least = 0;
    if (glyph < FirstIcon) TTF_GlyphMetrics32(file, glyph, &least, nullptr, nullptr, nullptr, nullptr);
    const int start = static_cast<int>(std::lround(begin * Oversampling)) + std::min(least, 0);
    const int left = static_cast<int>(std::floor(static_cast<float>(start) / Oversampling));
    const int gap = start - left * Oversampling;

    Painted painted{Picture((wide->w + gap + Oversampling - 1) / Oversampling, wide->h), left,
                    TTF_FontAscent(file) - wide->h};
    for (int y = 0; y < wide->h; ++y) {
        const auto* const row = static_cast<const std::uint8_t*>(wide->pixels) + (wide->h - 1 - y) * wide->pitch;
        for (int x = 0; x < painted.picture.Width(); ++x) {
            int sum = 0;
            for (int column = x * Oversampling - gap; column < (x + 1) * Oversampling - gap; ++column)
                if (column >= 0 && column < wide->w) sum += row[column * 4 + 3];
            std::fill_n(painted.picture.Pixel(x, y), 4, static_cast<std::uint8_t>(sum / Oversampling));
        }
    }
    return painted;
}

}  // namespace Korrin::Platform
