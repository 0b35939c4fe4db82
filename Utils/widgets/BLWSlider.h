// A slider that code can set without being told of it.
#pragma once
#include "Platform/scene/canvas/Slider.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWSlider : public Korrin::Platform::Slider {
public:
    void SetValueDontNotify(float value) { Set(value, false); }
};

}  // namespace Brellow::Utils
