// The plane over the screen on which UI objects lie. A canvas at the top of its tree covers the whole screen; its units
// are pixels divided by its scale factor. A canvas below another only marks its part.
//
// For the drawing: draw the top canvases by rising Layer(), each one's Items() in order, later ones over earlier ones.
#pragma once
#include <span>
#include <vector>

#include "Base/Enum.h"
#include "Platform/scene/Component.h"
#include "Platform/scene/Rect.h"

namespace Korrin::Platform {

class Graphic;

// One graphic as it appears: in pixels, from the lower left of the screen.
struct CanvasItem {
    const Graphic* graphic;
    Rect clip;    // nothing is drawn beyond: the screen, or the masks around it
    float alpha;  // of the groups around it, multiplied
};

class Canvas : public Component {
public:
    using Listed = Canvas;
    static void Describe(Description<Canvas>& is);

    int Layer() const { return m_layer; }
    float ScaleFactor() const;  // pixels a unit
    bool IsTop() const;

    // What is visible, from back to front. The same list as in the last frame when nothing below the canvas came, went
    // or moved between groups; graphics may have changed what they show, and places may have moved.
    std::span<const CanvasItem> Items() const;

private:
    int m_layer = 0;
};

}  // namespace Korrin::Platform
