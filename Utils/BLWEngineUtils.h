// What many screens and views ask of scene objects.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform/scene/values/Bounds.h"
#include "Utils/scenes/SceneSearch.h"

namespace Korrin::Platform {
class Camera;
}

namespace Brellow::Utils::BLWEngineUtils {

template <class T>
std::vector<T*> FindObjectsOfTypeAll() {
    return FindAllInScenes<T>();
}

std::string GetFullPath(const Object* object);  // "/A/B/C"; empty for none
std::vector<Object*> GetChildren(const Object& node);
void DestroyAllChildren(Object& node);

// Where a point of the world is in the viewport, with its depth. One beside it and behind the camera is drawn towards
// the centre, by half of the way at a time, until it lies in front; none when it does not get there.
std::optional<Vector3> GetViewportPos(const Korrin::Platform::Camera& camera, Vector3 position, const Vector3& centre);

// In pixels from the upper left corner.
Rect RectTransformToScreenSpaceRect(const UiRect& rect, float screenHeight);

// Around the object's place and all that is seen of it and below it.
Korrin::Platform::Bounds CalculateBounds(const Object& object);

Vector4 RandomRangeVector4(const Vector4& from, const Vector4& to);  // each part by itself

std::vector<Object*> FindChildObjectsWithTag(const Object& parent, std::string_view tag, bool includeInactive);

// Reports each field of the component that could refer to something and does not.
void CheckUnassignedFields(Component& component, const std::vector<std::string>& ignored = {});

}  // namespace Brellow::Utils::BLWEngineUtils
