#include "Client/Components.h"

#include "Client/BootSceneLoader.h"
#include "Client/Bootstrap.h"
#include "Client/LoadingScreen.h"
#include "Client/MainUI.h"
#include "Client/account/AccountConflict.h"
#include "Client/account/EnvButton.h"
#include "Client/account/EnvironmentScreen.h"
#include "Client/account/LinkedAccountScreen.h"
#include "Client/account/PrivacyScreen.h"
#include "Client/base/Components.h"
#include "Client/debug/DebugPanelView.h"
#include "Client/map/Components.h"
#include "Platform/scene/Registry.h"

namespace Korrin::Client {

void AddClientComponents() {
    AddMapComponents();
    AddBaseComponents();
    using Platform::Registry::Add;
    Add<AccountConflict>("AccountConflict");
    Add<BootSceneLoader>("BootSceneLoader");
    Add<Bootstrap>("Bootstrap");
    Add<ConflictAccountInfo>("ConflictAccountInfo");
    Add<DebugPanelView>("DebugPanelView");
    Add<EnvButton>("EnvButton");
    Add<EnvironmentScreen>("EnvironmentScreen");
    Add<LinkedAccountScreen>("LinkedAccountScreen");
    Add<LoadingScreen>("LoadingScreen");
    Add<MainUI>("MainUI");
    Add<PrivacyScreen>("PrivacyScreen");
}

}  // namespace Korrin::Client
