#include "Client/map/MapAlerts.h"

namespace Korrin::Client {

void MapAlerts::Describe(Description<MapAlerts>& is) {
    is.Field("m_alertsParent", &MapAlerts::m_alertsParent);
    is.Field("m_alertsArea", &MapAlerts::m_alertsArea);
    is.Field("m_alertPrefab", &MapAlerts::m_alertPrefab);
}

void MapAlerts::UpdateAlerts() {}
void MapAlerts::OnEnable() {}

}  // namespace Korrin::Client
