#include "Platform/scene/Collider.h"

#include <algorithm>

#include "Platform/scene/Bounds.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Platform {

void Collider::Describe(Description<Collider>& is) {
    is.Field("center", &Collider::m_center);
    is.Field("size", &Collider::m_size);
}

std::optional<float> Collider::DistanceAlong(const Ray& ray) const {
    // In the object's own space the box is upright. Distances along the ray stay what they are, for its direction is
    // scaled with it.
    const Matrix4 toLocal = Owner().LocalToWorld().Inverse();
    const Vector3 from = toLocal.TransformPoint(ray.origin) - m_center;
    const Vector3 along = toLocal.TransformDirection(ray.direction);
    float enter = 0, leave = Bounds::Infinity;
    for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        const float half = std::abs(m_size.*axis) / 2, start = from.*axis, step = along.*axis;
        if (step == 0) {
            if (!(std::abs(start) <= half)) return std::nullopt;
            continue;
        }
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
        if (!distance || *distance >= nearest) continue;
        nearest = *distance;
        first = collider;
    }
    return first;
}

}  // namespace Korrin::Platform
