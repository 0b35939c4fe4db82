#include "Platform/draw/CanvasPainter.h"

#include <algorithm>
#include <cmath>

#include "Platform/scene/Object.h"
#include "Platform/scene/Renderer.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/canvas/UiRect.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

namespace {

using Corner = QuadPainter::Corner;
using Polygon = std::vector<Corner>;

Vector2 Rounded(Vector2 v) { return {std::round(v.x), std::round(v.y)}; }

// What of the polygon lies on the side of the line to which `inwards` points.
Polygon CutAlong(const Polygon& polygon, Vector2 point, Vector2 inwards) {
    Polygon left;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Corner &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const float depthA = Dot(a.place - point, inwards), depthB = Dot(b.place - point, inwards);
        if (depthA >= 0) left.push_back(a);
        if ((depthA >= 0) != (depthB >= 0)) {
            const float t = depthA / (depthA - depthB);
            left.push_back({Lerp(a.place, b.place, t), Lerp(a.uv, b.uv, t)});
        }
    }
    return left;
}

// The parts of the polygon that a clock's hand has passed, which starts at the top. In pieces of at most a quarter, for
// only those are sure to be convex.
std::vector<Polygon> CutByHand(const Polygon& polygon, Vector2 center, float amount) {
    std::vector<Polygon> pieces;
    const auto hand = [](float turn) {
        const float angle = turn * 2 * std::numbers::pi_v<float>;
        return Vector2{std::sin(angle), std::cos(angle)};
    };
    for (float from = 0; from < amount; from += 0.25f) {
        const Vector2 first = hand(from), last = hand(std::min(from + 0.25f, amount)), back{-last.y, last.x};
        const Polygon passed = CutAlong(polygon, center, {first.y, -first.x});
        if (from + 0.25f < amount) {
            pieces.push_back(CutAlong(passed, center, back));
            continue;
        }
        // Along the hand itself the piece fades within a pixel.
        const Vector2 half = back * 0.5f;
        pieces.push_back(CutAlong(passed, center + half, back));
        Polygon& edge = pieces.emplace_back(CutAlong(CutAlong(passed, center - half, back), center + half, -back));
        for (Corner& corner : edge) corner.cover = std::clamp(0.5f + Dot(corner.place - center, back), 0.0f, 1.0f);
    }
    return pieces;
}

}  // namespace

CanvasPainter::Frame CanvasPainter::FrameOf(const UiRect& rect) {
    const Matrix4& place = rect.Owner().LocalToWorld();
    const Vector2 right{place.m[0][0], place.m[0][1]}, up{place.m[1][0], place.m[1][1]};
    const Vector2 scale{right.Length(), up.Length()};
    Frame frame{place.TransformPoint(Vector3(rect.Own().Min())).XY(),
                right / scale.x,
                up / scale.y,
                rect.Own().Size() * scale,
                scale,
                rect.Own().Size(),
                false};
    frame.isUpright = right.y == 0 && up.x == 0 && right.x > 0 && up.y > 0;
    if (frame.isUpright) {  // its edges lie between pixels, and are sharp
        const Vector2 end = Rounded(frame.origin + frame.size);
        frame.origin = Rounded(frame.origin);
        frame.size = end - frame.origin;
    }
    return frame;
}

// As large as fits, with these proportions.
CanvasPainter::Frame CanvasPainter::Frame::Fitted(Vector2 proportions) const {
    if (!(proportions.x > 0 && proportions.y > 0)) return *this;
    Frame fitted = *this;
    fitted.size = proportions * std::min(size.x / proportions.x, size.y / proportions.y);
    fitted.origin = At(Rounded((size - fitted.size) / 2));
    return fitted;
}

template <class Fill>
void CanvasPainter::Arrange(Fill fill) {
    // When the sheet begins anew on the way, what was added before is void. Once more, and all is there.
    for (int attempt = 0, age = -1; attempt < 2 && age != m_sheet.Age(); ++attempt) {
        age = m_sheet.Age();
        m_quads.Clear();
        fill();
    }
}

