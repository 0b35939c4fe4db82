#include "Client/MainUI.h"

#include "Client/base/screens/BaseScreen.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/screens/HUD.h"
#include "Platform/input/Input.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {

void MainUI::Describe(Description<MainUI>& is) { is.Field("m_screensRoot", &MainUI::m_screensRoot); }

void MainUI::Init() { BLWScreenManager::Init(*m_screensRoot, "Screens"); }

void MainUI::OnFrame() {
    if (Core::Ready() && Platform::Stage::Current().Inputs().WentDown(Platform::Key::Escape)) GoBack();
}

void MainUI::GoBack() {
    if (MapScreen* const map = MapScreen::Opened(); map && BLWScreenManager::TopmostScreen() == map) {
        if (map->IsPOIMenuVisible()) return map->HidePOIMenu();
        if (map->HideArmyButtons()) return;
        if (HUD::Instance()) HUD::Instance()->BaseClicked();
        return;
    }
    BLWScreen* const topmost = BLWScreenManager::TopmostScreen();
    if (auto* const popup = dynamic_cast<GenericPopup*>(topmost)) return popup->CloseClicked();
    if (topmost && topmost->ScreenID() != ScreenID::BaseScreen) return topmost->CloseClicked();
    if (BaseScreen* const base = BaseScreen::Opened(); base && base->StructureButtonsActive())
        return base->HideStructureButtons();
    GenericPopup::Open("ui.generic_popup.exit_game.title", "ui.generic_popup.exit_game.message", "exitGame");
}

}  // namespace Korrin::Client
