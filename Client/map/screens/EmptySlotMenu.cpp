#include "Client/map/screens/EmptySlotMenu.h"

#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/map/screens/MenuPlace.h"
#include "Client/screens/UseItemPopup.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

using namespace Rules::Strings;

namespace {

bool Refuses(Rules::HexPos hexPos, std::string_view item, bool purchase) {
    return GenericPopup::TellRefusal(
        Rules::MapOps::TestTeleport(Core::GameState(), Core::Config(), Core::Player(), hexPos, item, purchase));
}

// A weaker item would bring the base there, too.
bool IsWasted(std::string_view item, Rules::HexPos hexPos) {
    const auto controller = Core::Map().GetTerritoryControllerForHexPos(hexPos);
    const bool isOwn = controller && controller == Core::Player().GuildId();
    return item == ITEM_TELEPORT_UNIVERSAL ? !controller || isOwn : item == ITEM_TELEPORT_NEUTRAL && isOwn;
}

void Teleport(Rules::HexPos hexPos, const std::string& item, bool purchase) {
    Brellow::Utils::AudioWrapper::PostEvent("gameplay_map_moveBase");
    ServerCmds::Teleport(hexPos, item, purchase);
}

void TeleportWith(Rules::HexPos hexPos, const std::string& item, bool purchase) {
    BLWScreenManager::Hide(ScreenID::ItemsPointOfUse);
    if (Refuses(hexPos, item, purchase)) return;
    if (!IsWasted(item, hexPos)) return Teleport(hexPos, item, purchase);
    GenericPopup::Ask(
        "ui.generic_popup.teleport_waste.title",
        LS::Format("ui.generic_popup.teleport_waste.message", UseItemPopup::NameOf(*Core::Config().GetItem(item))),
        [=] {  // a fight may have begun meanwhile
            if (!Refuses(hexPos, item, purchase)) Teleport(hexPos, item, purchase);
        });
}

}  // namespace

void EmptySlotMenu::Describe(Description<EmptySlotMenu>& is) {
    is.Operation("TeleportClicked", &EmptySlotMenu::TeleportClicked);
}

void EmptySlotMenu::Init(Rules::HexPos hexPos) {
    m_hexPos = hexPos;
    OnLateFrame();
}

void EmptySlotMenu::Close() {
    if (MapScreen* const screen = MapScreen::Opened()) screen->HidePOIMenu();
}

void EmptySlotMenu::OnLateFrame() {
    const Map3D* const map = Map3D::Instance();
    if (!Core::Ready() || !map) return;
    const Rules::Map& land = Core::Map();
    const Platform::Camera& camera = map->CameraManager().TargetCamera();
    if (map->CameraManager().OneFingerZoomMode() || map->InMinimapMode() || land.ContainsPOI(m_hexPos) ||
        !Rules::MapOps::IsValidNonReservedHexPos(land, m_hexPos) ||
        camera.WorldToScreen(Map3D::HexPosToWorldPos(m_hexPos)).z < 0)
        return Close();
    Owner().SetPosition(
        Vector3(MenuPlace::Above(MenuPlace::Hex::SeenBy(camera, m_hexPos), Owner().Rect()->ScreenBounds().Size(),
                                 camera.PixelSize(), MenuPlace::TakenByHud())));
}

void EmptySlotMenu::TeleportClicked() {
    if (ServerCmds::IsTeleportPending()) return;
    Close();
    if (Refuses(m_hexPos, "", false)) return;
    UseItemPopup::Open(
        {.title = "ui.use_item.teleport_title",
         .items = {std::string(ITEM_TELEPORT_FRIENDLY), std::string(ITEM_TELEPORT_NEUTRAL),
                   std::string(ITEM_TELEPORT_UNIVERSAL)},
         .itemType = Rules::ItemType::Teleport,
         .ok = [hex = m_hexPos](const std::string& item, bool purchase, int) { TeleportWith(hex, item, purchase); },
         .hexPos = m_hexPos});
}

}  // namespace Korrin::Client
