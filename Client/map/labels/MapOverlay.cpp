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

// Away from what it belongs to: a plate above that goes up, one beneath it down. Who gives way already keeps a little
// more distance, or it would tremble where two labels just touch.
Platform::Rect MapOverlay::GiveWay(std::span<const Platform::Rect> taken) {
    constexpr float between = 3, tolerance = 10;  // in pixels
    constexpr float speed = 12;                   // part of the way, a second
    const bool goesUp = m_restY > 0;
    const float margin = m_shift != 0 ? tolerance : 0;
    Platform::Rect place = m_plate->ScreenBounds();
    const float scale = place.height / m_plate->Height();
    place.y -= (m_plate->AnchoredPosition().y - m_restY) * scale;
    const float rest = place.y;
    const auto isInTheWay = [&](const Platform::Rect& other) {
        return other.Intersects(
            {place.x - margin, place.y - (goesUp ? 0 : margin), place.width + 2 * margin, place.height + margin});
    };
    for (auto other = std::ranges::find_if(taken, isInTheWay); other != taken.end();
         other = std::ranges::find_if(taken, isInTheWay))
        place.y = goesUp ? other->Max().y + between : other->y - between - place.height;

    const float left = place.y - rest - m_shift;
    const float part = std::min(speed * Platform::Stage::Current().Time().UnscaledDelta(), 1.0f);
    m_shift += std::exchange(m_isNew, false) || std::abs(left) < 0.5f ? left : part * left;
    const Vector2 shifted{m_plate->AnchoredPosition().x, m_restY + m_shift / scale};
    if (m_plate->AnchoredPosition() != shifted) m_plate->SetAnchoredPosition(shifted);
    return place;
}

}  // namespace Korrin::Client
