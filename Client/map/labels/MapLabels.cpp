/*
 * Takes the map's labels from pools, gives them back, and settles how they show. The Create
 * methods enter a label in the static lists that the frame methods go through, and the Destroy
 * methods take it out before it returns to its pool. OnFrame sets layout, scale and visibility,
 * and OnLateFrame lets the plates give way to each other. All instances share these lists.
 */
#include "Client/map/labels/MapLabels.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/Pooled.h"
#include "Client/map/labels/ArmyUI.h"

namespace Korrin::Client {

namespace {
// All that are shown, whether or not the map's screen is open.
std::unordered_map<Platform::LifeId, Ref<POIUI>> s_poiUIs;
// Those of them, and of the armies', that give way to each other. In the order in which they came, but outposts first:
// their clocks are few, and count more than strangers' names.
std::vector<Ref<MapOverlay>> s_plates;

// An outpost goes in front of everything, so of several outposts the newest comes first.
void AddPlate(MapOverlay& label, bool isFirst = false) {
    if (label.HasPlate()) s_plates.emplace(isFirst ? s_plates.begin() : s_plates.end(), &label);
}
void RemovePlate(const MapOverlay& label) {
    if (!label.HasPlate()) return;
    // References that have become empty are dropped along the way.
    std::erase_if(s_plates, [&](const Ref<MapOverlay>& other) { return !other || other.Get() == &label; });
}
}  // namespace

void MapLabels::Describe(Description<MapLabels>& is) {
    is.Field("m_poiUI_BasePrefab", &MapLabels::m_poiUI_BasePrefab);
    is.Field("m_poiUI_MinePrefab", &MapLabels::m_poiUI_MinePrefab);
    is.Field("m_poiUI_OutpostPrefab", &MapLabels::m_poiUI_OutpostPrefab);
    is.Field("m_poiUI_CombatPrefab", &MapLabels::m_poiUI_CombatPrefab);
    is.Field("m_armyUIPrefab", &MapLabels::m_armyUIPrefab);
    is.Field("m_poiUIRoot", &MapLabels::m_poiUIRoot);
    is.Field("m_armyUIRoot", &MapLabels::m_armyUIRoot);
}

void MapLabels::OnFrame() {
    if (!Map3D::Created()) return;
    UpdateLayout();
    MapOverlay::SetStaticScale(Map3D::Instance()->CameraManager());
    const bool isNear = !Map3D::Instance()->InMinimapMode();
    m_armyUIRoot->SetActive(isNear);
    m_poiUIRoot.front()->SetActive(isNear);
}

void MapLabels::UpdateLayout() {
    const Map3D& map = *Map3D::Instance();
    const std::string_view layout = map.CameraManager().Zoom() < map.POIUILayoutThreshold() ? "full" : "small";
    // The exchange stores the new layout and returns the old one, so labels are touched only when
    // the zoom crosses the threshold. With a threshold of 30, 29.9 is "full" and 30 is "small".
    // Labels made later get m_uiLayout in CreatePOIUI.
    if (std::exchange(m_uiLayout, layout) == layout) return;
    using enum POIUI::POIUI_Type;
    for (const auto& [id, label] : s_poiUIs)
        if (label && (label->GetUIType() == Base || label->GetUIType() == MininingSpot)) label->SetActiveLayout(layout);
}

// The player's own stand first, and the others beside them.
void MapLabels::OnLateFrame() {
    std::vector<MapOverlay*> seen;
    for (const auto& label : s_plates)
        if (label && label->IsPlateSeen()) seen.push_back(label.Get());
    // Has to be stable, so that the order of s_plates holds within both groups.
    std::ranges::stable_partition(seen, &MapOverlay::IsOwn);
    std::vector<Platform::Rect> taken;
    // Each label is given the places of those before it, and its own is added afterwards. The
    // first finds the list empty and so has first choice.
    for (MapOverlay* const label : seen) taken.push_back(label->GiveWay(taken));
}

POIUI* MapLabels::CreatePOIUI(POI3D& poi3D, POIUI::POIUI_Type type) {
    // Indexed by type, so the order has to match POIUI_Type, with Invalid after these four. The
    // check below keeps the index in range.
    const std::shared_ptr<const Template>* const templates[] = {&m_poiUI_BasePrefab, &m_poiUI_MinePrefab,
                                                                &m_poiUI_OutpostPrefab, &m_poiUI_CombatPrefab};
    if (type >= POIUI::POIUI_Type::Invalid) return nullptr;
    // Goes under the first root for now, because the label itself tells which root it belongs to
    // and has to exist before it can be asked.
    auto* const label = Pooled::Take<POIUI>(*templates[static_cast<std::size_t>(type)], *m_poiUIRoot.front());
    if (!label) return nullptr;
    const Ref<Object>& root = m_poiUIRoot.at(static_cast<std::size_t>(label->GetPOIRootIndex()));
    label->Owner().SetParent(root->Child(ToText(type)), Brellow::Utils::Keep::Local);
    // Set anew each time, since a label from the pool can have been in use before.
    label->Owner().SetLocalScale({1, 1, 1});
    label->Init(poi3D, m_uiLayout);
    s_poiUIs.emplace(label->Id(), label);
    AddPlate(*label, type == POIUI::POIUI_Type::Outpost);
    return label;
}

void MapLabels::DestroyPOIUI(POIUI* label) {
    if (!label) return;
    s_poiUIs.erase(label->Id());
    RemovePlate(*label);
    Pooled::GiveBack(&label->Owner());
}

void MapLabels::Cleanup() {
    // The exchange empties the map first, so the erase in DestroyPOIUI can't disturb this loop.
    // DestroyPOIUI ignores a null label.
    for (const auto& [id, label] : std::exchange(s_poiUIs, {})) DestroyPOIUI(label.Get());
}

ArmyUI* MapLabels::CreateArmyUI(Army3D& army3D) {
    auto* const label = Pooled::Take<ArmyUI>(m_armyUIPrefab, *m_armyUIRoot);
    if (!label) return nullptr;
    label->Owner().SetLocalScale({1, 1, 1});
    label->Init(army3D);
    // Army labels are not entered in s_poiUIs, so the switch of layouts and Cleanup pass them by.
    AddPlate(*label);
    return label;
}

void MapLabels::DestroyArmyUI(ArmyUI* label) {
    if (!label) return;
    RemovePlate(*label);
    Pooled::GiveBack(&label->Owner());
}

}  // namespace Korrin::Client
