// Makes an event of a tap on whatever is seen of its object.
#pragma once
#include "Platform/input/PointerHandlers.h"
#include "Platform/scene/canvas/UiEvent.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWClickable : public Component, public Korrin::Platform::PointerClickHandler {
public:
    static void Describe(Description<BLWClickable>& is) { is.Field("OnClick", &BLWClickable::OnClick); }

    Korrin::Platform::UiEvent<> OnClick;

    void OnPointerClick(const Korrin::Platform::PointerEvent&) override { OnClick.Raise(); }
};

}  // namespace Brellow::Utils
