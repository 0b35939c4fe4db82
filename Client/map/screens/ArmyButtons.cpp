#include "Client/map/screens/ArmyButtons.h"

#include "Client/map/armies/Army3D.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

void ArmyButtons::Describe(Description<ArmyButtons>& is) {
    is.Field("m_layout", &ArmyButtons::m_layout);
    is.Field("m_heroButton", &ArmyButtons::m_heroButton);
    is.Operation("RecallClicked", &ArmyButtons::RecallClicked);
    is.Operation("InfoClicked", &ArmyButtons::InfoClicked);
    is.Operation("SpeedUpClicked", &ArmyButtons::SpeedUpClicked);
}

void ArmyButtons::Init(Client::Army3D&) {}
void ArmyButtons::RecallClicked() {}
void ArmyButtons::InfoClicked() {}
void ArmyButtons::SpeedUpClicked() {}
void ArmyButtons::OnLateFrame() {}
void ArmyButtons::OnDisable() {}

}  // namespace Korrin::Client
