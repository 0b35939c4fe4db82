#include "Client/map/armies/MapArmies.h"

#include <set>
#include <utility>

#include "Base/Errors.h"
#include "Client/core/Core.h"
#include "Client/core/state/StateMap.h"
#include "Client/core/state/StateUpdates.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapSelection.h"
#include "Client/map/Pooled.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/armies/LineIntersection.h"
#include "Client/map/armies/POIArmy3D.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"

namespace Korrin::Client {

void MapArmies::Describe(Description<MapArmies>& is) {
    is.Field("m_army3DPrefab", &MapArmies::m_army3DPrefab);
    is.Field("m_poiArmy3DPrefab", &MapArmies::m_poiArmy3DPrefab);
    is.Field("m_armiesRoot", &MapArmies::m_armiesRoot);
    is.Field("m_poiArmiesRoot", &MapArmies::m_poiArmiesRoot);
}

Army3D* MapArmies::Find(const Guid& armyId) const {
    const auto found = m_armies.find(armyId);
    return found == m_armies.end() ? nullptr : found->second.Get();
}

void MapArmies::Reset() {
    m_looksAnew = true;
    if (std::exchange(m_armiesResetCount, StateUpdates::ArmiesResetCount()) == StateUpdates::ArmiesResetCount()) return;
    while (!m_armies.empty()) Remove(m_armies, m_armies.begin()->first);
    while (!m_poiArmies.empty()) Remove(m_poiArmies, m_poiArmies.begin()->first);
}

void MapArmies::Update() {
    // Taken over first: an army that can't be shown fails once, and keeps no other from moving.
    const std::set<Guid> changed = StateUpdates::GetUpdatedArmies();
    StateUpdates::ClearUpdatedArmies();
    for (const Guid& id : changed) Guarded("An army on the map", [&] { UpdateArmy(id); });
    m_looksAnew |= !changed.empty();
    const bool hasChanged =
        std::exchange(m_seenChanges, StateMap::MapAlertsTemperTime()) != StateMap::MapAlertsTemperTime();
    for (const auto& [id, view] : m_armies) {
        if (!view->Owner().IsActive()) continue;
        if (hasChanged) view->UpdateColor();
        view->UpdateArmy();
    }
}

// ---- one that has changed ----

void MapArmies::UpdateArmy(const Guid& id) {
    const Rules::OutArmy* const army = Core::GameState().Armies().Find(id);
    const bool isInPoi = army && army->IsInPoi(), wasInPoi = m_poiArmies.contains(id);
    if (army && (isInPoi || wasInPoi) && army->TargetHexPos() == MapSelection::Hex())
        Map3D::Instance()->UpdatePOIMenuSoon();

    if (army && !isInPoi)
        Show(m_armies, m_army3DPrefab, *m_armiesRoot, *army);
    else
        Remove(m_armies, id);
    if (!isInPoi || army->PlayerId() != Core::Player().Id())
        Remove(m_poiArmies, id);
    else if (!wasInPoi)
        Show(m_poiArmies, m_poiArmy3DPrefab, *m_poiArmiesRoot, *army);
}

template <class View>
void MapArmies::Show(Views<View>& views, const std::shared_ptr<const Template>& from, Object& root,
                     const Rules::OutArmy& army) {
    Ref<View>& view = views[army.Id()];
    if (!view) view = Pooled::Take<View>(from, root);
    if (!view || !Guarded("An army on the map", [&] { view->Init(Share(army)); })) Remove(views, army.Id());
}

template <class View>
void MapArmies::Remove(Views<View>& views, const Guid& id) {
    const auto found = views.find(id);
    if (found == views.end()) return;
    if (found->second) Pooled::GiveBack(&found->second->Owner());
    views.erase(found);
}

// ---- which are seen ----

void MapArmies::UpdateVisibility() {
    constexpr float Extra = 0.2f;  // beyond each edge of what is seen
    const Platform::Rect& ground = Map3D::Instance()->VisibleGround();
    const Ref<Army3D> selected = MapSelection::Army();
    const bool isSameGround = std::exchange(m_seenGround, ground) == ground;
    const bool isSameSelected = std::exchange(m_selected, selected) == selected;
    if (!std::exchange(m_looksAnew, false) && isSameGround && isSameSelected) return;

    const Platform::Rect around{ground.x - Extra * ground.width, ground.y - Extra * ground.height,
                                (1 + 2 * Extra) * ground.width, (1 + 2 * Extra) * ground.height};
    const auto onGround = [](const Vector3& place) { return Vector2{place.x, place.z}; };
    for (const auto& [id, view] : m_armies) {
        const bool isShown = view == selected || LineIntersection::IntersectLine(around, onGround(view->OriginPos()),
                                                                                 onGround(view->TargetPos()));
        if (view->Owner().IsActive() == isShown) continue;
        if (isShown) view->UpdateColor(), view->UpdateArmy();
        view->Owner().SetActive(isShown);
    }
}

}  // namespace Korrin::Client
