#include "Client/map/MapAlert.h"

#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapAlerts.h"
#include "Utils/BLWEngineUtils.h"
#include "Utils/BLWMathUtils.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

using Brellow::Utils::BLWMathUtils::GetAngleTo;
using Platform::Rect;
using Platform::Rotation;
using enum StateMapAlert::AlertType;

void MapAlert::Describe(Description<MapAlert>& is) {
    is.Field("m_container", &MapAlert::m_container);
    is.Field("m_icon", &MapAlert::m_icon);
    is.Field("m_layout", &MapAlert::m_layout);
    is.Operation("Clicked", &MapAlert::Clicked);
}

void MapAlert::Init(const StateMapAlert& alert) {
    m_alert = alert;
    m_layout->ActivateLayout(alert.Type == Guild ? "guild_attack" : alert.Type == Player ? "attack" : "player_base");
    Owner().Rect()->SetAnchoredPosition({});
    Owner().SetLocalScale({1, 1, 1});
    Place();
}

void MapAlert::Clicked() {
    if (Map3D* map = Map3D::Instance()) map->ZoomToPOI(m_alert.HexPos, map->DefaultZoom(), false);
}

void MapAlert::Place() {
    const Map3D* const map = Map3D::Instance();
    if (!map) return;
    const CameraManager& eye = map->CameraManager();
    const Platform::Camera& camera = eye.TargetCamera();
    const auto seen = Brellow::Utils::BLWEngineUtils::GetViewportPos(camera, Map3D::HexPosToWorldPos(m_alert.HexPos),
                                                                     eye.GetCurrentGroundPos());
    const Vector2 target = camera.ViewportToScreen(seen.value_or(Vector3()).XY());
    const Rect area = MapAlerts::Instance()->MapAlertsRect();
    const bool isShown = seen && !area.Contains(target);
    m_container->SetActive(isShown);
    if (!isShown) return;

    const Vector2 edge = Brellow::Utils::BLWMathUtils::IntersectRectWithRay(area, target);
    m_container->SetPosition(Vector3(edge));
    m_container->SetWorldRotation(Rotation::FromEuler({0, 0, -GetAngleTo(area.Center(), edge)}));
    m_icon->SetWorldRotation({});
}

}  // namespace Korrin::Client
