// Catches touches on its whole rectangle and draws nothing.
#pragma once
#include "Platform/scene/canvas/Graphic.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWTouchable : public Korrin::Platform::Graphic {
public:
    void OnEnable() override {
        Graphic::OnEnable();
        SetTint({0, 0, 0, 0});
    }
};

}  // namespace Brellow::Utils
