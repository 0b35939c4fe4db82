#include "Client/map/screens/MapScreen.h"

#include <utility>

#include "Client/core/Core.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapSelection.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/screens/ArmyButtons.h"
#include "Client/map/screens/EmptySlotMenu.h"
#include "Client/map/screens/POIMenu.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/world/Collider.h"
#include "Utils/BLWEngineUtils.h"
#include "Utils/BLWMathUtils.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

using Platform::EndOfFrame;
using Platform::Routine;
using Rules::HexPos;
namespace AudioWrapper = Brellow::Utils::AudioWrapper;
namespace BLWMathUtils = Brellow::Utils::BLWMathUtils;

namespace {

constexpr float SameHexTime = 3;  // in seconds: taps on one hex take turns between the army and the point there

Guid s_goToArmy;  // empty: none

Map3D& View() { return *Map3D::Instance(); }
CameraManager& Camera() { return View().CameraManager(); }

template <class Menu>
bool IsOpen(const Ref<Menu>& menu) {
    return menu && menu->Owner().IsActive();
}

}  // namespace

void MapScreen::Describe(Description<MapScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_poiButtonsPrefab", &MapScreen::m_poiButtonsPrefab);
    is.Field("m_emptySlotMenuPrefab", &MapScreen::m_emptySlotMenuPrefab);
    is.Field("m_poiButtonsRoot", &MapScreen::m_poiButtonsRoot);
    is.Field("m_armyButtonsPrefab", &MapScreen::m_armyButtonsPrefab);
    is.Field("m_armyButtonsRoot", &MapScreen::m_armyButtonsRoot);
    is.Field("m_safeHorizontal", &MapScreen::m_safeHorizontal);
    is.Field("m_safeTop", &MapScreen::m_safeTop);
    is.Field("m_safeBottom", &MapScreen::m_safeBottom);
}

MapScreen* MapScreen::Opened() {
    return dynamic_cast<MapScreen*>(BLWScreenManager::GetOpenScreen(ScreenID::MapScreen));
}

// ---- life ----

void MapScreen::OnWake() {
    m_selection = MapSelection::OnChanged.Subscribe([this] { ShowSelected(); });
    m_news = MapSelection::OnNews.Subscribe([this] { UpdatePOIMenu(); });
}

void MapScreen::OnEnable() {
    m_poiClickPriority = false;
    if (const auto audio = AudioWrapper::Instance()) {
        audio->SetState("ambience_state", "map");
        audio->PostEvent("amb_map", &Owner());
        audio->SetState("music_state_group", "map");
    }
}

void MapScreen::OnDisable() {
    s_goToArmy = {};
    DeselectAll();
}

// ---- a finger on the map ----

void MapScreen::OnPointerDown(Vector2) {
    m_touchUsed = IsPOIMenuVisible();
    if (m_touchUsed) HidePOIMenu();
}

void MapScreen::MapClicked(Vector2 position) {
    if (m_touchUsed) return;
    // Buttons that went out of sight with their army don't cost the player a tap.
    const Platform::Rect seen{0, 0, Camera().TargetCamera().PixelSize().x, Camera().TargetCamera().PixelSize().y};
    const bool closes = IsOpen(m_armyButtons) && seen.Contains(m_armyButtons->Owner().Position().XY());
    if (HideArmyButtons() && closes) return;
    if (IsOpen(m_emptySlotMenu)) return HidePOIMenu();  // opened since the finger went down

    const HexPos hex = View().ScreenPointToHexPos(position);
    const float now = Platform::Stage::Current().Time().UnscaledNow();
    m_poiClickPriority = hex == m_clickedHexPos && now < m_hexPosClickTime + SameHexTime && !m_poiClickPriority;
    m_clickedHexPos = hex;
    m_hexPosClickTime = now;
    const bool isHandled = m_poiClickPriority ? ClickedPOI(position) || ClickedArmy(position)
                                              : ClickedArmy(position) || ClickedPOI(position);
    if (!isHandled) HidePOIMenu();
}

