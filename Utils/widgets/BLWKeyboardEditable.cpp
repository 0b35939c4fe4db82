#include "Utils/widgets/BLWKeyboardEditable.h"

#include "Base/Text.h"

namespace Brellow::Utils {

using Korrin::Platform::KeyboardKind;
using Korrin::Platform::KeyboardStatus;
using Korrin::Platform::TouchKeyboard;

void BLWKeyboardEditable::Hide() {
    if (m_keyboard) m_keyboard->Close();
}

void BLWKeyboardEditable::OnPointerClick(const Korrin::Platform::PointerEvent&) {
    if (m_keyboard && m_keyboard->IsOpen()) return;
    const std::string value = OnGetValue ? Korrin::NumberToText(OnGetValue()) : "";
    m_keyboard = TouchKeyboard::Open(value, {.kind = KeyboardKind::NumberPad});
}

void BLWKeyboardEditable::OnFrame() {
    if (!m_keyboard || m_keyboard->Status() != KeyboardStatus::Done) return;
    const int value = Korrin::ParseLooseNumber<std::int32_t>(m_keyboard->Text()).value_or(0);
    m_keyboard = nullptr;
    if (OnValueEntered) OnValueEntered(value);
}

}  // namespace Brellow::Utils
