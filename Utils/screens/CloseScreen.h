// For what lies beside a popup: a tap there closes the screen that it belongs to.
#pragma once
#include "Platform/input/PointerHandlers.h"
#include "Utils/screens/BLWScreen.h"

namespace Brellow::Utils {

class CloseScreen : public Component, public Korrin::Platform::PointerClickHandler {
public:
    void OnPointerClick(const Korrin::Platform::PointerEvent&) override {
        if (auto* const screen = Owner().FindAbove<BLWScreen>()) screen->CloseClicked();
    }
};

}  // namespace Brellow::Utils
