/*
 * Paints a sprite from its list of shapes into a picture, without the graphics card. Paint settles
 * the pixel size and margin, then hands each shape in turn to a Painter. Boxes, ellipses and
 * polygons are painted by their signed distance, negative inside, which becomes the coverage of a
 * pixel; icons take their coverage from a glyph. Both ways end in Blend, which lays colours
 * multiplied by their alpha over what is there.
 */
#include "Platform/draw/SpriteArt.h"

#include <algorithm>
#include <cmath>

#include "Platform/draw/Fonts.h"

namespace Korrin::Platform {

void SpriteShape::Describe(Description<SpriteShape>& is) {
    is.Field("form", &SpriteShape::form);
    is.Field("area", &SpriteShape::area);
    is.Field("points", &SpriteShape::points);
    is.Field("icon", &SpriteShape::icon);
    is.Field("corner", &SpriteShape::corner);
    is.Field("line", &SpriteShape::line);
    is.Field("soft", &SpriteShape::soft);
    is.Field("colors", &SpriteShape::colors);
    is.Field("alpha", &SpriteShape::alpha);
}

void SpriteArt::Describe(Description<SpriteArt>& is) {
    is.Field("border", &SpriteArt::border);
    is.Field("outset", &SpriteArt::outset);
    is.Field("shapes", &SpriteArt::shapes);
}

namespace {

// Takes p from the centre of the box. With half (10, 5) and corner 2, the point (13, 0) gives
// beyond (5, -3), so 5 + 0 - 2 = 3 outside; the centre gives 0 - 3 - 2 = -5.
float DistanceToBox(Vector2 p, Vector2 half, float corner) {
    const Vector2 beyond{std::abs(p.x) - half.x + corner, std::abs(p.y) - half.y + corner};
    return Vector2{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)}.Length() +
           std::min(std::max(beyond.x, beyond.y), 0.0f) - corner;
}

// Right at the edge, where it matters; elsewhere about right.
float DistanceToEllipse(Vector2 p, Vector2 half) {
    const Vector2 unit{p.x / half.x, p.y / half.y};
    // How fast unit.Length() grows per unit of way; dividing by it turns the excess over 1 into a
    // length. With half (10, 5), the point (12, 0) gives 1.2 * 0.2 / 0.12 = 2. At the centre it is
    // 0, hence the case of its own.
    const float slope = Vector2{unit.x / half.x, unit.y / half.y}.Length();
    return slope > 0 ? unit.Length() * (unit.Length() - 1) / slope : -std::min(half.x, half.y);
}

float DistanceToPolygon(Vector2 p, const std::vector<Vector2>& points) {
    float nearest = 1e18f;  // squared
    bool isInside = false;
    for (std::size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
        const Vector2 a = points[before], side = points[i] - a, from = p - a;
        const float length = Dot(side, side);
        // The nearest place on the side, held between its ends: for a side from (0, 0) to (10, 0)
        // and p = (13, 4), 1.3 becomes 1, and the distance is 5. Two equal points make a side of
        // no length, which counts as a point.
        const float along = length > 0 ? std::clamp(Dot(from, side) / length, 0.0f, 1.0f) : 0;
        const Vector2 away = from - side * along;
        nearest = std::min(nearest, Dot(away, away));
        // Counts the sides that a ray from p towards greater x crosses; an odd count means inside.
        // The first test also rules out level sides, so side.y is never 0 in the division.
        if ((a.y > p.y) != (points[i].y > p.y) && p.x < a.x + side.x * (p.y - a.y) / side.y) isInside = !isInside;
    }
    return isInside ? -std::sqrt(nearest) : std::sqrt(nearest);
}

float DistanceTo(const SpriteShape& shape, const Rect& area, Vector2 p) {
    const Vector2 half = area.Size() / 2, from = p - area.Center();
    switch (shape.form) {
        case SpriteForm::Ellipse:
            return DistanceToEllipse(from, half);
        case SpriteForm::Polygon:
            // Points are in units of the sprite and ignore the area. Taking the corner off the
            // distance lets the polygon grow by that much, which ExtentOf allows for.
            return DistanceToPolygon(p, shape.points) - shape.corner;
        default:
            // A corner beyond half the shorter side would spoil the distance: a box of 48 by 20
            // with corner 14 gets 10, a pill.
            return DistanceToBox(from, half, std::min({shape.corner, half.x, half.y}));
    }
}

Rect ExtentOf(const SpriteShape& shape, const Rect& area) {
    if (shape.form != SpriteForm::Polygon) return area;
    // Needs at least one point; Paint lets through no polygon with fewer than three.
    Vector2 min = shape.points.front(), max = min;
    for (const Vector2 point : shape.points) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    const Vector2 corner{shape.corner, shape.corner};
    return Rect::Between(min - corner, max + corner);
}

Color ColorAt(const SpriteShape& shape, float fromTop) {
    if (shape.colors.empty()) return {1, 1, 1, shape.alpha};
    // With three colours, 0.75 from the top gives place 1.5: halfway between the second and the
    // third. At the foot, first is already the last colour, so its neighbour is held to the same
    // index.
    const float place = std::clamp(fromTop, 0.0f, 1.0f) * static_cast<float>(shape.colors.size() - 1);
    const auto first = std::min(static_cast<std::size_t>(place), shape.colors.size() - 1);
    const Color color = Lerp(shape.colors[first], shape.colors[std::min(first + 1, shape.colors.size() - 1)],
                             place - static_cast<float>(first));
    return color.WithAlpha(color.a * shape.alpha);
}

// Paints shapes into a picture whose pixels belong to places of the sprite.
class Painter {
public:
    Painter(Picture& picture, Vector2 origin, Vector2 scale) : m_picture(picture), m_origin(origin), m_scale(scale) {}

