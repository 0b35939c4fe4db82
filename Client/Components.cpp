#include "Client/Components.h"

#include "Client/AccountConflict.h"
#include "Client/BootSceneLoader.h"
#include "Client/Bootstrap.h"
#include "Client/DebugPanelView.h"
#include "Client/EnvButton.h"
#include "Client/EnvironmentScreen.h"
#include "Client/ErrorScreen.h"
#include "Client/LegalScreen.h"
#include "Client/LinkedAccountScreen.h"
#include "Client/LoadingScreen.h"
#include "Client/MainUI.h"
#include "Client/PrivacyScreen.h"
#include "Client/base/Components.h"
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
    Add<ErrorScreen>("ErrorScreen");
    Add<LegalScreen>("LegalScreen");
    Add<LinkedAccountScreen>("LinkedAccountScreen");
    Add<LoadingScreen>("LoadingScreen");
    Add<MainUI>("MainUI");
    Add<PrivacyScreen>("PrivacyScreen");
}

}  // namespace Korrin::Client
