/*
 * Hands one of the listed meshes to the MeshRenderer of the same object; a level below 0 or past
 * the last one, and so any level of an empty list, hands over null.
 */
#include "Platform/scene/world/LodGroup.h"

#include "Platform/scene/Object.h"

namespace Korrin::Platform {

void LodGroup::Describe(Description<LodGroup>& is) { is.Field("levels", &LodGroup::m_levels); }

void LodGroup::ForceLevel(int level) {
    MeshRenderer* const renderer = Owner().Find<MeshRenderer>();
    if (!renderer) return;
    const bool isThere = level >= 0 && static_cast<std::size_t>(level) < m_levels.size();
    renderer->SetMesh(isThere ? m_levels[static_cast<std::size_t>(level)] : nullptr);
}

}  // namespace Korrin::Platform
