#include "Client/map/Components.h"

#include "Client/map/BLWKeepFacingCamera.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapAlert.h"
#include "Client/map/MapAlerts.h"
#include "Client/map/MapTouchListener.h"
#include "Client/map/MapZoomer.h"
#include "Client/map/POI3D.h"
#include "Client/map/POIMini3D.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/armies/ArmyUpdater.h"
#include "Client/map/armies/MapArmies.h"
#include "Client/map/armies/POIArmy3D.h"
#include "Client/map/borders/GuildTerritoryBorder3D.h"
#include "Client/map/borders/MapTerritories.h"
#include "Client/map/borders/TerritoryBorder3D.h"
#include "Client/map/borders/TerritoryContestingEffect3D.h"
#include "Client/map/screens/ArmyButtons.h"
#include "Client/map/screens/ArmyCompositionScreen.h"
#include "Client/map/screens/ArmyPresetButton.h"
#include "Client/map/screens/ArmyUI.h"
#include "Client/map/screens/ContesterListElement.h"
#include "Client/map/screens/EmptySlotMenu.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/map/screens/POIMenu.h"
#include "Client/map/screens/POIUI_Base.h"
#include "Client/map/screens/POIUI_Combat.h"
#include "Client/map/screens/POIUI_Mine.h"
#include "Client/map/screens/POIUI_Outpost.h"
#include "Client/map/screens/RecallArmy.h"
#include "Client/screens/Components.h"
#include "Platform/scene/Registry.h"

namespace Korrin::Client {

void AddMapComponents() {
    AddScreenComponents();
    using Platform::Registry::Add;
    Add<Map3D>("Map3D");
    Add<MapArmies>("MapArmies");
    Add<MapTerritories>("MapTerritories");
    Add<MapZoomer>("MapZoomer");
    Add<TerritoryBorder3D>("TerritoryBorder3D");
    Add<GuildTerritoryBorder3D>("GuildTerritoryBorder3D");
    Add<TerritoryContestingEffect3D>("TerritoryContestingEffect3D");
    Add<POI3D>("POI3D");
    Add<POIMini3D>("POIMini3D");
    Add<Army3D>("Army3D");
    Add<ArmyUpdater>("ArmyUpdater");
    Add<BLWKeepFacingCamera>("BLWKeepFacingCamera");
    Add<CameraManager>("CameraManager");
    Add<Map3D>("Map3D");
    Add<MapAlert>("MapAlert");
    Add<MapAlerts>("MapAlerts");
    Add<MapArmies>("MapArmies");
    Add<MapTerritories>("MapTerritories");
    Add<MapTouchListener>("MapTouchListener");
    Add<POI3D>("POI3D");
    Add<POIArmy3D>("POIArmy3D");
    Add<ArmyButtons>("ArmyButtons");
    Add<ArmyUI>("ArmyUI");
    Add<MapScreen>("MapScreen");
    Add<POIUI_Base>("POIUI_Base");
    Add<POIUI_Combat>("POIUI_Combat");
    Add<POIUI_Mine>("POIUI_Mine");
    Add<POIUI_Outpost>("POIUI_Outpost");
    Add<POIMini3D>("POIMini3D");
    Add<ArmyCompositionScreen>("ArmyCompositionScreen");
    Add<ArmyPresetButton>("ArmyPresetButton");
    Add<ContesterListElement>("ContesterListElement");
    Add<EmptySlotMenu>("EmptySlotMenu");
    Add<POIMenu>("POIMenu");
    Add<RecallArmy>("RecallArmy");
}

}  // namespace Korrin::Client
