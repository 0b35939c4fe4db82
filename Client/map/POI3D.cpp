#include "Client/map/POI3D.h"

#include "Client/map/POIMini3D.h"
#include "Client/map/screens/POIUI.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/Object.h"

namespace Korrin::Client {

void POI3D::Describe(Description<POI3D>& is) {
    is.Field("m_root", &POI3D::m_root);
    is.Field("m_shieldPrefab", &POI3D::m_shieldPrefab);
    is.Field("m_outpostShieldPrefab", &POI3D::m_outpostShieldPrefab);
}

void POI3D::Init(std::shared_ptr<Rules::POI> poi, POIMini3D& marker) {
    m_poi = std::move(poi);
    m_poiMini3D = &marker;
}

void POI3D::UpdatePOI(std::shared_ptr<Rules::POI> poi) { m_poi = std::move(poi); }

void POI3D::Dealloc() {
    m_poi = nullptr;
    m_poiMini3D = nullptr;
}

}  // namespace Korrin::Client
