/*
 * Edits a line of text through the device's keyboard. A click opens the keyboard with the present
 * text, and OnFrame then copies its text into the field until it closes. SetText ignores equal
 * text, so this copying raises OnChanged only for real changes. Show derives the cursor and the
 * hint from the state and has to follow each change of it.
 */
#include "Platform/scene/canvas/TextField.h"

namespace Korrin::Platform {

void TextField::Describe(Description<TextField>& is) {
    is.Field("text", &TextField::m_text);
    is.Field("keyboard", &TextField::m_keyboardKind);
    is.Field("label", &TextField::m_label);
    is.Field("hint", &TextField::m_hint);
    is.Field("OnChanged", &TextField::OnChanged);
    is.Field("OnEntered", &TextField::OnEntered);
}

void TextField::SetText(std::string text) {
    if (m_text == text) return;
    m_text = std::move(text);
    Show();
    OnChanged.Raise(m_text);
}

void TextField::Show() {
    if (m_label) m_label->SetText(IsEdited() ? m_text + "|" : m_text);
    if (m_hint) m_hint->SetActive(m_text.empty() && !IsEdited());
}

void TextField::OnPointerClick(const PointerEvent&) {
    if (IsEdited()) return;
    m_keyboard = TouchKeyboard::Open(m_text, {.kind = m_keyboardKind});
    Show();
}

void TextField::OnFrame() {
    if (!m_keyboard) return;
    if (m_keyboard->Status() != KeyboardStatus::Cancelled) SetText(m_keyboard->Text());
    if (m_keyboard->IsOpen()) return;
    const bool confirmed = m_keyboard->Status() == KeyboardStatus::Done;
    // Let go before the listeners are called; otherwise the next frame would find the closed
    // keyboard and raise OnEntered again.
    m_keyboard.reset();
    Show();
    if (confirmed) OnEntered.Raise(m_text);
}

void TextField::OnDisable() {
    if (!m_keyboard) return;
    m_keyboard->Close();
    // Dropped before Show, so that the cursor disappears. OnEntered is not raised on this way.
    m_keyboard.reset();
    Show();
}

}  // namespace Korrin::Platform
