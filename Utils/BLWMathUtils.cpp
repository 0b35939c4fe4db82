/*
 * Works out where rays cross the planes through the origin, in which direction a point lies and
 * where a ray leaves a rectangle. The camera functions only turn a point into a ray and leave the
 * crossing to MeetPlane. RayToXZPlane uses it too, but first turns away rays that do not reach the
 * ground.
 */
#include "Utils/BLWMathUtils.h"

#include <cmath>

#include "Platform/scene/world/Camera.h"

namespace Brellow::Utils::BLWMathUtils {

using Korrin::Platform::Camera;
using Korrin::Platform::Ray;

namespace {

// The member pointer picks the axis that is zero on the plane, so one function serves both planes.
// From (1, 5, 0) along (0, -1, 0) the way is -5 / -1 = 5, which gives (1, 0, 0).
Vector3 MeetPlane(const Ray& ray, float Vector3::*height) {
    const float slope = ray.direction.*height;
    if (slope == 0) return {};
    Vector3 point = ray.At(-(ray.origin.*height) / slope);
    // Rounding may leave a tiny rest; callers get exactly zero.
    point.*height = 0;
    return point;
}

}  // namespace

Vector3 ScreenPointToXZPlane(const Camera& camera, Vector2 screen) {
    return MeetPlane(camera.ScreenPointToRay(screen), &Vector3::y);
}
Vector3 ScreenPointToXYPlane(const Camera& camera, Vector2 screen) {
    return MeetPlane(camera.ScreenPointToRay(screen), &Vector3::z);
}
Vector3 ViewportPointToXZPlane(const Camera& camera, Vector2 viewport) {
    return MeetPlane(camera.ViewportPointToRay(viewport), &Vector3::y);
}

std::optional<Vector3> RayToXZPlane(const Ray& ray) {
    // A nearly level ray would meet the ground immensely far away, so it counts as missing it. The
    // quotient is the way along the ray; zero or less means at or behind its origin.
    if (std::abs(ray.direction.y) < 1e-6f || -ray.origin.y / ray.direction.y <= 0) return std::nullopt;
    return MeetPlane(ray, &Vector3::y);
}

float GetAngleTo(Vector2 center, Vector2 point) {
    const Vector2 way = point - center;
    return std::fmod(90 - Korrin::Platform::ToDegrees(std::atan2(way.y, way.x)), 360.0f);
}

Vector2 IntersectRectWithRay(const Rect& rect, Vector2 through) {
    const Vector2 center = rect.Center(), way = through - center, half = rect.Max() - center;
    // How many times the way fits before it reaches the side, and the upper or lower edge; the
    // smaller is met first. For a way straight up toSide is infinite, so the edge is taken.
    const float toSide = half.x / std::abs(way.x), toEdge = half.y / std::abs(way.y);
    if (toSide < toEdge) return {way.x > 0 ? rect.Max().x : rect.x, center.y + way.y * toSide};
    return {center.x + way.x * toEdge, way.y > 0 ? rect.Max().y : rect.y};
}

}  // namespace Brellow::Utils::BLWMathUtils
