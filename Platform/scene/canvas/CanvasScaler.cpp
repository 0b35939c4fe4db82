/*
 * Works out a scale factor from the screen size or a fixed number and hands it to the canvas on
 * the same object. The setters, waking and each frame all end in Apply, so a new screen size is
 * taken up without a call from outside.
 */
#include "Platform/scene/canvas/CanvasScaler.h"

#include <cmath>

#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Canvas.h"

namespace Korrin::Platform {

void CanvasScaler::Describe(Description<CanvasScaler>& is) {
    is.Field("mode", &CanvasScaler::m_mode);
    is.Field("factor", &CanvasScaler::m_factor);
    is.Field("reference", &CanvasScaler::m_reference);
    is.Field("match", &CanvasScaler::m_match);
}

void CanvasScaler::UseConstantPixelSize(float factor) {
    m_mode = ScaleMode::ConstantPixelSize;
    m_factor = factor;
    Apply();
}

void CanvasScaler::UseScreenSize(Vector2 reference, float match) {
    m_mode = ScaleMode::ScreenSize;
    m_reference = reference;
    SetMatch(match);
}

void CanvasScaler::SetMatch(float match) {
    m_match = match;
    Apply();
}

void CanvasScaler::Apply() {
    Canvas* const canvas = Owner().Find<Canvas>();
    if (!canvas) return;
    const Vector2 screen = Stage::Current().ScreenSize();
    // Between the two scales by their ratio, so that half way from 1 to 4 is 2.
    const float wide = screen.x / m_reference.x, high = screen.y / m_reference.y;
    // For a screen of 3840 by 1080 and a reference of 1920 by 1080, match 0 gives 2, match 1 gives
    // 1 and 0.5 about 1.41. The canvas ignores a factor that is not above 0 and keeps its last
    // one.
    canvas->SetScaleFactor(
        m_mode == ScaleMode::ConstantPixelSize ? m_factor : std::pow(wide, 1 - m_match) * std::pow(high, m_match));
}

}  // namespace Korrin::Platform
