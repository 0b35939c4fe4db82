#include "Utils/widgets/BLWText.h"

#include "Platform/scene/Culture.h"
#include "Utils/Upward.h"

namespace Brellow::Utils {

using Korrin::Platform::Culture;
using Korrin::Platform::Label;

void BLWText::Describe(Description<BLWText>& is) {
    is.Field("m_key", &BLWText::m_key);
    is.Field("m_fieldID", &BLWText::m_fieldID);
    is.Field("m_alignment", &BLWText::m_alignment);
    is.Field("m_overflowMode", &BLWText::m_overflowMode);
    is.Field("m_enableWordWrapping", &BLWText::m_enableWordWrapping);
    is.Field("m_forceUpperCase", &BLWText::m_forceUpperCase);
    is.Field("m_setFromScript", &BLWText::m_setFromScript);
    is.Field("m_textLabel", &BLWText::m_textLabel);
}

void BLWText::OnWake() {
    UpdateSettings();
    if (!m_setFromScript) UpdateLabel();
}

void BLWText::SetLabel(std::string label, BLWTextFieldID fieldID) {
    if (fieldID != m_fieldID) return;
    m_labelOverride = std::move(label);
    UpdateLabel();
}

void BLWText::SetKey(std::string key) {
    m_key = std::move(key);
    m_labelOverride.reset();
    UpdateLabel();
}

void BLWText::SetColor(const Color& color, BLWTextFieldID fieldID) {
    if (fieldID == m_fieldID && m_textLabel) m_textLabel->SetTint(color);
}

void BLWText::SetText(std::string text) {
    if (m_textLabel) m_textLabel->SetText(std::move(text));
}

void BLWText::UpdateLabel() {
    std::string text = m_labelOverride ? *m_labelOverride : Upward::Text(m_key);
    SetText(m_forceUpperCase ? Culture::Current().ToUpper(text) : std::move(text));
}

void BLWText::UpdateSettings() {
    if (!m_textLabel) return;
    auto style = m_textLabel->Style();
    style.alignment = m_alignment.value_or(style.alignment);
    style.overflow = m_overflowMode.value_or(style.overflow);
    style.wraps = m_enableWordWrapping.value_or(style.wraps);
    m_textLabel->SetStyle(style);
}

void BLWText::SetTemplate(const std::shared_ptr<const Template>& from) {
    auto* const label = m_unusedTemplates.Take<Label>(from, Owner());
    if (!label) return;
    if (label->Owner().Rect() && Owner().Rect()) {
        label->Owner().SetLocalPosition({});
        label->Owner().Rect()->SetSize(Owner().Rect()->Own().Size());
    }
    label->SetText(Text());
    if (m_textLabel && &m_textLabel->Owner() == &Owner())
        m_textLabel->SetEnabled(false);
    else if (m_textLabel)
        m_unusedTemplates.Put(m_textLabel->Owner());
    m_textLabel = label;
    UpdateLabel();
    UpdateSettings();
}

}  // namespace Brellow::Utils
