// Where rays meet planes and rectangles.
#pragma once
#include <optional>

#include "Platform/scene/values/Rect.h"
#include "Platform/scene/values/Vector.h"
#include "Utils/Engine.h"

namespace Korrin::Platform {
class Camera;
}

namespace Brellow::Utils::BLWMathUtils {

// Where the camera's ray through a point of the screen, or of the viewport, meets the ground (y = 0) or the upright
// plane (z = 0), also behind the camera. Zero for a ray along the plane.
Vector3 ScreenPointToXZPlane(const Korrin::Platform::Camera& camera, Vector2 screen);
Vector3 ScreenPointToXYPlane(const Korrin::Platform::Camera& camera, Vector2 screen);
Vector3 ViewportPointToXZPlane(const Korrin::Platform::Camera& camera, Vector2 viewport);

// Only in front of the ray's origin; else none.
std::optional<Vector3> RayToXZPlane(const Korrin::Platform::Ray& ray);

// The direction from the centre to the point in degrees, clockwise from straight up: from -90 (left) to 270.
float GetAngleTo(Vector2 center, Vector2 point);

// Where the ray from the rectangle's centre through the point leaves the rectangle.
Vector2 IntersectRectWithRay(const Rect& rect, Vector2 through);

}  // namespace Brellow::Utils::BLWMathUtils
