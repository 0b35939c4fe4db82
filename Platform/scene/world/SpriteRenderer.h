// A sprite that stands in the world, on the plane of its object's x and y.
#pragma once
#include <memory>

#include "Platform/scene/world/WorldGraphic.h"

namespace Korrin::Platform {

struct Sprite;

class SpriteRenderer : public WorldGraphic {
public:
    using Listed = SpriteRenderer;
    static constexpr float UnitLength = 0.01f;  // of a unit of the sprite's size, in the object's own units
    static void Describe(Description<SpriteRenderer>& is);

    const std::shared_ptr<const Platform::Sprite>& Sprite() const { return m_sprite; }
    bool IsMirrored() const { return m_mirrored; }  // left for right
    void SetMirrored(bool mirrored);
    // Higher ones are drawn over lower ones; among equals the nearer over the further.
    int SortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order);

    // In the object's own units, relative to it.
    Rect Area() const;
    Bounds WorldBounds() const override;

private:
    std::shared_ptr<const Platform::Sprite> m_sprite;
    Vector2 m_pivot{0.5f, 0.5f};  // the part of the sprite that lies on the object's place
    bool m_mirrored = false;
    int m_sortingOrder = 0;
};

}  // namespace Korrin::Platform
