#include "Client/map/screens/ArmyUI.h"

#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void ArmyUI::Describe(Description<ArmyUI>& is) {
    is.Field("m_container", &ArmyUI::m_container);
    is.Field("m_label", &ArmyUI::m_label);
    is.Field("m_timer", &ArmyUI::m_timer);
    is.Field("m_playerColor", &ArmyUI::m_playerColor);
    is.Field("m_neutralColor", &ArmyUI::m_neutralColor);
}

void ArmyUI::SetStaticScale(const CameraManager&) {}
void ArmyUI::Init(Army3D&) {}
void ArmyUI::OnLateFrame() {}

}  // namespace Korrin::Client
