// The one way to open and close screens.
//
//     BLWScreenManager::Init(*screensRoot, "Screens");
//     BLWScreenManager::Show(ScreenID::Settings);  // as SettingsScreen::Open does
//
// Open screens are stacked by their id. Showing one closes all with a larger id. Closed ones wait, inactive, to be
// shown again. A screen that was destroyed with its scene is forgotten.
#pragma once
#include <concepts>
#include <string_view>

#include "Base/Event.h"
#include "Utils/screens/BLWScreen.h"

namespace Brellow::Utils::BLWScreenManager {

// Closes what is open. Templates are found in this folder by the names of their ids.
void Init(UiRect& root, std::string_view screensFolder);

// Also refreshes a screen that is open already. None when it has no template; then nothing has changed.
BLWScreen* Show(ScreenID id);
template <std::derived_from<BLWScreen> Screen>
Screen* Show(ScreenID id) {  // none also when it is a screen of another class
    return dynamic_cast<Screen*>(Show(id));
}
// The screen below it is active again, but not those further down: they come back with the next Show.
void Hide(ScreenID id);
void HideAllAbove(ScreenID id);  // when it is open itself
void HideAllScreens();           // without raising OnScreenChanged
void GarbageCollect();           // destroys the closed screens that allow it

BLWScreen* GetOpenScreen(ScreenID id);
BLWScreen* GetClosedScreen(ScreenID id);
BLWScreen* GetScreen(ScreenID id);  // the open one, else the closed one
BLWScreen* TopmostScreen();
ScreenID TopmostID();  // Invalid when nothing is open

// With the screen that was shown; after Hide with the topmost one, or none.
Korrin::Event<BLWScreen*>& OnScreenChanged();

}  // namespace Brellow::Utils::BLWScreenManager
