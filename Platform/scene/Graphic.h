// What a UI object shows on its rectangle, and by which it is touched: the base of Image and Label.
//
// The drawing is told nothing. It walks Canvas::Items(), which are in order, and reads the graphics behind them;
// whatever it keeps for one is good as long as Revision() stays the same.
#pragma once
#include <cstdint>

#include "Platform/scene/Color.h"
#include "Platform/scene/Component.h"

namespace Korrin::Platform {

class Graphic : public Component {
public:
    static void Describe(Description<Graphic>& is);

    const Color& Tint() const { return m_color; }
    void SetColor(const Color& color);

    // Whether a finger on it is caught by it, or reaches what lies behind.
    bool TakesTouches() const { return m_takesTouches; }
    void SetTakesTouches(bool takes) { m_takesTouches = takes; }
    // For shapes that are not the whole rectangle.
    virtual bool IsTouchedAt(Vector2 screen) const;
    // The size at which it looks right by itself: what layout groups give it. `width` is what is there to fill, or 0.
    virtual Vector2 PreferredSize(float width) const = 0;

    // Rises with each change of what is drawn. Place and size are the rectangle's business.
    std::uint32_t Revision() const { return m_revision; }

    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }

protected:
    void Changed();  // call it after each change of what is drawn

private:
    Color m_color;
    bool m_takesTouches = true;
    std::uint32_t m_revision = 0;
};

}  // namespace Korrin::Platform
