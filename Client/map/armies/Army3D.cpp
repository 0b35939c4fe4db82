#include "Client/map/armies/Army3D.h"

#include "Engine/Core/army/OutArmy.h"

namespace Korrin::Client {

void Army3D::Describe(Description<Army3D>& is) { is.Field("m_armyRoot", &Army3D::m_armyRoot); }

void Army3D::Init(std::shared_ptr<Rules::OutArmy> army) { m_army = std::move(army); }
void Army3D::UpdateArmy() {}
bool Army3D::IsGoingOut() const { return m_army && m_army->IsGoingOut(); }
Color Army3D::GetLineColor() const { return {}; }
void Army3D::SetSelected(bool) {}
void Army3D::Dealloc() { m_army.reset(); }

}  // namespace Korrin::Client
