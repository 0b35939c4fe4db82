// Sets the scale factor of the canvas on the same object.
#pragma once
#include "Base/Enum.h"
#include "Platform/scene/Component.h"

namespace Korrin::Platform {

KORRIN_ENUM(ScaleMode, ConstantPixelSize, ScreenSize)

class CanvasScaler : public Component {
public:
    static constexpr int Order = -10001;
    static void Describe(Description<CanvasScaler>& is);

    // As many pixels a unit, on every screen.
    void UseConstantPixelSize(float factor);
    // The reference size fills the screen in width (match 0), in height (match 1), or between the two.
    void UseScreenSize(Vector2 reference, float match);
    void SetMatch(float match);

    void OnWake() override { Apply(); }
    void OnFrame() override { Apply(); }

private:
    void Apply();

    ScaleMode m_mode = ScaleMode::ScreenSize;
    float m_factor = 1;
    Vector2 m_reference{1920, 1080};
    float m_match = 1;
};

}  // namespace Korrin::Platform
