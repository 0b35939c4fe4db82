#include "Client/map/screens/MapScreen.h"

namespace Korrin::Client {

void MapScreen::Describe(Description<MapScreen>& is) { is.Inherits<BLWScreen>(); }

MapScreen* MapScreen::Opened() {
    return dynamic_cast<MapScreen*>(BLWScreenManager::GetOpenScreen(ScreenID::MapScreen));
}
void MapScreen::GoToArmy(const Rules::OutArmy&) {}
void MapScreen::ShowArmyOrPOIMenu(const Rules::OutArmy&) {}

void MapScreen::OnPointerDown(Vector2) {}
void MapScreen::MapClicked(Vector2) {}
void MapScreen::MapDoubleClicked(Vector2) {}

void MapScreen::POIClicked(Rules::HexPos) {}
void MapScreen::UpdatePOIMenu() {}
void MapScreen::HidePOIMenu() {}
bool MapScreen::HideArmyButtons() { return false; }
void MapScreen::DeselectAll() {}
bool MapScreen::IsPOIMenuVisible() const { return false; }
Rules::HexPos MapScreen::SelectedPOIHexPos() const { return Rules::HexPos::Bad; }
Army3D* MapScreen::SelectedArmy() const { return nullptr; }

POIUI* MapScreen::CreatePOIUI(POI3D&, POIUI::POIUI_Type) { return nullptr; }
POIUI* MapScreen::CreatePOICombatIndicator(POI3D&) { return nullptr; }
ArmyUI* MapScreen::CreateArmyUI(Army3D&) { return nullptr; }
void MapScreen::DestroyPOIUI(POIUI*) {}
void MapScreen::DestroyArmyUI(ArmyUI*) {}
void MapScreen::Cleanup() {}
void MapScreen::OnFrame() {}

}  // namespace Korrin::Client
