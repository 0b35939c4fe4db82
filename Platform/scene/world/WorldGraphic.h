// What is seen of an object in the world: the base of MeshRenderer and SpriteRenderer. Its colour multiplies what its
// mesh or sprite brings.
#pragma once
#include "Platform/scene/Component.h"
#include "Platform/scene/canvas/Tinted.h"
#include "Platform/scene/values/Bounds.h"

namespace Korrin::Platform {

class WorldGraphic : public Component, public Tinted {
public:
    static void Describe(Description<WorldGraphic>& is);

    Color Tint() const override { return m_color; }
    void SetTint(const Color& color) override;

    virtual Bounds WorldBounds() const = 0;  // empty while nothing is shown

    float ShownSince() const { return m_shownSince; }  // FrameTime::Now at that moment

    void OnEnable() override;
    void OnDisable() override { Changed(); }

protected:
    void Changed();  // call it after each change of what is drawn

private:
    Color m_color;
    float m_shownSince = 0;
};

}  // namespace Korrin::Platform
