#include "Client/map/MapAlerts.h"

#include "Client/map/Map3D.h"
#include "Client/map/MapAlert.h"
#include "Client/map/Pooled.h"

namespace Korrin::Client {

void MapAlerts::Describe(Description<MapAlerts>& is) {
    is.Field("m_alertsParent", &MapAlerts::m_alertsParent);
    is.Field("m_alertsArea", &MapAlerts::m_alertsArea);
    is.Field("m_alertPrefab", &MapAlerts::m_alertPrefab);
}

void MapAlerts::OnEnable() {
    Clear();
    m_alertsUpdateTime = -1;
}

void MapAlerts::OnFrame() {
    if (Map3D::Created()) UpdateAlerts();
}

void MapAlerts::Clear() {
    for (const Ref<MapAlert>& alert : std::exchange(m_alerts, {}))
        if (alert) Pooled::GiveBack(&alert->Owner());
    m_shown.clear();
}

// Armies change at every moment, and alerts seldom: a marker under a finger stays the same one.
void MapAlerts::UpdateAlerts() {
    const std::int64_t changed = StateMap::MapAlertsTemperTime();
    if (std::exchange(m_alertsUpdateTime, changed) == changed) return;
    StateMap::UpdateMapAlerts();
    if (StateMap::MapAlerts() == m_shown) return;
    Clear();
    m_shown = StateMap::MapAlerts();
    for (const StateMapAlert& alert : m_shown) {
        auto* const arrow = Pooled::Take<MapAlert>(m_alertPrefab, *m_alertsParent);
        if (!arrow) return;
        m_alerts.emplace_back(arrow);
        arrow->Init(alert);
    }
}

}  // namespace Korrin::Client
