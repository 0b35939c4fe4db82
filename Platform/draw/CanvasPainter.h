// Draws the canvases: images, and texts.
#pragma once
#include <span>

#include "Platform/draw/QuadPainter.h"
#include "Platform/draw/SpriteSheet.h"
#include "Platform/draw/TextCache.h"

namespace Korrin::Platform {

class Graphic;
class Image;
class Stage;
class UiRect;
struct CanvasItem;
struct OverlayLabel;

class CanvasPainter {
public:
    CanvasPainter(Fonts& fonts, TextCache& texts) : m_texts(texts), m_sheet(fonts, Texture::Use::Exact) {}

    void Arrange(const Stage& stage);  // works out what Draw will draw
    void Draw(Vector2 screen) { m_quads.Draw(screen, m_sheet); }
    void DrawOverlay(std::span<const OverlayLabel> labels, Vector2 screen);

private:
    // A rectangle on the screen that may be turned: where its lower left corner lies, which way its sides go, and how
    // long they are in pixels.
    struct Frame {
        Vector2 origin, right, up;
        Vector2 size;
        Vector2 scale;  // pixels a unit
        Vector2 units;  // its size as the canvas has it, which is not rounded
        bool isUpright;

        Frame Fitted(Vector2 proportions) const;
        Vector2 At(Vector2 p) const { return origin + right * p.x + up * p.y; }
    };
    static Frame FrameOf(const UiRect& rect);

    template <class Fill>
    void Arrange(Fill fill);
    void Add(const CanvasItem& item);
    void AddImage(const Image& image, Frame frame, float alpha);
    // Where a picture is cut in three along one axis, in pixels of the frame and of the part.
    struct Cuts {
        std::array<float, 4> place, pixel;
    };
    // The pieces are cut by the fill of that image; without one they are whole.
    void AddPieces(const Image* filled, const Frame& frame, const SpriteSheet::Part& part, const Cuts& x, const Cuts& y,
                   const Color& color);
    void AddPiece(const Image* filled, const Frame& frame, const Rect& place, const Rect& uv, const Color& color);
    void AddText(std::string_view text, const TextStyle& style, const Frame& frame, const Color& color);

    TextCache& m_texts;
    SpriteSheet m_sheet;
    QuadPainter m_quads;
};

}  // namespace Korrin::Platform
