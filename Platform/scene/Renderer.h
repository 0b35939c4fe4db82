// What the scene asks of the drawing, and what it promises: Platform/draw implements it. The scene runs without one
// (tests of rules and layout do): then texts have rough sizes and nothing is drawn.
//
// The renderer may read everything of the stage within Draw, and changes nothing there. It finds its things by type:
//
//     for (Canvas* canvas : stage.Running<Canvas>()) ...
//
// and may keep what it made of them while Stage::PictureRevision() stays the same: then no object moved, came, went or
// changed its look, and the last picture is still right, but for materials that move by themselves.
#pragma once
#include <span>
#include <string>
#include <string_view>

#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/values/Rect.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Stage;

// A text that a component shows for one frame, over everything: counters and other helps for developers.
struct OverlayLabel {
    std::string text;
    float fontSize = 22;  // in pixels
    Color color;
    Rect rect;  // in pixels, from the lower left; the text begins in its upper left corner
};

class Renderer {
public:
    virtual ~Renderer() = default;

    // The size of the text's lines in canvas units, without any rectangle. `width` is where it wraps when the style
    // says so; 0 = nowhere. Called during layout: quick for what was asked before.
    virtual Vector2 MeasureText(std::string_view text, const TextStyle& style, float width) = 0;

    // In pixels.
    virtual Vector2 ScreenSize() const = 0;

    // Once a frame, after layout and before the overlay steps.
    virtual void Draw(Stage& stage) = 0;
    // Once a frame, after Draw, with what the overlay steps asked for.
    virtual void DrawOverlay(std::span<const OverlayLabel> labels) = 0;
    // Once a frame, at its very end: shows what was drawn. A picture of the screen is taken before.
    virtual void Present() = 0;
};

}  // namespace Korrin::Platform
