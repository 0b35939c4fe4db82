#include "Client/map/SafeView.h"

#include <algorithm>

#include "Utils/BLWMathUtils.h"

namespace Korrin::Client {

using Brellow::Utils::BLWMathUtils::RayToXZPlane;
using Platform::Rect;

SafeView::SafeView(const Platform::Camera& camera) : m_camera(camera) {
    const Vector2 screen = camera.PixelSize();
    const float side = 0.1f * (16 / 9.0f) / (screen.x / screen.y);  // the buttons there don't grow with the width
    m_area = Rect::Between({side, 0.22f}, {1 - side, 0.84f});
}

namespace {

Rect AreaOf(const Platform::Camera& camera, const Vector3& one, const Vector3& other) {
    const Vector2 a = camera.WorldToViewport(one).XY(), b = camera.WorldToViewport(other).XY();
    return Rect::Between({std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)});
}

}  // namespace

bool SafeView::Holds(const Vector3& one, const Vector3& other) const {
    const Rect seen = AreaOf(m_camera, one, other);
    return m_area.Contains(seen.Min()) && m_area.Contains(seen.Max());
}

Vector2 SafeView::OffsetOf(const Vector3& one, const Vector3& other) const {
    return (m_area.Center() - AreaOf(m_camera, one, other).Center()) * 2;
}

Vector3 SafeView::ShiftTowards(const Vector3& place) const {
    const Vector2 at = m_camera.WorldToViewport(place).XY();
    if (m_area.Contains(at)) return {};
    const Vector2 edge{std::clamp(at.x, m_area.x, m_area.Max().x), std::clamp(at.y, m_area.y, m_area.Max().y)};
    const auto ground = RayToXZPlane(m_camera.ViewportPointToRay(edge));
    return ground ? place - *ground : Vector3();
}

}  // namespace Korrin::Client
