#include "Client/map/armies/POIArmy3D.h"

namespace Korrin::Client {

void POIArmy3D::Describe(Description<POIArmy3D>& is) { is.Field("m_line", &POIArmy3D::m_line); }

void POIArmy3D::Init(std::shared_ptr<Rules::OutArmy> army) { m_army = std::move(army); }

}  // namespace Korrin::Client
