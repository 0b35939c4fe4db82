// The labels that float over the map: one for each base, mine, outpost and army, and a mark over each combat. POI3D and
// Army3D take theirs here from the pools, and give them back.
//
// It lies with the map's screen, on whose canvas the labels are.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "Client/core/Names.h"
#include "Client/map/labels/POIUI.h"
#include "Utils/scenes/SingletonBehaviour.h"

namespace Korrin::Client {

class Army3D;
class ArmyUI;

class MapLabels : public Brellow::Utils::SingletonBehaviour<MapLabels> {
public:
    static constexpr int Order = 10;  // after the labels, when they have placed themselves
    static void Describe(Description<MapLabels>& is);

    // ---- none without a template ----
    POIUI* CreatePOIUI(POI3D& poi3D, POIUI::POIUI_Type type);
    POIUI* CreatePOICombatIndicator(POI3D& poi3D) { return CreatePOIUI(poi3D, POIUI::POIUI_Type::Combat); }
    ArmyUI* CreateArmyUI(Army3D& army3D);

    // ---- nothing for none ----
    static void DestroyPOIUI(POIUI* label);
    static void DestroyArmyUI(ArmyUI* label);
    static void Cleanup();  // takes back all labels of points

    void OnFrame() override;  // how large they are, and how much they tell, before they place themselves
    void OnLateFrame() override;

private:
    void UpdateLayout();

    std::shared_ptr<const Template> m_poiUI_BasePrefab, m_poiUI_MinePrefab, m_poiUI_OutpostPrefab, m_poiUI_CombatPrefab;
    std::shared_ptr<const Template> m_armyUIPrefab;
    std::vector<Ref<Object>> m_poiUIRoot;  // each with a child for every kind
    Ref<Object> m_armyUIRoot;

    std::string_view m_uiLayout;  // by the distance
};

}  // namespace Korrin::Client
