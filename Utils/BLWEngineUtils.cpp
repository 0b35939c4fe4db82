/*
 * Helpers that ask scene objects where they appear on the screen, how much room they take, what
 * lies below them and which of their fields are empty. They keep no state between calls: each
 * works on the tree or the camera as it is at that moment. Object pointers in the results own
 * nothing and are good only while the tree keeps those objects.
 */
#include "Utils/BLWEngineUtils.h"

#include <algorithm>

#include "Base/Log.h"
#include "Platform/scene/values/Random.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/WorldGraphic.h"

namespace Brellow::Utils::BLWEngineUtils {

using Korrin::Platform::Bounds;
using Korrin::Platform::Camera;

std::string GetFullPath(const Object* object) { return object ? object->Path() : ""; }

std::vector<Object*> GetChildren(const Object& node) {
    std::vector<Object*> children;
    for (const auto& child : node.Children()) children.push_back(child.get());
    return children;
}

void DestroyAllChildren(Object& node) { node.DestroyChildren(); }

std::optional<Vector3> GetViewportPos(const Camera& camera, Vector3 position, const Vector3& centre) {
    Vector3 viewport = camera.WorldToViewport(position);
    if (Rect{0, 0, 1, 1}.Contains(viewport.XY())) return viewport;
    // A point in front of the camera skips the loop and comes back unchanged, with coordinates
    // outside 0 to 1. Each turn halves the distance to the centre, so the check against 1 ends the
    // loop even when the centre itself lies behind the camera.
    while (!(viewport.z > 0)) {
        if (!((position - centre).Length() > 1)) return std::nullopt;
        position = Lerp(position, centre, 0.5f);
        viewport = camera.WorldToViewport(position);
    }
    return viewport;
}

Rect RectTransformToScreenSpaceRect(const UiRect& rect, float screenHeight) {
    const Object& object = rect.Owner();
    const Vector2 size = rect.Own().Size() * object.WorldScale().XY(), pivot = rect.Pivot();
    const Vector3 position = object.Position();
    // Scene heights grow upwards and the result's downwards, so the upper edge is wanted, (1 -
    // pivot.y) of the height above the pivot.
    return {position.x - size.x * pivot.x, screenHeight - position.y - size.y * (1 - pivot.y), size.x, size.y};
}

Bounds CalculateBounds(const Object& object) {
    Bounds bounds;
    // Without this the bounds would hold no point at all when nothing is seen.
    bounds.Include(object.Position());
    for (const auto* seen : object.FindAllBelow<Korrin::Platform::WorldGraphic>()) bounds.Include(seen->WorldBounds());
    return bounds;
}

Vector4 RandomRangeVector4(const Vector4& from, const Vector4& to) {
    using Korrin::Platform::Random::Between;
    return {Between(from.x, to.x), Between(from.y, to.y), Between(from.z, to.z), Between(from.w, to.w)};
}

std::vector<Object*> FindChildObjectsWithTag(const Object& parent, std::string_view tag, bool includeInactive) {
    std::vector<Object*> found;
    for (const auto& child : parent.Children()) {
        if (child->Tag() == tag && (includeInactive || child->IsActiveInHierarchy())) found.push_back(child.get());
        // Searches below children that do not match or are inactive, too. A match comes before
        // those below it; the parent itself is not looked at.
        const auto below = FindChildObjectsWithTag(*child, tag, includeInactive);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

void CheckUnassignedFields(Component& component, const std::vector<std::string>& ignored) {
    for (const auto& field : component.Type().Fields().Fields())
        if (field.isUnassigned(component.Type().SelfOf(component)) && std::ranges::count(ignored, field.name) == 0)
            Korrin::Log(Korrin::LogLevel::Error, "Field value: {field} is null.", field.name);
}

}  // namespace Brellow::Utils::BLWEngineUtils
