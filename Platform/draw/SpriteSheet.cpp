#include "Platform/draw/SpriteSheet.h"

#include <algorithm>
#include <cmath>

#include "Platform/draw/Fonts.h"
#include "Platform/scene/Resources.h"
#include "Platform/scene/TemplateFaults.h"

namespace Korrin::Platform {

namespace {
constexpr int Size = 2048;
constexpr int LargestPart = 1024;  // what is larger is painted smaller, and stretched
}  // namespace

SpriteSheet::SpriteSheet(Fonts& fonts, Texture::Use use)
    : m_fonts(fonts), m_texture(Size, Size, use), m_gap(use == Texture::Use::Exact ? 1 : 8) {
    Clear();
}

void SpriteSheet::Clear() {
    m_sprites.clear();
    m_glyphs.clear();
    m_texture.Write(0, 0, Picture(Size, Size));
    m_x = m_y = m_gap;
    m_rowHeight = 0;
    ++m_age;
    Picture white(4, 4);
    std::ranges::fill(white.Pixels(), std::uint8_t(255));
    m_white = Add(white);
    const Vector2 inner = m_white.uv.Size() / 4;  // not the edge, which takes on what is beside it
    m_white.uv = {m_white.uv.x + inner.x, m_white.uv.y + inner.y, 2 * inner.x, 2 * inner.y};
}

SpriteSheet::Part SpriteSheet::Add(const Picture& picture) {
    if (m_x + picture.Width() + m_gap > Size) {
        m_x = m_gap;
        m_y += m_rowHeight + m_gap;
        m_rowHeight = 0;
    }
    if (m_y + picture.Height() + m_gap > Size) {
        Clear();
        return Add(picture);
    }
    if (!picture.Pixels().empty()) m_texture.Write(m_x, m_y, picture);
    const Vector2 pixels{static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    const Part part{{static_cast<float>(m_x) / Size, static_cast<float>(m_y) / Size, pixels.x / Size, pixels.y / Size},
                    pixels};
    m_x += picture.Width() + m_gap;
    m_rowHeight = std::max(m_rowHeight, picture.Height());
    m_hasNew = true;
    return part;
}

const SpriteSheet::SpritePart* SpriteSheet::Find(const std::shared_ptr<const Sprite>& sprite, Vector2 scale) {
    const auto find = [&]() -> PaintedSprite& { return m_sprites[{sprite->name, scale.x, scale.y}]; };
    if (PaintedSprite& known = find(); known.sprite.lock() != sprite) {
        const auto part = Paint(*sprite, scale);  // may clear the list
        find() = {sprite, part};
    }
    const PaintedSprite& painted = find();
    return painted.part ? &*painted.part : nullptr;
}

std::optional<SpriteSheet::SpritePart> SpriteSheet::Paint(const Sprite& sprite, Vector2 scale) {
    SpriteArt art;
    if (!Resources::ReadSpriteDrawing(sprite, FieldTable::Of<SpriteArt>(), &art)) {
        ReportTemplateFault("sprites.json", sprite.name, "draw", "is missing");
        return std::nullopt;
    }
    const Vector2 whole = sprite.size + Vector2{2, 2} * art.outset;
    if (!(whole.x > 0 && whole.y > 0 && scale.x > 0 && scale.y > 0)) return std::nullopt;
    const Vector2 painted{std::min(scale.x, LargestPart / whole.x), std::min(scale.y, LargestPart / whole.y)};
    return SpritePart{Add(art.Paint(m_fonts, sprite.size, painted)), art.border, art.outset};
}

const SpriteSheet::GlyphPart& SpriteSheet::Find(TextFont font, char32_t glyph, float size, float shift) {
    constexpr float sizeSteps = 8, shiftSteps = 4;
    const auto sizeStep = static_cast<std::uint64_t>(std::clamp(size, 1.0f, 500.0f) * sizeSteps + 0.5f);
    const auto shiftStep = static_cast<std::uint64_t>(std::clamp(shift, 0.0f, 0.99f) * shiftSteps);
    const std::uint64_t key =
        glyph | sizeStep << 24 | shiftStep << 40 | static_cast<std::uint64_t>(static_cast<int>(font)) << 44;
    if (const auto known = m_glyphs.find(key); known != m_glyphs.end()) return known->second;
    const auto painted = m_fonts.Paint(font, glyph, static_cast<float>(sizeStep) / sizeSteps,
                                       static_cast<float>(shiftStep) / shiftSteps);
    const Part part = Add(painted.picture);
    return m_glyphs[key] = {part, {static_cast<float>(painted.left), static_cast<float>(painted.bottom)}};
}

void SpriteSheet::Bind() {
    if (std::exchange(m_hasNew, false) && m_gap > 1) m_texture.MakeSmallerOnes();
    m_texture.Bind();
}

}  // namespace Korrin::Platform
