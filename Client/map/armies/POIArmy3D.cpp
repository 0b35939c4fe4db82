#include "Client/map/armies/POIArmy3D.h"

#include "Client/map/Map3D.h"
#include "Client/map/armies/RouteLine.h"
#include "Engine/Core/army/OutArmy.h"

namespace Korrin::Client {

void POIArmy3D::Describe(Description<POIArmy3D>& is) { is.Field("m_line", &POIArmy3D::m_line); }

void POIArmy3D::Init(std::shared_ptr<const Rules::OutArmy> army) {
    m_army = std::move(army);
    m_originPos = Map3D::HexPosToWorldPos(m_army->OriginHexPos());
    m_targetPos = Map3D::HexPosToWorldPos(m_army->TargetHexPos());
    const Vector3 raised(0, 1, 0);
    LayRouteLine(*m_line, m_originPos + raised, m_targetPos + raised);
}

}  // namespace Korrin::Client
