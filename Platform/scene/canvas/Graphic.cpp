/*
 * Puts a graphic into the canvas walk, and raises the stage's picture revision when its tint
 * changes or it is switched on or off, which has the list of items built anew.
 */
#include "Platform/scene/canvas/Graphic.h"

#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

void Graphic::Describe(Description<Graphic>& is) {
    is.Field("color", &Graphic::m_color);
    is.Field("takesTouches", &Graphic::m_takesTouches);
}

void Graphic::SetTint(const Color& color) {
    if (m_color == color) return;
    m_color = color;
    Changed();
}

bool Graphic::IsTouchedAt(Vector2 screen) const {
    // Without a rectangle it cannot be touched at all.
    return Owner().Rect() && Owner().Rect()->ContainsScreenPoint(screen);
}

void Graphic::OnCanvas(CanvasWalk& walk) { walk.Add(*this); }

void Graphic::Changed() { Stage::Current().PictureChanged(); }

}  // namespace Korrin::Platform
