// A line that the player writes with the device's keyboard.
#pragma once
#include <memory>

#include "Platform/input/PointerHandlers.h"
#include "Platform/input/TouchKeyboard.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/canvas/UiEvent.h"

namespace Korrin::Platform {

class TextField : public Component, public PointerClickHandler {
public:
    static void Describe(Description<TextField>& is);

    const std::string& Text() const { return m_text; }
    void SetText(std::string text);
    bool IsEdited() const { return m_keyboard && m_keyboard->IsOpen(); }

    UiEvent<std::string> OnChanged;  // with each letter, and by SetText
    UiEvent<std::string> OnEntered;  // confirmed on the keyboard

    void OnWake() override { Show(); }
    void OnFrame() override;
    void OnDisable() override;
    void OnPointerClick(const PointerEvent& pointer) override;

private:
    void Show();

    std::string m_text;
    KeyboardKind m_keyboardKind = KeyboardKind::Text;
    Ref<Label> m_label;
    Ref<Object> m_hint;  // shown while there is no text, and nobody writes one
    std::shared_ptr<TouchKeyboard> m_keyboard;
};

}  // namespace Korrin::Platform
