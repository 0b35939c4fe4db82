// The plane over the screen on which UI objects lie. A canvas at the top of its tree covers the whole screen; its units
// are pixels divided by its scale factor. A canvas below another only marks its part.
//
// For the drawing: draw the top canvases by rising Layer(), each one's Items() in order, later ones over earlier ones.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "Platform/scene/Component.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Platform {

class Graphic;

// One graphic as it appears: in pixels, from the lower left of the screen.
struct CanvasItem {
    Graphic* graphic;
    Rect clip;    // nothing is drawn or touched beyond: the screen, or the masks around it
    float alpha;  // of the groups around it, multiplied
    bool isDeaf;  // a group around it takes no touches
};

class Canvas : public Component {
public:
    using Listed = Canvas;
    static constexpr int Order = -10000;  // rectangles are right before anyone asks
    static void Describe(Description<Canvas>& is);

    int Layer() const { return m_layer; }
    bool IsTop() const;
    float ScaleFactor() const;          // pixels a unit
    void SetScaleFactor(float factor);  // of a top canvas. A CanvasScaler beside it does this

    // All that is visible, from back to front.
    std::span<const CanvasItem> Items();

    void OnWake() override { CoverScreen(); }
    void OnFrame() override { CoverScreen(); }

private:
    void CoverScreen();

    int m_layer = 0;
    float m_scaleFactor = 1;
    std::vector<CanvasItem> m_items;
    std::uint64_t m_itemsRevision = 0;
};

// Goes through the objects of a canvas. Components add to it, and change what holds for their object and all below.
class CanvasWalk {
public:
    CanvasWalk(std::vector<CanvasItem>& items, const Rect& screen) : m_items(items), m_clip(screen) {}

    void Add(Graphic& graphic) { m_items.push_back({&graphic, m_clip, m_alpha, m_isDeaf}); }
    void Clip(const Rect& area) { m_clip = m_clip.Intersection(area); }
    void Fade(float alpha) { m_alpha *= alpha; }
    void Deafen() { m_isDeaf = true; }
    void Visit(Object& object);

private:
    std::vector<CanvasItem>& m_items;
    Rect m_clip;
    float m_alpha = 1;
    bool m_isDeaf = false;
};

}  // namespace Korrin::Platform
