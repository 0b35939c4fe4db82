// A whole number that the player taps to enter another one on the device's keyboard.
#pragma once
#include <functional>
#include <memory>

#include "Platform/input/PointerHandlers.h"
#include "Platform/input/TouchKeyboard.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWKeyboardEditable : public Component, public Korrin::Platform::PointerClickHandler {
public:
    std::function<int()> OnGetValue;          // what the keyboard shows at first
    std::function<void(int)> OnValueEntered;  // 0 for what is no number

    void Hide();  // closes the keyboard, and nothing is entered

    void OnPointerClick(const Korrin::Platform::PointerEvent& pointer) override;
    void OnFrame() override;
    void OnDisable() override { Hide(); }

private:
    std::shared_ptr<Korrin::Platform::TouchKeyboard> m_keyboard;
};

}  // namespace Brellow::Utils
