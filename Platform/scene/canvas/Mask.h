// Cuts off what its object and all below it show beyond its rectangle. Touches end there too.
#pragma once
#include "Platform/scene/Component.h"

namespace Korrin::Platform {

class Mask : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnCanvas(CanvasWalk& walk) override;
};

}  // namespace Korrin::Platform
