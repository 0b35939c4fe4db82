#include "Client/map/MapZoomer.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/screens/MapScreen.h"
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

void OpenPOIMenu(HexPos position) {
    MapScreen* const screen = MapScreen::Opened();
    if (screen && screen->SelectedPOIHexPos() == HexPos::Bad && Core::Map().ContainsPOI(position))
        screen->POIClicked(position);
}

void OpenArmyMenu(const Guid& armyId) {
    if (const Army3D* const figure = View().GetArmy3D(armyId)) MapScreen::ShowArmyOrPOIMenu(*figure->Army());
}

}  // namespace

void MapZoomer::ToPOI(HexPos position, float zoom, bool showMenu) {
    Stop();
    Camera().SeekTo(Map3D::HexPosToWorldPos(position), zoom);
    if (showMenu) m_journey = StartRoutine(OpenWhenNear(zoom, [position] { OpenPOIMenu(position); }));
}

void MapZoomer::Stop() { StopRoutine(std::exchange(m_journey, 0)); }

Routine MapZoomer::OpenWhenNear(float zoom, std::function<void()> open) {
    while (!IsNear(zoom)) {
        co_await EndOfFrame();
        if (!IsNear(zoom) && !Camera().IsSeeking()) co_return;
        if (BLWScreenManager::TopmostID() != ScreenID::MapScreen) co_return;
    }
    open();
}

void MapZoomer::ToArmy(const Rules::OutArmy& army) {
    Stop();
    if (MapScreen* const screen = MapScreen::Opened()) {
        screen->HidePOIMenu();
        screen->HideArmyButtons();
    }
    if (army.IsInPoi()) return ToPOI(army.TargetHexPos(), View().DefaultZoom(), true);
    Army3D* const figure = View().GetArmy3D(army.Id());
    if (!figure) return;
    figure->UpdateArmy();  // out of sight nobody moves it
    const float zoom = std::min(Camera().Zoom(), View().UIZoomThresholdHi());
    Camera().SeekAndFollow(figure->GetArmyPositionTransform(), zoom);
    m_journey = StartRoutine(OpenWhenNear(zoom, [id = army.Id()] { OpenArmyMenu(id); }));
}

void MapZoomer::ToBaseAndPOI(HexPos position) {
    Stop();
    Camera().ZoomToArea(Map3D::HexPosToWorldPos(Core::Player().BaseHexPos()), Map3D::HexPosToWorldPos(position),
                        View().ZoomThresholdMinimap());
}

}  // namespace Korrin::Client
