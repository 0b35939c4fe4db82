#include "Utils/widgets/BLWKeyboardEditable.h"

#include "Base/Text.h"
#include "Platform/scene/canvas/Label.h"

namespace Brellow::Utils {

using Korrin::Platform::KeyboardKind;
using Korrin::Platform::KeyboardStatus;
using Korrin::Platform::Label;
using Korrin::Platform::TouchKeyboard;

void BLWKeyboardEditable::Hide() {
    if (m_keyboard) m_keyboard->Close();
}

void BLWKeyboardEditable::OnPointerClick(const Korrin::Platform::PointerEvent&) {
    if (m_keyboard && m_keyboard->IsOpen()) return;
    const std::string value = OnGetValue ? Korrin::NumberToText(OnGetValue()) : "";
    m_keyboard = TouchKeyboard::Open(value, {.kind = KeyboardKind::NumberPad});
}

void BLWKeyboardEditable::OnDisable() {
    Hide();
    ShowValue();
}

void BLWKeyboardEditable::OnFrame() {
    if (!m_keyboard) return;
    if (m_keyboard->IsOpen()) return ShowWritten();
    ShowValue();
    if (m_keyboard->Status() != KeyboardStatus::Done) return;
    const int value = Korrin::ParseLooseNumber<std::int32_t>(m_keyboard->Text()).value_or(0);
    m_keyboard = nullptr;
    if (OnValueEntered) OnValueEntered(value);
}

void BLWKeyboardEditable::ShowWritten() {
    auto* const label = Owner().FindBelow<Label>();
    if (!label) return;
    if (label->Text() != m_written) m_value = label->Text();
    m_written = m_keyboard->Text() + "|";
    label->SetText(m_written);
}

void BLWKeyboardEditable::ShowValue() {
    if (m_written.empty()) return;
    auto* const label = Owner().FindBelow<Label>(Korrin::Platform::Among::All);
    if (label && label->Text() == m_written) label->SetText(m_value);
    m_written.clear();
}

}  // namespace Brellow::Utils
