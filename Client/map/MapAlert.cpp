#include "Client/map/MapAlert.h"

#include <algorithm>

#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapAlerts.h"
#include "Client/screens/HUD.h"
#include "Platform/scene/Stage.h"
#include "Utils/BLWEngineUtils.h"
#include "Utils/BLWMathUtils.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

using Brellow::Utils::BLWMathUtils::GetAngleTo;
using Platform::Rect;
using Platform::Rotation;
using enum StateMapAlert::AlertType;

namespace {

Rect Widened(const Rect& rect, float sides, float below, float above) {
    return {rect.x - sides, rect.y - below, rect.width + 2 * sides, rect.height + below + above};
}

// Out from under the buttons at the edge of the screen. `slope` is that of the arrow.
Vector2 ClearOfHud(Vector2 place, float slope) {
    if (!HUD::Created()) return place;
    const HUD* const hud = HUD::Instance();
    const float unit = Platform::Stage::Current().ScreenSize().y / 1080;
    for (int i = 0; i < hud->GetArmyIconCount(); ++i) {
        const Rect army = hud->GetArmyIconRect(i);
        const Rect covered = Widened(army, 20 * unit, (60 - 30 * slope) * unit, (60 + 30 * slope) * unit);
        if (covered.Contains(place)) place.x = covered.Max().x;
    }
    const Rect avatar = Widened(hud->GetAvatarRect(), 10 * unit, 10 * unit, 10 * unit);
    if (avatar.Contains(place)) place.x = avatar.Max().x;
    const Rect button = Widened(hud->GetBaseButtonRect(), 20 * unit, 35 * unit, 35 * unit);
    if (button.Contains(place)) place.y = button.Max().y;
    return place;
}

}  // namespace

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
    const bool isShown = seen && !Rect{0, 0, 1, 1}.Contains(seen->XY());
    m_container->SetActive(isShown);
    if (!isShown) return;

    const Rect area = MapAlerts::Instance()->MapAlertsRect();
    const Vector2 target = camera.ViewportToScreen(seen->XY());
    const Vector2 edge = Brellow::Utils::BLWMathUtils::IntersectRectWithRay(area, target);
    const Vector2 way = edge - area.Center();
    const float slope = std::clamp(way.y / way.x, -2.0f, 2.0f);  // to be as steep as it likes would lead far away
    m_container->SetPosition(Vector3(ClearOfHud(edge, slope)));
    m_container->SetWorldRotation(Rotation::FromEuler({0, 0, -GetAngleTo(area.Center(), edge)}));
    m_icon->SetWorldRotation({});
}

}  // namespace Korrin::Client
