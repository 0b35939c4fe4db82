// Whatever has one colour over all that it draws, on a canvas or in the world. Colours are animated through it.
#pragma once
#include "Platform/scene/values/Color.h"

namespace Korrin::Platform {

class Tinted {
public:
    virtual ~Tinted() = default;
    virtual Color Tint() const = 0;
    virtual void SetTint(const Color& color) = 0;
};

}  // namespace Korrin::Platform
