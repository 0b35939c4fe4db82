// One texture with all sprites and glyphs that were needed lately, each painted at the size at which it is drawn.
//
// When it is full it begins anew, and what it gave out before is void: see Age.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "Platform/draw/SpriteArt.h"
#include "Platform/draw/Texture.h"
#include "Platform/scene/canvas/Label.h"

namespace Korrin::Platform {

struct Sprite;

class SpriteSheet {
public:
    SpriteSheet(Fonts& fonts, Texture::Use use);

    // A place in the texture, from 0 to 1, and its size in pixels.
    struct Part {
        Rect uv;
        Vector2 pixels;
        float margin = 0;  // of them on each side that lie around the sprite itself
    };
    struct GlyphPart : Part {
        Vector2 corner;  // its lower left, from where the glyph begins
    };

    // None for a sprite that nobody has described, which is logged once.
    const SpriteArt* FindArt(const std::shared_ptr<const Sprite>& sprite);
    // `scale` in pixels a unit. None without art, or without a size.
    const Part* Find(const std::shared_ptr<const Sprite>& sprite, Vector2 scale);
    const GlyphPart& Find(TextFont font, char32_t glyph, float size, float shift);
    const Part& White() const { return m_white; }  // around it there is nothing for a pixel

    // Rises when it begins anew.
    int Age() const { return m_age; }
    void Bind() const { m_texture.Bind(); }

private:
    struct KnownSprite {
        std::weak_ptr<const Sprite> sprite;  // another one of that name may come with other resources
        std::optional<SpriteArt> art;
        std::map<std::pair<float, float>, Part> parts;  // by scale
    };
    Part Add(const Picture& picture);
    void Clear();
    KnownSprite& Know(const std::shared_ptr<const Sprite>& sprite);

    Fonts& m_fonts;
    Texture m_texture;
    int m_gap;   // around each part, so that none shows at the edge of another
    int m_grid;  // on which they lie
    int m_x = 0, m_y = 0, m_rowHeight = 0;
    int m_age = 0;
    Part m_white;
    std::map<std::string, KnownSprite> m_sprites;  // by name
    std::unordered_map<std::uint64_t, GlyphPart> m_glyphs;
};

}  // namespace Korrin::Platform
