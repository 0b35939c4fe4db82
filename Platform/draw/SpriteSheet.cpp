/*
 * Packs painted sprites and glyphs into one texture, row by row, and remembers where each lies.
 * Both Find methods look up their key first and paint only what is new, handing it to Add. When
 * the rows reach the top, Add calls Clear, which forgets all places and raises the age; parts
 * given out earlier must then be asked for again.
 */
#include "Platform/draw/SpriteSheet.h"

#include <algorithm>
#include <cmath>

#include "Platform/draw/Fonts.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/templates/TemplateFaults.h"

namespace Korrin::Platform {

namespace {
constexpr int Size = 2048;
constexpr int LargestPart = 1024;  // what is larger is painted smaller, and stretched
}  // namespace

SpriteSheet::SpriteSheet(Fonts& fonts, Texture::Use use)
    : m_fonts(fonts),
      m_texture(Size, Size, use),
      m_gap(use == Texture::Use::Exact ? 1 : 4),
      m_grid(use == Texture::Use::Exact ? 1 : Texture::Grid) {
    Clear();
}

void SpriteSheet::Clear() {
    // Only the places go; the art stays, so it need not be read again.
    for (auto& [name, known] : m_sprites) known.parts.clear();
    m_glyphs.clear();
    m_x = m_y = m_rowHeight = 0;
    ++m_age;
    Picture white(8, 8);
    std::ranges::fill(white.Pixels(), std::uint8_t(255));
    m_white = Add(white);
}

SpriteSheet::Part SpriteSheet::Add(const Picture& picture) {
    // Room for a gap on both sides, rounded up to the grid: with gap 4 and a grid of 16, say, 10
    // pixels need 18 and take 32.
    const auto onGrid = [&](int size) { return (size + 2 * m_gap + m_grid - 1) / m_grid * m_grid; };
    Picture whole(onGrid(picture.Width()), onGrid(picture.Height()));
    if (m_x + whole.Width() > Size) {
        m_x = 0;
        m_y += std::exchange(m_rowHeight, 0);
    }
    // The picture has to be low enough for an empty sheet, or this would begin anew without end.
    if (m_y + whole.Height() > Size) {
        Clear();
        return Add(picture);
    }
    for (int row = 0; row < picture.Height(); ++row)
        std::copy_n(picture.Pixel(0, row), picture.Width() * 4, whole.Pixel(m_gap, m_gap + row));
    // The gap is written too, since Clear leaves the old pixels in the texture and they would show
    // there.
    m_texture.Write(m_x, m_y, whole);
    const Vector2 pixels{static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    const Vector2 corner{static_cast<float>(m_x + m_gap), static_cast<float>(m_y + m_gap)};
    m_x += whole.Width();
    m_rowHeight = std::max(m_rowHeight, whole.Height());
    return {Rect::Between(corner / Size, (corner + pixels) / Size), pixels};
}

SpriteSheet::KnownSprite& SpriteSheet::Know(const std::shared_ptr<const Sprite>& sprite) {
    KnownSprite& known = m_sprites[sprite->name];
    // Compares the object, not just the name: a new sprite of a known name gets its art read
    // afresh and loses its old parts.
    if (known.sprite.lock() == sprite) return known;
    known = {sprite, SpriteArt(), {}};
    if (!Resources::ReadSpriteDrawing(*sprite, FieldTable::Of<SpriteArt>(), &*known.art)) {
        // The entry stays without art, so later calls return above and do not report again.
        ReportTemplateFault("sprites.json", sprite->name, "draw", "is missing");
        known.art.reset();
    }
    return known;
}

const SpriteArt* SpriteSheet::FindArt(const std::shared_ptr<const Sprite>& sprite) {
    const KnownSprite& known = Know(sprite);
    return known.art ? &*known.art : nullptr;
}

const SpriteSheet::Part* SpriteSheet::Find(const std::shared_ptr<const Sprite>& sprite, Vector2 scale) {
    KnownSprite& known = Know(sprite);
    const std::pair key(scale.x, scale.y);
    if (const auto part = known.parts.find(key); part != known.parts.end()) return &part->second;
    if (!known.art) return nullptr;
    const Vector2 whole = sprite->size + Vector2{2, 2} * known.art->outset;
    if (!(whole.x > 0 && whole.y > 0 && scale.x > 0 && scale.y > 0)) return nullptr;
    // 400 units at scale 4 would be 1600 pixels; the scale becomes 1024 / 400 = 2.56. The part is
    // still kept under the scale asked for, so the next search finds it.
    const Vector2 painted{std::min(scale.x, LargestPart / whole.x), std::min(scale.y, LargestPart / whole.y)};
    const auto [picture, margin] = known.art->Paint(m_fonts, sprite->size, painted);
    Part part = Add(picture);  // may forget all parts
    part.margin = static_cast<float>(margin);
    // Stored only after Add, which may have emptied the parts. The entry itself outlives Clear, so
    // `known` still holds.
    return &(known.parts[key] = part);
}

const SpriteSheet::GlyphPart& SpriteSheet::Find(TextFont font, char32_t glyph, float size, float shift) {
    constexpr float sizeSteps = 8, shiftSteps = 4;
    // Rounded to eighths of a pixel, and the shift down to quarters, so that nearly equal glyphs
    // share a part: size 20.3 becomes 20.25, shift 0.6 becomes 0.5.
    const auto sizeStep = static_cast<std::uint64_t>(std::lround(std::clamp(size, 1.0f, 500.0f) * sizeSteps));
    const auto shiftStep = static_cast<std::uint64_t>(std::clamp(shift, 0.0f, 0.99f) * shiftSteps);
    // The fields cannot overlap: a glyph needs 21 bits of its 24, the size at most 4000 of 16
    // bits, the shift at most 3 of 4 bits.
    const std::uint64_t key =
        glyph | sizeStep << 24 | shiftStep << 40 | static_cast<std::uint64_t>(static_cast<int>(font)) << 44;
    if (const auto known = m_glyphs.find(key); known != m_glyphs.end()) return known->second;
    const auto painted = m_fonts.Paint(font, glyph, static_cast<float>(sizeStep) / sizeSteps,
                                       static_cast<float>(shiftStep) / shiftSteps);
    const Part part = Add(painted.picture);
    return m_glyphs[key] = {part, {static_cast<float>(painted.left), static_cast<float>(painted.bottom)}};
}

}  // namespace Korrin::Platform
