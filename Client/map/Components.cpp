#include "Client/map/Components.h"

#include "Client/map/screens/ArmyCompositionScreen.h"
#include "Client/map/screens/EmptySlotMenu.h"
#include "Client/map/screens/POIMenu.h"
#include "Client/map/screens/RecallArmy.h"
#include "Client/screens/Components.h"
#include "Platform/scene/Registry.h"

namespace Korrin::Client {

void AddMapComponents() {
    AddScreenComponents();
    using Platform::Registry::Add;
    Add<ArmyCompositionScreen>("ArmyCompositionScreen");
    Add<EmptySlotMenu>("EmptySlotMenu");
    Add<POIMenu>("POIMenu");
    Add<RecallArmy>("RecallArmy");
}

}  // namespace Korrin::Client
