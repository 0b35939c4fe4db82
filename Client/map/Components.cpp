/*
 * Enters the map's components into the platform's registry, pairing each type with the name by
 * which a template asks for it. AddMapComponents first hands over to AddScreenComponents and then
 * adds its own types, so one call covers both groups. The type stands in the template argument and
 * the name in a string beside it; nothing but this pairing ties the two together.
 */
#include "Client/map/Components.h"

#include "Client/map/BLWKeepFacingCamera.h"
#include "Client/map/CameraManager.h"
#include "Client/map/HexGrid3D.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapAlert.h"
#include "Client/map/MapAlerts.h"
#include "Client/map/MapGrid.h"
#include "Client/map/MapTiles.h"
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
#include "Client/map/labels/ArmyUI.h"
#include "Client/map/labels/MapLabels.h"
#include "Client/map/labels/POIUI_Base.h"
#include "Client/map/labels/POIUI_Combat.h"
#include "Client/map/labels/POIUI_Mine.h"
#include "Client/map/labels/POIUI_Outpost.h"
#include "Client/map/screens/ArmyButtons.h"
#include "Client/map/screens/ArmyCompositionScreen.h"
#include "Client/map/screens/ArmyPresetButton.h"
#include "Client/map/screens/CombatReportScreen.h"
#include "Client/map/screens/ContesterListElement.h"
#include "Client/map/screens/EmptySlotMenu.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/map/screens/MapTouchListener.h"
#include "Client/map/screens/POIDefencesPopup.h"
#include "Client/map/screens/POIMenu.h"
#include "Client/map/screens/PlayerRow.h"
#include "Client/map/screens/PlayerRowCombatReport.h"
#include "Client/map/screens/RecallArmy.h"
#include "Client/map/screens/ScoutReportScreen.h"
#include "Client/map/terrain/DeleteInRuntime.h"
#include "Client/map/terrain/FaceSpriteToTarget.h"
#include "Client/map/terrain/InstanceStream.h"
#include "Client/map/terrain/MapDynamicProp.h"
#include "Client/map/terrain/MapPrefab3D.h"
#include "Client/screens/Components.h"
#include "Platform/scene/Registry.h"

namespace Korrin::Client {

void AddMapComponents() {
    // The components of the screens come first, so a caller of AddMapComponents needs no second
    // call for them.
    AddScreenComponents();
    using Platform::Registry::Add;
    // Sorted by class name with capitals before small letters, which is why POIUI_Outpost stands
    // before PlayerRow. The compiler checks the type but not the string: after a class is renamed,
    // its string has to stay as the templates spell it, or the templates have to change with it.
    Add<Army3D>("Army3D");
    Add<ArmyButtons>("ArmyButtons");
    Add<ArmyCompositionScreen>("ArmyCompositionScreen");
    Add<ArmyPresetButton>("ArmyPresetButton");
    Add<ArmyUI>("ArmyUI");
    Add<ArmyUpdater>("ArmyUpdater");
    Add<BLWKeepFacingCamera>("BLWKeepFacingCamera");
    Add<CameraManager>("CameraManager");
    Add<CombatReportScreen>("CombatReportScreen");
    Add<ContesterListElement>("ContesterListElement");
    Add<DeleteInRuntime>("DeleteInRuntime");
    Add<EmptySlotMenu>("EmptySlotMenu");
    Add<FaceSpriteToTarget>("FaceSpriteToTarget");
    Add<GuildTerritoryBorder3D>("GuildTerritoryBorder3D");
    Add<HexGrid3D>("HexGrid3D");
    // This name begins with a small letter although the class does not, so it cannot be derived
    // from the class name.
    Add<InstanceStream>("instanceStream");
    Add<Map3D>("Map3D");
    Add<MapAlert>("MapAlert");
    Add<MapAlerts>("MapAlerts");
    Add<MapArmies>("MapArmies");
    Add<MapDynamicProp>("MapDynamicProp");
    Add<MapGrid>("MapGrid");
    Add<MapLabels>("MapLabels");
    Add<MapPrefab3D>("MapPrefab3D");
    Add<MapScreen>("MapScreen");
    Add<MapTerritories>("MapTerritories");
    Add<MapTiles>("MapTiles");
    Add<MapTouchListener>("MapTouchListener");
    Add<MapZoomer>("MapZoomer");
    Add<POI3D>("POI3D");
    Add<POIArmy3D>("POIArmy3D");
    Add<POIDefencesPopup>("POIDefencesPopup");
    Add<POIMenu>("POIMenu");
    Add<POIMini3D>("POIMini3D");
    Add<POIUI_Base>("POIUI_Base");
    Add<POIUI_Combat>("POIUI_Combat");
    Add<POIUI_Mine>("POIUI_Mine");
    Add<POIUI_Outpost>("POIUI_Outpost");
    Add<PlayerRow>("PlayerRow");
    Add<PlayerRowCombatReport>("PlayerRowCombatReport");
    Add<RecallArmy>("RecallArmy");
    Add<ScoutReportScreen>("ScoutReportScreen");
    // Spelled with a small first letter, like instanceStream. No header included above bears this
    // class's name, so its declaration comes in through one of the others; dropping an include
    // that looks unneeded can break this line.
    Add<TerrainStream>("terrainStream");
    Add<TerritoryBorder3D>("TerritoryBorder3D");
    Add<TerritoryContestingEffect3D>("TerritoryContestingEffect3D");
}

}  // namespace Korrin::Client
