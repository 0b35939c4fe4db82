#include "Client/map/MapZoomer.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapSelection.h"
#include "Client/map/armies/Army3D.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/Map.h"

namespace Korrin::Client {

using Platform::EndOfFrame;
using Platform::Routine;
using Rules::HexPos;

namespace {

Map3D& View() { return *Map3D::Instance(); }
CameraManager& Camera() { return View().CameraManager(); }

bool IsNear(float zoom) { return Camera().Zoom() - zoom < zoom * 0.05f; }

void SelectPOI(HexPos position) {
    if (MapSelection::Hex() == HexPos::Bad && Core::Map().ContainsPOI(position) && !View().InMinimapMode())
        MapSelection::Select(position);
}

void SelectArmy(const Guid& armyId) {
    if (Army3D* const figure = View().GetArmy3D(armyId)) MapSelection::Select(*figure);
}

}  // namespace

void MapZoomer::ToPOI(HexPos position, float zoom, bool showMenu) {
    Stop();
    Camera().SeekTo(Map3D::HexPosToWorldPos(position), zoom);
    if (showMenu) m_journey = StartRoutine(SelectWhenNear(zoom, [position] { SelectPOI(position); }));
}

void MapZoomer::Stop() { StopRoutine(std::exchange(m_journey, 0)); }

Routine MapZoomer::SelectWhenNear(float zoom, std::function<void()> select) {
    while (!IsNear(zoom)) {
        co_await EndOfFrame();
        if (!IsNear(zoom) && !Camera().IsSeeking()) co_return;
        if (BLWScreenManager::TopmostID() != ScreenID::MapScreen) co_return;
    }
    select();
}

void MapZoomer::ToArmy(const Rules::OutArmy& army) {
    Stop();
    MapSelection::Clear();
    if (army.IsInPoi()) return ToPOI(army.TargetHexPos(), View().DefaultZoom(), true);
    Army3D* const figure = View().GetArmy3D(army.Id());
    if (!figure) return;
    figure->UpdateArmy();  // out of sight nobody moves it
    const float zoom = std::min(Camera().Zoom(), View().UIZoomThresholdHi());
    Camera().SeekAndFollow(figure->GetArmyPositionTransform(), zoom);
    m_journey = StartRoutine(SelectWhenNear(zoom, [id = army.Id()] { SelectArmy(id); }));
}

void MapZoomer::ToBaseAndPOI(HexPos position) {
    Stop();
    Camera().ZoomToArea(Map3D::HexPosToWorldPos(Core::Player().BaseHexPos()), Map3D::HexPosToWorldPos(position),
                        View().ZoomThresholdMinimap());
}

}  // namespace Korrin::Client
