#include "Client/base/screens/ArmyInfoScreen.h"

#include "Platform/scene/canvas/Image.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void ArmyInfoScreen::Describe(Description<ArmyInfoScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_capacity", &ArmyInfoScreen::m_capacity);
    is.Field("m_capacityProgress", &ArmyInfoScreen::m_capacityProgress);
    is.Field("m_assault", &ArmyInfoScreen::m_assault);
    is.Field("m_antiArmor", &ArmyInfoScreen::m_antiArmor);
    is.Field("m_mechanized", &ArmyInfoScreen::m_mechanized);
    is.Field("m_cargo", &ArmyInfoScreen::m_cargo);
    is.Field("m_unitsAtHospital", &ArmyInfoScreen::m_unitsAtHospital);
    is.Field("m_unitsProduced", &ArmyInfoScreen::m_unitsProduced);
    is.Operation("DismissClicked", &ArmyInfoScreen::DismissClicked);
}

void ArmyInfoScreen::OnEnable() {}
void ArmyInfoScreen::OnDisable() {}
void ArmyInfoScreen::Fill() {}
void ArmyInfoScreen::DismissClicked() {}

}  // namespace Korrin::Client
