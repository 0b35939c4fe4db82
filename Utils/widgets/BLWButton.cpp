#include "Utils/widgets/BLWButton.h"

#include <algorithm>

#include "Utils/Upward.h"
#include "Utils/sound/AudioWrapper.h"

namespace Brellow::Utils {

void BLWButton::Describe(Description<BLWButton>& is) {
    is.Field("m_key", &BLWButton::m_key);
    is.Field("m_icons", &BLWButton::m_icons);
    is.Field("OnClick", &BLWButton::OnClick);
    is.Field("OnDisabledClick", &BLWButton::OnDisabledClick);
    is.Field("m_visualButton", &BLWButton::m_visualButton);
    is.Field("m_otherLabels", &BLWButton::m_otherLabels);
    is.Field("m_otherLabelValues", &BLWButton::m_otherLabelValues);
    is.Field("m_activeLayout", &BLWButton::m_activeLayout);
    is.Field("m_disablePressedState", &BLWButton::m_disablePressedState);
    is.Field("m_audioId", &BLWButton::m_audioId);
}

void BLWButton::OnWake() {
    UpdateLabels();
    UpdateIcons();
    // A script may have chosen already, as when it switched the button off.
    if (!m_activeLayout.empty() && Layout() && !Layout()->IsChosen()) Layout()->ActivateLayout(m_activeLayout);
}

// ---- touches ----

void BLWButton::OnPointerClick(const PointerEvent&) {
    if (m_disabled) return OnDisabledClick.Raise();
    OnClick.Raise();
    if (const auto audio = AudioWrapper::Instance()) audio->PostEvent("ui_tap_" + ToText(m_audioId));
    if (const BLWButtonClick listener = m_onBLWButtonClick) listener(*this);  // a copy: it may set another one
}

void BLWButton::OnPointerDown(const PointerEvent&) {
    if (m_disabled || m_disablePressedState) return;
    SetButtonState(BLWButtonState::pressed);
    if (m_visualButton) m_visualButton->SetPressed(true);
}

void BLWButton::OnPointerUp(const PointerEvent&) {
    if (!m_disabled && !m_disablePressedState) SetButtonState(BLWButtonState::active);
    if (m_visualButton) m_visualButton->SetPressed(false);
}

void BLWButton::SetListener(BLWButtonClick callback) {
    OnClick.RemoveAll();
    m_onBLWButtonClick = std::move(callback);
}

// ---- states ----

Ref<BLWLayout> BLWButton::Layout() {
    if (!m_layout && m_visualButton) m_layout = m_visualButton->Owner().Find<BLWLayout>();
    return m_layout;
}

void BLWButton::SetActive(bool enabled) {
    m_disabled = !enabled;
    SetButtonState(enabled ? BLWButtonState::active : BLWButtonState::disabled);
}

void BLWButton::SetButtonState(BLWButtonState state) {
    if (const auto layout = Layout()) layout->ActivateLayout(ToText(state));
}

// ---- texts and icons ----

void BLWButton::SetLabel(std::string label, BLWTextFieldID fieldID) {
    m_labelOverrides[fieldID] = std::move(label);
    UpdateLabels();
}

void BLWButton::UpdateLabels() {
    UpdateLabel(BLWTextFieldID::Main);
    for (const BLWTextFieldID fieldID : m_otherLabels) UpdateLabel(fieldID);
}

void BLWButton::UpdateLabel(BLWTextFieldID fieldID) {
    if (!m_visualButton) return;
    if (const auto own = m_labelOverrides.find(fieldID); own != m_labelOverrides.end())
        m_visualButton->SetLabel(own->second, fieldID);
    else if (const std::string* key = KeyOf(fieldID))
        m_visualButton->SetLabel(Upward::Text(*key), fieldID);
}

const std::string* BLWButton::KeyOf(BLWTextFieldID fieldID) const {
    if (fieldID == BLWTextFieldID::Main) return &m_key;
    const auto place = static_cast<std::size_t>(std::ranges::find(m_otherLabels, fieldID) - m_otherLabels.begin());
    return place < m_otherLabelValues.size() ? &m_otherLabelValues[place] : nullptr;
}

void BLWButton::SetIcon(SpritePtr sprite, int iconNumber) {
    const auto place = static_cast<std::size_t>(std::max(iconNumber, 0));
    if (place >= m_icons.size()) m_icons.resize(place + 1);
    m_icons[place] = std::move(sprite);
    if (m_visualButton) m_visualButton->SetIcon(m_icons[place], iconNumber);
}

void BLWButton::UpdateIcons() {
    if (!m_visualButton) return;
    for (std::size_t i = 0; i < m_icons.size(); ++i) m_visualButton->SetIcon(m_icons[i], static_cast<int>(i));
}

void BLWButton::SetColor(const Color& color) {
    if (m_visualButton) m_visualButton->SetColor(color, BLWTextFieldID::Main);
}

// ---- looks ----

void BLWButton::SetTemplate(const std::shared_ptr<const Template>& from) {
    auto* const worn = m_unusedTemplates.Take<BLWButtonTemplate>(from, Owner());
    if (!worn) return;
    UiRect* const rect = worn->Owner().Rect();
    const UiRect* const before = m_visualButton ? m_visualButton->Owner().Rect() : nullptr;
    if (const UiRect* const model = m_visualButton ? before : Owner().Rect(); rect && model) {
        worn->Owner().SetLocalPosition({});
        if (before) rect->SetAnchoredPosition(before->AnchoredPosition());
        rect->SetSize(model->Own().Size());
    }
    if (m_visualButton) {
        m_visualButton->SetPressed(false);
        m_unusedTemplates.Put(m_visualButton->Owner());
    }
    m_visualButton = worn;
    m_layout = worn->Owner().Find<BLWLayout>();
    UpdateLabels();
    // One that was worn before may have been put away in any state.
    SetButtonState(m_disabled ? BLWButtonState::disabled : BLWButtonState::active);
}

}  // namespace Brellow::Utils
