#include "Client/map/labels/MapOverlay.h"

#include <algorithm>
#include <cmath>

#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"

namespace Korrin::Client {

using Platform::Lerp;

namespace {
float s_scale = 1;
}

void MapOverlay::Describe(Description<MapOverlay>& is) { is.Field("m_container", &MapOverlay::m_container); }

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
    if (m_container->IsActive() != shown) m_container->SetActive(shown);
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

}  // namespace Korrin::Client
