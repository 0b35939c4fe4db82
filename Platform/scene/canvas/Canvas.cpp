/*
 * Fits a top canvas to the screen, and flattens the objects below a canvas into a list from back
 * to front. On the walk, components change the clip, alpha and deafness that hold, and graphics
 * add themselves. The list is kept until the stage's picture revision changes, so whatever alters
 * the picture has to raise it.
 */
#include "Platform/scene/canvas/Canvas.h"

#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Graphic.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

void Canvas::Describe(Description<Canvas>& is) { is.Field("layer", &Canvas::m_layer); }

bool Canvas::IsTop() const { return !Owner().Parent() || !Owner().Parent()->FindAbove<Canvas>(); }

float Canvas::ScaleFactor() const {
    return IsTop() ? m_scaleFactor : Owner().Parent()->FindAbove<Canvas>()->ScaleFactor();
}

void Canvas::SetScaleFactor(float factor) {
    // Written as !(factor > 0) to turn away NaN along with 0 and below, since CoverScreen divides
    // by the factor.
    if (factor == m_scaleFactor || !(factor > 0)) return;
    m_scaleFactor = factor;
    CoverScreen();
}

void Canvas::CoverScreen() {
    if (!IsTop()) return;
    if (!Owner().Rect()) Owner().Add<UiRect>();
    const Vector2 screen = Stage::Current().ScreenSize();
    UiRect& rect = *Owner().Rect();
    rect.SetAnchorMin({0, 0});
    rect.SetAnchorMax({0, 0});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetAnchoredPosition(screen / 2);
    // On a screen of 1000 by 500 with factor 2 this gives 500 by 250 units, which the scale below
    // brings back to full pixels.
    rect.SetSizeDelta(screen / m_scaleFactor);
    Owner().SetLocalScale({m_scaleFactor, m_scaleFactor, m_scaleFactor});
}

std::span<const CanvasItem> Canvas::Items() {
    const Stage& stage = Stage::Current();
    if (m_itemsRevision != stage.PictureRevision()) {
        const Vector2 screen = stage.ScreenSize();
        m_items.clear();
        CanvasWalk(m_items, {0, 0, screen.x, screen.y}).Visit(Owner());
        m_itemsRevision = stage.PictureRevision();
    }
    return m_items;
}

void CanvasWalk::Visit(Object& object) {
    const Rect clip = m_clip;
    const float alpha = m_alpha;
    const bool isDeaf = m_isDeaf;
    const std::size_t own = m_items.size();
    for (const auto& component : object.Components())
        if (component->IsRunning() && component->IsAlive()) component->OnCanvas(*this);
    // A mask or group concerns the graphics of its own object too, whichever stands first.
    for (std::size_t i = own; i < m_items.size(); ++i) m_items[i] = {m_items[i].graphic, m_clip, m_alpha, m_isDeaf};
    // Only the children are skipped when nothing of them could be seen; the object's own graphics
    // stay listed.
    if (m_alpha > 0 && m_clip.width > 0 && m_clip.height > 0)
        for (const auto& child : object.Children())
            if (child->IsActive()) Visit(*child);
    // The next sibling must start from what held for the parent, not from this object's mask or
    // group.
    m_clip = clip;
    m_alpha = alpha;
    m_isDeaf = isDeaf;
}

}  // namespace Korrin::Platform
