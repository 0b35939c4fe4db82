#include "Client/screens/ArmyCompositionSlider.h"

#include <algorithm>

#include "Base/Numbers.h"
#include "Client/core/AssetCache.h"
#include "Client/core/LS.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWKeyboardEditable.h"
#include "Utils/widgets/BLWSlider.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;

void ArmyCompositionSlider::Describe(Description<ArmyCompositionSlider>& is) {
    is.Needs("m_unitButton", &ArmyCompositionSlider::m_unitButton);
    is.Needs("m_unitNameLabel", &ArmyCompositionSlider::m_unitNameLabel);
    is.Needs("m_unitsQuantityLabel", &ArmyCompositionSlider::m_unitsQuantityLabel);
    is.Needs("m_keyboard", &ArmyCompositionSlider::m_keyboard);
}

void ArmyCompositionSlider::Init(IArmyCompositionSlider* ui, const Rules::ArmyUnits& unit, int count) {
    if (!m_slider) Connect();
    m_ui = ui;
    m_units = Share(unit);
    m_unitNameLabel->SetLabel(LS::Get(unit.Config()->Name));
    m_unitButton->SetIcon(AssetCache::GetArmyUnitIcon(unit.Config()->Icon));
    m_unitButton->SetLabel(NumberToText(unit.Config()->Level()));
    SetValue(count);
}

void ArmyCompositionSlider::Connect() {
    m_slider = Owner().FindBelow<BLWSlider>(Platform::Among::All);  // rows are filled while their panel is hidden
    m_slider->SetWholeNumbers(true);
    m_slider->OnValueChanged.Add([this](float) { UpdateQuantityLabel(true); });
    m_keyboard->OnGetValue = [this] { return Value(); };
    m_keyboard->OnValueEntered = [this](int value) {
        m_slider->SetValueDontNotify(static_cast<float>(value));
        UpdateQuantityLabel(true);
    };
}

// A float knows no whole numbers beyond 16 million.
int ArmyCompositionSlider::Value() const { return std::min(ToInt32(m_slider->Value()), m_units->Amount()); }

void ArmyCompositionSlider::SetValue(int count) {
    m_slider->SetValueDontNotify(0);  // or the new range would move the old value, and tell it
    m_slider->SetMax(static_cast<float>(m_units->Amount()));
    m_slider->SetValueDontNotify(static_cast<float>(count));
    UpdateQuantityLabel(false);
}

void ArmyCompositionSlider::UpdateQuantityLabel(bool validate) {
    int amount = Value();
    if (validate && m_ui) {
        amount = m_ui->AdjustUnitAmount(*m_units, amount);
        m_slider->SetValueDontNotify(static_cast<float>(amount));
    }
    m_unitsQuantityLabel->SetLabel(FormatLargeValue(amount), BLWText::BLWTextFieldID::Amount);
    if (m_ui) m_ui->UpdateArmyTotals();
}

}  // namespace Korrin::Client
