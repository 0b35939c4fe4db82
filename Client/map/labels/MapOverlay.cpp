#include "Client/map/labels/MapOverlay.h"

#include <algorithm>
#include <cmath>

#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {

using Platform::Lerp;

namespace {
float s_scale = 1;
}

void MapOverlay::Describe(Description<MapOverlay>& is) {
    is.Field("m_container", &MapOverlay::m_container);
    is.Field("m_plate", &MapOverlay::m_plate);
}

void MapOverlay::OnWake() {
    if (m_plate) m_restY = m_plate->AnchoredPosition().y;
}

void MapOverlay::SetStaticScale(const CameraManager& camera) {
    const Map3D& map = *Map3D::Instance();
    const float range = map.UIZoomThresholdHi() - map.UIZoomThresholdLo();
    const float away = range > 0 ? std::clamp((camera.Zoom() - map.UIZoomThresholdLo()) / range, 0.0f, 1.0f) : 1;
    s_scale = Lerp(map.UIZoomScaleLo(), map.UIZoomScaleHi(), away);
}

Vector3 MapOverlay::ScreenPoint(const Vector3& world) {
    return Map3D::Instance()->CameraManager().TargetCamera().WorldToScreen(world);
}

void MapOverlay::SetShown(bool shown) {
    if (m_container->IsActive() == shown) return;
    m_container->SetActive(shown);
    m_isNew = true;
}
void MapOverlay::Hide() { SetShown(false); }

bool MapOverlay::ShowAt(const Vector3& world) {
    const Vector3 place = ScreenPoint(world);
    SetShown(place.z > 0);
    if (place.z <= 0) return false;
    Owner().SetPosition({place.x, place.y, 0});

    // What is higher up on the screen is further away.
    const float height = Owner().Parent()->Rect()->Height();
    const float up = std::clamp(Owner().Rect()->AnchoredPosition().y / height + 0.5f, 0.0f, 1.0f);
    const float exact = s_scale * Lerp(Map3D::Instance()->UIZoomScaleBottom(), Map3D::Instance()->UIZoomScaleTop(), up);
    constexpr float steps = 20;  // that nobody sees: whatever it shows is painted anew for each size
    const float scale = std::round(exact * steps) / steps;
    m_container->SetLocalScale({scale, scale, 1});
    return true;
}

// ---- giving way ----

bool MapOverlay::IsPlateSeen() const { return m_plate->Owner().IsActiveInHierarchy(); }

Platform::Rect MapOverlay::GiveWay(std::span<const Platform::Rect> taken) {
    Platform::Rect place = m_plate->ScreenBounds();
    const float scale = place.height / m_plate->Height();
    if (scale <= 0) return place;
    place.y -= (m_plate->AnchoredPosition().y - m_restY) * scale;
    const float shift = WayOut(place, taken);
    place.y += shift;

    constexpr float speed = 12;  // part of the way, a second
    const float left = shift - m_shift;
    const bool isThere = std::exchange(m_isNew, false) || std::abs(left) < 0.5f;
    m_shift += isThere ? left : left * std::min(speed * Platform::Stage::Current().Time().UnscaledDelta(), 1.0f);
    const Vector2 shifted{m_plate->AnchoredPosition().x, m_restY + m_shift / scale};
    if (m_plate->AnchoredPosition() != shifted) m_plate->SetAnchoredPosition(shifted);
    return place;
}

// Away from what it belongs to: a plate above that goes up, one beneath it down. Its round ends may lie under another.
// Who has given way stays there until there is some more room, or it would tremble where two labels just touch.
float MapOverlay::WayOut(Platform::Rect place, std::span<const Platform::Rect> taken) const {
    constexpr float between = 3, more = 10;  // in pixels
    const bool goesUp = m_restY > 0, isAside = m_shift != 0;
    const float end = isAside ? 0 : place.height / 4, before = isAside ? more : 0, rest = place.y;
    const auto isInTheWay = [&](const Platform::Rect& other) {
        return other.Intersects(
            {place.x + end, place.y - (goesUp ? 0 : before), place.width - 2 * end, place.height + before});
    };
    const auto next = [&] { return std::ranges::find_if(taken, isInTheWay); };
    for (auto other = next(); other != taken.end(); other = next())
        place.y = goesUp ? other->Max().y + between : other->y - between - place.height;
    return place.y - rest;
}

}  // namespace Korrin::Client
