// A whole number that the player taps to enter another one on the device's keyboard. Its label, when it has one, shows
// what is written.
#pragma once
#include <functional>
#include <memory>
#include <string>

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
    void OnDisable() override;

private:
    void ShowWritten();
    void ShowValue();

    std::shared_ptr<Korrin::Platform::TouchKeyboard> m_keyboard;
    std::string m_written;  // and shown
    std::string m_value;    // that comes back when the keyboard goes
};

}  // namespace Brellow::Utils
