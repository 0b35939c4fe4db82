/*
 * Multiplies its alpha into the canvas walk and can mark it deaf, so nested groups add up: two of
 * 0.5 give 0.25, and an inner group cannot undo the deafness of an outer one.
 */
#include "Platform/scene/canvas/CanvasGroup.h"

#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Canvas.h"

namespace Korrin::Platform {

void CanvasGroup::SetAlpha(float alpha) {
    if (m_alpha == alpha) return;
    m_alpha = alpha;
    Stage::Current().PictureChanged();
}

void CanvasGroup::SetTakesTouches(bool takes) {
    if (m_takesTouches == takes) return;
    m_takesTouches = takes;
    Stage::Current().PictureChanged();
}

void CanvasGroup::OnCanvas(CanvasWalk& walk) {
    walk.Fade(m_alpha);
    if (!m_takesTouches) walk.Deafen();
}

}  // namespace Korrin::Platform
