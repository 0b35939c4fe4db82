// A box that can be met by a ray, for fingers that touch the world. On the flat base it has no depth.
#pragma once
#include <optional>

#include "Platform/scene/Component.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Collider : public Component {
public:
    using Listed = Collider;
    static void Describe(Description<Collider>& is);

    // How far along the ray it is met; none when it is not.
    std::optional<float> DistanceAlong(const Ray& ray) const;

    // The nearest one in the world, however far; none when the ray meets none.
    static Collider* FirstAlong(const Ray& ray);

private:
    Vector3 m_center;  // both in the object's own units
    Vector3 m_size{1, 1, 1};
};

}  // namespace Korrin::Platform
