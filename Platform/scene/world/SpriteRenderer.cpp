/*
 * Places a sprite around its object by size and pivot, and works out the bounds it fills in the
 * world. The setters report a change only when the value differs.
 */
#include "Platform/scene/world/SpriteRenderer.h"

#include "Platform/scene/Object.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

void SpriteRenderer::Describe(Description<SpriteRenderer>& is) {
    is.Inherits<WorldGraphic>();
    is.Field("sprite", &SpriteRenderer::m_sprite);
    is.Field("pivot", &SpriteRenderer::m_pivot);
    is.Field("mirrored", &SpriteRenderer::m_mirrored);
    is.Field("sortingOrder", &SpriteRenderer::m_sortingOrder);
}

void SpriteRenderer::SetMirrored(bool mirrored) {
    if (m_mirrored == mirrored) return;
    m_mirrored = mirrored;
    Changed();
}

void SpriteRenderer::SetSortingOrder(int order) {
    if (m_sortingOrder == order) return;
    m_sortingOrder = order;
    Changed();
}

Rect SpriteRenderer::Area() const {
    if (!m_sprite) return {};
    const Vector2 size = m_sprite->size * UnitLength;
    // A sprite of 100 by 200 with pivot (0.5, 0) gives x -0.5, y 0, width 1 and height 2.
    // Mirroring has no part in this.
    return {-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
}

Bounds SpriteRenderer::WorldBounds() const {
    if (!m_sprite) return {};
    const Rect area = Area();
    return Bounds{Vector3(area.Min()), Vector3(area.Max())}.Placed(Owner().LocalToWorld());
}

}  // namespace Korrin::Platform
