#include "Client/map/armies/RouteLine.h"

#include <cmath>

#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

Platform::Material* LayRouteLine(Object& line, const Vector3& origin, const Vector3& target) {
    const Vector3 way = target - origin;
    const float width = line.LocalScale().z;
    line.SetPosition((origin + target) / 2);
    line.SetWorldRotation(Platform::Rotation::FromEuler({0, 180 - Platform::ToDegrees(std::atan2(way.z, way.x)), 0}));
    line.SetLocalScale({way.Length(), line.LocalScale().y, width});
    auto* const renderer = line.FindBelow<Platform::MeshRenderer>(Platform::Among::All);
    Platform::Material* const material = renderer ? renderer->OwnMaterial() : nullptr;
    if (!material) return nullptr;
    material->SetFloat("_ScaleX", way.Length());
    material->SetFloat("_ScaleZ", width);
    return material;
}

}  // namespace Korrin::Client