void CanvasPainter::Arrange(const Stage& stage) {
    std::vector<Canvas*> canvases;
    for (Canvas* canvas : stage.Running<Canvas>())
        if (canvas->IsAlive() && canvas->IsTop()) canvases.push_back(canvas);
    std::ranges::stable_sort(canvases, {}, &Canvas::Layer);
    Arrange([&] {
        for (Canvas* canvas : canvases)
            for (const CanvasItem& item : canvas->Items()) Add(item);
    });
}

void CanvasPainter::Add(const CanvasItem& item) {
    const UiRect* const rect = item.graphic->Owner().Rect();
    if (!rect) return;
    const Frame frame = FrameOf(*rect);
    if (!std::isfinite(frame.origin.x + frame.origin.y + frame.right.x + frame.up.y)) return;  // scaled to nothing
    m_quads.SetClip(item.clip);
    const ComponentType& type = item.graphic->Type();
    if (const auto* image = type.Cast<Image>(*item.graphic)) {
        AddImage(*image, frame, item.alpha);
    } else if (const auto* label = type.Cast<Label>(*item.graphic)) {
        const Color color = label->Tint();
        AddText(label->Text(), label->Style(), frame, color.WithAlpha(color.a * item.alpha));
    }
}

// ---- images ----

void CanvasPainter::AddImage(const Image& image, Frame frame, float alpha) {
    const Color tint = image.Tint(), color = tint.WithAlpha(tint.a * alpha);
    const auto& sprite = image.Shown();
    if (!sprite) {
        const auto& white = m_sheet.White();
        const auto cut = [&](float size) {  // so that its edges fade within a pixel when it is turned
            const float edge = frame.isUpright ? 0 : 1, inner = std::min(1.0f, size / 2);
            return Cuts{{-edge, inner, size - inner, size + edge},
                        {-edge, 1, white.pixels.x - 1, white.pixels.x + edge}};
        };
        return AddPieces(&image, frame, white, cut(frame.size.x), cut(frame.size.y), color);
    }
    const SpriteArt* const art = m_sheet.FindArt(sprite);
    if (!art) return;
    if (image.KeepsAspect()) frame = frame.Fitted(sprite->size);
    // One with a border is painted at the scale of its canvas, and only its middle is stretched.
    const bool hasBorder = art->border > 0;
    const Vector2 scale =
        hasBorder ? frame.scale : Vector2{frame.size.x / sprite->size.x, frame.size.y / sprite->size.y};
    const SpriteSheet::Part* const part = m_sheet.Find(sprite, scale);
    if (!part) return;

    // Where a picture is cut, a bar gets shorter and keeps its ends.
    const bool isBar = hasBorder && (image.Fill() == ImageFill::Horizontal || image.Fill() == ImageFill::Vertical);
    if (isBar) {
        float& length = image.Fill() == ImageFill::Horizontal ? frame.size.x : frame.size.y;
        length = std::round(length * std::clamp(image.FillAmount(), 0.0f, 1.0f));
        if (length <= 0) return;
    }
    const Vector2 border = hasBorder ? scale * art->border : frame.size / 2;
    // Where there is no room for its corners, they shrink: a pill stays round at its ends.
    const float fit = std::min({1.0f, frame.size.x / (2 * border.x), frame.size.y / (2 * border.y)});
    const auto cut = [&](float size, float pixels, float corner) {
        const float inner = part->margin + std::min(corner, (pixels - 2 * part->margin) / 2);
        return Cuts{{-part->margin, corner * fit, size - corner * fit, size + part->margin},
                    {0, inner, pixels - inner, pixels}};
    };
    AddPieces(isBar ? nullptr : &image, frame, *part, cut(frame.size.x, part->pixels.x, border.x),
              cut(frame.size.y, part->pixels.y, border.y), color);
}

void CanvasPainter::AddPieces(const Image* filled, const Frame& frame, const SpriteSheet::Part& part, const Cuts& x,
                              const Cuts& y, const Color& color) {
    const Vector2 pixel{part.uv.width / part.pixels.x, part.uv.height / part.pixels.y};
    for (std::size_t row = 0; row < 3; ++row)
        for (std::size_t column = 0; column < 3; ++column)
            AddPiece(filled, frame,
                     Rect::Between({x.place[column], y.place[row]}, {x.place[column + 1], y.place[row + 1]}),
                     Rect::Between(part.uv.Min() + Vector2{x.pixel[column], y.pixel[row]} * pixel,
                                   part.uv.Min() + Vector2{x.pixel[column + 1], y.pixel[row + 1]} * pixel),
                     color);
}

