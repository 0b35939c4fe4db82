/*
 * Turns places on the screen into rays, points of the world into places on the screen, and builds
 * the projection matrix. All of these rest on HalfView, so picking and drawing agree on what is
 * seen. Rays and points also go through Place, which falls back on the last finite matrix. The
 * setters drop values out of range and otherwise tell the stage that the picture changed.
 */
#include "Platform/scene/world/Camera.h"

#include <algorithm>

#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Platform {

void Camera::Describe(Description<Camera>& is) {
    is.Field("fieldOfView", &Camera::m_fieldOfView);
    is.Field("near", &Camera::m_near);
    is.Field("far", &Camera::m_far);
    is.Field("shows", &Camera::m_shows);
    is.Field("background", &Camera::m_background);
    is.Field("toSun", &Camera::m_toSun);
}

Camera* Camera::Main() {
    for (Camera* camera : Stage::Current().Running<Camera>())
        if (camera->IsAlive() && camera->Shows(Layer::Default)) return camera;
    return nullptr;
}

void Camera::SetFieldOfView(float degrees) {
    // The negated form also refuses NaN, which fails every comparison.
    if (!(degrees > 0 && degrees < 180)) return;
    m_fieldOfView = degrees;
    Stage::Current().PictureChanged();
}

void Camera::SetNear(float distance) {
    // Near stays below far, since Projection divides by their difference. To go from 5..5000 to
    // 6000..9000, far must be set first.
    if (!(distance > 0 && distance < m_far)) return;
    m_near = distance;
    Stage::Current().PictureChanged();
}

void Camera::SetFar(float distance) {
    if (!(distance > m_near && std::isfinite(distance))) return;
    m_far = distance;
    Stage::Current().PictureChanged();
}

bool Camera::Shows(Layer layer) const { return std::ranges::find(m_shows, layer) != m_shows.end(); }

Vector2 Camera::PixelSize() const { return Stage::Current().ScreenSize(); }

Vector2 Camera::HalfView() const {
    const Vector2 screen = PixelSize();
    // Half the angle, at depth 1: 45 degrees give tan(22.5) = 0.414, and a screen of 1280 by 720
    // then a half width of 0.736.
    const float height = std::tan(ToRadians(m_fieldOfView) / 2);
    return {height * screen.x / screen.y, height};
}

Vector2 Camera::ScreenToViewport(Vector2 screen) const {
    const Vector2 size = PixelSize();
    return {screen.x / size.x, screen.y / size.y};
}

Vector2 Camera::ViewportToScreen(Vector2 viewport) const { return viewport * PixelSize(); }

namespace {

bool IsFinite(const Matrix4& place) {
    // A finite number times 0 is 0, while infinity or NaN gives NaN, which stays in the sum and is
    // not equal to 0.
    float sum = 0;
    for (const auto& column : place.m)
        for (const float number : column) sum += number * 0;
    return sum == 0;
}

// Without the object's scale: an eye has no size.
Vector3 AxisOf(const Matrix4& place, int column) {
    return Vector3(place.m[column][0], place.m[column][1], place.m[column][2]).Normalized();
}

}  // namespace

const Matrix4& Camera::Place() const {
    // The reference returned is to m_place itself, so a later call can change what an earlier
    // caller still holds.
    if (const Matrix4& place = Owner().LocalToWorld(); IsFinite(place)) m_place = place;
    return m_place;
}

Ray Camera::ViewportPointToRay(Vector2 viewport) const {
    // From 0..1 to -1..1, then to units at depth 1: (0.5, 1) becomes (0, 0.414) at 45 degrees.
    const Vector2 at = (viewport * 2 - Vector2{1, 1}) * HalfView();
    const Matrix4& place = Place();
    return {place.Position(), (AxisOf(place, 0) * at.x + AxisOf(place, 1) * at.y + AxisOf(place, 2)).Normalized()};
}

Vector3 Camera::WorldToViewport(const Vector3& world) const {
    const Matrix4& place = Place();
    const Vector3 from = world - place.Position();
    const Vector2 half = HalfView();
    const float depth = Dot(from, AxisOf(place, 2));
    // Dividing by depth and half view gives -1..1; the 0.5 here and the one added below make it
    // 0..1. With a scale of 0 the point lands at the finite middle.
    const float scale = std::abs(depth) > 1e-6f ? 0.5f / depth : 0;  // beside the eye there is no place on the screen
    return {Dot(from, AxisOf(place, 0)) / half.x * scale + 0.5f, Dot(from, AxisOf(place, 1)) / half.y * scale + 0.5f,
            depth};
}

Vector3 Camera::WorldToScreen(const Vector3& world) const {
    const Vector3 viewport = WorldToViewport(world);
    return Vector3(ViewportToScreen(viewport.XY()), viewport.z);
}

Matrix4 Camera::Projection() const {
    const Vector2 half = HalfView();
    const float length = m_far - m_near;
    // Each inner brace is a column. The 1 puts the depth into w, and after the division by w a
    // depth of near becomes -1 and one of far becomes 1.
    return {{{1 / half.x, 0, 0, 0},
             {0, 1 / half.y, 0, 0},
             {0, 0, (m_far + m_near) / length, 1},
             {0, 0, -2 * m_far * m_near / length, 0}}};
}

}  // namespace Korrin::Platform
