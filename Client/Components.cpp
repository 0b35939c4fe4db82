#include "Client/Components.h"

#include "Client/AccountConflict.h"
#include "Client/BootSceneLoader.h"
#include "Client/Bootstrap.h"
#include "Client/ErrorScreen.h"
#include "Client/LoadingScreen.h"
#include "Client/MainUI.h"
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
    Add<ErrorScreen>("ErrorScreen");
    Add<LoadingScreen>("LoadingScreen");
    Add<MainUI>("MainUI");
}

}  // namespace Korrin::Client