void MapScreen::MapDoubleClicked(Vector2 position) {
    if (!View().InMinimapMode()) return MapClicked(position);
    const HexPos hex = View().ScreenPointToHexPos(position);
    if (hex != HexPos::Bad) View().ZoomToPOI(hex, View().DefaultZoom(), true);
}

bool MapScreen::ClickedArmy(Vector2 position) {
    const auto* const hit = Platform::Collider::FirstAlong(Camera().TargetCamera().ScreenPointToRay(position));
    Army3D* const army3D = hit ? hit->Owner().FindAbove<Army3D>() : nullptr;
    if (!army3D || army3D->IsDestroyed()) return false;
    SelectAndFollow(*army3D);
    return true;
}

bool MapScreen::ClickedPOI(Vector2 position) {
    const HexPos hex = View().ScreenPointToHexPos(position);
    if (hex == HexPos::Bad) return false;
    const Rules::POI* const poi = Core::Map().TryGetPOI(hex);
    const bool isEmptyTile = !poi && Rules::MapOps::IsValidNonReservedHexPos(Core::Map(), hex);
    if (!isEmptyTile && !(poi && poi->IsInteractable())) return false;

    if (isEmptyTile && IsOpen(m_poiMenu)) {  // opened since the finger went down
        const Rules::POI* const shown = Core::Map().TryGetPOI(m_poiMenu->HexPos());
        if (!shown || shown->IsInteractable()) return false;
    }
    // An empty tile waits: a second tap would begin the zoom with one finger.
    const auto& consts = Core::Config().Consts;
    if (consts.EnableOneFingerZoom && isEmptyTile && !IsOpen(m_poiMenu)) {
        StopRoutine(m_poiClicker);
        m_poiClicker = StartRoutine(OpenLater(hex));
    } else {
        POIClicked(hex);
    }
    return true;
}

Routine MapScreen::OpenLater(HexPos position) {
    co_await Platform::Seconds(Core::Config().Consts.MaxTimeToDoubleTap);
    m_poiClicker = 0;  // opening the menu ends the one that waits
    if (!Camera().OneFingerZoomMode()) POIClicked(position);
}

// ---- menus ----

template <class Menu>
Menu* MapScreen::Open(Ref<Menu>& menu, const std::shared_ptr<const Template>& from, const Ref<Object>& root) {
    StopRoutine(std::exchange(m_poiClicker, 0));
    View().StopPOIZoomer();
    if (!menu) menu = Object::Create<Menu>(from, root.Get());
    if (menu) menu->Owner().SetActive(true);
    return menu.Get();
}

void MapScreen::POIClicked(HexPos position) {
    if (!View().InMinimapMode()) MapSelection::Select(position);
}

// What was open makes room for what belongs to the selection now. Opening it may end with nothing selected.
void MapScreen::ShowSelected() {
    if (m_poiMenu) m_poiMenu->Owner().SetActive(false);
    if (m_emptySlotMenu) m_emptySlotMenu->Owner().SetActive(false);
    if (m_armyButtons) m_armyButtons->Owner().SetActive(false);
    if (SelectedArmy()) {
        AudioWrapper::PostEvent("ui_popup_open");
        if (auto* const menu = Open(m_armyButtons, m_armyButtonsPrefab, m_armyButtonsRoot)) menu->Init();
        return;
    }
    if (Map3D::Created()) Camera().StopFollowingTransform();
    const HexPos position = MapSelection::Hex();
    if (position == HexPos::Bad) return;
    if (Core::Map().ContainsPOI(position)) {
        AudioWrapper::PostEvent("ui_popup_open");
        if (auto* const menu = Open(m_poiMenu, m_poiButtonsPrefab, m_poiButtonsRoot)) menu->Init(position);
    } else {
        AudioWrapper::PostEvent("ui_tap_select");
        if (auto* const menu = Open(m_emptySlotMenu, m_emptySlotMenuPrefab, m_poiButtonsRoot)) menu->Init(position);
    }
}

