#include "Client/base/screens/DismissUnitsConfirmation.h"

#include "Client/base/screens/UnitWork.h"
#include "Client/core/LS.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

void DismissUnitsConfirmation::Describe(Description<DismissUnitsConfirmation>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_title", &DismissUnitsConfirmation::m_title);
    is.Field("m_label", &DismissUnitsConfirmation::m_label);
    is.Field("m_units", &DismissUnitsConfirmation::m_units);
    is.Operation("OnDimissClicked", &DismissUnitsConfirmation::OnDimissClicked);
}

void DismissUnitsConfirmation::Open(std::string_view title, std::string_view description,
                                    const Rules::UnitList& selectedUnits, std::function<void()> dismissConfirmed) {
    auto* const popup = BLWScreenManager::Show<DismissUnitsConfirmation>(ScreenID::DismissUnitsConfirmation);
    if (!popup) return;
    popup->m_title->SetLabel(LS::Get(title));
    popup->m_label->SetLabel(LS::Get(description));
    popup->m_callback = std::move(dismissConfirmed);
    popup->m_units->Clear();
    for (const Rules::ArmyUnits& stack : selectedUnits)
        if (stack.Amount() > 0) UnitWork::ShowUnits(*popup->m_units->GetNewObject<BLWButton>(), stack);
}

void DismissUnitsConfirmation::OnDimissClicked() {
    HideMe();
    if (const auto callback = std::exchange(m_callback, {})) callback();  // only once, however often it is pressed
}

}  // namespace Korrin::Client
