#include "Client/screens/ArmyCompositionSlider.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWKeyboardEditable.h"
#include "Utils/widgets/BLWSlider.h"

namespace Korrin::Client {

void ArmyCompositionSlider::Describe(Description<ArmyCompositionSlider>& is) {
    is.Field("m_unitButton", &ArmyCompositionSlider::m_unitButton);
    is.Field("m_unitNameLabel", &ArmyCompositionSlider::m_unitNameLabel);
    is.Field("m_unitsQuantityLabel", &ArmyCompositionSlider::m_unitsQuantityLabel);
    is.Field("m_keyboard", &ArmyCompositionSlider::m_keyboard);
}

void ArmyCompositionSlider::Init(IArmyCompositionSlider* ui, const Rules::ArmyUnits& unit, int) {
    m_ui = ui;
    m_units = Share(unit);
}

int ArmyCompositionSlider::Value() const { return 0; }
void ArmyCompositionSlider::SetValue(int) {}
void ArmyCompositionSlider::OnDisable() {}

}  // namespace Korrin::Client
