/*
 * Clips the canvas walk to the screen bounds of its object's rectangle, and reports a changed
 * picture when it is switched on or off.
 */
#include "Platform/scene/canvas/Mask.h"

#include <algorithm>

#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

void Mask::OnEnable() { Stage::Current().PictureChanged(); }
void Mask::OnDisable() { Stage::Current().PictureChanged(); }

void Mask::OnCanvas(CanvasWalk& walk) {
    // These bounds are upright, so a turned rectangle clips by the box around its corners.
    if (Owner().Rect()) walk.Clip(Owner().Rect()->ScreenBounds());
}

}  // namespace Korrin::Platform
