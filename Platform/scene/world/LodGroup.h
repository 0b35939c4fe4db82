// Meshes of falling detail for the MeshRenderer beside it. Whoever knows how near the camera is chooses one.
#pragma once
#include <memory>
#include <vector>

#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Platform {

class LodGroup : public Component {
public:
    static void Describe(Description<LodGroup>& is);

    // 0 is the finest, and shown until another one is chosen. Behind the last one there is nothing to see.
    void ForceLevel(int level);

    void OnWake() override { ForceLevel(0); }

private:
    std::vector<std::shared_ptr<Mesh>> m_levels;
};

}  // namespace Korrin::Platform