void CanvasPainter::AddPiece(const Image* filled, const Frame& frame, const Rect& place, const Rect& uv,
                             const Color& color) {
    if (place.width <= 0 || place.height <= 0) return;
    const Vector2 min = place.Min(), max = place.Max();
    Polygon piece{
        {min, uv.Min()}, {{min.x, max.y}, {uv.x, uv.Max().y}}, {max, uv.Max()}, {{max.x, min.y}, {uv.Max().x, uv.y}}};
    const auto add = [&](Polygon& polygon) {
        for (Corner& corner : polygon) corner.place = frame.At(corner.place);
        m_quads.Add(polygon, color);
    };
    const float amount = filled ? filled->FillAmount() : 1;
    if (amount < 1) {
        if (filled->Fill() == ImageFill::Horizontal) piece = CutAlong(piece, {frame.size.x * amount, 0}, {-1, 0});
        if (filled->Fill() == ImageFill::Vertical) piece = CutAlong(piece, {0, frame.size.y * amount}, {0, -1});
        if (filled->Fill() == ImageFill::Radial) {
            for (Polygon& part : CutByHand(piece, frame.size / 2, amount)) add(part);
            return;
        }
    }
    add(piece);
}

// ---- texts ----

void CanvasPainter::AddText(std::string_view text, const TextStyle& style, const Frame& frame, const Color& color) {
    const TextLayout& layout = m_texts.Arrange(text, style, frame.units);
    const float size = layout.size * frame.scale.y, lineHeight = size * Fonts::LineHeight;
    const float left = frame.size.y - lineHeight * static_cast<float>(layout.lines.size());  // room above and below
    const float above = style.height == TextHeight::Top ? 0 : style.height == TextHeight::Middle ? left / 2 : left;

    float top = frame.size.y - above;
    for (const TextLine& line : layout.lines) {
        const float gap = frame.size.x - line.width * frame.scale.x;
        const float start = style.alignment == TextAlignment::Left     ? 0
                            : style.alignment == TextAlignment::Center ? gap / 2
                                                                       : gap;
        // What is between the letters' height and that of the line lies half above, half below.
        const float base = std::round(top - lineHeight / 2 - size * 0.364f);
        for (const PlacedGlyph& placed : line.glyphs) {
            const float x = start + placed.x * frame.scale.x;
            const float whole = frame.isUpright ? std::floor(x) : x;
            const auto& part = m_sheet.Find(style.font, placed.glyph, size, x - whole);
            if (part.pixels.x <= 0) continue;
            const Vector2 min = Vector2{whole, base} + part.corner, max = min + part.pixels;
            const Corner corners[] = {{frame.At(min), part.uv.Min()},
                                      {frame.At({min.x, max.y}), {part.uv.x, part.uv.Max().y}},
                                      {frame.At(max), part.uv.Max()},
                                      {frame.At({max.x, min.y}), {part.uv.Max().x, part.uv.y}}};
            m_quads.Add(corners, color);
        }
        top -= lineHeight;
    }
}

void CanvasPainter::DrawOverlay(std::span<const OverlayLabel> labels, Vector2 screen) {
    Arrange([&] {
        m_quads.SetClip({0, 0, screen.x, screen.y});
        for (const OverlayLabel& label : labels) {
            const TextStyle style{.font = TextFont::Medium, .size = label.fontSize, .height = TextHeight::Top};
            Frame frame{label.rect.Min(), {1, 0}, {0, 1}, label.rect.Size(), {1, 1}, label.rect.Size(), true};
            frame.origin += {1, -1};  // a shadow, so that it can be read on anything
            AddText(label.text, style, frame, {0, 0, 0, 0.8f * label.color.a});
            frame.origin -= {1, -1};
            AddText(label.text, style, frame, label.color);
        }
    });
    Draw(screen);
}

}  // namespace Korrin::Platform
