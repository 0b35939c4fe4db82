/*
 * Finds where a ray meets boxes that may be turned, scaled or flat. DistanceAlong turns the ray
 * into the box's own directions and narrows the stretch that lies between each pair of faces;
 * FirstAlong asks this of the running colliders and keeps the nearest.
 */
#include "Platform/scene/world/Collider.h"

#include <algorithm>

#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/values/Bounds.h"

namespace Korrin::Platform {

void Collider::Describe(Description<Collider>& is) {
    is.Field("center", &Collider::m_center);
    is.Field("size", &Collider::m_size);
}

std::optional<float> Collider::DistanceAlong(const Ray& ray) const {
    // In the object's own directions the box is upright. Its scale is taken apart: one that is 0 leaves a flat box.
    const Rotation back = Owner().WorldRotation().Inverse();
    const Vector3 scale = Owner().WorldScale(), size = m_size * scale;
    // The ray is turned but not scaled, so distances along it stay in world units.
    const Vector3 from = back * (ray.origin - Owner().Position()) - m_center * scale, along = back * ray.direction;
    // Starting at 0 leaves out what lies behind the origin; a ray that begins inside the box is
    // met at 0.
    float enter = 0, leave = Bounds::Infinity;
    for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        const float half = std::abs(size.*axis) / 2, start = from.*axis, step = along.*axis;
        if (!std::isfinite(start + half)) return std::nullopt;
        // Parallel to this pair of faces: the ray is between them all along or never, and dividing
        // by 0 is avoided.
        if (step == 0) {
            if (std::abs(start) > half) return std::nullopt;
            continue;
        }
        // A negative step meets the upper face first, hence the sorting. With half 2, start -10
        // and step 1 the faces lie at 8 and 12. The list form returns values; the form with two
        // arguments would return references to temporaries.
        const auto [near, far] = std::minmax({(-half - start) / step, (half - start) / step});
        enter = std::max(enter, near);
        leave = std::min(leave, far);
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

Collider* Collider::FirstAlong(const Ray& ray) {
    Collider* first = nullptr;
    float nearest = Bounds::Infinity;
    for (Collider* collider : Stage::Current().Running<Collider>()) {
        const auto distance = collider->IsAlive() ? collider->DistanceAlong(ray) : std::nullopt;
        // On a tie the collider found earlier stays.
        if (!distance || *distance >= nearest) continue;
        nearest = *distance;
        first = collider;
    }
    return first;
}

}  // namespace Korrin::Platform
