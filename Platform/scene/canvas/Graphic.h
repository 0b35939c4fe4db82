// What a UI object shows on its rectangle, and by which it is touched: the base of Image and Label.
//
// The drawing is told nothing. It walks Canvas::Items(), which are in order, and reads the graphics behind them anew
// whenever Stage::PictureRevision() has changed.
#pragma once
#include "Platform/scene/Component.h"
#include "Platform/scene/canvas/Tinted.h"

namespace Korrin::Platform {

class Graphic : public Component, public Tinted {
public:
    static void Describe(Description<Graphic>& is);

    Color Tint() const override { return m_color; }
    void SetTint(const Color& color) override;

    // Whether a finger on it is caught by it, or reaches what lies behind.
    bool TakesTouches() const { return m_takesTouches; }
    void SetTakesTouches(bool takes) { m_takesTouches = takes; }
    // In pixels. For shapes that are not the whole rectangle, or more than that.
    virtual bool IsTouchedAt(Vector2 screen) const;

    // The size that it needs, for layout groups. `width` is what there is to fill; 0 = not known yet. Below 0 where any
    // size will do: pictures are painted for the size at which they are shown.
    virtual Vector2 PreferredSize([[maybe_unused]] float width) const { return {-1, -1}; }

    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
    void OnCanvas(CanvasWalk& walk) override;

protected:
    void Changed();  // call it after each change of what is drawn

private:
    Color m_color;
    bool m_takesTouches = true;
};

}  // namespace Korrin::Platform
