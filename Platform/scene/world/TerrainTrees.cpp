/*
 * Makes one child object for each entry of the list when the component wakes, with place, size and
 * direction taken from the entry's numbers alone.
 */
#include "Platform/scene/world/TerrainTrees.h"

#include "Base/Numbers.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/templates/Template.h"
#include "Platform/scene/templates/TemplateFaults.h"

namespace Korrin::Platform {

void TerrainTrees::Describe(Description<TerrainTrees>& is) {
    is.Field("prototypes", &TerrainTrees::m_prototypes);
    is.Field("trees", &TerrainTrees::m_trees);
}

void TerrainTrees::OnWake() {
    for (const auto& [which, east, north, size] : m_trees) {
        const auto prototype = static_cast<std::size_t>(ToInt32(which));
        // A bad entry is reported and skipped, and the rest are still planted.
        if (which < 0 || prototype >= m_prototypes.size()) {
            ReportTemplateFault("TerrainTrees", Owner().Path(), "trees", "names no prototype");
            continue;
        }
        Object* const tree = Object::Create(m_prototypes[prototype], &Owner());
        // Local to the ground: east 5 and north 7 become x 5 and z 7, and the angle is 5 * 37 + 7
        // * 71 = 682, which leaves 322 degrees.
        tree->SetLocalPosition({east, 0, north});
        tree->SetLocalScale({size, size, size});
        // Each looks another way, and always the same one.
        tree->SetLocalRotation(Rotation::About({0, 1, 0}, std::fmod(east * 37 + north * 71, 360.0f)));
    }
}

}  // namespace Korrin::Platform