    void Add(const SpriteShape& shape, const Rect& area) {
        // The edge fades over at least one pixel, measured in units by the mean scale, so that
        // hard shapes get smooth edges too.
        const float pixel = 2 / (m_scale.x + m_scale.y), fade = std::max(shape.soft, pixel);
        const Rect extent = ExtentOf(shape, area);
        const Vector2 edge{fade, fade};
        // Half the fade lies outside the shape, so a rim of one whole fade misses no pixel.
        ForEach((extent.Min() - edge - m_origin) * m_scale, (extent.Max() + edge - m_origin) * m_scale,
                [&](int x, int y) {
                    const Vector2 p = m_origin + Vector2{(static_cast<float>(x) + 0.5f) / m_scale.x,
                                                         (static_cast<float>(y) + 0.5f) / m_scale.y};
                    float distance = DistanceTo(shape, area, p);
                    if (shape.line > 0) distance = std::abs(distance + shape.line / 2) - shape.line / 2;
                    // Half covered right at the edge, fully from half a fade inside, not at all
                    // from half a fade outside.
                    float covered = std::clamp(0.5f - distance / fade, 0.0f, 1.0f);
                    if (shape.soft > 0) covered *= covered * (3 - 2 * covered);
                    if (covered > 0) Blend(x, y, ColorAt(shape, (area.Max().y - p.y) / area.height), covered);
                });
    }

    void AddIcon(Fonts& fonts, const SpriteShape& shape, const Rect& area) {
        const float size = std::min(area.width * m_scale.x, area.height * m_scale.y);
        // Written this way round, it also turns away a size that is not a number.
        if (!(size >= 1)) return;
        const auto glyph = fonts.Paint(TextFont::Icons, fonts.IconGlyph(shape.icon), size, 0);
        const Vector2 center = (area.Center() - m_origin) * m_scale;
        // Whole pixels, so that each pixel of the glyph falls on just one of the picture.
        const int left = static_cast<int>(std::lround(center.x - static_cast<float>(glyph.picture.Width()) / 2));
        const int bottom = static_cast<int>(std::lround(center.y - static_cast<float>(glyph.picture.Height()) / 2));
        const Vector2 corner{static_cast<float>(left), static_cast<float>(bottom)};
        const Vector2 extent{static_cast<float>(glyph.picture.Width()), static_cast<float>(glyph.picture.Height())};
        ForEach(corner, corner + extent, [&](int x, int y) {
            // Counted from the unclipped corner: if left is -2, the loop starts at x = 0 and reads
            // column 2.
            const int column = x - left, row = y - bottom;
            const float fromTop = 1 - static_cast<float>(row) / static_cast<float>(glyph.picture.Height());
            Blend(x, y, ColorAt(shape, fromTop), static_cast<float>(*glyph.picture.Pixel(column, row)) / 255);
        });
    }

private:
    // The pixels between two corners, as far as there are any.
    template <class Work>
    void ForEach(Vector2 min, Vector2 max, Work work) {
        // Held within the picture before the cast, as a float too large for an int has no defined
        // result.
        const auto within = [](float place, int size) {
            return static_cast<int>(std::clamp(place, 0.0f, static_cast<float>(size)));
        };
        const int right = within(std::ceil(max.x), m_picture.Width()),
                  top = within(std::ceil(max.y), m_picture.Height());
        for (int y = within(min.y, m_picture.Height()); y < top; ++y)
            for (int x = within(min.x, m_picture.Width()); x < right; ++x) work(x, y);
    }

    // The old pixel keeps 1 - alpha of itself, in all four channels alike. Half-clear white over
    // opaque black gives 128 for the colours and 255 for alpha.
    void Blend(int x, int y, const Color& color, float covered) {
        const float alpha = color.a * covered;
        std::uint8_t* const pixel = m_picture.Pixel(x, y);
        const float parts[] = {color.r * alpha, color.g * alpha, color.b * alpha, alpha};
        for (int i = 0; i < 4; ++i)
            pixel[i] = static_cast<std::uint8_t>(
                std::clamp(parts[i] * 255 + static_cast<float>(pixel[i]) * (1 - alpha) + 0.5f, 0.0f, 255.0f));
    }

    Picture& m_picture;
    Vector2 m_origin, m_scale;
};

}  // namespace

SpriteArt::Painted SpriteArt::Paint(Fonts& fonts, Vector2 size, Vector2 scale) const {
    // Outset 4 at scale 2 gives 9 pixels: 8 for the outset and one for the fading edge.
    const int margin = 1 + static_cast<int>(std::ceil(outset * std::max(scale.x, scale.y)));
    const Vector2 pixels{std::max(1.0f, std::round(size.x * scale.x)), std::max(1.0f, std::round(size.y * scale.y))};
    Picture picture(static_cast<int>(pixels.x) + 2 * margin, static_cast<int>(pixels.y) + 2 * margin);
    // The scale that fits the rounded size: 10 units at 1.25 make 12.5 pixels, rounded to 13, so
    // shapes are painted at 1.3 and end on a whole pixel. The size must not be 0.
    const Vector2 exact{pixels.x / size.x, pixels.y / size.y}, edge = Vector2{1, 1} * static_cast<float>(margin);
    Painter painter(picture, {-edge.x / exact.x, -edge.y / exact.y}, exact);
    for (const SpriteShape& shape : shapes) {
        const Rect area = shape.area.width > 0 ? shape.area : Rect{0, 0, size.x, size.y};
        if (shape.form == SpriteForm::Icon)
            painter.AddIcon(fonts, shape, area);
        else if (shape.form != SpriteForm::Polygon || shape.points.size() > 2)
            painter.Add(shape, area);
    }
    return {std::move(picture), margin};
}

}  // namespace Korrin::Platform
