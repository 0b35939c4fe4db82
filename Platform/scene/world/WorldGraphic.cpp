/*
 * Passes changes of what is seen on to the current stage. A tint equal to the old one is no
 * change, while enabling always is, and also starts ShownSince anew.
 */
#include "Platform/scene/world/WorldGraphic.h"

#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Platform {

void WorldGraphic::Describe(Description<WorldGraphic>& is) { is.Field("color", &WorldGraphic::m_color); }

void WorldGraphic::SetTint(const Color& color) {
    if (m_color == color) return;
    m_color = color;
    Changed();
}

void WorldGraphic::OnEnable() {
    m_shownSince = Stage::Current().Time().Now();
    Changed();
}

void WorldGraphic::Changed() { Stage::Current().PictureChanged(); }

}  // namespace Korrin::Platform
