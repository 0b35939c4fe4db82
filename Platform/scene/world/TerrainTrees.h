// Plants a wood: a list of places in place of as many objects in the template of a ground.
#pragma once
#include <memory>
#include <vector>

#include "Platform/scene/Component.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Template;

class TerrainTrees : public Component {
public:
    static void Describe(Description<TerrainTrees>& is);

    void OnWake() override;  // makes the trees, below its object

private:
    std::vector<std::shared_ptr<const Template>> m_prototypes;
    std::vector<Vector4> m_trees;  // which prototype, how far to the east and north, and its size
};

}  // namespace Korrin::Platform