void MapScreen::HidePOIMenu() {
    if (MapSelection::Hex() != HexPos::Bad) MapSelection::Clear();
}

void MapScreen::UpdatePOIMenu() {
    const HexPos position = SelectedPOIHexPos();
    if (position == HexPos::Bad) return;
    const Rules::POI* const poi = Core::Map().TryGetPOI(position);
    if (poi && poi->Type() == m_poiMenu->POIType())
        m_poiMenu->Init(position);
    else
        HidePOIMenu();
}

bool MapScreen::IsPOIMenuVisible() const { return IsOpen(m_poiMenu) || IsOpen(m_emptySlotMenu); }
HexPos MapScreen::SelectedPOIHexPos() const { return IsOpen(m_poiMenu) ? m_poiMenu->HexPos() : HexPos::Bad; }

// ---- the buttons of an army ----

void MapScreen::SelectAndFollow(Army3D& army3D) {
    MapSelection::Select(army3D);
    army3D.UpdateArmy();  // out of sight nobody moves it
    Camera().FollowTransform(army3D.GetArmyPositionTransform(), Camera().Zoom());
}

bool MapScreen::HideArmyButtons() {
    if (!IsOpen(m_armyButtons)) return false;
    MapSelection::Clear();
    return true;
}

Army3D* MapScreen::SelectedArmy() const { return MapSelection::Army(); }
void MapScreen::DeselectAll() { MapSelection::Clear(); }

void MapScreen::ShowArmyOrPOIMenu(const Rules::OutArmy& army) {
    if (BLWScreenManager::TopmostID() != ScreenID::MapScreen) return GoToArmy(army);
    if (army.IsInPoi())
        MapSelection::Select(army.TargetHexPos());
    else if (Army3D* const army3D = View().GetArmy3D(army.Id()))
        MapSelection::Select(*army3D);
}

// ---- going somewhere ----

void MapScreen::GoToArmy(const Rules::OutArmy& army) {
    s_goToArmy = army.Id();
    if (HUD* const hud = HUD::Instance()) hud->MapClicked();
}

void MapScreen::Show() {
    BLWScreen::Show();
    if (s_goToArmy != Guid()) StartRoutine(GoToWaitingArmy());
}

// The view may have to be loaded first, and it shows armies only while this screen is on top.
Routine MapScreen::GoToWaitingArmy() {
    do co_await EndOfFrame();
    while (!Map3D::Instance() || !View().Owner().IsActiveInHierarchy());
    const Guid id = std::exchange(s_goToArmy, {});
    const Rules::OutArmy* const army = Core::GameState().Armies().Find(id);
    if (!army) co_return;
    if (army->IsInPoi()) {
        Camera().GoTo(Map3D::HexPosToWorldPos(army->TargetHexPos()), Camera().Zoom());
        MapSelection::Select(army->TargetHexPos());
    } else if (Army3D* const army3D = View().GetArmy3D(id)) {
        SelectAndFollow(*army3D);
    }
}

void MapScreen::MoveWorldposToView(const Vector3& world) {
    const Platform::Camera& camera = Camera().TargetCamera();
    const auto viewport = Brellow::Utils::BLWEngineUtils::GetViewportPos(camera, world, Camera().GetCurrentGroundPos());
    if (!viewport) return;
    const Vector2 screen = camera.PixelSize(), place = camera.ViewportToScreen(viewport->XY());
    const Platform::Rect safe{m_safeHorizontal * screen.x, m_safeBottom * screen.y,
                              (1 - 2 * m_safeHorizontal) * screen.x, (1 - m_safeBottom - m_safeTop) * screen.y};
    if (safe.Contains(place)) return;
    const Vector2 centre = screen / 2 + place - BLWMathUtils::IntersectRectWithRay(safe, place);
    Camera().SeekTo(BLWMathUtils::ScreenPointToXZPlane(camera, centre), Camera().DefaultZoom());
}

}  // namespace Korrin::Client
